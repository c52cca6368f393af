/*
 * Runs the screen of the slime town. Opening it resets the ground, fits it to the screen, creates
 * the buildings from the table, sets the slimes wandering and last of all starts the guide. The
 * list of buildings filled there serves the lookups, the hiding of tool buttons and the focus
 * nodes. The camera is no object of its own: zooming scales and shifts the ground node.
 * CheckServerTime is the gate for whatever depends on the server's clock, both here when the app
 * comes back and in the building forms before they take payment.
 */
#include "town/SlimeTownView.h"

#include "data/player/MemberInfoUtil.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Backdrop.h"
#include "engine/ui/Canvas.h"
#include "framework/AdapterComponent.h"
#include "framework/ConfigComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "heroes/equipment/BlacksmithNavigationController.h"
#include "net/archive/BuiltinDataComponent.h"
#include "town/TownGuide.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"

namespace kelvrax {
namespace {

using engine::Tween;
using engine::Vec2;

// Scaling and moving share one duration, so both parts of a camera move end together.
constexpr float Zoomed = 1.5f, MovesFor = 0.5f;

// As the ground does that the buildings stand on.
float SizeOfGround() {
    const engine::Sprite* ground = engine::Sprites::Find("bg.town");
    // Without the picture there is nothing to measure, and the buildings keep their own size.
    if (!ground) return 1;
    return engine::Backdrop::ScaleFor(*ground, engine::Canvas::Size()) * ground->size.x / engine::Screen::Width;
}

// On low screens the ground lies lower, so that the highest tower doesn't stand behind what the player owns.
float LiesLower() {
    constexpr float TopOfTower = 950, Bar = 200;
    // The tower's top and the bar together must fit into the upper half of the canvas. At size 1
    // they need 1150: a canvas 2000 high has 1000 there, so the ground goes down by 150; one 2400
    // high has 1200, and the negative result becomes 0.
    return std::max(0.0f, TopOfTower * SizeOfGround() + Bar - engine::Canvas::Size().y / 2);
}

}  // namespace

void SlimeTownView::OnInit() {
    tmp_jinbi.Count(EnumMaterial::gold, Bind<Node>("icon_jinbi"));
    tmp_zuanshi.Count(EnumMaterial::gem, Bind<Node>("icon_zuanshi"));
    tmp_shuijingzhixin.Count(EnumMaterial::HeartofCrystal, Bind<Node>("icon_shuijing"));
    Click(btnBg, [this] {
        // Null matches no building, so a tap on the background hides the tool buttons of every
        // one.
        CheckIsOtherShowToolBtn(nullptr);
        return false;
    });
    Click(CloseBtn, [] { GoHome(); });
    for (Button* thing : {&btnTree, &btnLuPai, &btnQiZhi})
        Click(*thing, [this, thing] {
            // A quick squash, wider and flatter, then a slower return that overshoots a little.
            // The second tween starts from the end of the first, so the two never pull at the same
            // scale.
            Tweens().DoScale(thing->GetNode(), {1.08f, 0.94f, 1}, 0.12f, engine::Ease::OutCubic, [this, thing] {
                Tweens().DoScale(thing->GetNode(), {1, 1, 1}, 0.4f, engine::Ease::OutBack);
            });
        });
}

void SlimeTownView::OnOpen() {
    SoundExtension::PlayMusic(TownSound::Music);
    StoreNowOrLater(SlimeTownService::Refresh);
    // ZoomAndFocusOnNode may have left the ground enlarged and shifted. Opening starts from the
    // state that ResetBackground returns to.
    ground.SetScale(1);
    ground.MakeFrame().anchored = {};
    FitToScreen();
    On<ScreenResolutionChangeEventArgs>([this](const auto&) { FitToScreen(); });
    // The loop below fills the list anew; without this a second opening would add to the old
    // entries.
    buildings_.clear();
    for (const DRSlimeTown* row : GetData<DataSlimeTown>().GetActiveSlimeTownData()) {
        const Ref<View> shown = ShowItem(row->ItemId, Bind<Node>(row->NodeName), SlimeTownBuildingItemData{row->Id});
        // Rows whose item isn't shown or isn't a TownBuilding are left out of the list, so they
        // take no part in lookups.
        if (auto* building = shown ? dynamic_cast<TownBuilding*>(&*shown) : nullptr) buildings_.emplace_back(building);
    }
    ShowItem(EnumItem::BuildingOutputMaterials, outputObj);
    On<QuestGoToPagesEventArgs>([this](const QuestGoToPagesEventArgs& to) { OnGoToPage(to.PageType); });
    ShowSlimes();
    // Comes after the buildings are listed, because the guide finds its tower through FindBuilding
    // and skips the construction if it isn't there.
    Run(Welcome());
}

void SlimeTownView::FitToScreen() {
    // The nodes and the backdrop get the same shift, or the buildings would slide off their plots.
    // The values are set, not added, so it can run again at each change of resolution.
    adjust.SetScale(SizeOfGround());
    adjust.MakeFrame().anchored = {0, -LiesLower()};
    ground.Get<engine::Backdrop>()->SetShift({0, -LiesLower()});
}

Task<> SlimeTownView::Welcome() {
    // The state of the packs changes only when the guide has ended, or at once if there was
    // nothing to tell.
    co_await TownGuide::Start(*this);
    packNode.changeHomelandPackState();
}

void SlimeTownView::ShowSlimes() {
    const std::vector<int> slimes = TownSlime::Choose(2);
    // Both start hidden, and Wander shows its own. A player with one slime sees only the first, a
    // player with none sees neither.
    slime1Parent0.GetNode().SetActive(false);
    slime1Parent1.GetNode().SetActive(false);
    if (!slimes.empty()) slime1Parent0.Wander(slimes[0], 260, 260);
    if (slimes.size() > 1) slime1Parent1.Wander(slimes[1], 162, 150);
}

bool SlimeTownView::IsInFront() {
    // Forms of other groups don't count, and with no forms at all the answer is true.
    return std::ranges::none_of(engine::UIForms::All(), [](const engine::UIForm* form) {
        const std::string& group = form->Row().group;
        return group == "page" || group == "window" || group == "Pop" || group == "top";
    });
}

TownBuilding* SlimeTownView::FindBuilding(int buildingId) const {
    // Returns a plain pointer into a view that the list refers to, or null if no such building is
    // shown; callers must check it.
    for (const Ref<TownBuilding>& building : buildings_)
        if (building && building->BuildingId() == buildingId) return &*building;
    return nullptr;
}

void SlimeTownView::CheckIsOtherShowToolBtn(const TownBuilding* building) {
    for (const Ref<TownBuilding>& other : buildings_)
        if (other && &*other != building && other->IsToolBtnShow()) other->HideToolBtn();
}

void SlimeTownView::ShowAllBuildingFocusNode(bool show) {
    for (const Ref<TownBuilding>& building : buildings_)
        if (building) building->ShowFocusNode(show);
}

// No further than to where the ground ends.
void SlimeTownView::ZoomAndFocusOnNode(const Node& node) {
    ShowAllBuildingFocusNode(false);
    const Vec2 screen = engine::Canvas::Size();
    // Takes the node's centre into the ground's own coordinates, measured from the ground's
    // centre. The inverse removes the zoom and shift of the moment, so the result is right even
    // while the camera is moving.
    const engine::Affine toGround = ground.WorldMatrix().Inverse() * node.WorldMatrix();
    const Vec2 at = toGround * node.LocalRect().Center() - ground.LocalRect().Center();
    // Half of what sticks out on both sides after zooming: 1000 wide at 1.5 gives 250.
    const Vec2 most = screen * ((Zoomed - 1) / 2);
    // The ground moves against the node's position. At that width a node at x 100 needs -150 and
    // comes to the middle, while one at 300 would need -450 and is held at -250.
    MoveCamera(Zoomed, {std::clamp(-at.x * Zoomed, -most.x, most.x), std::clamp(-at.y * Zoomed, -most.y, most.y)});
}

void SlimeTownView::ResetBackground() {
    ShowAllBuildingFocusNode(true);
    MoveCamera(1, {});
}

void SlimeTownView::MoveCamera(float zoom, Vec2 to) {
    // A move still running would go on changing the same scale and position, so it is ended first.
    Tween::KillOf(ground);
    Tween::Scale(ground, zoom, MovesFor).SetEase(engine::Ease::InOutQuad);
    Tween::MoveAnchored(ground, to, MovesFor).SetEase(engine::Ease::InOutQuad);
}

// Constructions may have ended while the app was away.
void SlimeTownView::OnAppFocus(bool focused) {
    // While resuming_ is set, another return to the app doesn't start a second check with a second
    // question to the player.
    if (focused && Shown() && !resuming_) resuming_ = Run(ResumeApplication());
}

Task<> SlimeTownView::ResumeApplication() {
    const bool isKnown = co_await CheckServerTime();
    // Skipped if the time stayed unknown, since the player is then on the way home.
    if (isKnown) StoreNowOrLater(SlimeTownService::Refresh);
}

Task<bool> SlimeTownView::CheckServerTime() {
    for (;;) {
        // Made anew for each attempt, so a late reply to an earlier one can't settle this one.
        const Completion<bool> answer;
        ServerTimeComponent::GetServerTime([answer](DateTime) { answer.Set(true); },
                                           [answer](std::string_view) { answer.Set(false); });
        bool isKnown = false;
        {
            // The block ends the wait before the player is asked to retry.
            const NetWait wait(0.3f);
            isKnown = co_await answer;
        }
        if (isKnown) co_return true;
        const bool again = co_await AskToRetry();
        if (again) continue;
        GoHome();
        co_return false;
    }
}

void SlimeTownView::GoHome() {
    // Saves before the scene changes; the change itself is left to the transition, which gets it
    // as a callback.
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    CATransition::ShowSlimeTown([] {
        engine::Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene()),
                                          .CurrentWorldId = 1});
    });
}

void SlimeTownView::OnGoToPage(const std::string& page) {
    if (page == "SpringBlessing") OpenUIForm(EnumUIForm::HolySpringBlessing);
    if (page == "Blacksmith") BlacksmithNavigationController::Instance().OpenBlacksmith();
    // Here the pages already opened above leave too, as do unknown names. Only the two shops go on
    // to the sound.
    if (page != "SlimeShop" && page != "CrystalStore") return;
    PlaySound(TownSound::Shop);
    OpenUIForm(page == "SlimeShop" ? EnumUIForm::RoyalInstitute : EnumUIForm::CrystalStore);
}

REGISTER_FORM(SlimeTownView);

}  // namespace kelvrax
