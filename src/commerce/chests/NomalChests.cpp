// The normal chest. The player's first one is opened with a guide: it is always one, holds the same for everybody, and
// opens the equipment.
#include "commerce/chests/EquipmentChest.h"
#include "data/player/GuideSpines.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "framework/AppMetricaUtility.h"
#include "ui/guide/GuideMaskNode.h"

namespace kelvrax {
namespace {

// Has a button for keys and one for gems, of which one is shown at a time. As long as "Equip" is
// locked, IsGuideOpen limits the keys to one chest and makes Take exchange the drawn piece.
class NomalChests final : public EquipmentChest {
    UI_NODE(Button, _btnKey);
    UI_NODE(PriceButton, btnCoin);
    UI_NODE(Label, _keyText);
    UI_NODE(Label, _coinText);

public:
    NomalChests()
        : EquipmentChest({.chest = 3001,
                          .key = EnumMaterial::SilverKey,
                          .name = "normal_chest",
                          .draws = "nomal.chest",
                          .advert = "ShopNormalChest",
                          .deed = Deed::NormalChest}) {}

private:
    void OnInit() override {
        EquipmentChest::OnInit();
        // The price is worked out at the press, so it follows the keys the player has then.
        Click(_btnKey, [this] { return Open(ByKeys()); });
        Click(btnCoin, [this] { return Open(ByGems()); });
    }
    // Count keeps its default of 1, so gems open a single chest.
    Price ByGems() const { return {.material = EnumMaterial::gem, .amount = Row().Gems}; }
    Price ByKeys() const { return IsGuideOpen() ? KeysFor(1) : KeysFor(); }

    void ShowPrices() override {
        const Price keys = ByKeys();
        // ByKeys asks for at least one chest, so a player with too few keys isn't covered and gets
        // the gem button instead.
        const bool has = Wallet::Covers(keys.material, keys.amount);
        _btnKey.GetNode().SetActive(has);
        btnCoin.GetNode().SetActive(!has);
        _keyText.SetText(KeysText(keys));
        _coinText.SetText(std::to_string(Row().Gems));
        ShowNeed(btnCoin, ByGems());
        if (IsGuideOpen() && Records<&GuideSpines::GuideSpine>::Has("Shop"))
            GuideMaskNode::CreateRectangleMask(&_btnKey.GetNode());
    }

    bool IsGuideOpen() const override { return !MemberDataManager::IsUnlocked("Equip"); }
    void Take(std::vector<const Piece*>& pieces) const override {
        if (!IsGuideOpen()) return;
        constexpr int First = 1051202;
        // The draw has already run and moved the counters; only its result is replaced, and Give
        // books this piece.
        pieces = {GetData<DataSettingEquipmentQuality>().FindDtoById(First)};
        // From here on IsGuideOpen answers false, which is why Open asks it before Give.
        MemberDataManager::AddMemberUnlockModelRecord(
            std::to_string(GetData<DataSettingUnlockModel>().GetUnlockModelIdByName("Equip")));
        std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
        // A list of "Shop" and others becomes "Equip" and the same others. Nothing is erased if
        // "Shop" isn't there.
        std::erase(guides, "Shop");
        guides.insert(guides.begin(), "Equip");
        MemberDataManager::SetMemberGuideAnimRecord(guides);
        // The mask stays up until the opening is stored, so a failed one leaves the guide where it
        // was.
        DBComponent::AfterCommit([] {
            GuideMaskNode::CloseGuideMask();
            ReportEvent("tutorial", {{"step_name", "13_chest_open"}, {"step_number", 13}});
        });
    }
};
REGISTER_ITEM(NomalChests);

}  // namespace
}  // namespace kelvrax
