// The epic chest, one or ten at once. An epic piece is certain after ten, a legendary one of grade S after fifty; which
// one that is likely to be, the player's wishes say.
#include "commerce/chests/ChestOpening.h"
#include "commerce/chests/EquipmentChest.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/HomeShopController.h"
#include "framework/events/ShopEvents.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

constexpr int EpicCertain = 10, LegendCertain = 50;
constexpr float Wished = 4;  // times as likely as others

bool IsLegendS(const ProbData& group) {
    return group.equipQuality == "LEGEND" && group.equipSuperEnum == 1;
}

class EpicChests final : public EquipmentChest {
    UI_NODE(PriceButton, _btnOpen1);
    UI_NODE(PriceButton, _btnOpen10);
    UI_NODE(Button, _btnKeyOpen1);
    UI_NODE(Button, _btnKeyOpen10);
    UI_NODE(Label, num1);
    UI_NODE(Label, num10);
    UI_NODE(Label, _KeyOpen1CountTmp);
    UI_NODE(Label, _KeyOpen10CountTmp);
    UI_NODE(Label, smallGuaranteeTime);
    UI_NODE(Label, bigGuaranteeTime);
    UI_NODE(Button, wishListBtn);
    UI_NODE(Node, wishRedPoint);
    UI_NODE(Node, wishGreyPoint);
    UI_NODE(Node, wishGreenPoint);

public:
    EpicChests()
        : EquipmentChest({.chest = 3003,
                          .key = EnumMaterial::SuperKey,
                          .name = "epic_chest",
                          .draws = "epic.chest",
                          .advert = "ShopEpicChest",
                          .deed = Deed::EpicChest}) {}

private:
    void OnInit() override {
        EquipmentChest::OnInit();
        Click(_btnOpen1, [this] { return Open(Gems(1)); });
        Click(_btnOpen10, [this] { return Open(Gems(10)); });
        Click(_btnKeyOpen1, [this] { return Open(Keys(1)); });
        Click(_btnKeyOpen10, [this] { return Open(Keys(10)); });
        Click(wishListBtn, &EpicChests::OnWishListBtnClick);
    }
    void OnShow() override {
        EquipmentChest::OnShow();
        // Shows at once what is known so far. LoadWishes asks for the rest and its result isn't
        // used here: the event repaints the points, and it is subscribed to before the request
        // starts so that a quick answer isn't missed.
        ShowWishes();
        On<RefreshEquipWishEventArgs>([this](const auto&) { ShowWishes(); });
        Run(LoadWishes());
    }

    Price Gems(int count) const {
        // Knows one and ten only: any other count would get the price of ten. The same goes for
        // Keys.
        return {.count = count, .material = EnumMaterial::gem, .amount = count == 1 ? Row().Gems : Row().GemsTen};
    }
    Price Keys(int count) const {
        return {
            .count = count, .material = EnumMaterial::SuperKey, .amount = count == 1 ? Row().KeyNum : Row().KeyTenNum};
    }
    // Keys go first, then what is free.
    void ShowPrices() override {
        const auto covers = [](const Price& price) { return Wallet::Covers(price.material, price.amount); };
        // Of the three buttons for a single chest just one is active. With enough keys for one it
        // is _btnKeyOpen1, and the free one is hidden; without them it is btnFree if that can be
        // used, or else _btnOpen1 for gems. Ten at once has no free case.
        const bool key = covers(Keys(1)), keys = covers(Keys(10));
        // Reads the state that btnFree already has, so that must be set before this runs. The line
        // below can only hide the button: once hidden here, it stays so until something else shows
        // it again.
        const bool free = !key && btnFree.GetNode().Active() && btnFree.Interactable();
        btnFree.GetNode().SetActive(free);
        _btnKeyOpen1.GetNode().SetActive(key);
        _btnOpen1.GetNode().SetActive(!key && !free);
        _btnKeyOpen10.GetNode().SetActive(keys);
        _btnOpen10.GetNode().SetActive(!keys);
        num1.SetText(std::to_string(Row().Gems));
        num10.SetText(std::to_string(Row().GemsTen));
        ShowNeed(_btnOpen1, Gems(1));
        ShowNeed(_btnOpen10, Gems(10));
        _KeyOpen1CountTmp.SetText(KeysText(Keys(1)));
        _KeyOpen10CountTmp.SetText(KeysText(Keys(10)));
    }
    void ShowCounters(const GoodsDto& counters) override {
        // Decide leaves the counters at 9 and 49 at most, so the numbers run from 10 and 50 down
        // to 1, where 1 means that the next chest is certain.
        smallGuaranteeTime.SetTerm("Shop/Get Epic in #number# opens", EpicCertain - counters.OpenCount1);
        bigGuaranteeTime.SetTerm("Shop/Get S Legend in #number# opens", LegendCertain - counters.OpenCount);
    }

    // ---- the draw

    float LuckOf(const ProbData& group) const override {
        // A count of 20 gives 0.2, of which EPIC and LEGEND get 0.1 each and any other quality the
        // full 0.2.
        const float luck = static_cast<float>(MemberDataManager::GetLuckCount()) / 100;
        return group.equipQuality == "EPIC" || group.equipQuality == "LEGEND" ? luck / 2 : luck;
    }
    void Weigh(Group& group) const override {
        const auto& wishes = HomeShopController::Instance();
        // Wishes touch only the legendary group of grade S, and only once the list is complete;
        // otherwise the group stays as it came.
        if (!IsLegendS(group) || !wishes.IsComplete()) return;
        group.draws = "epic.chest." + wishes.WishRandomSceneStr();
        float total = 0;
        // The weights run parallel to the pieces and are appended, so the vector has to come in
        // empty. With two wished pieces of five they are 4, 4, 1, 1, 1, in sum 11: after the
        // division a wished one has about 0.36 and another 0.09.
        for (const Piece* piece : group.pieces)
            total += group.weights.emplace_back(wishes.IsWished(piece->Id) ? Wished : 1);
        // A group without pieces has no weights either, so the zero total divides nothing.
        for (float& weight : group.weights) weight /= total;
    }
    Parameters Wishes() const override {
        std::vector<std::string> names;
        for (const MemberWishEquip& wish : HomeShopController::Instance().WishInfo()) {
            const Piece* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(wish.EquipmentQualityId);
            const std::string name = AppMetricaDataManager::getEquipNameStrByQuality(wish.EquipmentQualityId);
            // A piece that the table doesn't know is reported by its name alone, without the
            // quality.
            names.push_back(piece ? name + "_" + ReportText::Lower(piece->EquipmentQuality) : name);
        }
        return {{"wish_list", ReportText::List(names)}};
    }

    // Where both are due, the legendary one comes first and the epic one with the next chest.
    const Group& Decide(const Chances& chances, const Group& rolled, GoodsDto& counters) const override {
        // Both counters count this chest before either is tested, so the tenth since the last epic
        // one finds 10. They are changed in place through the reference.
        ++counters.OpenCount;
        ++counters.OpenCount1;
        if (counters.OpenCount >= LegendCertain) {
            counters.OpenCount = 0;
            // With 49 and 9 before the chest both are due, at 50 and 10. The legendary one is
            // given and this counter held at 9, so the next chest makes it 10 and brings the epic
            // one.
            counters.OpenCount1 = std::min(counters.OpenCount1, EpicCertain - 1);
            // The result is dereferenced as it is: the chances must hold a legendary group of
            // grade S and, for the case below, an epic one with equipSuperEnum 0.
            return *std::ranges::find_if(chances, IsLegendS);
        }
        if (counters.OpenCount1 >= EpicCertain) {
            counters.OpenCount1 = 0;
            return *std::ranges::find_if(
                chances, [](const Group& group) { return group.equipQuality == "EPIC" && group.equipSuperEnum == 0; });
        }
        // Luck restarts the count as well. An epic roll resets the ten whatever its
        // equipSuperEnum, a legendary S resets the fifty and leaves the ten, and a legendary one
        // of another grade resets neither.
        if (IsLegendS(rolled))
            counters.OpenCount = 0;
        else if (rolled.equipQuality == "EPIC")
            counters.OpenCount1 = 0;
        return rolled;
    }

    // ---- the wishes

    static Task<> LoadWishes() { co_await HomeShopController::GetMemberWishInfo(); }
    // Grey: unknown, red: they don't count yet.
    void ShowWishes() {
        const auto& wishes = HomeShopController::Instance();
        // Just one point is active. Green goes by the same IsComplete() that Weigh asks, so it is
        // shown exactly when the wishes change the draw.
        wishGreyPoint.SetActive(!wishes.Known());
        wishGreenPoint.SetActive(wishes.Known() && wishes.IsComplete());
        wishRedPoint.SetActive(wishes.Known() && !wishes.IsComplete());
    }
    void OnWishListBtnClick() {
        if (TellIfBarred()) return;
        // Until the wishes are known there is no list to open, so the tap gets a notice instead.
        if (HomeShopController::Instance().Known())
            OpenUIForm(EnumUIForm::WishList);
        else
            ShowNoAnswer();
    }
};
REGISTER_ITEM(EpicChests);

}  // namespace
}  // namespace kelvrax
