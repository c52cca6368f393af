#include "heroes/talents/HomeTalents.h"

#include "data/player/DragonGuideRecord.h"
#include "data/player/GuideSpines.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/TalentController.h"
#include "data/player/talents/Talents.h"
#include "engine/ui/Layout.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/CountEvents.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "heroes/talents/DragonController.h"
#include "heroes/talents/Dragons.h"
#include "heroes/talents/TalentService.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/guide/UIGuide.h"
#include "ui/params/HomeParams.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

constexpr int Attack = 1001;

bool IsSeen(const MemberTalentDto& talent) {
    enum { OnlyWithValue = 1, Never };
    const int type = talent.Talent->ShowType;
    return type != Never && (type != OnlyWithValue || talent.attribute != 0);
}

bool CanChangeDragon() {
    constexpr int Doraks = 118, Grown = 200;
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(Doraks);
    return DragonGuide::Get().SelectDragon > 0 && slime && slime->Unlock && slime->CurrentLevel >= Grown;
}

void ReportStep(const char* name, int number) {
    ReportEvent("tutorial", {{"step_name", name}, {"step_number", number}});
}

// The next talents of a category, and what they cost.
class UnlockItem final : public ItemView<const DRSettingTalentUnlock*> {
public:
    void ReSetUnlockTalentItemData() {
        const std::int64_t coins = Data()->UnlockCoin;
        const bool isCovered = Wallet::Covers(EnumMaterial::gold, coins);
        Jinbi.SetActive(isCovered);
        JinbiDis.SetActive(!isCovered);
        JinbiPic.SetActive(coins > 0);
        if (coins == 0) return JinbiText.SetTerm("Shop/Free");
        for (Label* price : {&JinbiText, &JinbiDisText}) price->SetText(NumberUtil::Short(static_cast<double>(coins)));
    }

private:
    UI_NODE(Label, UnlockName);
    UI_NODE(Node, Jinbi);
    UI_NODE(Node, JinbiDis);
    UI_NODE(Node, JinbiPic);
    UI_NODE(Label, JinbiText);
    UI_NODE(Label, JinbiDisText);
    UI_NODE(Button, UnlockTalent);
    UI_NODE(Button, NoUnlockTalent);

    void OnInit() override {
        Click(UnlockTalent, [this] { Owner<HomeTalents>().UnlockTalent(Data()->TalentCategory); });
        Click(NoUnlockTalent, [] { TellMissing(EnumMaterial::gold); });
    }
    void OnShow() override {
        UnlockName.SetTerm("Talent/" + Data()->UnLockTitle);
        ReSetUnlockTalentItemData();
    }
};
REGISTER_ITEM(UnlockItem);

}  // namespace

REGISTER_FORM(HomeTalents);

void HomeTalents::OnInit() {
    int number = 0;
    for (const char* category : {"FIGHT", "SUBSIST", "INCOME", "ALLIANCE"}) {
        const std::string id = std::to_string(++number);
        columns_.push_back({category, Bind<List<TalentItemData>>("list" + id),
                            Bind<List<const DRSettingTalentUnlock*>>("UnlockNew" + id)});
    }
    Click(DragonBtn, &HomeTalents::OpenDragonTask);
    Click(DragonChangeBtn, [this] { OpenSelectDragon(true); });
    Click(btnReset, [] { OpenUIForm(EnumUIForm::HomeResetTalent); });
}

void HomeTalents::OnOpen() {
    presented_.clear();
    upgraded_.reset();
    On<MemberTalentsEventArgs>([this](const auto&) { Refresh(); });
    On<TalentUpdateEventArgs>([this](const auto&) { Refresh(); });
    On<PlayerCoinChangeEventArgs>([this](const auto&) { RefreshPrices(); });
    On<DragonRedPointEventArgs>([this](const auto&) { RefreshDragonBtn(); });
    for (const Column& column : columns_) column.talents.Clear();
    Refresh();
    ShowLowestTier();
    const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    if (std::ranges::find(guides, "Talents") != guides.end()) Run(Guide());
}

void HomeTalents::Refresh() {
    const Loadout loadout = Loadout::OfPlayer();
    const std::vector<MemberTalentDto> all = TalentController::GetMemberTalentDtos(loadout);
    for (const Column& column : columns_) {
        std::vector<TalentItemData> talents;
        for (const MemberTalentDto& talent : all) {
            const int id = talent.Talent->Id;
            if (talent.Talent->TalentCategory != column.category || !IsSeen(talent) || presented_.contains(id))
                continue;
            const bool isRaised =
                std::ranges::find(loadout.townBuffs, id, &FortressRaise::talentId) != loadout.townBuffs.end();
            talents.push_back({talent, isRaised});
        }
        ShowTalents(column, talents);
        ShowNextTier(column);
    }
    RefreshDragonBtn();
}

// As far down as there is a next tier; with all of them, the top.
void HomeTalents::ShowLowestTier() {
    scrollRect.SetPosition({0, 1});
    const View* lowest = nullptr;
    for (const Column& column : columns_)
        for (const View* next : column.next.Views())
            if (!lowest || next->GetNode().WorldPosition().y < lowest->GetNode().WorldPosition().y) lowest = next;
    if (lowest) scrollRect.Show(lowest->GetNode());
}

// Those that are there already stay, since a finger may hold one of them.
void HomeTalents::ShowTalents(const Column& column, const std::vector<TalentItemData>& talents) {
    const std::vector<View*> shown = column.talents.Views();
    const bool isSame = std::ranges::equal(
        shown, talents, {}, [](const View* item) { return static_cast<const TalentItem*>(item)->TalentId(); },
        [](const TalentItemData& data) { return data.talent.Talent->Id; });
    column.talents.GetNode().SetActive(!talents.empty());
    if (!isSame) return column.talents.Show(talents);
    for (std::size_t i = 0; i < shown.size(); ++i) static_cast<TalentItem*>(shown[i])->SetTalentItemData(talents[i]);
}

void HomeTalents::ShowNextTier(const Column& column) {
    const DRSettingTalentUnlock* next = TalentService::FindNextUnlockTalent(column.category);
    const std::vector<View*> shown = column.next.Views();
    if (!next) return column.next.Clear();
    if (shown.empty() || column.next.RecordOf(*shown[0]) != next) column.next.Show(std::vector{next});
}

void HomeTalents::RefreshPrices() {
    for (const Column& column : columns_) {
        for (View* item : column.talents.Views()) static_cast<TalentItem*>(item)->refreshCoinBtn();
        for (View* item : column.next.Views()) static_cast<UnlockItem*>(item)->ReSetUnlockTalentItemData();
    }
}

TalentItem* HomeTalents::ItemOf(int talentId) const {
    for (const Column& column : columns_)
        for (View* view : column.talents.Views())
            if (auto* item = static_cast<TalentItem*>(view); item->TalentId() == talentId) return item;
    return nullptr;
}

void HomeTalents::UpgradeTalent(int talentId) {
    if (TalentService::UpgradeTalent(talentId) && upgraded_) upgraded_->Set();
}

void HomeTalents::UnlockTalent(const std::string& category) {
    if (!TalentService::UnlockTalent(category)) return;
    Refresh();
    engine::Layout::RebuildNow(GetNode());
    const auto column = std::ranges::find(columns_, category, &Column::category);
    const bool hasNext = column->next.Count() > 0, isWay = category == "ALLIANCE" && DragonUnlock.Active();
    const engine::ViewList& last = hasNext ? static_cast<engine::ViewList&>(column->next) : column->talents;
    scrollRect.Show(isWay ? DragonUnlock : last.Views().back()->GetNode());
    for (const Node* part : {&column->talents.GetNode(), &column->next.GetNode()})
        for (Button* button : part->GetAllInChildren<Button>(true)) button->Rest();  // what has come under the finger
    Fire(GamePediaTipEventArgs{});
}

// ---- The dragons

void HomeTalents::RefreshDragonBtn() {
    const int dragon = DragonGuide::Get().SelectDragon;
    const bool canWake = DragonController::CanBegin() && dragon == 0;
    const bool isDue = DragonController::isShowTips();
    DragonUnlock.SetActive(canWake);
    DragonChange.SetActive(CanChangeDragon());
    if (dragon > 0) Markup::Set(dragonNow, "src", "dragon." + std::to_string(dragon));
    AlliTips.SetActive(isDue);
    EnterDragonTips.SetActive(isDue);
}

void HomeTalents::OpenDragonTask() {
    if (!DragonGuide::Get().TaskContinue) {
        DragonController::Report("enter", "enter", 1);
        DragonGuide::Change([](DragonGuideRecord& guide) { guide.TaskContinue = true; });
        Fire(DragonRedPointEventArgs{});
    }
    OpenSelectDragon(false);
}

void HomeTalents::OpenSelectDragon(bool isChange) {
    const bool isKnown = DragonGuide::Get().UnlockDragon;
    const Ref<HomeTalents> self = this;
    OpenUIForm(isKnown ? EnumUIForm::SelectDragon : EnumUIForm::DragonGuide,
               SelectDragonParam{isChange, [self](int dragon, std::int64_t left) {
                                     if (self) self->ReSetDragonTalent(dragon, left);
                                 }});
}

void HomeTalents::ReSetDragonTalent(int dragonId, std::int64_t coinsLeft) {
    const Dragon& dragon = *Dragon::Find(dragonId);
    presented_ = {dragon.talents.begin(), dragon.talents.end()};
    const Ref<HomeTalents> self = this;
    const auto present = [self, &dragon] {
        OpenUIForm(EnumUIForm::UnlockModule,
                   UnlockUIFormParam{.UnlockEnum = dragon.module, .SkipFlyIcon = true, .OnCompleted = [self] {
                                         if (self) self->ShowDragonTalents();
                                     }});
    };
    std::vector<RewardsDto> given;
    if (coinsLeft > 0) given.push_back(RewardUtil::GetMaterialReward(EnumMaterial::gold, coinsLeft));
    ShowRewards(std::move(given), present);
}

void HomeTalents::ShowDragonTalents() {
    const std::set<int> arriving = std::exchange(presented_, {});
    Refresh();
    engine::Layout::RebuildNow(GetNode());
    for (const int talent : arriving) {
        TalentItem* item = ItemOf(talent);
        if (!item) continue;
        item->Arrive();
        scrollRect.Show(item->GetNode());
    }
}

// ---- The first visit

Task<> HomeTalents::Say(std::string text, int expression, std::string width, float textWidth) {
    const Ref<engine::UIForm> guide = OpenUIForm(EnumUIForm::Guide, UIGuideParam{.ModelEnum = "Talents",
                                                                                 .Text = std::move(text),
                                                                                 .SlimeExpression = expression,
                                                                                 .TextWidthEnum = std::move(width),
                                                                                 .TEXT_WIDTH = textWidth});
    const auto isOver = [guide] { return !guide; };
    co_await engine::Until(isOver);
}

Task<> HomeTalents::Guide() {
    ReportStep("09_narrative_3", 9);
    co_await Say("You can use the gold earned in battles to increase your original abilities!", 0, "TalentsZore", 850);
    TalentItem* attack = ItemOf(Attack);
    if (attack && attack->BuyButton().ActiveInTree()) {
        scrollRect.Show(attack->GetNode());
        const Completion<> upgraded;
        upgraded_ = upgraded;
        GuideMaskNode::CreateRectangleMask(&attack->BuyButton());
        co_await upgraded;
        upgraded_.reset();
    }
    ReportStep("10_attack_up_talant", 10);
    GuideMaskNode::CloseGuideMask();
    MemberDataManager::RemoveMemberGuideAnimRecord("Talents");
    co_await Say("Great! Your original abilities have been enhanced.", 2, "TalentsTwo", 825);
    co_await Say("There are many more amazing abilities waiting to be unlocked", 2, "TalentThree", 825);
    co_await Say("Now let's start a new battle to collect more gold and make you stronger!", 3, "TalentFour", 785);
    Fire(TalentsExplained{});
}

}  // namespace kelvrax
