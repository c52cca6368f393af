#include "ui/rewards/ShowOdds.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "framework/text/NumberUtil.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

std::string OddsText(float percent, int decimals) {  // 12.5%
    const double steps = std::pow(10, decimals);
    return fmt::format("{}%", std::nearbyint(static_cast<double>(percent) * steps) / steps);
}

class ChestProbabilityItem final : public ItemView<RewardProbItemVo> {
    UI_NODE(List<RewardsDto>, content);
    UI_NODE(Label, itemProbability);

    void OnShow() override {
        content.Show(std::vector{Data().Reward});
        itemProbability.SetText(OddsText(Data().Probability, 3));
    }
};
REGISTER_ITEM(ChestProbabilityItem);

// The same as a tile: what events and mini-games draw.
class RuleRewardItem final : public ItemView<RewardProbItemVo> {
    UI_NODE(Button, itemNode);
    UI_NODE(Label, probabilityText);

    void OnInit() override {
        Click(itemNode, [this] { ShowRewardDetail(Data().Reward); });
    }
    void OnShow() override {
        ShowRewardIn(itemNode.GetNode(), Data().Reward);
        probabilityText.SetText(
            NumberUtil::FormatPercentWithTwoDecimals(static_cast<double>(Data().Probability) / 100));
    }
};
REGISTER_ITEM(RuleRewardItem);

class ChestProbabilityGroup final : public ItemView<RewardGroupVo> {
    UI_NODE(Node, all);
    UI_NODE(Label, probability);
    UI_NODE(List<RewardProbItemVo>, content);

    void OnShow() override {
        for (std::size_t i = 0; i < all.ChildCount(); ++i) all.Child(i).SetActive(false);
        const std::string title = TitleOf(Data());
        Node* shown = title.empty() ? nullptr : Find<Node>(title);
        if (shown) shown->SetActive(true);
        if (!shown && !title.empty()) engine::Log::Error("Not supported {}", title);
        probability.SetText(OddsText(Data().GroupProbability, 2));
        content.Show(Data().Items);
    }

    // The layout has a title for each quality and grade: "sLegend", of artifacts "sLegendSq", of relics "sLegendRelic".
    static std::string TitleOf(const RewardGroupVo& group) {
        if (group.EquipQuality) return TitleOf(rec::NameOf(*group.EquipQuality), "", group);
        if (group.ArtifactQuality) return TitleOf(rec::NameOf(*group.ArtifactQuality), "Sq", group);
        if (group.RelicQuality) return TitleOf(rec::NameOf(*group.RelicQuality), "Relic", group);
        return "";
    }
    static std::string TitleOf(std::string_view quality, const char* kind, const RewardGroupVo& group) {
        std::string title(quality == "OTHER" ? "COMMON" : quality);
        std::ranges::transform(title, title.begin(), [](char letter) { return std::tolower(letter); });
        if (group.SuperEnum.value_or(EquipSuperEnum::None) != EquipSuperEnum::None) {
            title[0] = static_cast<char>(std::toupper(title[0]));
            title.insert(0, *group.SuperEnum == EquipSuperEnum::S ? "s" : "ss");
        }
        return title + kind;
    }
};
REGISTER_ITEM(ChestProbabilityGroup);

class ChestProbability final : public Form<RewardProbabilityPageVo> {
    UI_NODE(List<RewardGroupVo>, content);

    void OnOpen() override {
        content.Clear();
        Run(ShowGroups());
    }
    // Hundreds of pictures: the first groups fill the window, the others follow.
    Task<> ShowGroups() {
        for (const RewardGroupVo& group : Param().RewardGroups) {
            content.Add(group);
            co_await engine::Frames(3);
        }
    }
};
REGISTER_FORM(ChestProbability);

}  // namespace

void ShowOdds(RewardProbabilityPageVo page) {
    OpenUIForm(EnumUIForm::ChestProbability, std::move(page));
}

}  // namespace kelvrax
