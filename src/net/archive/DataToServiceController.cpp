/*
 * Gathers copies of the player's records into one snapshot and uploads it: at the start, every six
 * minutes while saving isn't paused, and on the first frame after a pause. Once the server has
 * answered, the snack shop and crystal store records that were sent are removed from the device;
 * after a failure they stay and go with the next upload. Deleting the account is a separate
 * request that the caller waits for.
 */
#include "net/archive/DataToServiceController.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/ExchangeRecordController.h"
#include "data/player/GameInfo.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/MemberAccountDto.h"
#include "data/player/Worlds.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/materials/MaterialDto.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/store/TownStores.h"
#include "engine/text/Texts.h"
#include "framework/PlayerWork.h"
#include "framework/StartStep.h"
#include "net/MemberDataApi.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/archive/PlayerInfoService.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// The body of the upload. Only members listed in FIELDS are written, so a new one has to be added
// there too. Several members share the name of their type, which is why the types are written with
// their namespace.
struct MemberConverData {
    std::string GoogleUserId, OriginalUserId;
    std::vector<GameWorldDto> GameWorldDtos;
    kelvrax::PlayerInfoDto PlayerInfoDto;
    std::optional<kelvrax::MemberAdRecord> MemberAdRecord;
    std::vector<OrderRecord> OrderRecords;
    MemberInfoDto MemberInfoDtos;
    GameInfoDto GameInfoDtos;
    std::optional<kelvrax::MemberAccountDto> MemberAccountDto;
    std::vector<kelvrax::SnackShopRecord> SnackShopRecord;
    std::vector<kelvrax::CrystalStoreRecord> CrystalStoreRecord;
    std::optional<kelvrax::PlayerBossRecord> PlayerBossRecord;
    std::vector<MtInAllDto> Mts;
    std::string Language;
    kelvrax::PlayerFbmRecord PlayerFbmRecord;
    std::optional<kelvrax::PlayerDeepRecord> PlayerDeepRecord;
    std::map<std::string, std::string> KeyValueData;
    std::vector<kelvrax::ExchangeRecordDto> ExchangeRecordDto;
    FIELDS(GoogleUserId, OriginalUserId, GameWorldDtos, PlayerInfoDto, MemberAdRecord, OrderRecords, MemberInfoDtos,
           GameInfoDtos, MemberAccountDto, SnackShopRecord, CrystalStoreRecord, PlayerBossRecord, Mts, Language,
           PlayerFbmRecord, PlayerDeepRecord, KeyValueData, ExchangeRecordDto)
};

constexpr Endpoint<MemberConverData> Upload{MemberDataApi::ToData};

// Copies the records, so later changes to the collection don't reach the snapshot.
template <class T>
std::vector<T> AllOf() {
    std::vector<T> records;
    for (const auto& [id, record] : Collection<T>::All()) records.push_back(record);
    return records;
}

// Takes the first record in the collection's order and ignores further ones. An empty collection
// gives nullopt instead of a record with default values.
template <class T>
std::optional<T> FirstOf() {
    const auto& records = Collection<T>::All();
    return records.empty() ? std::nullopt : std::optional(records.begin()->second);
}

std::vector<MtInAllDto> SelectMts() {
    std::vector<MtInAllDto> totals = AllOf<MtInAllDto>();
    for (MtInAllDto& total : totals)
        if (const MaterialDto* now = Records<&MaterialDto::materialId>::Get(total.Mid)) total.Count = now->count;
    return totals;
}

std::map<std::string, std::string> AutoBattleCounts() {
    std::map<std::string, std::string> counts;
    for (const Value<int>& count : {AutoBattles, AutoTravels})
        if (const auto stored = count.Find()) counts[count.Key()] = std::to_string(*stored);
    return counts;
}

MemberConverData Snapshot() {
    MemberConverData data;
    // Filled from UserId whatever the channel is.
    data.GoogleUserId = CurrentUserInfoManager::Instance().UserId;
    data.OriginalUserId = CurrentLoginUserInfoManager::Instance().OriginalUserId;
    data.GameWorldDtos = AllOf<GameWorldDto>();
    data.PlayerInfoDto = PlayerInfoService::GetPlayerInfo();
    data.MemberAdRecord = FirstOf<MemberAdRecord>();
    data.OrderRecords = AllOf<OrderRecord>();
    data.MemberInfoDtos = MemberInfo::Get();
    data.GameInfoDtos = GameInfo::Get();
    data.MemberAccountDto = FirstOf<MemberAccountDto>();
    data.SnackShopRecord = AllOf<SnackShopRecord>();
    data.CrystalStoreRecord = AllOf<CrystalStoreRecord>();
    data.PlayerBossRecord = FirstOf<PlayerBossRecord>();
    data.Mts = SelectMts();
    data.Language = engine::Texts::Language();
    constexpr int dragonLair = 1;
    // Only this one dungeon is reported, by its highest passed difficulty.
    data.PlayerFbmRecord.FbmDifficulty = MemberDungeons::Find(dragonLair).MaxPassDifficulty;
    // Without an OreDeepDto the field stays empty, so no record differs from a depth of 0.
    if (const auto mine = FirstOf<OreDeepDto>()) data.PlayerDeepRecord = PlayerDeepRecord{mine->CurrentLineDeep};
    data.KeyValueData = AutoBattleCounts();
    data.ExchangeRecordDto = ExchangeRecordController::GetAll();
    return data;
}

// What was exchanged while the upload was under way goes with the next one.
template <class T>
void RemoveSent(const std::vector<T>& sent) {
    // Goes by the ids in the copies that were sent, not by what the collection holds now.
    for (const T& record : sent) Collection<T>::Remove(record._id);
}

// From time to time while nobody fights, and right after a fight, which may have changed the rankings.
class Uploads : public engine::Singleton<Uploads> {
public:
    void Update(float real) {
        constexpr float Interval = 360;
        // A pause keeps the time at the full 360 s, so the first frame without it uploads at once.
        // Saving starts out paused, so the same holds for the first time that it is renewed.
        elapsed_ = BuiltinDataComponent::Instance().IsPaused() ? Interval : elapsed_ + real;
        // The pause is asked again because the time alone would pass the check during it.
        if (elapsed_ < Interval || BuiltinDataComponent::Instance().IsPaused()) return;
        // Starts over without waiting for the answer: a failed upload is tried again after the
        // next full interval, or after a pause.
        elapsed_ = 0;
        DataToServiceController::ToData();
    }

private:
    float elapsed_ = 0;
};
const bool uploading = PlayerWork::Add([](engine::FrameTime frame) { Uploads::Instance().Update(frame.real); });
const StartStep upload(StartTurn::Loads, "how the player stands, for the server", DataToServiceController::ToData);

}  // namespace

void DataToServiceController::ToData() {
    const MemberConverData data = Snapshot();
    // The answer comes after this method has returned and data is gone, so the callback holds its
    // own copies of both lists.
    Upload.Send(data, [snacks = data.SnackShopRecord, crystals = data.CrystalStoreRecord](const auto& answer) {
        if (!answer) return;
        DBComponent::Together([&] {
            RemoveSent(snacks);
            RemoveSent(crystals);
        });
    });
}

engine::Task<bool> DataToServiceController::DeleteAccount() {
    const auto& user = CurrentUserInfoManager::Instance();
    const DeleteMemberAsk ask{user.UserId, Requests::getHttpToken(), user.Channel};
    const auto answer = co_await MemberDataApi::DeleteAccount(ask);
    // Only the server's side is concerned here. The records on the device stay until
    // BuiltinDataComponent::DeleteData4Player removes them.
    if (!answer) ShowTip("Delete Account Failed,Please Check Net And Retry.");
    co_return static_cast<bool>(answer);
}

}  // namespace kelvrax
