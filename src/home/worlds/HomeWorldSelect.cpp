/*
 * Shows one world of a difficulty at a time and leads from it into battle. index_, counted from 0,
 * is the state the rest hangs on: the arrows, ScrollToIndex and OnUnlockNewWorld move it, Shown
 * turns it into a table row, and Refresh redraws the land, the name, the best wave and the chests
 * from that row. The same class serves three forms, one for each difficulty, and Mode tells them
 * apart. The static methods look the open form up first and do nothing without one.
 */
#include "home/worlds/HomeWorldSelect.h"
#include "heroes/team/SlimeChoiceMultiModeHandler.h"

#include "data/player/Worlds.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/UnlockSpeedController.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/app/Scene.h"
#include "engine/motion/Tween.h"
#include "framework/ProcedureData.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/CountEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "heroes/team/ChapterStart.h"
#include "home/worlds/LevelBoxes.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/home/HomeTab.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {

using engine::Tween;

REGISTER_FORM(HomeWorldSelect);

// The three forms are asked in this order and the first one found is returned, so callers needn't
// know the difficulty. It is null when none is found, which callers have to check.
HomeWorldSelect* HomeWorldSelect::Instance() {
    for (const EnumUIForm form :
         {EnumUIForm::HomeWorldSelect, EnumUIForm::HomeWorldSelectMultiMode, EnumUIForm::HomeWorldSelectHellMode})
        if (auto* worlds = GetUIForm<HomeWorldSelect>(form)) return worlds;
    return nullptr;
}

// The difficulty follows from which form this is, not from the player's record; a form that is
// neither of the two named here counts as Normal. The strings are static because a reference to
// one is returned.
const std::string& HomeWorldSelect::Mode() const {
    static const std::string modes[] = {"Normal", "Hard", "Hell"};
    return modes[Row().id == static_cast<int>(EnumUIForm::HomeWorldSelectMultiMode)  ? 1
                 : Row().id == static_cast<int>(EnumUIForm::HomeWorldSelectHellMode) ? 2
                                                                                     : 0];
}

void HomeWorldSelect::OnInit() {
    Click(btnPrev, [this] { Turn(-1); });
    Click(btnNext, [this] { Turn(1); });
    Click(btn_play, [this] { Play(); });
    const auto open = [](EnumUIForm window) {
        GuideMaskNode::CloseGuideMask();  // it may have led here
        OpenUIForm(window);
    };
    Click(btnModeChange, [open] { open(EnumUIForm::ModeChange); });
    Click(btnDifficulty, [open] { open(EnumUIForm::DifficultyModes); });
    Click(btnWorldDrop, [this] { OpenUIForm(EnumUIForm::WorldDrop, GetSelectedWorldId()); });
}

void HomeWorldSelect::OnOpen() {
    // Starts at the furthest world: with 4 unlocked the index is 3. With none it stays 0, so the
    // first world is shown.
    index_ = std::max(Unlocked() - 1, 0);
    woldSelect.SetActive(true);
    Refresh();
    ShowSpeedTime();
    DoDelay(0.5f, [] { SoundExtension::PlayMusic(EnumSound::bgmusic_home); });  // it has to be made first
    // The world panel belongs to the castle tab alone, so it is hidden on the others. The refresh
    // follows on each change of tab.
    On<HomeTabEventArgs>([this](const HomeTabEventArgs& to) {
        woldSelect.SetActive(to.tab == HomeTab::Castle);
        Refresh();
    });
    On<LevelBoxChangeEventArgs>([this](const auto&) { ShowBoxes(); });
    On<BackPackMaterialUseEventArgs>([this](const auto&) { ShowSpeedTime(); });
    On<RefreshShopItemEventArgs>([this](const auto&) { ShowSpeedTime(); });  // who has bought it for good needs none
    On<PurchaseAdventurePrivilegeCardEventArgs>([this](const auto&) { ShowSpeedTime(); });  // it brings speed, too
    On<engine::LanguageChanged>([this](const auto&) { Refresh(); });
}

// The furthest world's RealWorldId serves as the count, as worlds are numbered from 1 within their
// difficulty: if it is 4, the indices 0 to 3 can be chosen.
int HomeWorldSelect::Unlocked() const {
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(Mode());
    return furthest ? furthest->RealWorldId : 0;
}

std::string HomeWorldSelect::LandOf(int chapter) {
    return fmt::format("bg.w{:02}.home", chapter);
}

// index_ counts from 0 and the table from 1, hence the + 1. The result is dereferenced unchecked,
// so index_ must stay within the worlds the table has for this mode.
const GameWorldData& HomeWorldSelect::Shown() const {
    return *GetData<DataGameWorld>().GetGameWorldDtoByMode(Mode(), index_ + 1);
}

// Worlds of another difficulty are ignored, as this form can't show them. The number is held
// between 1 and the unlocked worlds before it becomes an index: world 5 with 3 unlocked gives
// index 2, and with none unlocked it gives 0. The redraw comes before Unlock, which turns on from
// the world set here.
void HomeWorldSelect::OnUnlockNewWorld(int worldId, bool unlocked) {
    HomeWorldSelect* worlds = Instance();
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(worldId);
    if (!worlds || !world || world->Row.GameMode != worlds->Mode()) return;
    worlds->index_ = std::clamp(world->Row.RealWorldId, 1, std::max(worlds->Unlocked(), 1)) - 1;
    worlds->Refresh();
    if (unlocked) worlds->Run(worlds->Unlock());
}

// An index outside the unlocked worlds is dropped rather than clamped, and the current one needs
// no redraw.
void HomeWorldSelect::ScrollToIndex(int index) {
    HomeWorldSelect* worlds = Instance();
    if (!worlds || index == worlds->index_ || index < 0 || index >= worlds->Unlocked()) return;
    worlds->index_ = index;
    worlds->Refresh();
}

void HomeWorldSelect::RememberWorld() {
    const HomeWorldSelect* worlds = Instance();
    if (worlds) ProcedureData::Get().RecordCurWord(worlds->GetSelectedWorldId(), false, worlds->Mode());
}

// The index stops at both ends instead of going round. The name and the chests are put 90 units to
// the side the step came from, right for 1 and left for -1, and slide back to their place. The
// slide plays even when the index couldn't move.
void HomeWorldSelect::Turn(int by) {
    constexpr float Way = 90, Seconds = 0.18f;
    index_ = std::clamp(index_ + by, 0, std::max(Unlocked() - 1, 0));
    Refresh();
    for (Node* node : {&worldName.GetNode(), &levelBoxs.GetNode()}) {
        node->MakeFrame().anchored = {Way * static_cast<float>(by), 0};
        Tween::MoveAnchored(*node, {}, Seconds).SetEase(engine::Ease::OutCubic).SetRealTime();
    }
}

void HomeWorldSelect::ShowModeButton() {
    btnDifficulty.GetNode().SetActive(Mode() != "Normal" || MemberDataManager::IsUnlocked("SlimeHard"));
    btnModeChange.GetNode().SetActive(MemberDataManager::IsUnlocked("League"));
    leagueTip.Follow("league");
}

// The mode buttons have to come first: ShowBoxes at the end asks whether btnModeChange is active
// to find room for the chests.
void HomeWorldSelect::Refresh() {
    ShowModeButton();
    btnPrev.GetNode().SetActive(index_ > 0);
    btnNext.GetNode().SetActive(index_ + 1 < Unlocked());
    engine::Scene::Turn(LandOf(index_ + 1));
    worldName.SetTerm("worldselect.chapter", index_ + 1, Texts::Get("Home/World" + std::to_string(index_ + 1)));
    const int best = MemberDataManager::GetGameWorldDto(Shown().Id).MaxWave;
    // A world without a finished wave has no record to show, so the label is hidden at 0.
    bestWave.GetNode().SetActive(best > 0);
    bestWave.SetTerm("worldselect.best", best, GetData<DataWorldLevel>().GetMaxWave(Shown().Id));
    ShowBoxes();
}

// Builds the list anew from the stored progress, so calling it again after a claim is enough to
// update the chests and both arrow tips.
void HomeWorldSelect::ShowBoxes() {
    std::vector<LevelBoxItemData> boxes;
    for (LevelBoxDto& box : LevelBoxes::OfWorld(GetSelectedWorldId()))
        boxes.push_back({std::move(box), [this](const LevelBoxDto& which, const std::function<void()>& showContent) {
                             TakeBox(which, showContent);
                         }});
    // More than five chests reach under the mode button, so the row moves 110 to the right, but
    // only while that button is there.
    const bool isUnderButton = boxes.size() > 5 && btnModeChange.GetNode().Active();  // the first of them
    Markup::Set(levelBoxs.GetNode(), "xy", isUnderButton ? "110 874" : "0 874");
    levelBoxs.Show(boxes);
    // The tips cover the worlds on either side, not the one shown: at index 2 of 5, prevTip looks
    // at 0 and 1, nextTip at 3 and 4.
    prevTip.SetActive(HasBoxes(0, index_));
    nextTip.SetActive(HasBoxes(index_ + 1, Unlocked()));
}

// The range is half open: from is looked at, end isn't, and an empty range gives false. Each index
// must have a row in the table, as the result isn't checked for null.
bool HomeWorldSelect::HasBoxes(int from, int end) const {
    for (int index = from; index < end; ++index) {
        const int world = GetData<DataGameWorld>().GetGameWorldDtoByMode(Mode(), index + 1)->Id;
        if (std::ranges::any_of(LevelBoxes::OfWorld(world), &LevelBoxDto::CanClaim)) return true;
    }
    return false;
}

// 5x speed that was bought for some hours, or 3x after an advert.
void HomeWorldSelect::ShowSpeedTime() {
    // Stays empty when no boost is left. Otherwise the seconds left are turned into milliseconds
    // and added to the server's time, which gives a moment to count down to.
    std::optional<std::int64_t> end;
    if (const std::int64_t left = MemberDataManager::SpeedBoostLeft())
        end = ServerTimeComponent::GetMillisecondTimestamp() + left * 1000;
    Markup::SetOn(speedTime.GetNode(), !MemberDataManager::HaveOver5XSpeed());
    speedTime.SetEndAt(end);
}

// A chest that can't be claimed just shows its content. Otherwise the copy gets the rewards Claim
// returned in place of its own, since those may include earlier chests: the window then shows all
// that was received.
void HomeWorldSelect::TakeBox(const LevelBoxDto& box, const std::function<void()>& showContent) {
    if (!box.CanClaim()) return showContent();
    LevelBoxDto taken = box;
    taken.rewards = LevelBoxes::Claim(box);
    OpenUIForm(EnumUIForm::LevelBoxCongratulate, LevelBoxparam{std::move(taken)});
    ShowBoxes();
}

// The harder difficulties are for teams.
void HomeWorldSelect::Play() const {
    if (!MayStartChapter()) return;
    // The id is taken now and held by the callback, which may run later, when another world could
    // be shown.
    StoreNowOrLater([world = Shown().Id] { UnlockSpeedController::SetSpeedUnlockWorldId(world); });
    if (Mode() != "Normal") {
        const GameMode mode = Mode() == "Hell" ? GameMode::Hell : GameMode::Hard;
        OpenUIForm(EnumUIForm::SlimeTeam,
                   MultiStartData{std::make_shared<SlimeChoiceMultiModeHandler>(mode, Shown().SceneId)});
        return;
    }
    // Only Normal goes straight into the scene with a single slime. Its id is copied before the
    // transition, and 101 is used when none is equipped.
    const TowerDataDto* slime = MemberDataManager::GetEquipSlime();
    CATransition::Show([scene = Shown().SceneId, slime = slime ? slime->TowerId : 101] {
        Fire(ChangeSceneEventArgs{.SceneId = scene, .CurrentWorldId = 1, .FightTowerIdList = {slime}});
    });
}

// The new world's name comes out of a lock that springs open.
Task<> HomeWorldSelect::Unlock() {
    // Turn has to run after the wait, or its slide would be hidden by the cover. It moves on by
    // one from the index OnUnlockNewWorld set, and stays there if no further world is unlocked.
    // Both scales are set small just before their tweens, which bring them to 1.
    constexpr float Seconds = 0.6f;
    co_await engine::RealSeconds(Seconds);  // the cover of the screen goes meanwhile
    Turn(1);                                // from the world that was won
    PlaySound(EnumSound::tf_newfeature);
    selectRect.SetScale(0.6f);
    Tween::Scale(selectRect, 1, Seconds).SetEase(engine::Ease::OutBack).SetRealTime();
    worldName.GetNode().SetScale(0.3f);
    Tween::Scale(worldName.GetNode(), 1, Seconds).SetEase(engine::Ease::OutBack).SetRealTime();
}

}  // namespace kelvrax
