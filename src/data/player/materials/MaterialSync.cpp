/*
 * Keeps the stored queue of the player's balance changes in step with the game server. Queue
 * stores a change and, after the commit, SendNew passes it through Send to SendTogether; Confirm
 * then takes it out of the queue and books it in MaterialDataManager. OnTick drives the
 * repetition: changes that failed, spends that nobody holds, balances that couldn't be read. An
 * open Moment goes before all that, and sending and reading wait until CatchUp has the server's
 * answer. underWay_ holds what awaits an answer, change ids as they are and spend ids negated, so
 * that a tick doesn't start the same work twice.
 */
#include "data/player/materials/MaterialSync.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Records.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "framework/PlayerWork.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using Changes = Collection<AssetChangeHisDto>;
using Spends = Collection<OpenSpendDto>;

// Stored with the request itself, so a restart before the server has answered doesn't lose what it
// must be told.
struct FileMoment {
    bool isOpen = false;  // the server hasn't followed yet
    MaterialRemoteApi::RestoreAsk ask;
    FIELDS(isOpen, ask)
};
const Value<FileMoment> Moment{"archive.server.follows"};
const Value<std::string> FileName{"archive.file"};  // the server knows it by this

MaterialRemoteApi::FileState StateOfFile() {
    return {FileName.Get(), DBComponent::GetDataVersion()};
}

constexpr float TickSeconds = 30;
// At 30 s a tick this is 50 minutes.
constexpr int LongestWait = 100;  // ticks

const bool ticking = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    waited += frame.real;
    if (waited < TickSeconds) return;
    // The rest is dropped: a frame of 95 s gives one tick, not three, and the next comes 30 s
    // later.
    waited = 0;
    MaterialSync::Instance().OnTick();
});

std::int64_t VersionOf(int material) {
    return Records<&MaterialDto::materialId>::Find(std::to_string(material)).Version;
}

// Those of which the player's file knows a later version than the server.
std::vector<AssetInfoDto> KnownLater(const std::vector<AssetInfoDto>& balances) {
    std::vector<AssetInfoDto> later;
    for (const AssetInfoDto& balance : balances) {
        const std::string material = std::to_string(MaterialDataManager::MaterialOf(balance.assetCode));
        const MaterialDto& known = Records<&MaterialDto::materialId>::Find(material);
        // A balance without a version counts as version 0. Version 7 in the file against 5 from
        // the server goes into the list, 7 against 7 doesn't.
        if (known.Version > balance.version.value_or(0))
            later.push_back({balance.assetCode, known.count, 0, known.Version, known.ExpireInfo});
    }
    return later;
}

// The changes are part of the server's balances now. False: that can't be stored yet.
bool Confirm(const std::vector<AssetChangeHisDto>& changes, const std::vector<AssetInfoDto>& balances) {
    // By their codes: meanwhile their places in the file may be others'.
    using Code = std::pair<std::string, std::string>;
    const auto codeOf = [](const AssetChangeHisDto& change) { return Code(change.assetCode, change.uniqueCode); };
    std::set<Code> codes, open;
    for (const AssetChangeHisDto& change : changes) codes.insert(codeOf(change));
    // One transaction, because OpenChange loses the amount when the change is removed and
    // MaterialDataManager::Confirm gets it in exchange. If only the removal were stored, a gain of
    // 20 would be missing from both; if only the booking were, it would count twice.
    return DBComponent::DoSaveInTrans([&] {
        Changes::RemoveIf([&](const AssetChangeHisDto& change) {
            if (!codes.contains(codeOf(change))) return false;
            open.insert(codeOf(change));
            return true;
        });
        for (const AssetChangeHisDto& change : changes) {
            if (!open.erase(codeOf(change))) continue;  // sent twice, and the other answer was here first
            const auto balance = std::ranges::find(balances, change.assetCode, &AssetInfoDto::assetCode);
            MaterialDataManager::Confirm(change.material, change.changedCount,
                                         balance == balances.end() ? AssetInfoDto{} : *balance);
        }
    });
}

}  // namespace

// The asset code is for the server; the plain id stays in the record because OpenChange and
// Confirm go by it. The sign of `count` gives the direction, and `belowZero` is passed on without
// changing the amount.
AssetChangeHisDto ToChange(int material, std::int64_t count, const std::string& uniqCode, bool belowZero) {
    AssetChangeHisDto change;
    change.assetCode = MaterialDataManager::AssetCode(material);
    change.uniqueCode = uniqCode;
    change.changedCount = count;
    change.material = material;
    change.negative = belowZero;
    return change;
}

// Screens ask in each frame, and who plays without a connection has thousands of open changes.
std::int64_t MaterialSync::OpenChange(int material) {
    static std::map<int, std::int64_t> sums;
    static std::int64_t summed = -1;
    // The sums are made anew when Changes::Shape() differs from the last time; -1 makes the first
    // call do it. Whoever alters changedCount of a stored change must see to it that the shape
    // changes too, or the old sums stay in use.
    if (summed != Changes::Shape()) {
        sums.clear();
        for (const auto& [id, change] : Changes::All()) sums[change.material] += change.changedCount;
        summed = Changes::Shape();
    }
    const auto known = sums.find(material);
    std::int64_t sum = known == sums.end() ? 0 : known->second;
    // What the server has taken is in its balance already and isn't subtracted again. Changes of
    // +50 and -20 with an untaken spend of 10 give 20.
    for (const auto& [id, spend] : Spends::All())
        if (spend.material == material && !spend.taken) sum -= spend.count;
    return sum;
}

void MaterialSync::Queue(int material, std::int64_t count, const std::string& uniqCode) {
    Changes::Add(ToChange(material, count, uniqCode, count < 0));  // it has already happened here
    DBComponent::AfterCommit([] { Instance().SendNew(); }, "MaterialSync");
}

void MaterialSync::AddExchange(const std::set<std::pair<int, std::string>>& codes, const ExchangeRecordDto& record) {
    // The ids are gathered first, so that no record is changed while the loop still walks through
    // the collection.
    std::vector<int> changes;
    for (const auto& [id, change] : Changes::All())
        if (codes.contains({change.material, change.uniqueCode})) changes.push_back(id);
    for (const int id : changes) {
        Changes::Change(id, [&](AssetChangeHisDto& change) {
            change.exchangeId = record.exchangeId;
            change.exchangeDto = record;
        });
    }
}

// Does nothing when the deployment names a game server. A second call before the server has
// followed replaces the stored moment, so the file that was put in place last counts.
void MaterialSync::FollowFile(std::int64_t time) {
    if (!engine::Deployment::Text("GameServer").empty()) return;
    FileMoment moment{.isOpen = true};
    moment.ask.time = time;
    for (const MaterialDto& material : DBComponent::FindAll<MaterialDto>())
        if (material.Version > 0)
            moment.ask.balances.push_back({MaterialDataManager::RemoteMaterialPrefix + material.materialId,
                                           material.count, 0, material.Version, material.ExpireInfo});
    for (const OrderRecord& order : DBComponent::FindAll<OrderRecord>())
        moment.ask.orders.push_back(order.TransactionID);
    Moment.Set(moment);
}

std::string MaterialSync::FileState() {
    return DBComponent::IsOpen() && !FileName.Get().empty() ? rec::ToJson(StateOfFile()) : "";
}
engine::Task<std::int64_t> MaterialSync::FindLoss() {
    if (!engine::Deployment::Text("GameServer").empty()) co_return 0;
    // The name is given before the moment is looked at, so that CatchUp, too, can tell the server
    // which file it is.
    if (FileName.Get().empty()) FileName.Set(NumberUtil::GenShortUuid());
    if (Moment.Get().isOpen) co_return 0;
    const auto loss = co_await MaterialRemoteApi::TellFile(StateOfFile());
    co_return loss->since;
}

engine::Task<> MaterialSync::CompareBalances() {
    std::vector<int> known;
    for (const auto& [id, material] : Collection<MaterialDto>::All())
        if (material.Version > 0) known.push_back(std::atoi(material.materialId.c_str()));
    co_await FetchRemoteMaterial(std::move(known));
}

// True at once if there is nothing to follow. Callers that come while a request is out wait for
// its result instead of sending Restore again.
engine::Task<bool> MaterialSync::CatchUp() {
    if (!Moment.Get().isOpen) co_return true;
    if (catchingUp_) {
        // A copy, because catchingUp_ is reset before the waiting callers go on.
        const auto same = *catchingUp_;
        const bool isThere = co_await same;
        co_return isThere;
    }
    const engine::Ref<MaterialSync> self = this;
    const engine::Completion<bool> done;
    catchingUp_ = done;
    MaterialRemoteApi::RestoreAsk ask = Moment.Get().ask;
    // Taken now and not from the stored moment, as the file may have moved on since then.
    ask.state = StateOfFile();
    const auto answer = co_await MaterialRemoteApi::Restore(ask);
    if (!self) co_return false;
    const bool isThere = answer && DBComponent::DoSaveInTrans([] { Moment.Remove(); });  // else it is asked again
    // Reset before the result is given, so that a waiting caller who asks again after a failure
    // starts a new request and doesn't wait for the finished one.
    catchingUp_.reset();
    done.Set(isThere);
    co_return isThere;
}

// Changes with an entry in patience_ are left to OnTick; otherwise each new change would send the
// failed ones along and their waiting time would mean nothing.
void MaterialSync::SendNew() {
    std::vector<int> changes;
    for (const auto& [id, change] : Changes::All())
        if (!underWay_.contains(id) && !patience_.contains(id)) changes.push_back(id);
    Send(std::move(changes));
}

void MaterialSync::OnTick() {
    if (Moment.Get().isOpen) return void(routines_.Start(CatchUpFirst()));
    std::vector<int> changes;
    for (const auto& [id, change] : Changes::All()) {
        // A change that has no entry yet gets one with 0 ticks, falls to -1 and is sent with this
        // tick. The count stands still while a change is under way.
        Patience& patience = patience_[id];
        if (!underWay_.contains(id) && --patience.ticks <= 0) changes.push_back(id);
    }
    Send(std::move(changes));

    // Gathered first, because GiveBack removes spends from this collection, for a taken one
    // without waiting for any answer.
    std::vector<int> left;
    for (const auto& [id, spend] : Spends::All())
        if (!held_.contains(id)) left.push_back(id);
    for (const int spend : left) LetGo(spend);
    if (!unread_.empty()) routines_.Start(ReadAgain());
}

engine::Task<> MaterialSync::CatchUpFirst() {
    co_await CatchUp();
}

void MaterialSync::Send(std::vector<int> changes) {
    if (!changes.empty() && !Moment.Get().isOpen) routines_.Start(SendTogether(std::move(changes)));
}

engine::Task<> MaterialSync::SendTogether(std::vector<int> changes) {
    std::vector<AssetChangeHisDto> sent;
    for (const int id : changes)
        if (const auto open = Changes::All().find(id); open != Changes::All().end()) sent.push_back(open->second);
    underWay_.insert(changes.begin(), changes.end());
    if (sent.empty()) {
        for (const int id : changes) underWay_.erase(id);
        co_return;
    }
    const auto reply = co_await MaterialRemoteApi::ChangeMore(sent);
    // Without an answer no change is to blame, so the list isn't split and all of it waits. A
    // refused list is halved until the culprit is alone: 5 changes become 2 and 3, and what the
    // server accepts is confirmed on the way.
    const bool refused = !reply && reply.Code() != reply.NoAnswer;
    if (refused && changes.size() > 1) {  // one that the server refuses must not hold up the others
        std::vector<int> later(changes.begin() + static_cast<std::ptrdiff_t>(changes.size() / 2), changes.end());
        changes.resize(changes.size() / 2);
        co_await SendTogether(std::move(changes));
        co_await SendTogether(std::move(later));  // under way until it is their turn
        co_return;
    }
    for (const int id : changes) underWay_.erase(id);
    if (reply && Confirm(sent, *reply)) {
        for (const int id : changes) patience_.erase(id);
        co_return;
    }
    for (const AssetChangeHisDto& change : sent) {
        if (!Changes::All().contains(change._id)) continue;  // confirmed by another answer
        Patience& patience = patience_[change._id];
        // The pause grows by one tick with each failure: after the third the change waits 3 ticks,
        // or 90 s, up to LongestWait.
        patience.ticks = std::min(++patience.attempts, LongestWait);
        if (patience.attempts >= LongestWait)
            engine::Log::Error("The server doesn't take {} {}.", change.assetCode, change.uniqueCode);
    }
}

// Takes gains that are under way as well, so a change can be in two requests at once. That is why
// Confirm books only what it still finds in the queue.
engine::Task<> MaterialSync::SendGains(int material) {
    const bool isThere = co_await Instance().CatchUp();
    if (!isThere) co_return;
    std::vector<int> gains;
    for (const auto& [id, change] : Changes::All())
        if (change.material == material && change.changedCount > 0) gains.push_back(id);
    co_await Instance().SendTogether(std::move(gains));
}

void MaterialSync::LetGo(int spend) {
    held_.erase(spend);
    if (Moment.Get().isOpen) return;  // the next tick sees to it
    // Changes and spends are counted in separate collections and may have the same id, so spend 7
    // is entered as -7. If it is there already, it is being given back and isn't started again.
    if (Spends::All().contains(spend) && underWay_.insert(-spend).second) routines_.Start(GiveBack(spend));
}

// Nobody knows whether the server took the amount, or still will when the request arrives late. So it is asked again
// under the same code, in a way that it can't refuse: then it has taken it once, and the amount can go back.
engine::Task<> MaterialSync::GiveBack(int spend) {
    const OpenSpendDto open = Spends::All().at(spend);
    Reply<AssetInfoDto> reply(0, {});
    if (!open.taken) {
        const AssetChangeHisDto change = ToChange(open.material, -open.count, open.uniqueCode, true);
        reply = co_await MaterialRemoteApi::ChangeMaterials(change);
    }
    underWay_.erase(-spend);
    if (!reply) co_return;  // the next tick asks again
    // An untaken spend of 500 is booked as -500 with the server's balance and queued as +500,
    // which comes to nothing in all. The gain needs a code of its own, since under the old one the
    // server would take it for the spend that it already knows.
    DBComponent::Transaction([&] {
        Spends::RemoveIf([&](const OpenSpendDto& other) { return other.uniqueCode == open.uniqueCode; });
        if (!open.taken) MaterialDataManager::Confirm(open.material, -open.count, *reply);
        Queue(open.material, open.count, open.uniqueCode + ".rollback");
    });
}

// Materials that got no answer stay in unread_ until some later read succeeds, whoever asked for
// it.
engine::Task<bool> MaterialSync::FetchRemoteMaterial(std::vector<int> materials) {
    const engine::Ref<MaterialSync> self = this;  // the player may sign out meanwhile
    const bool isRead = co_await ReadBalances(materials);
    if (!self) co_return isRead;
    for (const int material : materials) {
        if (isRead)
            unread_.erase(material);
        else
            unread_.insert(material);
    }
    co_return isRead;
}

engine::Task<> MaterialSync::ReadAgain() {
    // A copy, because FetchRemoteMaterial changes unread_ when the answer is there.
    std::vector<int> materials(unread_.begin(), unread_.end());
    co_await FetchRemoteMaterial(std::move(materials));
}

engine::Task<bool> MaterialSync::ReadBalances(std::vector<int> materials) {
    const bool isThere = co_await CatchUp();
    if (!isThere) co_return false;
    AssetGetReq ask;
    ask.channel = CurrentUserInfoManager::Instance().Channel;
    std::map<int, std::int64_t> known;
    for (const int material : materials) {
        ask.assertKeys.push_back(MaterialDataManager::AssetCode(material));
        // The versions from before the request show afterwards whether a balance was stored during
        // the wait; SetMaterialCount is told so.
        known[material] = VersionOf(material);
    }
    const auto reply = co_await MaterialRemoteApi::Gets(ask);
    if (!reply) co_return false;
    std::vector<AssetInfoDto> balances = *reply;
    const std::vector<AssetInfoDto> later = KnownLater(balances);
    // Only the server inside the game accepts balances from the file. Its reply replaces the older
    // entries before anything is stored, so the later counts aren't overwritten.
    if (!later.empty() && engine::Deployment::Text("GameServer").empty()) {
        const auto taken = co_await MaterialRemoteApi::TakeLaterOver(later);
        if (!taken) co_return false;
        for (const AssetInfoDto& balance : *taken)
            *std::ranges::find(balances, balance.assetCode, &AssetInfoDto::assetCode) = balance;
    }
    DBComponent::Together([&] {
        for (const AssetInfoDto& balance : balances) {
            const int material = MaterialDataManager::MaterialOf(balance.assetCode);
            if (!known.contains(material)) continue;
            const bool hasChangedMeanwhile = VersionOf(material) != known[material];
            MaterialDataManager::SetMaterialCount(material, balance, hasChangedMeanwhile);
        }
    });
    co_return true;
}

}  // namespace kelvrax
