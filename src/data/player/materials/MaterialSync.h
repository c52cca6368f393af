// Brings the player's changes of what the game server keeps to the server. A change is stored with whatever it belongs
// to and sent after that; it stays stored until the server has confirmed it, across restarts, and is never dropped.
#pragma once

#include <map>
#include <set>

#include "data/player/materials/MaterialDto.h"
#include "engine/app/Session.h"
#include "engine/base/Ref.h"
#include "engine/motion/Completion.h"
#include "engine/motion/Task.h"

namespace kelvrax {

// Money that the server was asked to take and that nothing has been bought with yet. If it comes to nothing, also
// because the game ended in between, the amount goes back.
struct OpenSpendDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Materials_OpenSpendDto";
    std::string uniqueCode;
    std::int32_t material = 0;
    std::int64_t count = 0;
    bool taken = false;  // the server has said so
    FIELDS_AFTER(StoredRecord, uniqueCode, material, count, taken)
};

// Negative takes away; without more than is there, unless `belowZero`.
AssetChangeHisDto ToChange(int material, std::int64_t count, const std::string& uniqCode, bool belowZero = false);

class MaterialSync : public engine::Singleton<MaterialSync>, public engine::Trackable {
public:
    // What the player's own unconfirmed changes add to the server's last word.
    static std::int64_t OpenChange(int material);

    // Belongs to the caller's transaction. The server knows a change by its material and code.
    static void Queue(int material, std::int64_t count, const std::string& uniqCode);

    // To changes that were queued in this transaction, by material and code.
    static void AddExchange(const std::set<std::pair<int, std::string>>& codes, const ExchangeRecordDto& record);

    // Before a payment: of what the server hasn't heard of it would refuse to take any. Being static, it is finished
    // also when the page that asked has closed.
    static engine::Task<> SendGains(int material);

    // A spend that is being paid for by somebody who is still there.
    void Hold(int spend) { held_.insert(spend); }
    void LetGo(int spend);  // unless it was used, it goes back

    // After the player's file was replaced by one of another moment, the server's side follows it; until it has,
    // nothing else is sent. Part of the transaction that replaces it.
    static void FollowFile(std::int64_t time = 0);  // of the copy, in ms; 0: nobody knows
    engine::Task<bool> CatchUp();                   // false: the server gives no answer yet

    // How far the file has come, as JSON. Each request has it along, so the server inside the game hears it before it
    // gives or takes anything: should a crash take the end of the file right after that, it knows what to undo. Empty:
    // there is no file yet.
    static std::string FileState();
    // Since when the end of the file is missing, in ms; 0: it isn't. Asked before any balance is read.
    static engine::Task<std::int64_t> FindLoss();
    // Game and server agree again: the server follows the file where it has to, and where it has lost the end of its
    // own it gets back what the player's knows. Before anything is sent: that would make the server's balances look
    // newer.
    engine::Task<> CompareBalances();

    bool IsSynchronizing() const { return !underWay_.empty(); }  // waits for an answer

    // Reads balances. False: no answer; then they are asked for again with each tick, as the server may have given
    // some.
    engine::Task<bool> FetchRemoteMaterial(std::vector<int> materials);

    void OnTick();  // every 30 s

private:
    struct Patience {
        int attempts = 0;
        int ticks = 0;  // still to wait
    };
    void SendNew();
    void Send(std::vector<int> changes);
    engine::Task<> CatchUpFirst();
    engine::Task<bool> ReadBalances(std::vector<int> materials);
    engine::Task<> ReadAgain();
    engine::Task<> SendTogether(std::vector<int> changes);
    engine::Task<> GiveBack(int spend);

    engine::Routines routines_;
    std::set<int> underWay_, held_;
    std::set<int> unread_;  // materials whose balance got no answer
    std::map<int, Patience> patience_;
    std::optional<engine::Completion<bool>> catchingUp_;
};

}  // namespace kelvrax
