#include "battle/screens/GameSceneView.h"

#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/results/ResultReport.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Scene.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Layout.h"
#include "engine/ui/PageTab.h"
#include "framework/AdapterComponent.h"
#include "framework/AppMetricaUtility.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/Adapter.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/guide/UIGuide.h"

namespace kelvrax {
namespace {

constexpr int Attack = 1001;
constexpr float BloodSeconds = 0.567f;
constexpr float Unit = 100;                           // of the world, on the screen
constexpr float UpperBars = 344, LowerPanels = 1156;  // of a screen's height, from its edges
constexpr float Corner = 126;                         // where the uppermost hero stands on low screens
constexpr float IconLines = 124;                      // of passive skills, below what the wheel has given

}  // namespace

void GameSceneView::OnOpen() {
    const bool league = Param() && Param()->GetGameMode() == GameMode::Champion;
    SoundExtension::PlayMusic(league ? EnumSound::bgmusic_jbs : EnumSound::bgmusic_battle);
    lastHp_ = 0;
    bloodAnim.SetActive(false);
    MakeRoom();
    On<ScreenResolutionChangeEventArgs>([this](const auto&) { MakeRoom(); });
    weather_.Set(false);
    if (const LevelControl* level = Param().Get()) {
        Hear<GameChangeWeatherEventArgs>(*this, *level, [this](const auto& now) { weather_.Set(now.isHeavy); });
        Hear<GameNewEnemyEventArgs>(*this, *level, [this](const auto& seen) { Run(Introduce(seen.newEnemyTip)); });
    }
    if (!MemberDataManager::IsGameGuideCompleted()) Run(TeachTalents());
}
void GameSceneView::OnClose() {
    if (std::exchange(teaching_, false)) GuideMaskNode::CloseGuideMask();
}
void GameSceneView::GoOnWith(LevelControl& next) {
    const GameTalents::Choice chosen = gameTalents.Chosen();
    OnClose();
    HidePanels();
    Reset();
    *GetUserData().Get<Ref<LevelControl>>() = next;
    ShowPanels();
    OnOpen();
    gameTalents.Choose(chosen);
}

// On low screens the panels would cover the field: they sink by what it lacks, and the camera rises until its upper
// edge lies below the bars.
void GameSceneView::MakeRoom() {
    engine::Camera* camera = engine::Camera::Main();
    if (!camera || !Param()) return;
    Adapter::AdaptUI({});                 // the place's camera may be a new one
    constexpr float HellIsLower = 1.29f;  // its wall, and the road on which enemies come
    if (engine::Node* ground = engine::Scene::Root().Find(engine::Scene::Ground))
        ground->SetPosition({0, Param()->GetGameMode() == GameMode::Hell ? -HellIsLower : 0});
    const engine::Rect field = Param()->Area().GetBattleAreaBounds();
    const float height = 2 * camera->Size() * Unit;
    const float lacks = std::max(field.h * Unit + UpperBars + LowerPanels - height, 0.f);
    gameSceneBtn.SetLow(lacks > 0);
    if (!teaching_) gameTalents.SetLow(lacks > 0);  // else the finger points at one of them
    engine::Layout::RebuildNow(GetNode());
    const float more = lacks - std::exchange(lowered_, lacks);
    if (more != 0)
        for (Node* panel : {&lowerPanel, &gameTalents.GetNode()})
            panel->SetSize({panel->Size().x, panel->Size().y - more});
    const auto shift = [this](const char* id) -> engine::Vec2& { return Bind<Node>(id).GetFrame()->anchored; };
    for (const char* id : {"skillParentNode", "passiveNode", "townBuffs", "GameTime", "objBuff", "enemyNode"})
        shift(id).y = -lacks;
    shift("slimeNode").y = std::max(Bind<Node>("passiveNode").LocalRect().h - IconLines, 0.f) - lacks;
    shift("popSetBtn").x = lacks > 0 ? Corner : 0;
    shift("_autoBattle") = lacks > 0 ? engine::Vec2{58, -118} : engine::Vec2{};
    const engine::Vec3 place = camera->GetNode().Position();
    const float rise = std::max(field.Top() - (height / 2 - UpperBars) / Unit, 0.f);
    camera->GetNode().SetPosition({place.x, rise, place.z});
}

void GameSceneView::OnUpdate(FrameTime) {
    const LevelControl* level = Param().Get();
    if (!level) return;
    float hp = 0;  // of the whole team, with its shields
    for (const EntityTower* tower : level->Towers().All())
        if (tower->Actor()) hp += tower->HP() + tower->Attribute(AttributeType::ShieldValue);
    if (hp < std::exchange(lastHp_, hp)) PlayBloodAnim();
}

// Some come together.
Task<> GameSceneView::Introduce(NewEnemyTipEventArgs enemy) {
    while (GetUIForm(EnumUIForm::NewEnemy)) co_await engine::Frames();
    OpenUIForm(EnumUIForm::NewEnemy, std::move(enemy));
}

void GameSceneView::PlayBloodAnim() {
    if (blood_) return;
    bloodAnim.SetActive(true);
    bloodAnim.SetAlpha(1);
    blood_ =
        engine::Tween::Fade(bloodAnim, 0, BloodSeconds).SetRealTime().OnDone([this] { bloodAnim.SetActive(false); });
}

// ---- the first fight

// Who has already spent the silver knows how, and could not go on.
bool GameSceneView::CanTeach(const LevelControl& level) const {
    const GameTalentDto* attack = level.Talents().Shop().GetGameTalentDto(level.Team().MainTowerId(), Attack);
    return attack && gameTalents.GetFightTalentItem(Attack) && attack->upgradeCount == 0 &&
           attack->unlockSliver <= const_cast<LevelControl&>(level).Purse().SilverNum;
}

Task<> GameSceneView::TeachTalents() {
    co_await engine::Until([this] { return !Param() || Param()->Purse().KillEnemyCount > 0; });
    if (!Param()) co_return;
    const GameTalents::Choice chosen = gameTalents.Chosen();
    gameTalents.Choose({TalentsIncreaseEnum::One, chosen.towerId});  // nobody can pay more levels at once so early
    if (!CanTeach(*Param())) {
        gameTalents.Choose(chosen);
        StoreNowOrLater([] { MemberDataManager::SetGameGuideCompleted(); });
        gameTalents.UnlockTabs();
        co_return;
    }
    teaching_ = true;
    Param()->Pause();
    FirstFight::Explained();
    ReportEvent("tutorial", {{"step_name", "02_narrative_1"}, {"step_number", 2}});
    co_await Tell();

    Completion<> bought;
    gameTalents.onUpgrade = [bought](int) { bought.Set(); };
    gameTalents.Bind<engine::PageTab>("Tab01").Select();  // the hand can't point at what another page hides
    GameTalentItem& attack = *gameTalents.GetFightTalentItem(Attack);
    GuideMaskNode::CreateRectangleMask(Markup::Find(attack.GetNode(), "UpdateLevel"));
    co_await bought;

    gameTalents.onUpgrade = {};
    GuideMaskNode::CloseGuideMask();
    teaching_ = false;
    ReportEvent("tutorial", {{"step_name", "03_attack_up_game"}, {"step_number", 3}});
    StoreNowOrLater([] { MemberDataManager::SetGameGuideCompleted(); });
    gameTalents.UnlockTabs();
    if (Param()) Param()->Resume();
}

Task<> GameSceneView::Tell() {
    Completion<> told;
    UIGuideParam first{.ModelEnum = "Game",
                       .Text = "The Power of your attack seems too weak...",
                       .NextStep = 1,
                       .TextWidthEnum = "GameOne",
                       .TEXT_WIDTH = 678};
    first.Finished = [told](UIGuide& guide, const UIGuideParam& line) {
        if (line.NextStep == 1) {
            UIGuideParam second = line;
            second.Text = "Let's use your coins to upgrade abilities.";
            second.NextStep = 2;
            second.TextWidthEnum = "GameTwo";
            return guide.RunTypewriter(second);
        }
        guide.Close();
        told.Set();
    };
    if (OpenUIForm(EnumUIForm::Guide, first)) co_await told;
}

REGISTER_FORM(GameSceneView);

}  // namespace kelvrax
