/*
 * Queues changes to the player's file and stores them in order, each in its own transaction, with
 * Update trying again while the file can't be written. StoreTogether joins several into one
 * change. StoreToShow makes a change visible at once, in memory if need be, and queues the storing
 * of the copies.
 */
#include "framework/storage/StoreNowOrLater.h"

#include <deque>

#include "engine/app/Session.h"
#include "engine/base/Log.h"
#include "engine/base/While.h"
#include "engine/record/SqlDatabase.h"
#include "framework/PlayerWork.h"
#include "framework/storage/CopiesInMemory.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

constexpr float SecondsBetween = 5;
bool isStoring = false, isShown = false;

class Unstored final : public engine::Singleton<Unstored> {
public:
    ~Unstored() override { Store(); }

    // A new change prompts a try at once, whatever is left of the wait, but goes behind the older
    // ones.
    void Add(std::function<void()> change) {
        if (gathering_ > 0) return gathered_.push_back(std::move(change));
        changes_.push_back(std::move(change));
        Store();
    }
    void Gather() { ++gathering_; }
    void StoreGathered() {
        // Only the outermost StoreTogether hands them on, as one change: if one of them fails for
        // good, none is stored.
        if (--gathering_ > 0 || gathered_.empty()) return;
        Add([changes = std::exchange(gathered_, {})] {
            for (const auto& change : changes) change();
        });
    }
    void Update(float seconds) {
        wait_ -= seconds;
        if (!changes_.empty() && wait_ <= 0) Store();
    }

private:
    void Store() {
        if (isStoring) return;  // what follows a change asks for another one: its turn comes
        const engine::While storing(isStoring);
        wait_ = SecondsBetween;
        while (!changes_.empty() && DBComponent::IsOpen() && CanGoOn(changes_.front())) changes_.pop_front();
    }
    // A change that fails by itself would fail again, and isn't worth holding up the others.
    static bool CanGoOn(const std::function<void()>& change) {
        try {
            // After an SqlError the change stays at the front and later runs again from its start,
            // so it must bear repeating.
            DBComponent::Transaction(change, false);
        } catch (const engine::SqlError& error) {
            engine::Log::Exception("The player's file can't be written now", error);
            return false;
        } catch (const std::exception& error) {
            engine::Log::Exception("Something can't be stored", error);
        }
        return true;
    }

    // A change may add another while it runs: push_back on a deque keeps the reference to the
    // front valid.
    std::deque<std::function<void()>> changes_;
    std::vector<std::function<void()>> gathered_;
    int gathering_ = 0;
    float wait_ = 0;
};

const bool unstoredTicks = PlayerWork::Add([](engine::FrameTime frame) { Unstored::Instance().Update(frame.real); });

}  // namespace

StoreTogether::StoreTogether() {
    Unstored::Instance().Gather();
}
StoreTogether::~StoreTogether() {
    Unstored::Instance().StoreGathered();
}

void StoreNowOrLater(std::function<void()> change) {
    DBComponent::InTransaction() ? change() : Unstored::Instance().Add(std::move(change));
}
void StoreToShow(const std::function<void()>& change) {
    if (DBComponent::InTransaction()) return change();
    if (!CopiesInMemory::exist) {
        try {
            // Makes IsTriedAgain true for the event that a failure fires.
            const engine::While shown(isShown);
            return DBComponent::Transaction(change, false);
        } catch (const engine::SqlError& error) {
            engine::Log::Exception("What is shown can't be stored yet", error);
        }
    }
    // Read before the transaction below, which sets exist.
    const bool isFirst = !CopiesInMemory::exist;
    {
        const engine::While inMemory(CopiesInMemory::areChanged);
        DBComponent::Transaction(change, false);
    }
    // Transaction clears areDue at its start, so it is set within the work. All copies are then
    // stored, so one queued change also serves later ones in memory.
    if (isFirst) StoreNowOrLater([] { CopiesInMemory::areDue = true; });  // as soon as it can
}
bool IsTriedAgain() {
    return isStoring || isShown;
}

}  // namespace kelvrax
