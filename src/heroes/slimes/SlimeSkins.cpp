// The skins of a slime: it wears any that the player has, and the others cost shards. And one skin by itself, for
// players who ask at its icon.
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/events/HeroEvents.h"
#include "heroes/slimes/SlimePanel.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

// One line for each raised talent, with a break between lines but none before the first. A share
// of 0.05 becomes "+5%", and a skin without raises gives an empty text. Each talent must be in the
// table, as its row is used without a check.
std::string WhatItBrings(const DRTowerSkin& skin) {
    std::string text;
    for (const auto& [talent, share] : TowerSkinApi::GetRaises(skin))
        text += fmt::format("{}{} +{:g}%", text.empty() ? "" : "\n",
                            Texts::Get("Talent/" + GetData<DataTalents>().GetTalentsInfoById(talent)->TalentName),
                            share * 100);
    return text;
}

// Has to come after the skin is saved, since it reads the player's record at that moment.
// Listeners get a copy of the record, so later changes to it don't reach them through this event.
void TellWorn(int towerId) {
    Fire(RefreshHomeSlimeChoiceSkinEventArgs{
        std::make_shared<TowerDataDto>(*MemberDataManager::GetTowerInfoById(towerId)),
        GetData<DataTower>().GetTowerById(towerId)});
}

void Report(const DRTowerSkin& bought, const AppMetricaDataDto& from) {
    SystemReports::Goods(EnumMaterial::SlimeSkinShard, "Material", 1, from);
    ReportEvent("item_flow", {{"category", AppMetricaDataManager::getPropNameStr(EnumMaterial::SlimeSkinShard)},
                              {"item_id", ReportText::Name(bought.Name)},
                              {"source", from.Source},
                              {"value", 1},
                              {"screen", from.Screen},
                              {"action", from.Action},
                              {"item_balance", 1}});
}

// Pays the shards first and touches the slime only when that has succeeded. A failed payment gives
// nullopt after telling the player; success gives the skin as a single reward.
Task<std::optional<std::vector<RewardsDto>>> Buy(const DRTowerSkin* skin) {
    const AppMetricaDataDto from{"exchange", "slime_window", "slime_skin", skin->Name, "material"};
    // Lives until the coroutine ends, so it covers the payment and both ways out.
    const NetWait wait(0.5f);
    Payment paid = co_await Wallet::Pay(EnumMaterial::SlimeSkinShard, skin->FragmentCount, from);
    if (!paid) {
        ShowNoAnswer();
        co_return std::nullopt;
    }
    // The same saving that the wear button does. It must precede TellWorn, which passes on the
    // record as it then is.
    paid.Use([skin] { TowerSkinApi::saveSkinInfo(skin->TowerId, skin->Id); });
    Report(*skin, from);
    TellWorn(skin->TowerId);
    co_return std::vector{RewardUtil::GetMaterialReward(skin->MaterialId, 1)};
}

// Supplies the skins for its items, which ask it through Owner for the slime and for whether
// anything may be done with it.
class SlimeSkinView final : public ItemView<SlimeOnPanel> {
    UI_NODE(List<const DRTowerSkin*>, slimeSkinItems);

    void OnShow() override {
        Refresh();
        // The prices show how many shards are held, so any change of materials redraws the list.
        // Changes of other slimes are ignored.
        On<MaterialChangedEventArgs>([this](const MaterialChangedEventArgs&) { Refresh(); });
        On<TowerChangedEventArgs>([this](const TowerChangedEventArgs& changed) {
            if (changed.TowerId == Data().slime.TowerId) Refresh();
        });
    }
    void Refresh() { slimeSkinItems.Show(TowerSkinApi::GetShownSkins(Data().slime.TowerId)); }
};
REGISTER_ITEM(SlimeSkinView);

class SlimeSkinItem final : public ItemView<const DRTowerSkin*> {
    UI_NODE(Label, txtName);
    UI_NODE(Button, btnSkin);
    UI_NODE(Node, imgSkin);
    UI_NODE(Label, txtBonus);
    UI_NODE(Node, imgWorn);
    UI_NODE(Button, btnWear);
    UI_NODE(Button, btnBuy);
    UI_NODE(Label, txtPrice);

    void OnInit() override {
        Click(btnSkin, [this] { OpenUIForm(EnumUIForm::SkinPreviewDetail, Data()); });
        Click(btnWear, [this] {
            TowerSkinApi::saveSkinInfo(Data()->TowerId, Data()->Id);
            TellWorn(Data()->TowerId);
        });
        Click(btnBuy, [this] {
            // The offer is limited to one. The exchange captures the skin's pointer and not the
            // item, so it does not depend on this item still being there when the player confirms.
            OpenUIForm(EnumUIForm::ExchangeDetail,
                       ExchangeOffer{.Goods = RewardUtil::GetMaterialReward(Data()->MaterialId, 1),
                                     .Voucher = EnumMaterial::SlimeSkinShard,
                                     .Price = Data()->FragmentCount,
                                     .Most = 1,
                                     .Exchange = [skin = Data()](int) { return Buy(skin); }});
        });
    }
    void OnShow() override {
        const DRTowerSkin& skin = *Data();
        const SlimeOnPanel& panel = Owner<SlimeSkinView>().Data();
        const TowerDataDto slime = panel.Now();
        const bool has = TowerSkinApi::HasSkin(slime, skin);
        // A locked slime never counts as wearing a skin, whatever its record says.
        const bool wears = slime.Unlock && TowerSkinApi::Wears(slime, skin);
        txtName.SetTerm("Slime/" + skin.Name);
        Markup::Set(imgSkin, "src", PictureOfSlime(skin.TowerId, skin.Id));
        txtBonus.SetText(WhatItBrings(skin));
        txtPrice.SetText(HeldAndNeeded(EnumMaterial::SlimeSkinShard, skin.FragmentCount));
        Markup::SetOn(GetNode(), wears);
        imgWorn.SetActive(wears);
        // At most one of the two buttons is seen: wear for a skin that is owned but not worn, buy
        // for one not owned. Both stay hidden for the worn skin, for a locked slime and for one
        // that is only shown.
        btnWear.GetNode().SetActive(panel.CanGrow() && has && !wears);
        btnBuy.GetNode().SetActive(panel.CanGrow() && !has);
    }
};
REGISTER_ITEM(SlimeSkinItem);

class SkinPreviewDetail final : public Form<const DRTowerSkin*> {
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtSlime);
    UI_NODE(Label, txtBonus);

    void OnOpen() override {
        const DRTowerSkin& skin = *Param();
        txtName.SetTerm("Slime/" + skin.Name);
        txtSlime.SetTerm("Slime/" + GetData<DataTower>().GetTowerData(skin.TowerId)->NameId);
        txtSlime.GetNode().SetActive(skin.DefaultSkin == 0);  // the other one has no other name
        txtBonus.SetText(WhatItBrings(skin));
        Markup::Set(Bind<Node>("slime"), "src", PictureOfSlime(skin.TowerId, skin.Id));
    }
};
REGISTER_FORM(SkinPreviewDetail);

// The result tells whether the reward holds a skin; for anything else no form is opened.
bool ShowSkin(const RewardsDto& reward) {
    const DRTowerSkin* skin = TowerSkinApi::SkinIn(reward);
    if (skin) OpenUIForm(EnumUIForm::SkinPreviewDetail, skin);
    return skin != nullptr;
}
// The constant is there for its initialiser, which registers ShowSkin under "skin" as the program
// starts, without a call from elsewhere.
const bool known = DetailOpeners::Add("skin", ShowSkin);

}  // namespace
}  // namespace kelvrax
