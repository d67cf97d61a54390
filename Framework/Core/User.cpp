/*
 * Moves the player's record between memory and two local files, one holding it as JSON and one
 * holding the big coin count as decimal text. Setters change the copy in memory and raise one
 * shared dirty flag, which Save turns into a write of both files. Loaded fetches the record on
 * first use, so no caller here has to run Init first. Lists indexed by id go through Has, At and
 * Put, so an id past the end reads as zero or false.
 */
#include "Framework/Core/User.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/FileSaveUtil.h"

namespace Quorvel {

static constexpr char FILE_NAME[] = "UserData", FILENAME_BIGCOIN[] = "UserData_BigCoin";

User::UserData User::UserData::LoadFromLocal() {
    std::string text = FileSaveUtil::Load(FILE_NAME);
    Json json = Json::Parse(text);
    bool isNew = !json.IsObject();
    // A text that is no JSON object is marked bad and an older copy is tried. isNew stays true, so
    // whatever comes out is written back at once.
    if (isNew) {
        FileSaveUtil::MarkBad(FILE_NAME);
        json = Json::Parse(FileSaveUtil::LoadOlder(FILE_NAME));
    }
    UserData data;
    FromJson(json, data);
    if (data.banner_total_cnt.empty()) {
        data.banner_total_cnt = data.banner_daily_cnt = data.banner_daily_time = Counters(BANNER_ID_MAX);
        isNew = true;
    }
    if (data.timeOffsetStr.empty()) {
        data.timeOffsetStr = ToText(double(Time::LocalTicks() - Time::UtcTicks()) / (3600.0 * Time::TicksPerSecond), "r");
        isNew = true;
    }
    // _timeOffset isn't stored itself; it is worked out from the text on each load. A device nine
    // hours ahead of UTC gives 9.
    TryParse(data.timeOffsetStr, data._timeOffset);
    if (isNew) data.SaveToLocal();
    return data;
}
void User::UserData::SaveToLocal(std::function<void(bool)> whenDone) {
    updateTime = DateTime::Now().ToText();
    FileSaveUtil::SaveTogether({{FILE_NAME, ToJson(*this).Write()}}, std::move(whenDone));
}

DateTime User::SteadyNow() {
    // The clock is read once, on the first call. If that is at 10:00:12 with RealNow at 12, start
    // is 10:00:00, and at RealNow 90 the answer is 10:01:30 whatever the clock says by then.
    static const DateTime start = DateTime::Now().AddSeconds(-Time::RealNow());
    return start.AddSeconds(Time::RealNow());
}

void User::Init(bool dataClear) {
    if (dataClear || !*_data) _data = UserData::LoadFromLocal();
    std::string coins = FileSaveUtil::Load(FILENAME_BIGCOIN);
    // set_str returns 0 when the text is a valid number. Otherwise the count falls back to 0, and
    // the file is marked bad only if it held something.
    if (_bigCoin->set_str(coins, 10) == 0) return;
    _bigCoin = 0;
    if (!coins.empty()) FileSaveUtil::MarkBad(FILENAME_BIGCOIN);
}
User::UserData& User::Loaded() {
    if (!*_data) Init(false);
    return **_data;
}
void User::Save() {
    if (!_dirty) return;
    // Cleared before the writes: clearing it afterwards could wipe out a failure that check has
    // already reported, and with it the next attempt.
    _dirty = false;
    auto check = [](bool isSaved) {
        if (!isSaved) _dirty = true;
    };
    Loaded().SaveToLocal(check);
    FileSaveUtil::SaveTogether({{FILENAME_BIGCOIN, _bigCoin->get_str()}}, check);
}

void User::SetCoin(int32_t coin) {
    Set(Loaded().coin, coin < 0 ? 0 : coin);
    OnChangedCoinEvent(Coin());
}
void User::SetBigCoin(const BigInteger& coin) {
    Set(*_bigCoin, coin < 0 ? BigInteger(0) : coin);
    OnChangeBigCoinEvent(_bigCoin);
}
void User::SetFIREBASE_UID(const std::string& id) {
    if (Loaded().fb_id.empty()) Set(Loaded().fb_id, id);
}
void User::SetNoAds(bool noAds) {
    if (noAds == NoAds()) return;
    Set(Loaded().no_ads, noAds);
    RefreshNoAds();
}
void User::SetIsOnOpenAppAds(bool isOn) {
    if (isOn != IsOnOpenAppAds()) Set(Loaded().isOnOpenAppAds, isOn);
}

template<class List> static bool Has(const List& list, int32_t id) { return id >= 0 && size_t(id) < list.size(); }
template<class List> static typename List::value_type At(const List& list, int32_t id) {
    return Has(list, id) ? list[size_t(id)] : typename List::value_type{};
}
template<class List> static void Put(List& list, int32_t id, typename List::value_type value) {
    // Callers must turn negative ids away first, since the cast would make them huge. Id 150 in a
    // list of 101 grows it to 151, with zeros or false between.
    if (!Has(list, id)) list.resize(size_t(id) + 1);
    list[size_t(id)] = value;
}

int32_t User::GetSkinCnt(int32_t skinID) { return At(Loaded().skin_piece_cnt, skinID); }
bool User::IsSkinFound(int32_t skinID) { return At(Loaded().skin_find, skinID); }
bool User::IsSkinUnlocked(int32_t skinID) { return At(Loaded().skin_unlock, skinID); }
void User::IncreaseSkinCnt(int32_t skinID, int32_t val) {
    if (skinID < 0) return;
    Put(Loaded().skin_piece_cnt, skinID, GetSkinCnt(skinID) + val);
    _dirty = true;
}
void User::SetSkinFound(int32_t skinID) {
    if (skinID < 0) return;
    Put(Loaded().skin_find, skinID, true);
    _dirty = true;
}
void User::SetSkinUnlocked(int32_t skinID) {
    if (skinID < 0) return;
    Put(Loaded().skin_unlock, skinID, true);
    _dirty = true;
}
void User::SetSkinUnlockedAll() {
    for (bool& isUnlocked : Loaded().skin_unlock) isUnlocked = true;
    _dirty = true;
}

// Only the day of the month is stored, so the same day of another month goes on counting.
void User::StartBannerDay(int32_t bannerID) {
    int32_t today = DateTime::Now().Day();
    // Days start at 1, so a stored 0 never matches and a banner's first use starts its day.
    if (At(Loaded().banner_daily_time, bannerID) == today) return;
    Put(Loaded().banner_daily_time, bannerID, today);
    Put(Loaded().banner_daily_cnt, bannerID, 0);
    _dirty = true;
}
int32_t User::GetBannerCount(int32_t bannerID) { return At(Loaded().banner_total_cnt, bannerID); }
int32_t User::GetDailyBannerCount(int32_t bannerID) {
    // Reading can change the record: the first question on a new day zeroes the daily count and
    // marks the record dirty.
    if (!Has(Loaded().banner_total_cnt, bannerID)) return 0;
    StartBannerDay(bannerID);
    return At(Loaded().banner_daily_cnt, bannerID);
}
void User::IncreaseBannerCount(int32_t bannerID) {
    if (!Has(Loaded().banner_total_cnt, bannerID)) return;
    StartBannerDay(bannerID);
    for (auto* counts : {&Loaded().banner_total_cnt, &Loaded().banner_daily_cnt}) Put(*counts, bannerID, At(*counts, bannerID) + 1);
    _dirty = true;
}

} // namespace Quorvel
