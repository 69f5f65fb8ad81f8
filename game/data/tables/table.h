#pragma once

#include <string_view>

#include "game/data/records/record.h"

// A table is a JSON file of the content or a section of game_config, found by the CONFIG_NAME of its class;
// those with texts have a file for each language. Its `LoadTables` reads it, its `Parse` any JSON of that
// form.

const Json& findTable(std::string_view configName);            // null when there is none
const Json& findTableInLanguage(std::string_view configName);  // "cards" finds "cards_en"

// The rows of a table, in order; missing when there is no table.
template <class Row>
using Rows = List<Shared<Row>>;

// A row stands for itself, whatever it holds.
template <class Row>
using TableRow = Record<Row, Missing::Blank>;

// A row of a table that is one array.
template <class Row, const Json& find(std::string_view) = findTable>
struct RowTable : TableRow<Row> {
    static Rows<Row> LoadTables() { return Row::Parse(find(Row::CONFIG_NAME)); }
    static Rows<Row> Parse(const Json& json) { return as<Rows<Row>>(json); }
};

// A table that stays one JSON object, read by the feature that it configures.
template <class Table>
struct TableObject {
    Json configObject;

    static Shared<Table> LoadTables() { return Parse(findTable(Table::CONFIG_NAME)); }
    static Shared<Table> Parse(const Json& json) {
        if (json.is_null()) return nullptr;
        auto table = std::make_shared<Table>();
        table->configObject = as<Json>(json);
        return table;
    }
};

// The islands from a first to a last one. Without a last one it ends at `open`.
struct IslandRange {
    int32_t first = 0;
    int32_t last = 0;

    static IslandRange of(const Json& pair, int32_t open = 99999);
    bool has(int32_t island) const { return first <= island && island <= last; }
};
