/*
 * Shows the cores of a slime, one item for each socket, and rerolls those that aren't locked. The
 * view builds the items from the "Entry" rows, and each item reads the slime from its owner and
 * the core from SlimeCores. Locking a core changes which sockets are loose and with them the
 * price, so an item calls back into the view for the cost. A reroll runs from OnRefineClick, which
 * checks and asks, to Refine, which draws and reports.
 */
#include "heroes/slimes/SlimeCoreView.h"

#include <cmath>

#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/SlimeCores.h"
#include "data/player/talents/Talents.h"
#include "engine/device/Device.h"
#include "framework/CrossDayComponent.h"
#include "framework/text/StringUtility.h"
#include "heroes/talents/RefineReport.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

std::string TextOf(const MemberSlimeStarUpEntryDto& core) {
    // Digits counts decimals of the fraction, and percent uses up two of them. With Digits 3 the
    // scale is 10, so 0.1234 becomes 123.4, is rounded to 123 and reads 12.3%. With 2 or fewer it
    // is a whole percent.
    const double scale = std::pow(10, std::max(0, core.Attribution.Digits - 2));
    const double percent = std::round(core.EntryValue * 100 * scale) / scale;
    const std::string number = StringUtility::InvariantCultureToString(percent);
    return MemberDataManager::TextOfRaise(Texts::Get("Talent/" + core.Attribution.Describe) + " +" + number + "%",
                                          core.Attribution.TalentId);
}

}  // namespace

REGISTER_ITEM(SlimeCoreItem);
REGISTER_ITEM(SlimeCoreView);

void SlimeCoreItem::OnInit() {
    Click(UnlockButton, [this] {
        // The sound belongs to success only; a refused unlock stays silent.
        if (SlimeCores::ActiveEntry(Data().slimeId, Data().star->SocketId)) PlaySound(EnumSound::tf_unlockslimequality);
    });
    lockToggle.SetChanged([this](bool locked) {
        PlaySound(EnumSound::tf_click);
        SlimeCores::ChangeLockState(Data().slimeId, Data().star->SocketId, locked);
        Owner<SlimeCoreView>().RefreshCost();
    });
}

void SlimeCoreItem::OnShow() {
    // Forgetting the last core makes ShowCore take any core for a new one and start its animation.
    // CompleteAll then finishes that at once, so cores the player already had stand still when the
    // page opens.
    shown_ = {};
    RefreshUI();
    Tweens().CompleteAll();
}

void SlimeCoreItem::RefreshUI() {
    const int needed = Data().star->Id;
    const SlimeOnPanel& slime = Owner<SlimeCoreView>().Data();
    // The star row's Id doubles as the number of stars needed: with Id 3, a slime of two stars is
    // still closed and reads "3" with the plural term.
    const bool opened = slime.CanGrow() && slime.Now().Stars() >= needed;
    // Leaves three states: closed, opened without a core, which offers the unlock button, and
    // opened with a core, which offers the lock. A closed socket isn't asked for its core.
    const auto core = opened ? SlimeCores::GetUnLockEntry(Data().slimeId, Data().star->SocketId) : std::nullopt;
    // Narrower than lockIcon: a slime that can't grow gets the icon without this background.
    lockBg.SetActive(!opened && slime.CanGrow());
    lockIcon.SetActive(!opened);
    WaitUnlockBg.SetActive(opened && !core);
    UnlockButton.GetNode().SetActive(opened && !core);
    iconParent.SetActive(core.has_value());
    lockToggle.GetNode().SetActive(core.has_value());
    const char* term = needed == 1 ? "Slime/Star to Unlock" : "Slime/Stars to Unlock";
    desText.SetText(opened ? "" : std::to_string(needed) + " " + Texts::Get(term));
    if (core) ShowCore(*core);
}

void SlimeCoreItem::ShowCore(const MemberSlimeStarUpEntryDto& core) {
    std::string frame = core.Attribution.Quality;  // "Epic", whose frame is frame.EPIC
    for (char& letter : frame) letter = static_cast<char>(std::toupper(letter));
    Markup::Set(iconParent, "src", "frame." + frame);
    Markup::Set(imgCore, "src", "talent." + std::to_string(core.Attribution.TalentId));
    desText.SetText(TextOf(core));
    lockToggle.Set(core.Locked);
    // Id and value together, so the same talent drawn again with another number still counts as
    // new. Locking changes neither and causes no animation.
    const std::pair now(core.EntryId, core.EntryValue);
    if (std::exchange(shown_, now) == now) return;
    iconParent.SetScale(0.2f);  // a new one
    Tweens().DoScale(iconParent, {1, 1, 1}, 0.33333334f, engine::Ease::OutBack);
}

void SlimeCoreView::OnInit() {
    ClickOnce(refineBtn, &SlimeCoreView::OnRefineClick);
    Click(saveButton, &SlimeCoreView::TryCore);
}

void SlimeCoreView::OnShow() {
    std::vector<SlimeSocket> sockets;
    for (const auto* star : GetData<DataSettingSlimeStarUpEntryLoader>().GetSettingSlimeStarUpConfigDtos("Entry"))
        sockets.push_back({Data().slime.TowerId, star});
    // The items have to exist before Refresh, which redraws each of them.
    slimeCoreItems.Show(sockets);
    coreScroll.SetOffset({});
    Refresh();
    On<MaterialChangedEventArgs>([this](const MaterialChangedEventArgs&) { RefreshCost(); });
    On<NewDayEventArgs>([this](const auto&) { RefreshCost(); });  // a lower price may have ended
    On<TowerChangedEventArgs>([this](const TowerChangedEventArgs& changed) {
        if (changed.TowerId == Data().slime.TowerId) Refresh();
    });
}

void SlimeCoreView::Refresh() {
    coreBottom.SetActive(Data().CanGrow());
    // The entry fields for TryCore appear in development builds only.
    CoreTest.SetActive(Data().CanGrow() && engine::Device::DevelopmentBuild());
    for (View* row : slimeCoreItems.Views()) static_cast<SlimeCoreItem*>(row)->RefreshUI();
    RefreshCost();
}

void SlimeCoreView::RefreshCost() {
    const int slimeId = Data().slime.TowerId;
    const std::size_t loose = SlimeCores::LooseSockets(slimeId).size();
    const SlimeCores::Price price = SlimeCores::PriceOfRefining(slimeId);
    coinText.SetText(HeldAndNeeded(EnumMaterial::gold, price.gold));
    stoneText.SetText(HeldAndNeeded(EnumMaterial::ResonanceStone, price.stones));
    // Grey covers both reasons for which a tap would get no reroll: no loose socket, or a price
    // that isn't covered.
    refineBtn.GetNode().SetGrey(loose == 0 || !price.Covered());
}

// The checks go from no loose socket over the price to the question, so the player is asked to
// confirm only a reroll that can be paid for.
Task<> SlimeCoreView::OnRefineClick() {
    const int slimeId = Data().slime.TowerId;
    if (SlimeCores::LooseSockets(slimeId).empty()) co_return ShowTip("Please choose an ability to Reroll.");
    const SlimeCores::Price price = SlimeCores::PriceOfRefining(slimeId);
    if (!Wallet::Covers(EnumMaterial::gold, price.gold)) co_return TellMissing(EnumMaterial::gold);
    // Gold has already passed, so what is still uncovered must be the stones.
    if (!price.Covered()) co_return TellMissing(EnumMaterial::ResonanceStone);
    if (SlimeCores::HasUnLockEntryNeedTip(slimeId)) {
        const bool sure = co_await AskPlayer(
            "Tips", "There is unlocked Legend/Myth Core(s). Rolling again will refresh it. Do you want to continue?",
            "Continue");
        if (!sure) co_return;
    }
    co_await Refine();
}

Task<> SlimeCoreView::Refine() {
    const NetWait wait(0.5f);
    const int slime = Data().slime.TowerId;
    const RefineReport report;
    // Sockets and price are kept from before the draw. The report is about what this reroll
    // touched and cost, and either could have changed by the time the answer is there.
    const std::vector<int> sockets = SlimeCores::LooseSockets(slime);
    const SlimeCores::Price price = SlimeCores::PriceOfRefining(slime);
    const bool drawn = co_await SlimeCores::RefineEntry(slime);
    if (!drawn) co_return ShowNoAnswer("No internet connection. Please connect and retry!");
    PlaySound(EnumSound::tf_unlockslimequality);
    // Read after the draw, so these are the new talents; a socket without a core adds none.
    std::vector<int> talents;
    for (const int socket : sockets)
        if (const auto core = SlimeCores::GetUnLockEntry(slime, socket)) talents.push_back(core->Attribution.TalentId);
    report.Tell(talents, {{EnumMaterial::ResonanceStone, price.stones}, {EnumMaterial::gold, price.gold}});
}

// For developers: all loose cores become this one.
void SlimeCoreView::TryCore() {
    const std::vector<int> sockets = SlimeCores::LooseSockets(Data().slime.TowerId);
    // Text that isn't a number gives 0 in both conversions and is refused by the tests below. The
    // value is a fraction: 0.15 is shown as 15%.
    const int id = std::atoi(idInput.Text().c_str());
    const double value = std::atof(valueInput.Text().c_str());
    if (sockets.empty()) return ShowTip("Please choose an ability to Reroll.");
    if (id <= 0) return ShowTip("Please input a valid id.");
    if (value <= 0) return ShowTip("Please input a valid value.");
    SlimeCores::RefineEntryTest(Data().slime.TowerId, sockets, id, value);
}

}  // namespace kelvrax
