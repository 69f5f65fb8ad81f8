#include <fmt/format.h>
#include <gtest/gtest.h>

#include "game/data/records/profile.h"
#include "game/data/records/reward.h"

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

    void keys(Keys& key) {
        key("whole", whole)("big", big)("real", real)("flag", flag)("text", text)("numbers", numbers);
        key("gifts", gifts)("names", names)("object", object)("item", item)("gift", gift);
    }
};

static std::string reread(const char* json) { return writeJson(Sample::Parse(parseJson(json))->ToJson()); }

TEST(Records, ReadEveryTypeByThePresenceRules) {
    const char* blankGift = R"({"id":0,"item":null,"sender":null,"time":0})";
    EXPECT_EQ(reread("{}"),
              std::string(R"({"whole":0,"big":0,"real":0.0,"flag":false,"text":null,"numbers":[],)") +
                  R"("gifts":[],"names":{},"object":{},"item":null,"gift":)" + blankGift + "}");

    const std::string none = std::string(R"({"whole":0,"big":0,"real":0.0,"flag":false,"text":null,)") +
                             R"("numbers":null,"gifts":null,"names":{},"object":null,"item":null,"gift":)" +
                             blankGift + "}";
    for (const char* wrong : {"null", "[]", "[1]"}) {
        std::string json = "{";
        for (const char* name : {"whole", "big", "real", "flag", "text", "object", "names", "item", "gift"}) {
            json += fmt::format(R"("{}":{},)", name, wrong);
        }
        EXPECT_EQ(reread((json + R"("numbers":null,"gifts":{}})").c_str()), none) << wrong;
    }
}
