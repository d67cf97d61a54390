/*
 * Holds the player's saved state behind static getters and setters, so any code can reach it
 * without an object. A getter of the record goes through Loaded, which reads the file if nothing
 * has yet; a setter goes through Set, which also marks the state as changed. Save then writes it
 * out, and does nothing when the mark isn't set. Coins and the no-adverts flag also raise events,
 * so that displays can follow them. The big coin count lives outside UserData and has a file of
 * its own.
 */
#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Text/Json.h"
#include "Framework/Util/BigInteger.h"
#include <deque>
#include <functional>
#include <optional>

// Unlike a vector's, its flags have places of their own.
template<> struct Engine::ListOf<std::deque<bool>> : std::true_type { using Element = bool; };

namespace Quorvel {

using namespace Engine;

// A kit: not all of it is used. The framework's own record of the player, whatever the game: adverts seen, purchases, coins, skins. Changes
// are kept in memory until Save.
class User {
public:
    // The highest ids, not the number of entries: the lists are made one longer, so ids 0 to 100
    // and 0 to 10 have a place from the start.
    static constexpr int32_t SKIN_ID_MAX = 100, BANNER_ID_MAX = 10;

    // The record as it is stored. Names and order are the file's.
    struct UserData {
        int32_t score = 0, last_ranking = 0;
        std::string fb_id; // of the analytics service
        // A skin of -1 is outside the skin lists, so looking it up there gives a count of 0 and
        // false for the flags.
        int32_t color = -1, skin = -1, item = -1;
        int32_t coin = 0, key = 0;
        int32_t stage = 1, cur_stage = 1, level = 1;
        int32_t purchaseCount = 0;
        float totalIapRev = 0, totalIaaRev = 0, totalAdRvRev = 0, lastRvRev = 0; // revenues
        int32_t adimpressionCount = 0, rvimpressionCount = 0, isimpressionCount = 0;
        std::string nick_name, country = "US";
        // createTime is taken when the object is made. updateTime is stamped by SaveToLocal just
        // before each write.
        std::string createTime = DateTime::Now().ToText(), updateTime;
        // These three are indexed by the same banner id, and loading replaces them together when
        // the totals are empty.
        std::vector<int32_t> banner_total_cnt = Counters(BANNER_ID_MAX), banner_daily_cnt = Counters(BANNER_ID_MAX),
                             banner_daily_time = Counters(BANNER_ID_MAX); // the day of the month of the last count
        std::vector<int32_t> skin_piece_cnt = Counters(SKIN_ID_MAX);
        // A deque rather than a vector, because unlocking them all walks the flags by bool&, which
        // vector<bool> can't give.
        std::deque<bool> skin_unlock = std::deque<bool>(SKIN_ID_MAX + 1), skin_find = std::deque<bool>(SKIN_ID_MAX + 1);
        bool is_country_unlocked = false, is_reward_shown = false, no_ads = false;
        int32_t roundCoin = 0;
        bool isOnOpenAppAds = false;
        std::string timeOffsetStr;

        // Returns a fresh record and leaves the one User holds alone; Init is what puts it in
        // place.
        static UserData LoadFromLocal();
        // whenDone hears whether the write succeeded. User::Save relies on it to mark the state
        // dirty again after a failure.
        void SaveToLocal(std::function<void(bool)> whenDone = {});
        double TimeOffset() const { return _timeOffset; } // hours from UTC, fixed at the first start
        // Uses the stored offset, not the device's present zone, so a journey doesn't shift the
        // player's day. An offset of 9 adds 32400 seconds to UTC.
        DateTime LocalNow() const { return DateTime::UtcNow().AddSeconds(_timeOffset * 3600); }

        // _timeOffset is left out on purpose of this list: LoadFromLocal derives it from
        // timeOffsetStr, so the two can't disagree in the file.
        FIELDS(UserData, void, score, last_ranking, fb_id, color, skin, item, coin, key, stage, cur_stage, level, purchaseCount,
               totalIapRev, totalIaaRev, totalAdRvRev, lastRvRev, adimpressionCount, rvimpressionCount, isimpressionCount, nick_name,
               country, createTime, updateTime, banner_total_cnt, banner_daily_cnt, banner_daily_time, skin_piece_cnt, skin_unlock,
               skin_find, is_country_unlocked, is_reward_shown, no_ads, roundCoin, isOnOpenAppAds, timeOffsetStr, _unknown)

    private:
        // One entry more than maxId, each starting at 0; a maxId of 10 gives 11 counters.
        static std::vector<int32_t> Counters(int32_t maxId) { return std::vector<int32_t>(size_t(maxId) + 1); }
        double _timeOffset = 0;
        Json _unknown{};
    };

    // Loading again replaces the record in memory, so changes not yet saved are lost. The big coin
    // count is read from its file either way.
    static void Init(bool dataClear); // with it set, loads again
    // Tells whether a record is in memory, without loading one as the getters would.
    static bool IsInitialize() { return _data->has_value(); }
    static void Save(); // if something has changed
    static DateTime UtcNow() { return DateTime::UtcNow(); }
    static DateTime LocalNow() { return Loaded().LocalNow(); }
    static DateTime SteadyNow(); // for what passes within a run: whoever sets his clock changes nothing

    // Coins, never below 0
    static int32_t Coin() { return Loaded().coin; }
    static void SetCoin(int32_t coin);
    static int32_t RoundCoin() { return Loaded().roundCoin; }
    // A negative amount is stored as 0. Unlike SetCoin, this raises no event.
    static void SetRoundCoin(int32_t coin) { Set(Loaded().roundCoin, coin < 0 ? 0 : coin); }
    static int32_t Key() { return Loaded().key; }
    static void SetKey(int32_t key) { Set(Loaded().key, key < 0 ? 0 : key); }
    // Returns the count in memory and doesn't trigger loading, so Init or a getter of the record
    // has to come first.
    static const BigInteger& BigCoin() { return _bigCoin; }
    static void SetBigCoin(const BigInteger& coin);
    static int32_t LastLoseCoin() { return _lastLoseCoin; }
    // Kept only in memory: it isn't part of the record and doesn't mark it dirty.
    static void SetLastLoseCoin(int32_t coin) { _lastLoseCoin = coin; }
    // Raised by each SetCoin, even when the amount stays the same, with the amount after it has
    // been held at 0 or above.
    static inline Engine::RunEvent<int32_t> OnChangedCoinEvent;
    static inline Engine::RunEvent<const BigInteger&> OnChangeBigCoinEvent;

    static int32_t Stage() { return Loaded().stage; }
    static void SetStage(int32_t stage) { Set(Loaded().stage, stage); }
    static int32_t CurStage() { return Loaded().cur_stage; }
    static void SetCurStage(int32_t stage) { Set(Loaded().cur_stage, stage); }
    static int32_t Level() { return Loaded().level; }
    static void SetLevel(int32_t level) { Set(Loaded().level, level); }

    // The reference points into the record and shows later changes; copy it to keep the present
    // name.
    static const std::string& NickName() { return Loaded().nick_name; }
    static void SetNickName(const std::string& name) { Set(Loaded().nick_name, name); }
    static const std::string& Country() { return Loaded().country; }
    static void SetCountry(const std::string& country) { Set(Loaded().country, country); }
    static int32_t Skin() { return Loaded().skin; }
    static void SetSkin(int32_t skin) { Set(Loaded().skin, skin); }
    static int32_t Item() { return Loaded().item; }
    static void SetItem(int32_t item) { Set(Loaded().item, item); }
    static int32_t Color() { return Loaded().color; }
    static void SetColor(int32_t color) { Set(Loaded().color, color); }
    static int32_t Score() { return Loaded().score; }
    static void SetScore(int32_t score) { Set(Loaded().score, score); }
    static int32_t LastRanking() { return Loaded().last_ranking; }
    static void SetLastRanking(int32_t ranking) { Set(Loaded().last_ranking, ranking); }
    static bool IsCountryUnlocked() { return Loaded().is_country_unlocked; }
    static void SetIsCountryUnlocked(bool isUnlocked) { Set(Loaded().is_country_unlocked, isUnlocked); }
    static bool IsRewardShown() { return Loaded().is_reward_shown; }
    static void SetIsRewardShown(bool isShown) { Set(Loaded().is_reward_shown, isShown); }

    // Adverts and purchases
    static int32_t AdImpressionCount() { return Loaded().adimpressionCount; }
    static void SetAdImpressionCount(int32_t count) { Set(Loaded().adimpressionCount, count); }
    static int32_t IsImpressionCount() { return Loaded().isimpressionCount; }
    static void SetIsImpressionCount(int32_t count) { Set(Loaded().isimpressionCount, count); }
    static int32_t RvImpressionCount() { return Loaded().rvimpressionCount; }
    static void SetRvImpressionCount(int32_t count) { Set(Loaded().rvimpressionCount, count); }
    static int32_t PurchaseCount() { return Loaded().purchaseCount; }
    static void SetPurchaseCount(int32_t count) { Set(Loaded().purchaseCount, count); }
    static float LastRvRev() { return Loaded().lastRvRev; }
    // The revenue setters replace the value. To add to a total, read it first and pass the sum.
    static void SetLastRvRev(float revenue) { Set(Loaded().lastRvRev, revenue); }
    static float TotalIaaRev() { return Loaded().totalIaaRev; }
    static void SetTotalIaaRev(float revenue) { Set(Loaded().totalIaaRev, revenue); }
    static float TotalAdRvRev() { return Loaded().totalAdRvRev; }
    static void SetTotalAdRvRev(float revenue) { Set(Loaded().totalAdRvRev, revenue); }
    static float TotalIapRev() { return Loaded().totalIapRev; }
    static void SetTotalIapRev(float revenue) { Set(Loaded().totalIapRev, revenue); }
    // Answers with an empty string while no record is loaded, instead of loading one, and returns
    // a copy for that reason.
    static std::string FIREBASE_UID() { return *_data ? (*_data)->fb_id : std::string(); }
    static void SetFIREBASE_UID(const std::string& id); // the first one stays
    static bool NoAds() { return Loaded().no_ads; }
    static void SetNoAds(bool noAds);
    // Raised after the new value is stored, so a listener that asks NoAds gets the new answer.
    // Setting the same value again raises nothing.
    static inline Engine::RunEvent<> RefreshNoAds; // it has changed
    static bool IsOnOpenAppAds() { return Loaded().isOnOpenAppAds; }
    static void SetIsOnOpenAppAds(bool isOn);
    static inline DateTime LastAdTime = SteadyNow();

    // Skins: any id reads, and from 0 on any can be written
    static int32_t GetSkinCnt(int32_t skinID);
    static bool IsSkinFound(int32_t skinID);
    static bool IsSkinUnlocked(int32_t skinID);
    static void IncreaseSkinCnt(int32_t skinID, int32_t val);
    static void SetSkinFound(int32_t skinID);
    static void SetSkinUnlocked(int32_t skinID);
    static void SetSkinUnlockedAll();

    // Banners, in all and on this day
    static int32_t GetBannerCount(int32_t bannerID);
    static int32_t GetDailyBannerCount(int32_t bannerID);
    static void IncreaseBannerCount(int32_t bannerID);

private:
    static UserData& Loaded(); // loads it when nobody has
    // Marks the state dirty even when the value is the same; setters that want to avoid a needless
    // write compare first. A direct write to a field must set _dirty itself, or Save will skip it.
    template<class T> static void Set(T& field, const T& value) {
        field = value;
        _dirty = true;
    }
    // Has to run before a daily count is read or raised, as it zeroes the count left from another
    // day.
    static void StartBannerDay(int32_t bannerID);

    static inline Engine::RunValue<std::optional<UserData>> _data;
    // One flag for both files: a change to either the record or the big coin count makes Save
    // write both.
    static inline Engine::RunValue<bool> _dirty = false;
    static inline Engine::RunValue<int32_t> _lastLoseCoin = 0;
    static inline Engine::RunValue<BigInteger> _bigCoin;
};

} // namespace Quorvel
