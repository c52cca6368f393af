// The page of the tower of elements: five trees, each with its plans; one talent is chosen, told about and activated.
#include "data/player/Dots.h"
#include "data/tables/enemies/EnemyData.h"
#include "framework/text/NumberUtil.h"
#include "store/AppLovinUtility.h"
#include "town/elements/ElementForms.h"
#include "town/elements/ElementTree.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/DropDown.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

namespace Evolution = ElementalEvolutionController;
using Evolution::NodeState;
using Talent = DRTowerElementsTalents;

// The names are also parts of node names: "Water" leads to btnWater, lockWater, levelWater and
// dotWater. A new entry needs all four in the layout.
constexpr std::pair<const char*, EnumElement> Elements[] = {{"Water", EnumElement::Water},
                                                            {"Earth", EnumElement::Earth},
                                                            {"Wind", EnumElement::Wind},
                                                            {"Fire", EnumElement::Fire},
                                                            {"Special", EnumElement::Special}};

// Keeps just two things itself, the tree on show and the talent chosen in it. Handlers change
// these or ask the controller to act, and Refresh then draws everything anew from the controller's
// state.
class ElementalEvolution final : public Form<> {
    UI_NODE(MaterialCounter, txtShards);
    UI_NODE(ViewAreaLoadGrid<ElementLayer>, layers);
    UI_NODE(DropDown, ddPlan);
    UI_NODE(Button, btnRename);
    UI_NODE(Button, btnGift);
    UI_NODE(Node, dotGift);
    UI_NODE(Button, btnReset);
    UI_NODE(Node, imgTalent);
    UI_NODE(Label, txtTalent);
    UI_NODE(Label, txtDesc);
    UI_NODE(Node, price);
    UI_NODE(Label, txtCost);
    UI_NODE(Label, txtCoins);
    UI_NODE(Button, btnActivate);

    int element_ = static_cast<int>(EnumElement::Water);
    // Points at a row of the talent table. Null until a tree is opened, and also for a tree
    // without rows, so ShowChosen and Activate check it.
    const Talent* chosen_ = nullptr;

    void OnInit() override {
        txtShards.Count(EnumMaterial::ElementalShard, txtShards.GetNode());
        for (const auto& [name, element] : Elements)
            Click(Bind<Button>(fmt::format("btn{}", name)), [this, material = static_cast<int>(element)] {
                if (Evolution::IsOpen(material)) return Open(material);
                ShowLocked(material);
            });
        Click(btnActivate, &ElementalEvolution::Activate);
        Click(btnReset, &ElementalEvolution::Reset);
        Click(btnGift, &ElementalEvolution::WatchForGift);
        Click(btnRename, [this] {
            // Read at the tap and not when the page opens, so it is the plan in use now that gets
            // renamed.
            const int plan = Evolution::GetPreSetIdByMaterialId(element_);
            OpenUIForm(EnumUIForm::EditPlanName,
                       EditPlanNameData{.PresetGroupDto = Evolution::GetPresetGroupByMaterialId(element_, plan)});
        });
        ddPlan.onChosen = [this](int plan) { Run(SwitchTo(plan)); };
    }
    void OnOpen() override {
        // A change of the player's data redraws the page but leaves the tree, the chosen talent
        // and the scroll position to the player.
        On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
        Open(element_);
    }

    static void ShowLocked(int material) {
        const std::string text =
            Texts::Fill(Texts::Get("town.element.locked"), std::vector{std::to_string(Evolution::OpensAt(material))});
        ShowTipText(text);
    }

    void Open(int material) {
        element_ = material;
        ShowNext();
    }
    // Used after opening a tree, activating a talent or switching plans, when the old choice no
    // longer fits. Refresh has to fill the grid before the scroll target is worked out from its
    // count.
    void ShowNext() {
        chosen_ = NextOf(element_);
        Refresh();
        // The highest layer has index 0, so the target index falls as the tree grows. 10 layers at
        // a depth of 4 give 3; 5 layers at a depth of 4 would give -2, which is held at 0.
        layers.ScrollTo(std::max(0, layers.Count() - Evolution::Depth(element_) - 3));
    }
    // The first row in state Next wins. Without one it is the last active row, or the first row of
    // all if none is active; null if the tree has no rows. Active, Active, Locked gives the
    // second.
    static const Talent* NextOf(int material) {  // or the last one, when all are active
        const Talent* next = nullptr;
        for (const Talent* row : GetData<DataTowerElementsTalents>().GetTowerElementsTalentsList(material)) {
            const NodeState state = Evolution::StateOf(*row);
            if (state == NodeState::Next) return row;
            if (state == NodeState::Active || !next) next = row;
        }
        return next;
    }

    // Changes neither element_ nor chosen_, so it can run at any time after a tree was opened.
    void Refresh() {
        for (const auto& [name, element] : Elements) {
            const int material = static_cast<int>(element);
            Markup::SetOn(Bind<Node>(fmt::format("btn{}", name)), material == element_);
            Bind<Node>(fmt::format("lock{}", name)).SetActive(!Evolution::IsOpen(material));
            Bind<Label>(fmt::format("level{}", name)).SetTerm("town.element.locked", Evolution::OpensAt(material));
            Bind<Node>(fmt::format("dot{}", name)).SetActive(Evolution::CanGrow(material));
        }
        // Rebuilt each time, because the talents' states are worked out in LayersOf and stored in
        // its result.
        layers.SetData(LayersOf(element_, chosen_, [this](const Talent& row) { Choose(row); }), true);
        ShowPlans();
        ShowChosen();
        const bool gift = Evolution::HasGift();
        dotGift.SetActive(gift);
        btnGift.GetNode().SetGrey(gift ? 0 : 1);
        btnReset.GetNode().SetGrey(Evolution::Depth(element_) > 0 ? 0 : 1);
    }
    void ShowPlans() {
        std::vector<std::string> names;
        for (const auto& plan : Evolution::GetPresetGroupListByMaterialId(element_)) names.push_back(plan.preSetName);
        // The dropdown and the controller share one number for a plan: its id is handed over here,
        // and what onChosen reports is used as an id again in SwitchTo.
        ddPlan.Show(names, Evolution::GetPreSetIdByMaterialId(element_));
    }
    void ShowChosen() {
        if (!chosen_) return;
        // Icon, Name and Description need the row alone, so state and choose stay at their
        // defaults.
        const ElementTalent talent{.row = chosen_};
        const NodeState state = Evolution::StateOf(*chosen_);
        Markup::Set(imgTalent, "src", talent.Icon());
        txtTalent.SetText(talent.Name());
        txtDesc.SetText(talent.Description());
        price.SetActive(!Evolution::ActiveOn(element_, chosen_->LayerNum));  // another one there costs gems alone
        ShowCost(txtCost, EnumMaterial::ElementalShard);
        ShowCost(txtCoins, EnumMaterial::gold);
        // Lit for just the two states in which Activate does something.
        btnActivate.GetNode().SetGrey(state == NodeState::Next || state == NodeState::Replaces ? 0 : 1);
    }
    // Shows balance and cost, like "30/50". The cost stays 0 if the talent's price doesn't contain
    // this material.
    void ShowCost(Label& label, int material) const {
        std::int64_t cost = 0;
        for (const Price& price : Evolution::PriceOf(*chosen_))
            if (price.material == material) cost = price.count;
        label.SetText(fmt::format("{}/{}", NumberUtil::Short(Wallet::Balance(material)), NumberUtil::Short(cost)));
    }

    // Keeps the address of row, which therefore has to be a row of the table and not a copy. The
    // page shows the talent before the window asks, so the player sees what the gems would buy.
    void Choose(const Talent& row) {
        chosen_ = &row;
        Refresh();
        if (Evolution::StateOf(row) == NodeState::Replaces) AskToReplace();
    }
    // The page may be gone when the player confirms, so the action holds a Ref and checks it. The
    // id is captured now, so the payment is for the talent that was asked about, even if chosen_
    // has moved on.
    void AskToReplace() {
        OpenUIForm(EnumUIForm::ReplaceSkill,
                   ElementalSkillRefreshData{.needDiamond = Evolution::ReplacePrice,
                                             .actionSure = [self = Ref<ElementalEvolution>(this), id = chosen_->Id] {
                                                 if (self) self->Run(self->Replace(id));
                                             }});
    }
    Task<> Replace(int talent) {
        const bool replaced = co_await Evolution::Replace(talent);
        if (!replaced) ShowNoAnswer();  // there are enough gems
    }

    // Asks for the state anew at the tap. Replaces leads to the window for gems, Next is paid from
    // the balance, and the other states end here. What is missing is told before the controller is
    // asked to activate anything.
    Task<> Activate() {
        if (!chosen_) co_return;
        const NodeState state = Evolution::StateOf(*chosen_);
        if (state == NodeState::Replaces) co_return AskToReplace();
        if (state != NodeState::Next) co_return;
        const std::vector<Price> price = Evolution::PriceOf(*chosen_);
        if (const Price* missing = FindMissing(price)) co_return TellMissing(missing->material);
        const bool grown = co_await Evolution::Activate(chosen_->Id);
        if (!grown) co_return;
        ShowNext();
        btnActivate.Rest();  // nobody takes the next one by a double tap: changing it costs gems
    }

    Task<> SwitchTo(int plan) {
        // Choosing the plan already in use ends here, without a request or a jump of the list.
        if (plan == Evolution::GetPreSetIdByMaterialId(element_)) co_return;
        const bool switched = co_await Evolution::SwitchPlan(element_, plan);
        if (!switched) {
            OpenUIForm(EnumUIForm::InsufficientMaterials);
            co_return;
        }
        // Another plan may have other talents active, so the choice starts over from its next one.
        ShowNext();
    }

    void Reset() {
        if (Evolution::Depth(element_) == 0) return;
        // The tree is captured when the question is asked. The reset happens even if the page has
        // been closed meanwhile; only showing the result needs the page.
        const auto reset = [self = Ref<ElementalEvolution>(this), material = element_] {
            Evolution::Reset(material);
            if (self) self->Open(material);
        };
        OpenUIForm(EnumUIForm::ElementalEvolutionReset,
                   OpenElementalEvolutionResetParam{.MaterialId = element_, .ReSetAction = reset});
    }

    // A grey button still gets here, hence the check. The gift is taken only after the ad reports
    // that it was earned, so an ad broken off leaves it waiting.
    Task<> WatchForGift() {
        if (!Evolution::HasGift()) co_return;
        const bool earned = co_await AppLovinUtility::PlayRewardAds("ElementsFree");
        if (earned) ShowRewards(Evolution::TakeGift());
    }
};
REGISTER_FORM(ElementalEvolution);

}  // namespace
}  // namespace kelvrax
