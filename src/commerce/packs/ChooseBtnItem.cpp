// A reward in a pack. Where the player chooses it, it asks for that, and shows what was chosen.
#include "commerce/packs/RewardChoice.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "framework/text/NumberUtil.h"
#include "ui/ItemView.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

// Shows one of three states: a fixed reward, a choice already made, or a choice still open. Only
// the last has the plus, the icon and the number.
class ChooseBtnItem final : public ItemView<RewardChoice> {
    UI_NODE(Button, addProp);
    UI_NODE(Button, reSetProp);
    UI_NODE(Node, imgIcon);
    UI_NODE(Node, numNode);
    UI_NODE(Label, num);
    UI_NODE(List<RewardsDto>, propContent);

    void OnInit() override {
        Click(addProp, [this] { Data().Open(); });
        Click(reSetProp, [this] { Data().Open(); });
    }

    void OnShow() override {
        ShowMarks();
        Refresh();
        // The event goes out for any choice, so key and place must both match: two places of one
        // pack may share the key. The marks needn't be drawn again, since they depend on the
        // options alone.
        On<RewardChosenEventArgs>([this](const RewardChosenEventArgs& chosen) {
            if (chosen.Key == Data().Key && chosen.Place == Data().Place) Refresh();
        });
    }

    // All that could be chosen are of one quality.
    void ShowMarks() {
        // The first option therefore speaks for the rest. Without options the quality is empty,
        // matches none of the names, and all three marks go off.
        const RewardsDto* option = Data().Options.empty() ? nullptr : &Data().Options.front();
        const std::string quality = option ? QualityOf(*option) : "";
        for (const auto& [name, id] :
             {std::pair("EPIC", "addEpicImg"), {"LEGEND", "addLegendImg"}, {"MYTH", "addMythImg"}})
            Bind<Node>(id).SetActive(quality == name);
    }

    // What stands for a piece has its rank in the picture.
    void ShowRank(const RewardsDto* chosen) {
        // Only equipment is looked up. For other goods, for nothing chosen or for an unknown id,
        // piece is null and both ranks are hidden.
        const auto* piece = chosen && chosen->PropCategory == "Equip"
                                ? GetData<DataSettingEquipmentQuality>().FindDtoById(chosen->Id())
                                : nullptr;
        Bind<Node>("sLevelImg").SetActive(piece && piece->SuperLevel == static_cast<int>(EquipSuperEnum::S));
        Bind<Node>("ssLevelImg").SetActive(piece && piece->SuperLevel == static_cast<int>(EquipSuperEnum::SS));
    }

    void Refresh() {
        const bool isChoice = !Data().Options.empty();
        // Null only for a choice that hasn't been made, because a fixed reward always has an
        // address.
        const RewardsDto* shown = isChoice ? Data().Chosen() : &Data().Reward;
        // Cleared first, as Refresh runs again after each choice and would otherwise add a second
        // item.
        propContent.Clear();
        if (shown) propContent.Add(*shown);
        ShowRank(shown);
        addProp.GetNode().SetActive(!shown && Data().CanClick);
        reSetProp.GetNode().SetActive(shown && isChoice && Data().CanClick);
        imgIcon.SetActive(!shown);
        numNode.SetActive(!shown);
        // Reached only with options, which is why front() may be called there.
        if (!shown) ShowWhatItStandsFor();
    }

    void ShowWhatItStandsFor() {
        const auto& options = Data().Options;
        const std::int64_t count = options.front().GetCount();
        // One number can stand for all only if they agree: 20, 20, 20 gives "x20", while 20 and 30
        // give no text. A count of 1 is left out, too.
        const bool isSame =
            std::ranges::all_of(options, [=](const RewardsDto& each) { return each.GetCount() == count; });
        num.SetText(isSame && count > 1 ? "x" + NumberUtil::Short(static_cast<double>(count)) : "");
        const MaterialsData* material = GetData<DataMaterials>().GetMaterial(Data().Reward.Id());
        const ItemData* picture = material ? GetData<DataItem>().GetItemData(material->RewardItemAssestId) : nullptr;
        // The picture changes only when both the material and its item are known; otherwise the
        // icon keeps the one it had.
        if (picture) Markup::Set(imgIcon, "src", "item." + Data().Reward.PropCode);
    }
};
REGISTER_ITEM(ChooseBtnItem);

}  // namespace
}  // namespace kelvrax
