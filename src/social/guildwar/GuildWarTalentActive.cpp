// What a node of the guild's tree does, and for leaders the way to light it out of the guild's store.
#include "battle/duel/GuildWarPointUtil.h"
#include "data/EnumMaterial.h"
#include "social/guildwar/GuildWarDataManage.h"
#include "social/guildwar/GuildWarTalentTree.h"
#include "ui/Form.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// Works on the copy of the node made when it was opened, so energy and cost stay as they were
// then, while the store's balance and the round are read afresh whenever ShowCost or Activate
// runs.
class GuildWarTalentActive final : public Form<GuildWarTalentActiveOpenData> {
    UI_NODE(Node, window);
    UI_NODE(Node, bottomObj);
    UI_NODE(Node, talentIcon);
    UI_NODE(Label, txtTitle);
    UI_NODE(Label, txtDetail);
    UI_NODE(Label, txtCost);
    UI_NODE(Button, btnActivate);
    UI_NODE(Label, txtActivate);

    const GuildWarTalentLayers::Node& Talent() const { return Param().NodeData; }
    static GuildWarDataManage& War() { return GuildWarDataManage::Instance(); }

    void OnInit() override { Click(btnActivate, &GuildWarTalentActive::Activate); }
    void OnOpen() override {
        const auto config = GetData<DataSettingGuildWarTalentTree>().ConfigOf(Talent().info);
        // A talent without a config still gets a title, its bare id; one whose config has no name
        // uses its description's term.
        if (config)
            txtTitle.SetTerm("Talent/" + (config->Name.empty() ? config->Describe : config->Name));
        else
            txtTitle.SetText(std::to_string(Talent().info.talentId));
        if (config) Markup::Set(talentIcon, "src", config->IconName);
        txtDetail.SetText(GuildWarTalentDetail(Talent().info));
        bottomObj.SetActive(Param().ShowActivate);
        Markup::Set(window, "wh", Param().ShowActivate ? "840 1000" : "840 700");
        ShowCost();
    }
    void OnCloseClick() override {
        // Copied before Close, so the call after it doesn't depend on the form's parameters still
        // being there.
        const auto closed = Param().OnPopupClosed;
        Close();
        if (closed) closed();
    }

    // Shows the store against what the node still needs: with cost 100, energy 20 and a store of
    // 50, that is 50 in red against 80. A lit node with a cost shows its cost twice, and a free
    // one just the store.
    void ShowCost() {
        const std::int64_t store = War().GetGuildWarehouseShardBalance(), missing = Talent().Missing();
        if (Talent().IsUnlocked() && Talent().cost > 0)
            txtCost.SetText(fmt::format("{0}/{0}", GuildWarPointUtil::Energy(Talent().cost)));
        else if (missing < 1)
            txtCost.SetText(GuildWarPointUtil::Energy(store));
        else
            txtCost.SetText((store < missing
                                 ? fmt::format("<color=#FF5223>{}</color>", GuildWarPointUtil::Energy(store))
                                 : GuildWarPointUtil::Energy(store)) +
                            "/" + GuildWarPointUtil::Energy(missing));
        txtActivate.SetTerm(Talent().IsUnlocked() ? "Home/Activated" : "Guild/Activate");
        btnActivate.SetInteractable(Param().CanChargeNode);
        // The period only greys the button and doesn't stop taps, so Activate can answer with a
        // tip.
        const bool rests = !Param().CanChargeNode || !War().Round().IsInSignUpOrPreparePeriod();
        Markup::Set(btnActivate.GetNode(), "grey", rests ? "1" : "0");
    }

    Task<> Activate() {
        // Checked again at the tap, since the period may have ended while the form was open.
        if (!War().Round().IsInSignUpOrPreparePeriod()) co_return ShowTip("Guild War is not in preparation.");
        // The whole remainder is paid in one go; a node isn't charged in part from here.
        const std::int64_t missing = Talent().Missing();
        if (War().GetGuildWarehouseShardBalance() < missing) co_return TellMissing(EnumMaterial::GuildWarTalentPoint);
        const bool isLit = co_await GuildWarTalentController::ReqChargeTalentTreeFromWarehouse(
            static_cast<int>(Talent().info.talentId), missing);
        // Closes without OnPopupClosed, so the tree keeps its selection and its next RefreshTree
        // can scroll on from this talent.
        if (isLit) Close();
    }
};
REGISTER_FORM(GuildWarTalentActive);

}  // namespace
}  // namespace kelvrax
