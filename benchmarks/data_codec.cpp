// What the codec adds to the parsing of the text: each "...Read" is to take at most 1.5 times its "...Parse".
#include <benchmark/benchmark.h>

#include "engine/base/files.h"
#include "engine/base/settings.h"
#include "game/data/tables/text_tables.h"
#include "game/net/messages/login.h"

namespace {

std::string table(const std::string& name) {
    // The options have to be loaded before the path of the assets can be asked for. There is no
    // game here to do it.
    Options::load(0, nullptr);
    const auto assets = Files::Path(Options::text("assets"));
    // A table that can't be read ends the run with an exception, instead of giving an empty text
    // that would be parsed in no time.
    return Files::read(assets / "../content/Config" / (name + ".json")).value();
}

template <class Make>
Json listOf(int count, Make make) {
    // Starts as an array, so a count of 0 gives [] and not null.
    Json list = Json::array();
    for (int i = 0; i < count; ++i) list.push_back(make(i));
    return list;
}

// Item 10, for example, has type 1, count 10000 and id 10. The types repeat after nine, while the
// counts and ids keep growing.
Json item(int i) { return {{"itemType", i % 9}, {"itemCount", 1000 * i}, {"itemId", i}}; }

// Twelve products with four items each, so one store adds 48 items to the login. Only the type
// differs between the three stores.
Json store(int type) {
    const auto product = [](int i) -> Json {
        return {{"id", "net.kestrane.morwick.pack" + std::to_string(i)},
                {"price", 199 + i},
                {"items", listOf(4, item)},
                {"label", 1},
                {"discountPercent", 50},
                {"discountText", "50%"},
                {"priceText", "$1.99"}};
    };
    return {{"products", listOf(12, product)}, {"subStoreType", type}};
}

// Of a player who has played for years, while an event of every kind is open.
std::string largestLogin() {
    KProfile profile;
    profile.cardData = std::make_shared<CardData>();
    // Makes 60 groups of nine ids: 101 to 109, then 201 to 209, up to 6001 to 6009. The second
    // number runs from 1 to 5 and starts again.
    for (int i = 0; i < 540; ++i) profile.cardData->AddCard(101 + i / 9 * 100 + i % 9, 1 + i % 5);
    for (int i = 0; i < 60; ++i) profile.bagData.push_back(std::make_shared<EquipInfo>(i, 1));

    Json configs = Json::object(), events = Json::array();
    // Every type from 1 to 33 gets a configuration with 20 sections and an event, both with the
    // type as their id.
    for (int type = 1; type <= 33; ++type) {
        const auto section = [](int i) -> Json { return {{"collectCount", 10 * i}, {"item", item(i)}}; };
        configs[std::to_string(type)] = {{"activityId", type}, {"rewards", listOf(20, section)}};
        // Going through the record and back gives the event the fields that the record itself
        // writes, not just the two named here.
        events.push_back(ActivityData::Parse(Json{{"activityId", type}, {"activityType", type}})->ToJson());
    }
    // Written to text in the end, because both login benchmarks start from text. The last row of
    // the islands table stands for the current island, so that table must not be empty.
    return writeJson({{"type", "S2CLogin"},
                      {"profile", profile.ToJson()},
                      {"islandConfig", parseJson(table("islands")).back()},
                      {"activityConfig", configs},
                      {"activityData", events},
                      {"petLevelConfigMap", parseJson(table("pet_levels"))},
                      {"islandList", listOf(300, [](int i) { return "island" + std::to_string(i); })},
                      {"superSaleStore", store(Product::SuperSale)},
                      {"multiTiersStore", store(Product::MultiTiers)},
                      {"triggerStore", store(Product::Trigger)}});
}

// The text is made once, before the loop, and so isn't timed. Each result is destroyed within its
// round, which makes freeing it part of the cost. The bytes processed let texts of different
// length be compared.
template <class Read>
void measure(benchmark::State& state, const std::string& text, Read read) {
    for (auto _ : state) benchmark::DoNotOptimize(read(text));
    state.SetBytesProcessed(state.iterations() * std::ssize(text));
}

// The JSON library alone, without parseJson: the base for both comparisons.
Json bareParse(const std::string& text) { return Json::parse(text); }

void loginParse(benchmark::State& state) { measure(state, largestLogin(), bareParse); }
BENCHMARK(loginParse);

void loginRead(benchmark::State& state) {
    measure(state, largestLogin(), [](const std::string& text) {
        // The JSON is gone when this function returns, while the reply lives on in the caller. The
        // reply must therefore own whatever it keeps.
        const Json json = parseJson(text);  // only lent, as the network manager has it
        const auto reply = S2CLogin::Create();
        reply->Parse(json);
        return reply;
    });
}
BENCHMARK(loginRead);

void textTableParse(benchmark::State& state) { measure(state, table("locale_en"), bareParse); }
BENCHMARK(textTableParse);

void textTableRead(benchmark::State& state) {
    // The table is converted from a temporary, so here too freeing the JSON is in the time.
    measure(state, table("locale_en"),
            [](const std::string& text) { return TableLocale::ConvertFrom(parseJson(text)); });
}
BENCHMARK(textTableRead);

}  // namespace
