/*
 * Keeps a board's choices in local storage as a JSON object from place to number, and gives back
 * an empty board when the stored text can't be used.
 */
#include "game/activities/remembered_board.h"

#include "game/data/local_storage.h"

RememberedBoard::Places RememberedBoard::read(std::string_view key, int placeCount) {
    const Json stored = Json::parse(LocalStorage::GetString(key), nullptr, false);
    if (!stored.is_object()) return {};
    Places places;
    for (const auto& [name, value] : stored.items()) {
        int place;
        // One bad entry discards the whole board: with 9 places, the names 0 to 8 pass and 9
        // empties it.
        if (!readNumber(name, place) || place < 0 || place >= placeCount || !value.is_number_integer())
            return {};
        places[place] = as<int>(value);
    }
    return places;
}

void RememberedBoard::write(std::string_view key, const Places& places) {
    LocalStorage::SetString(key, writeValue(Map<int, int>(places)).dump());
}
