/*
 * Feeds the parsers of records and replies with values of the wrong type, size or shape, and
 * checks that reading goes on by fixed rules. One value is spoiled at a time while the rest stays
 * sound, so a failure points to a single key. Replies are read and written out again, and the
 * result is compared with that of the sound sample. Two tests go further than reading: one plays
 * on with a spoiled login, the other counts what a spoiled box gives.
 */
#include <fmt/format.h>

#include <set>

#include "game/core/game_util.h"
#include "game/core/login_order.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_rank_info.h"
#include "game/data/records/island_message.h"
#include "game/data/records/quest_spin_result.h"
#include "game/data/records/reward_box.h"
#include "game/data/records/spin_result.h"
#include "game/data/table_manager.h"
#include "game/net/messages/login.h"
#include "tests/app_test.h"
#include "tests/messages/samples.h"

namespace {

class BadInput : public AppTest {
protected:
    // The login test fills these singletons with spoiled data, which must not reach the next test.
    ~BadInput() override {
        KProfileManager::Release();
        AvatarAndNameHelper::Release();
        TableManager::Release();
        ConfigManager::Release();
    }
};

// Holds the ends of the 32-bit and 64-bit ranges, a number beyond both, digits as text, and lists
// and objects that are empty or hold the wrong thing.
const Json wildValues =
    parseJson(R"([null, true, -1, 2147483647, -9223372036854775808, 18446744073709551615, 1e300,
                                      "", "12", [], [null], [[7]], {}, {"x": 7}])");

// Hands on `whole` with each of its values, at any depth, replaced by each of the wild ones in turn.
void spoil(Json& whole, Json& value, const std::function<void(const Json&)>& use) {
    // Goes to the inside first, while it is still there. Then the value itself is moved out,
    // replaced and put back, so `whole` is sound again at the end. `value` must be a part of
    // `whole` or `whole` itself. For {"a": [1]} the 1, the list and the object take their turns: 3
    // times 14 values make 42 calls.
    if (value.is_structured())
        for (Json& inner : value) spoil(whole, inner, use);
    Json sound = std::move(value);
    for (const Json& wild : wildValues) {
        value = wild;
        use(whole);
    }
    value = std::move(sound);
}

// With Missing::None the parser must return no record, with Missing::Blank one that writes out
// like a record read from an empty object. An assertion that fails leaves its lambda, so the other
// types are still checked.
template <class... Records>
void expectInPlaceOfAnObject(Missing expected) {
    const auto check = [&]<class Record>(const Shared<Record>& blank) {
        SCOPED_TRACE(typeName<Record>());
        ASSERT_TRUE(blank);
        const auto expectFrom = [&](Source source) {
            const auto record = Record::Parse(source);
            ASSERT_EQ(record != nullptr, expected == Missing::Blank);
            EXPECT_EQ(writeValue(record ? record : blank), writeValue(blank));
        };
        // The empty source stands for a key that isn't there. Wild values that are objects are
        // left out, as those are of the right type.
        expectFrom(Source());
        for (const Json& wild : wildValues)
            if (!wild.is_object()) expectFrom(wild);
    };
    (check(Records::Parse(Json::object())), ...);
}

TEST_F(BadInput, InPlaceOfARecordGivesNoneOrABlankOne) {
    expectInPlaceOfAnObject<Item, Reward, KPlayer, RankInfo, EquipInfo, PetSkillRet, GameMessage, KProfile,
                            TableIsland, TargetInfo, Island, IslandMessage, CardData, SeasonCardData,
                            KSpinResult, QuestSpinResult, ActivityRankInfo, BoomSchedule>(Missing::None);
    expectInPlaceOfAnObject<Gift, PetInfo, RewardBox, BoxItem, Product, TriggerProduct, AchievementProduct,
                            ChestProduct, CardsForChestInfo, ActivityData, OddsInfo, BetInfo>(Missing::Blank);
}

// The members of the objects in `json`, at any depth.
void addMembers(const Json& json, const Json::json_pointer& at, std::vector<Json::json_pointer>& members) {
    // Indexes of lists are part of the path but are not members themselves: {"a": [{"b": 1}]}
    // gives /a and /a/0/b.
    if (!json.is_structured()) return;
    for (const auto& [name, value] : json.items()) {
        if (json.is_object()) members.push_back(at / name);
        addMembers(value, json.is_object() ? at / name : at / std::stoul(name), members);
    }
}

// Whether `now` is what the rules make of `given` (none: the key is absent) where a value like `usual`
// belongs.
bool isByTheRules(const Json& usual, const Json* given, const Json* now) {
    if (usual.is_number()) {
        if (given && given->is_number()) return now && *now == *given;
        // Digits in a text count as the number, so "12" reads as 12. What is neither a number nor
        // this text, like true or "x", reads as 0.
        const bool digits = given && *given == "12";
        return now && *now == (digits ? 12 : 0);
    }
    if (usual.is_string())
        return given && given->is_string() ? now && *now == *given : !now || now->empty() || *now == "";
    // Lists may vanish or be null but can't turn into another type; for objects and truth values
    // nothing is demanded here.
    if (usual.is_array()) return !now || now->is_null() || now->is_array();
    return true;
}

// Whatever a key holds, reading goes on: that key reads as the rules say, and all others as ever.
TEST_F(BadInput, InPlaceOfAnyKeyOfAReplyReadsByTheRules) {
    const Json others[] = {nullptr, true, 7, "12", "x", Json::array({7}), Json::object({{"x", 7}})};
    // These keys say what others mean, or name an entry of a map.
    const std::set<std::string> special{
        "activityType", "activityStatus", "subStoreType", "id", "dayCount", "matchId", "x", "k"};
    const std::set<std::string> entwined{"S2CAttack", "S2CSendGifts",
                                         "S2CClaimGifts"};  // one key decides on others
    for (const auto& [name, route, body] : samples()) {
        if (!route.empty()) continue;
        std::vector<Json::json_pointer> members;
        addMembers(body, Json::json_pointer(), members);
        const Json usual = reread(name, body);
        for (const auto& member : members) {
            if (member.back() == "errorCode") continue;
            // One round more than there are values: in the last, `given` is null and the key is
            // erased.
            for (std::size_t i = 0; i <= std::size(others); ++i) {
                const Json* given = i < std::size(others) ? &others[i] : nullptr;
                Json changed = body;
                if (given) changed[member] = *given;
                else changed[member.parent_pointer()].erase(member.back());

                const Json read = reread(name, changed);
                SCOPED_TRACE(
                    fmt::format("{} {} = {}", name, member.to_string(), given ? given->dump() : "-"));
                // The top-level key that holds the changed member is passed over, since it may
                // differ. The others must read as in the sound reply.
                for (const auto& [other, value] : usual.items()) {
                    if (member.to_string().starts_with("/" + other) || entwined.contains(name)) continue;
                    ASSERT_TRUE(read.contains(other)) << other;
                    ASSERT_EQ(read[other], value) << other;
                }
                // Names that begin with a digit are entries of a map, and for these and the
                // special keys no rule is checked.
                if (special.contains(member.back()) || std::isdigit(member.back()[0])) continue;
                const Json* now = read.contains(member) ? &read.at(member) : nullptr;
                ASSERT_PRED3(isByTheRules, body.at(member), given, now) << read;
            }
        }
    }
}

TEST_F(BadInput, InPlaceOfAnyElementOfAReplyLeavesTheOtherKeysAlone) {
    // Takes each sample by value, because its lists are changed in place.
    for (auto [name, route, body] : samples()) {
        if (!route.empty() || name == "S2CClaimGifts") continue;  // whose items decide on its other keys
        const Json usual = reread(name, body);
        for (const auto& [key, list] : body.items()) {
            if (!list.is_array() || list.empty()) continue;
            const Json sound = list[0];
            for (const Json& wild : wildValues) {
                list[0] = wild;
                Json read = reread(name, body);
                // A bad element keeps its place, so the list stays as long as it was. After that
                // the list is set to the sound one, and a single comparison covers the other keys.
                ASSERT_EQ(read[key].size(), list.size()) << name << " " << key << " " << wild;
                read[key] = usual[key];
                ASSERT_EQ(read, usual) << key << " " << wild;
            }
            list[0] = sound;
        }
    }
}

TEST_F(BadInput, ThatIsCutOffAnywhereReadsAsAnEmptyReply) {
    for (const auto& [name, route, body] : samples()) {
        if (name != "S2CLogin" && name != "S2CGetStore") continue;
        const std::string text = writeJson(body);
        const Json empty = reread(name, Json::object());
        // Stops one short of the full text, so the closing brace is missing each time and the text
        // is no complete JSON, however much of it is sound.
        for (std::size_t size = 0; size < text.size(); ++size)
            ASSERT_EQ(reread(name, parseJson(text.substr(0, size))), empty) << size;
    }
}

// The sanitizers see to it that no index or sum leaves its range on the way.
TEST_F(BadInput, InALoginLeavesAGameThatCanBePlayed) {
    Json login = std::ranges::find(samples(), "S2CLogin", &MessageSample::name)->body;
    login["reconnect"] = 0;
    login["profile"]["island"]["id"] = 5;  // where there are bets to choose from
    spoil(login, login, [](const Json& body) {
        S2CLogin reply;
        reply.Parse(body);
        // The steps of a login are run one by one on the reply as it was read, whatever was
        // spoiled in it.
        for (auto step : {LoginStep::Config, LoginStep::Profile, LoginStep::Badges, LoginStep::Bets,
                          LoginStep::IslandTables, LoginStep::PetLevels})
            AtLogin::run(step, step, reply, false);
        // When the profile itself was spoiled there is no player to go on with.
        if (!reply.profile) return;

        auto& player = KProfileManager::Instance();
        // Taken before the gain: with coins at the top of their range one more must not wrap round
        // to a negative number. The same holds for the cards.
        const int64_t coins = player.Coins();
        const int32_t cards = player.GetCardCount(101);
        player.AddCoins(1, "");
        player.AddCard(101, 1);
        EXPECT_GE(player.Coins(), coins) << body;
        EXPECT_GE(player.GetCardCount(101), cards) << body;

        // Nothing is compared from here on. The calls lead the spoiled numbers through bets,
        // costs, shields, cards, bags and table lookups.
        player.RefreshSpins(100);
        player.computeMaxBet(100);
        player.AddBet();
        player.CostSpins(player.Bet(), "");
        player.checkMaxBet();
        player.AddShields(3);
        player.CostCard(305, 2);
        player.AddEquip(1, 1);
        auto items = GameUtil::mergeItems(reply.profile->bagItem, reply.profile->activityItems);
        GameUtil::sortItems(items);
        TableManager::GetIslandById(player.IslandId());
        TableManager::getPetData(1, 1, true);
        AvatarAndNameHelper::Instance().getIslandBadge(player.IslandId());
    });
}

TEST_F(BadInput, InABoxGivesNoMoreThanABoxCanShow) {
    // The count says how many itemRandom keys to read. Spoiled, it may be 2147483647, and so may
    // the ends of a range; neither may be followed past a hundred items, and no item may be null.
    Json box = parseJson(R"({"itemRandomCount": 2,
                             "itemRandom1": {"itemType": 0, "itemRanges": [{"itemRange": [1, 2]}]},
                             "itemRandom2": {"itemType": 6, "itemRanges": [{"itemRange": [3]}]}})");
    spoil(box, box, [](const Json& json) {
        const auto items = RewardBox::parse(json)->boxItems;
        EXPECT_LE(items.size(), 100u);
        EXPECT_EQ(std::ranges::count(items, nullptr), 0);
    });
}

}  // namespace
