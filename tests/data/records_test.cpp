/*
 * Checks how records are read from JSON and written back. A record lists its fields once in
 * `keys`, which serves both directions, so many tests parse a text, write it again and compare.
 * The first tests use a sample record for the general rules on absent, wrong and damaged input.
 * The later ones take real records, which add rules of their own.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "game/data/records/activity_data.h"
#include "game/data/records/product.h"
#include "game/data/records/profile.h"
#include "game/data/records/reward.h"
#include "game/data/records/target_info.h"

// One field of every type that a record can hold.
struct Sample : Record<Sample> {
    int32_t whole = 0;
    int64_t big = 0;
    double real = 0;
    bool flag = false;
    Str text;
    List<int32_t> numbers;
    List<Shared<Gift>> gifts;
    Map<int32_t, Str> names;
    Json object;
    Shared<Item> item;
    Shared<Gift> gift;

    // The order of these calls is the order in the written JSON, which the expected texts below
    // rely on.
    void keys(Keys& key) {
        key("whole", whole)("big", big)("real", real)("flag", flag)("text", text)("numbers", numbers);
        key("gifts", gifts)("names", names)("object", object)("item", item)("gift", gift);
    }
};

static std::string reread(const std::string& json) {
    return writeJson(Sample::Parse(parseJson(json))->ToJson());
}

TEST(Records, ReadEveryTypeByThePresenceRules) {
    const std::string start = R"({"whole":0,"big":0,"real":0.0,"flag":false,"text":null,)";
    const std::string end = R"("item":null,"gift":{"id":0,"item":null,"sender":null,"time":0}})";
    // Absent lists and objects become empty ones, and a missing item stays null, while a missing
    // gift is built with its default values.
    EXPECT_EQ(reread("{}"), start + R"("numbers":[],"gifts":[],"names":{},"object":{},)" + end);

    const std::string none = start + R"("numbers":null,"gifts":null,"names":{},"object":null,)" + end;
    for (const char* wrong : {"null", "[]", "[1]"}) {
        std::string json = "{";
        for (const char* name : {"whole", "big", "real", "flag", "text", "object", "names", "item", "gift"}) {
            json += fmt::format(R"("{}":{},)", name, wrong);
        }
        EXPECT_EQ(reread(json + R"("numbers":null,"gifts":{}})"), none) << wrong;
    }
}

TEST(Records, ReadNumbersExactlyAndFromTexts) {
    struct Case {
        const char* given;
        int32_t whole;
        int64_t big;
        double real;
    };
    for (const auto& [given, whole, big, real] : {
             // Fractions are cut off, and what is too large or too small stops at the end of the
             // range. 9007199254740993 is 2^53 + 1, which 64 bits hold exactly but a double rounds
             // to ...992. A text counts only if all of it is a finite number, so "12 coins" gives
             // 0.
             Case{"-12", -12, -12, -12},
             Case{"2.9", 2, 2, 2.9},
             Case{"9007199254740993", INT32_MAX, 9007199254740993, 9007199254740992.0},
             Case{"18446744073709551615", INT32_MAX, INT64_MAX, 18446744073709551616.0},
             Case{"-1e300", INT32_MIN, INT64_MIN, -1e300},
             Case{R"("1234")", 1234, 1234, 1234},
             Case{R"("9007199254740993")", INT32_MAX, 9007199254740993, 9007199254740992.0},
             Case{R"("12 coins")", 0, 0, 0},
             Case{R"("inf")", 0, 0, 0},
             Case{R"("")", 0, 0, 0},
         }) {
        const auto read =
            Sample::Parse(parseJson(fmt::format(R"({{"whole":{0},"big":{0},"real":{0}}})", given)));
        EXPECT_EQ(read->whole, whole) << given;
        EXPECT_EQ(read->big, big) << given;
        EXPECT_EQ(read->real, real) << given;
    }
}

TEST(Records, SurviveTextThatIsCutOffOrNestsForEver) {
    const std::string text =
        R"({"text":"a\u00e9","gifts":[{"item":{"items":[null,{"itemId":3}]}}],"names":{"1":"x"}})";
    // Every shorter beginning is tried, including the empty one, and none may yield a half-filled
    // record.
    for (std::size_t size = 0; size < text.size(); ++size)
        EXPECT_FALSE(Sample::Parse(parseJson(text.substr(0, size))));

    std::string deep;
    // 100,000 levels would exhaust the stack of a reader that calls itself for each level without
    // a limit.
    for (int i = 0; i < 100000; ++i) deep += R"({"items":[)";
    EXPECT_FALSE(Item::Parse(parseJson(deep)));
}

TEST(Records, TakeKeptObjectsOnlyFromJsonThatIsGivenAway) {
    Json json = parseJson(R"({"object":{"a":"long enough to be on the heap"}})");
    const auto copied = Sample::Parse(json);
    // Reads `json` after parsing, so it fails if parsing a plain variable had moved the object
    // out.
    EXPECT_EQ(json["object"], copied->object);
    const auto taken = Sample::Parse(std::move(json));
    EXPECT_EQ(taken->object, copied->object);
}

TEST(Records, ItemsKeepWhatTheServerNumbersButDoNotSendIt) {
    const auto item = Item::Parse(parseJson(R"({"itemType":6,"items":[null,{}],"guid":5,"expiredTime":6})"));
    EXPECT_EQ(item->guid, 5);
    // The guid and the expiry time are read but not written. An empty entry in the list stays, so
    // the others keep their places.
    EXPECT_EQ(
        writeJson(item->ToJson()),
        R"({"itemType":6,"itemCount":0,"itemId":0,"items":[null,{"itemType":0,"itemCount":0,"itemId":0}]})");

    const auto copy = Item::copyItem(item);
    // Changes a nested item, which shows that the copy shares none of its children with the
    // original.
    copy->items[1]->itemId = 9;
    EXPECT_EQ(item->items[1]->itemId, 0);
    EXPECT_EQ(Item::ITEM_NONE->toString(), "[None,-1,0]");
    EXPECT_EQ(Item(ItemType(77), 1, 2).toString(), "[77,1,2]");
}

TEST(Records, PlayersWithoutFacebookHaveNoIdThere) {
    for (const char* json : {R"({"fbId":""})", "{}", R"({"fbId":null})"}) {
        const auto player = KPlayer::Parse(parseJson(json));
        EXPECT_TRUE(player->fbId.missing());
        EXPECT_EQ(player->ToJson()["fbId"], "");
    }
}

TEST(Records, TargetsHaveThreePetsWhateverTheServerSays) {
    const auto target = TargetInfo::Parse(
        parseJson(R"({"pets":[{"id":2,"level":4},{"id":0,"level":5},{"id":4,"level":6},{"id":-9},null]})"));
    // A level goes to the place id - 1, so id 2 fills the middle. The ids 0, 4 and -9 have no
    // place and are passed over, as is the null.
    EXPECT_EQ(target->petList, (std::array<int32_t, 3>{0, 4, 0}));
}

TEST(Records, ProductsTakeTheKindOfTheirList) {
    struct Reply : Record<Reply> {
        List<Shared<TriggerProduct>> packs;
        void keys(Keys& key) { readStore(key, "store", packs); }
    };
    EXPECT_TRUE(Reply::Parse(parseJson("{}"))->packs.missing());
    const auto packs =
        Reply::Parse(
            parseJson(
                R"({"store":{"subStoreType":13,"products":[{"id":"net.app.pack1","packName":"p"},5]}})"))
            ->packs;
    // The 5 is no object, yet it still takes a place in the list.
    ASSERT_EQ(packs.size(), 2u);
    EXPECT_EQ(packs[0]->productType, Product::Trigger);
    EXPECT_EQ(packs[0]->productKey, "pack1");
    EXPECT_EQ(packs[0]->packName, "p");
    // Read on its own, a product has no surrounding list to give it a kind.
    EXPECT_EQ(TriggerProduct::Parse(Json())->productType, Product::None);
}

TEST(Records, AFullSectionOfACollectEventStaysOpen) {
    const auto isOpen = [](int type, int count) {
        return ActivityData::Parse(
                   parseJson(fmt::format(R"({{"activityType":{},"collectCount":{},"collectMax":10}})", type,
                                         count)))
            ->isOpen;
    };
    EXPECT_TRUE(isOpen(1, 10));
    EXPECT_FALSE(isOpen(1, 9));
    // Type 3 has the same full count of 10 out of 10 but is not kept open.
    EXPECT_FALSE(isOpen(3, 10));
}

TEST(Records, CardsAreCountedInTheOrderInWhichTheyCame) {
    const auto cards = CardData::Parse(parseJson(R"({"cards":{"305":2,"x":9,"101":5,"102":1}})"));
    // 305 comes before 101 because the text has them so. 102 has a single copy, and "x" is no card
    // id and is dropped.
    EXPECT_EQ(cards->getSpareCardIdList(), (List<int32_t>{305, 101}));
    cards->CostCard(102, 1);
    cards->UpdateCard(101, 0);
    EXPECT_FALSE(cards->HasCard(101));
    // Spending the last copy removes the entry of 102, while setting 101 to 0 keeps its entry,
    // although `HasCard` denies it.
    EXPECT_EQ(writeJson(cards->ToJson()), R"({"cardPacks":[],"cards":{"305":2,"101":0}})");
}
