// The alchemy workshop: a line for each recipe.
#include "data/player/analytics/ShopController.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/events/CountEvents.h"
#include "framework/text/NumberUtil.h"
#include "town/shops/AlchemyForms.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

// Builds one line for each recipe and holds the helpers that the other alchemy forms share: the
// goods one exchange takes, the sign that stands in before a choice, and the price in coins. A
// line keeps the chosen material and hands it on in an AlchemyChoice, either to the form that
// chooses or to the one that confirms. Their callback returns to the line, which then redraws its
// buttons and price. Recipes travel as pointers to table rows, so those rows have to outlive the
// open forms.
RewardsDto SourceOf(const AlchemyChoice& choice) {
    return RewardUtil::GetMaterialReward(choice.material, choice.recipe->Row->FragmentMaterialCount);
}

// The same picture as any shard of that rarity has.
std::string SignOf(const SlimeTownAlchemyData& recipe) {
    static const std::map<std::string, int> signs{
        {"B", EnumMaterial::RandomSlimeBFragment},        {"A", EnumMaterial::RandomSlimeAFragment},
        {"S", EnumMaterial::RandomSlimeSFragment},        {"SS", EnumMaterial::RandomSlimeSSFragment},
        {"40", EnumMaterial::RandomEpicArtifactFragment}, {"50", EnumMaterial::RandomLegendArtifactFragment},
        {"60", EnumMaterial::RandomMythArtifactFragment}};
    const auto sign = signs.find(recipe.SourceQuality.value_or(""));
    // A quality that the map doesn't list gives an empty sign, so no picture number is made up for
    // it.
    return sign == signs.end() ? "" : fmt::format("item.{}", sign->second);
}

void ShowCoins(const SlimeTownAlchemyData& recipe, Label& enough, Label& tooFew) {
    const bool canPay = Wallet::Covers(EnumMaterial::gold, static_cast<std::int64_t>(recipe.Row->CoinCount));
    for (Label* label : {&enough, &tooFew}) {
        label->SetText("x" + NumberUtil::Short(recipe.Row->CoinCount));
        // Exactly one label shows. If the player can't pay, enough compares false with true and is
        // hidden, while tooFew compares false with false and is shown.
        label->GetNode().SetActive(canPay == (label == &enough));
    }
}

namespace {

class AlchemyWorkshopItem final : public ItemView<AlchemyController::Recipe> {
    UI_NODE(List<RewardsDto>, itemSpTf);
    UI_NODE(List<RewardsDto>, rewardObj);
    UI_NODE(Node, iconImg);
    UI_NODE(Button, itemChooseBtn);
    UI_NODE(Label, itemCoinNumTmp);
    UI_NODE(Label, itemCoinNumRedTmp);
    UI_NODE(Button, itemSureBtn);
    UI_NODE(Button, ItemsureGreyBtn);

    void OnInit() override {
        Click(itemChooseBtn, [this] {
            OpenUIForm(EnumUIForm::ChooseArtifactShard,
                       AlchemyChoice{Data(), material_, [this](int material) { SetChoiceMaterial(material); }});
        });
        Click(itemSureBtn, [this] {
            OpenUIForm(EnumUIForm::AlchemyWorkshopSure,
                       AlchemyChoice{Data(), material_, [this](int) { RefreshItemData(); }});
        });
        // Stays clickable to explain what is lacking: first the choice, then the missing material.
        // If nothing is missing any more, the tap does nothing.
        Click(ItemsureGreyBtn, [this] {
            if (material_ == 0) return ShowTip("Please choose materials first!");
            const std::vector<Price> cost = AlchemyController::CostOf(*Data(), material_);
            if (const Price* missing = FindMissing(cost)) TellMissing(missing->material);
        });
    }
    void OnShow() override {
        const bool isChosen = AlchemyController::IsChosen(*Data());
        itemChooseBtn.GetNode().SetActive(isChosen);
        Markup::Set(iconImg, "src", SignOf(*Data()));
        rewardObj.Show(std::vector{AlchemyController::GetAlchemyReward(*Data())});
        // Without a choice the first source is taken at once, so such a recipe needs at least one
        // source: at(0) throws on an empty list.
        SetChoiceMaterial(isChosen ? 0 : AlchemyController::GetSources(*Data()).at(0));
        // Redraws only the buttons and the price; running OnShow's steps again would drop the
        // player's choice.
        On<PlayerCoinChangeEventArgs>([this](const auto&) { RefreshItemData(); });
    }
    void SetChoiceMaterial(int material) {
        material_ = material;
        itemSpTf.Clear();
        // With 0 the list stays empty and the sign takes its place, so one of the two is visible
        // at a time.
        if (material != 0) itemSpTf.Add(SourceOf({Data(), material}));
        iconImg.SetActive(material == 0);
        RefreshItemData();
    }
    void RefreshItemData() {
        // The test for 0 comes first, so CanAlchemy is asked only about a chosen material.
        const bool canMake = material_ != 0 && AlchemyController::CanAlchemy(*Data(), material_);
        itemSureBtn.GetNode().SetActive(canMake);
        ItemsureGreyBtn.GetNode().SetActive(!canMake);
        ShowCoins(*Data(), itemCoinNumTmp, itemCoinNumRedTmp);
    }

    int material_ = 0;  // 0: the player hasn't chosen yet
};
REGISTER_ITEM(AlchemyWorkshopItem);

class AlchemyWorkshop final : public Form<> {
    UI_NODE(List<AlchemyController::Recipe>, contentTF);
    UI_NODE(Button, ruleBtn);
    UI_NODE(Node, ruleNode);

    void OnInit() override {
        Click(ruleBtn, [this] { ruleNode.SetActive(true); });
        // The panel is bound as a button too, so a tap on it closes the rules just as the close
        // button does.
        for (const char* away : {"ruleNode", "ruleNodeCloseBtn"})
            Click(Bind<Button>(away), [this] { ruleNode.SetActive(false); });
    }
    void OnOpen() override {
        ruleNode.SetActive(false);
        std::vector<AlchemyController::Recipe> recipes;
        // Has to stay a reference: the lines keep the address of each row, and a copy would die
        // with its turn of the loop.
        for (const SlimeTownAlchemyData& recipe : GetData<DataSlimeTown>().GetAllSlimeTownAlchemyData())
            recipes.push_back(&recipe);
        contentTF.Show(recipes);
        ShopController::shop_action_open(ShopEnum::AlchemyWorkshop);
    }
};
REGISTER_FORM(AlchemyWorkshop);

}  // namespace
}  // namespace kelvrax
