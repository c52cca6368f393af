/*
 * Leads the town's two packs from unlocking through the offer to their purchase or end. A TownPack
 * names its form, store item, button and the member fields for state and date, so the same code
 * serves both. The icon's refresh ends offers whose time is over, updates buttons and countdowns,
 * and announces the pack that is due. Forms and events that follow a change wait for
 * DBComponent::AfterCommit, so they find it stored.
 */
#include "town/packs/TownPacks.h"

#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/offers/PackOrders.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/DeliverGoodsUtility.h"
#include "town/SlimeTownView.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HomeParams.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {
namespace {

constexpr int DaysOffered = 7;

using Order = std::vector<RewardsDto> (*)(const std::string& key);

// Deliver is a template argument, so each pack gets a plain function of its own to register. It
// receives the order id and returns the rewards, which are copied into the callback because that
// runs after this function has ended.
template <Order Deliver>
void GiveTownPack(const PaidGoods& goods) {
    UICongratulateCommonParam bought{.RewardsDtos = Deliver(goods.orderId), .IsAni = true};
    DBComponent::AfterCommit([bought] { OpenUIForm(EnumUIForm::CongratulateTownPackage, bought); });
}
// It is offered again, for as long as its time lasts.
template <const TownPack& Pack, bool GameInfoDto::*Have>
void TakeTownPack(const PaidGoods&) {
    // State and ownership flag are set back together; the icon is told only after the commit, so
    // it reads the new state.
    MemberInfo::Change([](MemberInfoDto& member) { member.*Pack.state = TownPackOffered; });
    GameInfo::Change([](GameInfoDto& game) { game.*Have = false; });
    DBComponent::AfterCommit([] { engine::Fire(RefreshSlimeTownPackEventArgs{}); });
}
// Named here because the comma between the template arguments would split the arguments of the
// macro below.
constexpr GiveGoods TakeHomeland = TakeTownPack<TownPacks::Homeland, &GameInfoDto::HasHomelandRevivalPack>;
constexpr GiveGoods TakeEvolution = TakeTownPack<TownPacks::Evolution, &GameInfoDto::HasEvolutionAndBlessingPackage>;
REGISTER_GOODS(HomelandRevivalPackage, GiveTownPack<MemberDataManager::SetHomelandRevivalPackageOrder>, TakeHomeland);
REGISTER_GOODS(EvolutionAndBlessingPackage, GiveTownPack<MemberDataManager::SetEvolutionAndBlessingPackageOrder>,
               TakeEvolution);

void SetState(const TownPack& pack, int state) {
    MemberInfo::Change([&](MemberInfoDto& member) { member.*pack.state = state; });
}

// The one whose time comes now
const TownPack* FindDue(bool hasSeenTown) {
    // The states are compared as ordered numbers. Homeland comes first and waits until the town
    // has been seen; while it is on offer, nothing is due.
    const int homeland = TownPacks::Homeland.State(), evolution = TownPacks::Evolution.State();
    if (homeland < TownPackOffered) return hasSeenTown ? &TownPacks::Homeland : nullptr;
    // Evolution's turn comes when Homeland has gone past its offer. It must have left
    // TownPackLocked, as OfferEvolution sees to, and not have been offered itself.
    const bool isDue = homeland > TownPackOffered && evolution > TownPackLocked && evolution < TownPackOffered;
    return isDue ? &TownPacks::Evolution : nullptr;
}

}  // namespace

// The lambda at the end supplies the state that UnLockHomelandPack takes; Evolution's function
// needs no argument and is passed directly.
const TownPack TownPacks::Homeland{"HomelandRevivalPack",
                                   EnumUIForm::HomelandRevivalPack,
                                   EnumStore::HomelandRevivalPackage,
                                   "btnHomeLandPack",
                                   "homelandText",
                                   &MemberInfoDto::HomelandRevivalState,
                                   &MemberInfoDto::HomelandRevivalDate,
                                   [] { MemberDataManager::UnLockHomelandPack(TownPackOffered); }};
const TownPack TownPacks::Evolution{"EvolutionAndBlessingPack",
                                    EnumUIForm::EvolutionAndBlessingPackage,
                                    EnumStore::EvolutionAndBlessingPackage,
                                    "btnEvolutionPack",
                                    "evolutionText",
                                    &MemberInfoDto::EvolutionAndBlessingState,
                                    &MemberInfoDto::EvolutionAndBlessingDate,
                                    MemberDataManager::UnLockEvolutionAndBlessingPack};

int TownPack::State() const {
    return MemberInfo::Get().*state;
}

std::int64_t TownPack::SecondsLeft() const {
    const DateTime now = ServerTimeComponent::GetServerTime();
    // Starts as now, so that a date which leaves it unset counts as a pack that has just begun.
    DateTime begun = now;
    DateTimeUtility::TryParse(MemberInfo::Get().*date, begun);
    // A pack that began two days ago has five of its seven days left, which is 432,000 seconds.
    return DateTimeUtility::Compute(begun + std::chrono::days(DaysOffered), now);
}

std::string TownPack::TimeLeft() const {
    return DateTimeUtility::doFormatDateStr(SecondsLeft());
}

void TownPacks::OfferEvolution() {
    StoreNowOrLater([] {
        // Checked inside the stored action, since that may run later, when the state has already
        // moved on. A pack past TownPackLocked isn't set back.
        if (Evolution.State() != TownPackLocked) return;
        SetState(Evolution, TownUnlocked);
        DBComponent::AfterCommit([] { engine::Fire(RefreshSlimeTownPackEventArgs{}); });
    });
}

// ----

void TownHomeModelIcon::OnInit() {
    for (const TownPack* pack : {&TownPacks::Homeland, &TownPacks::Evolution})
        Click(Bind<Button>(pack->button), [pack] { OpenUIForm(pack->form); });
}

void TownHomeModelIcon::OnShow() {
    // Both are forgotten with each showing: the town has to be reported as seen again, and every
    // change may be asked for once more.
    hasSeenTown_ = false;
    asked_.clear();
    RefreshSlimeTownPack();
    DoDelay(
        1, [this] { RefreshSlimeTownPack(); }, -1, {}, true);
    On<RefreshSlimeTownPackEventArgs>([this](const auto&) { RefreshSlimeTownPack(); });
    On<CloseSlimeTownPackEventArgs>([this](const auto&) { RefreshSlimeTownPack(); });
}

void TownHomeModelIcon::changeHomelandPackState() {
    // FindDue doesn't return Homeland before this is set.
    hasSeenTown_ = true;
    RefreshSlimeTownPack();
}

void TownHomeModelIcon::RefreshSlimeTownPack() {
    for (const TownPack* pack : {&TownPacks::Homeland, &TownPacks::Evolution}) {
        const bool isOver = pack->SecondsLeft() < 1;
        // The emplace stands last, so a pack is noted only when it really is over. On later
        // refreshes it yields false, and the change isn't asked for again while the first one
        // still waits to be stored.
        if (pack->State() == TownPackOffered && isOver && asked_.emplace(pack, TownPackOver).second)
            StoreNowOrLater([pack] { SetState(*pack, TownPackOver); });
        // The time is checked besides the state, which may still say offered until the change
        // above is stored.
        const bool isOffered = pack->State() == TownPackOffered && !isOver;
        Bind<Node>(pack->button).SetActive(isOffered);
        if (isOffered) Bind<Label>(pack->countdown).SetText(pack->TimeLeft());
    }
    // Looked up after the loop, so an end that was stored at once can already count here.
    const TownPack* due = FindDue(hasSeenTown_);
    if (due && SlimeTownView::IsInFront()) Announce(*due);
}

void TownHomeModelIcon::Announce(const TownPack& pack) {
    // Noted before storing, so that the repeated refreshes don't offer the same pack twice during
    // one showing.
    if (!asked_.emplace(&pack, TownPackOffered).second) return;
    // The icon may be gone when this runs, so it is held by a Ref and tested below. The pack is
    // one of the two static objects and can be captured by reference.
    StoreNowOrLater([town = Ref<TownHomeModelIcon>(*this), &pack] {
        pack.offer();  // which shows its button
        DBComponent::AfterCommit([town, &pack] {
            // Asked again, because the player may have left the town between the request and the
            // commit.
            if (town && SlimeTownView::IsInFront())
                OpenUIForm(EnumUIForm::UnlockModule, UnlockUIFormParam{.UnlockEnum = pack.name, .SkipFlyIcon = true});
        });
    });
}

}  // namespace kelvrax
