/*
 * Numbers the failures, grouped by subject, and turns a number into a text for the player. The
 * enums are unscoped, so their values compare directly with a plain int32 code, while the struct
 * around each keeps its names apart. getDescription() sees only the number and not the group, so
 * no two groups may use the same one, or they would share a text. The number is also part of the
 * text's key, so a new code needs a text of its own.
 */
#pragma once

#include <cstdint>
#include <string>

// Why a request failed: codes below 1000 come from the server, negative ones mean that no answer came, and
// those from 90001 on are found out by the game itself.
struct NetErrorCode {
    // General codes, from 0 to 51 with gaps. Each value is written out because the server sends
    // the bare number: a new code must not shift the ones after it.
    struct Common {
        enum : std::int32_t {
            // The one value here that is no failure.
            SUCCESS = 0,
            USER_DOES_NOT_EXIST = 1,
            REDIS_QUERY_ERROR = 2,
            MONGO_QUERY_ERROR = 3,
            PROMISE_ERROR = 4,
            INVALID_PROTO_ARGUMENTS = 5,
            INVALID_DEVICE_ID = 6,
            NO_AVAILABLE_CONNECTOR = 7,
            PACKAGE_ERROR = 8,
            IAP_INVALID_PRODUCT_ID = 10,
            IAP_VERIFY_FAILED = 11,
            IAP_VERIFY_PRODUCT_ID_MISMATCH = 12,
            IAP_DUPLICATE_ORDER = 13,
            IAP_FREE_PRODUCT_CANNOT_BUY = 16,
            IAP_FREE_PRODUCT_REACH_LIMIT = 17,
            DAILY_BONUS_HAS_CLAIMED = 20,
            // A shortage has other codes too, such as INSUFFICIENT_SPINS at 100,
            // VOT_INSUFFICIENT_COINS at 407 and MERGE_CD_GEM_NOT_ENOUGH at 720, so testing for
            // these three does not catch them all.
            INSUFFICIENT_COINS = 30,
            INSUFFICIENT_GEMS = 31,
            INSUFFICIENT_TOKENS = 32,
            ITEM_NOT_EXIST = 50,
            ITEM_TYPE_ERROR = 51,
        };
    };
    struct Slot {
        enum : std::int32_t {
            INSUFFICIENT_SPINS = 100,
        };
    };
    // The server's view of buildings; the game has its own codes for repairs, 90009 and 90010.
    struct Island {
        enum : std::int32_t {
            INCORRECT_FIX_FLAG = 200,
            BUILDING_ALREADY_MAX_LEVEL = 201,
            BUILD_DUPLICATE = 202,
            BUILDING_ALREADY_EXISTS = 203,
        };
    };
    struct Social {
        enum : std::int32_t {
            INVALID_GIFT_SENDER = 300,
            INVALID_GIFT_ITEM = 301,
            FACEBOOK_QUERY_ME_ERROR = 302,
            FACEBOOK_QUERY_INFO_ERROR = 310,
        };
    };
    // One group for several events, from 400 to 444, told apart by the start of the name.
    struct ActivityError {
        enum : std::int32_t {
            COLLECT_COUNT_NOT_ENOUGH = 400,
            ACTIVITY_NOT_FOUND = 401,
            RANK_REWARD_CLAIMED = 402,
            RANK_REWARD_NOT_IN_RANK = 403,
            RANK_REWARD_NO_REWARD_CONFIG = 404,
            COLLECT_REWARD_INDEX_MAX = 405,
            RANK_REWARD_CAN_NOT_CLAIM = 406,
            VOT_INSUFFICIENT_COINS = 407,
            VOT_ALL_STAGES_COMPLETED = 408,
            VOT_WRONG_STAGE = 409,
            VOT_INSUFFICIENT_GEMS = 410,
            VOT_AD_REVIVE_DISABLED = 411,
            WRONG_QUEST = 420,
            QUEST_NOT_COMPLETED = 421,
            WORLD_CUP_ODDS_INVALID_SCHEDULE_ID = 440,
            WORLD_CUP_ODDS_CAN_NOT_BET = 441,
            WORLD_CUP_ODDS_DUPLICATE_BET = 442,
            WORLD_CUP_ODDS_BET_NOT_EXIST = 443,
            WORLD_CUP_ODDS_BET_HAS_CLAIMED = 444,
        };
    };
    struct FanpageError {
        enum : std::int32_t {
            CODE_NOT_EXIST = 500,
            CODE_TIME_WRONG = 501,
            REWARD_ALREADY_CLAIMED = 502,
        };
    };
    struct EquipError {
        enum : std::int32_t {
            MERGE_ITEM_COUNT_WRONG = 700,
            MERGE_EQUIP_NOT_EXIST = 701,
            MERGE_SEQUENCE_ID_WRONG = 702,
            MERGE_EQUIP_CONFIG_WRONG = 703,
            MERGE_EQUIP_CONSUME_ERROR = 704,
            // 705 is left out, as are others further on, so the codes cannot be run through as a
            // range.
            MERGE_FUNC_CONFIG_WRONG = 706,
            MERGE_NEW_EQUIP_WRONG = 707,
            MERGE_CONFIRM_TIME_WRONG = 710,
            MERGE_CD_GEM_NOT_ENOUGH = 720,
            MERGE_CD_GEM_WRONG = 721,
            USE_EQUIP_LEVEL_LOW = 731,
        };
    };
    struct CardForChestError {
        enum : std::int32_t {
            // Stars and cards are counted apart from the coins, gems and tokens of Common.
            INSUFFICIENT_STARS = 800,
            INSUFFICIENT_CARDS = 801,
            RECYCLE_NOT_ALLOWED = 802,
            REACH_MAX_SKIP_CD_COUNT = 803,
        };
    };
    struct SaveTheDogError {
        enum : std::int32_t {
            INSUFFICIENT_SAVE_DOG_ENERGY = 900,
            INVALID_SAVE_DOG_LEVEL = 901,
        };
    };
    // Shares the nine hundreds with SaveTheDogError, so the hundreds of a code do not always tell
    // its group.
    struct BoatRaceError {
        enum : std::int32_t {
            WRONG_RACE_STATUS = 920,
            WRONG_RACE_ID = 921,
        };
    };
    // Below zero, so they cannot clash with the server's codes. getDescription() gives both a key
    // by name; by number, TIMEOUT would look for "error_popup_-200".
    struct TimeOut {
        enum : std::int32_t {
            NO_INTERNET = -100,
            TIMEOUT = -200,
        };
    };
    // Far above the server's codes, which leaves those room to grow. Their texts are found by
    // number in the same way: UPDATE_APP has "error_popup_90007".
    struct ClientErrorCode {
        enum : std::int32_t {
            SERVER_DISCONNECTED = 90001,
            INVALID_CHARACTERS = 90002,
            CHECK_NETWORK = 90003,
            PRODUCT_NOT_AVAILABLE = 90004,
            PAYMENT_NOT_INIT = 90005,
            PRODUCT_STILL_PURCHASING = 90006,
            UPDATE_APP = 90007,
            CANNOT_CONNECT_SERVER = 90008,
            BULDING_NEED_FIX = 90009,
            BULDING_ALREADY_FIX = 90010,
            AD_NOT_FOUND = 90011,
            DOWNLOAD_ERROR = 90012,
            GP_DISCONNECT = 90013,
        };
    };

    // Changing this cuts off the texts of all codes that are looked up by number.
    static constexpr const char* ERROR_DESC_BASE = "error_popup_";  // and the code: the key of its text

    // What the player reads.
    static std::string getDescription(std::int32_t errorCode);
};
