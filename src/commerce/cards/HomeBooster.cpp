// The booster page of the home's shop: cards and lasting goods, and all that they give today with one tap.
#include "commerce/cards/AdventurePrivilegeController.h"
#include "commerce/cards/BoosterStoreItem.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/store/Card.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Events.h"
#include "engine/ui/ScrollView.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"
#include "framework/text/NumberUtil.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/Form.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/people/Faces.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Opened with the material SuperMonthlyCard, it begins where that card stands.
class HomeBooster final : public Form<std::optional<int>> {
    UI_NODE(MaterialCounter, textGold);
    UI_NODE(MaterialCounter, textDiamond);
    UI_NODE(Node, iconGold);
    UI_NODE(Node, iconZuanshi);
    UI_NODE(Node, PersonalAvatar);
    UI_NODE(Label, zhanliText);
    UI_NODE(Button, btnDiamond);
    UI_NODE(Button, btnGold);
    UI_NODE(engine::ScrollView, scroll);
    UI_NODE(Button, btnClaimAll);
    UI_NODE(Node, btnClaimAllGrey);

    void OnInit() override {
        textGold.Count(EnumMaterial::gold, iconGold);
        textDiamond.Count(EnumMaterial::gem, iconZuanshi);
        Click(btnGold, [this] { GoToShop("gems"); });
        Click(btnDiamond, [this] { GoToShop("diamonds"); });
        // The tap itself redraws nothing: the button changes through the events that OnOpen
        // subscribes to.
        Click(btnClaimAll, [] { ShowRewards(Card::ClaimAll()); });
    }
    void OnOpen() override {
        const MemberInfoDto& member = MemberInfo::Get();
        ShowHead(PersonalAvatar, {member.Avatar, member.CurrentAvatarFrameId, member.CurrentAvatarFrameExpiredTime});
        // Rounded to a whole number before it is shortened. In the default rounding mode a half
        // goes to the even neighbour, so 2.5 gives 2.
        zhanliText.SetText(NumberUtil::Short(std::nearbyint(member.FightingCapacity)));
        ShowGoods();
        ShowClaimAll();
        // A purchase can take goods off the page as well as bring gifts, so both parts are drawn
        // anew. The other two events concern only what is due and leave the lists alone.
        On<PurchaseCommonEventArgs>([this](const auto&) {
            ShowGoods();
            ShowClaimAll();
        });
        On<BoosterClaimRefreshEventArgs>([this](const auto&) { ShowClaimAll(); });
        On<NewDayEventArgs>([this](const auto&) { ShowClaimAll(); });
        // Param() is tested before it is read, since the page can be opened without a material;
        // then, or with another one, it keeps the position set below.
        const bool toSuperCard = Param() && *Param() == EnumMaterial::SuperMonthlyCard;
        scroll.SetPosition({0, 1});
        // SetPosition takes effect first and ScrollTo goes on after the end of the frame, so the
        // card has the last word.
        if (toSuperCard) Run(ScrollTo(EnumStore::SuperMonthlyCard));
        AdventurePrivilegeController::CheckAutoClaimTodayTicket().Start();
    }
    void OnClose() override { HomeBottomTab::CheckNextPop("Booster"); }
    void GoToShop(const char* section) {
        Close();
        HomeBottomTab::ToShop(section);
    }
    Task<> ScrollTo(EnumStore card) {
        // ShowGoods has filled the lists in this same frame; the wait gives them time to be laid
        // out before a place in them is looked for.
        co_await engine::FrameEnd();
        const StoreData& row = *GetData<DataStore>().GetData(card);
        // Rows are compared by address, not by id. That works because ShowGoods puts pointers into
        // the same table into the items, so copies of rows would break it. If the card isn't on
        // show, nothing scrolls.
        for (View* view : Bind<List<BoosterStoreData>>(row.ScriptName).Views())
            if (view->GetUserData().Get<BoosterStoreData>()->StoreRow == &row) scroll.Show(view->GetNode());
    }

    // Only the row of AutoBattleCardRegular can be held back, until AutoBattle is unlocked.
    static bool IsSold(const StoreData& row) {
        return row.ItemId() != EnumMaterial::AutoBattleCardRegular || MemberDataManager::IsUnlocked("AutoBattle");
    }
    void ShowGoods() {
        const GameInfoDto& game = GameInfo::Get();
        const bool hasBoth = game.HaveRemoveAdsGoods && game.HaveGameplay5xSpeedGoods;
        std::map<std::string, std::vector<BoosterStoreData>> goods;  // by the list that shows them
        // Just creates the keys: operator[] makes an empty vector for each ScriptName. Without
        // this pass a list that has lost all its rows would be missing from the map and keep
        // showing the old ones.
        for (const StoreData* row : GetData<DataStore>().getAdAndSpeedData(true)) goods[row->ScriptName];
        // Asks with false only when the player has both goods. With one or none it gets the same
        // rows as above, less those that IsSold holds back.
        for (const StoreData* row : GetData<DataStore>().getAdAndSpeedData(!hasBoth))
            if (IsSold(*row)) goods[row->ScriptName].push_back({row});
        for (const auto& [list, rows] : goods) Bind<List<BoosterStoreData>>(list).Show(rows);
    }
    void ShowClaimAll() {
        const bool due = Card::HasRewards();
        btnClaimAll.GetNode().SetActive(due);
        btnClaimAllGrey.SetActive(!due);
    }
};
REGISTER_FORM(HomeBooster);

// Asks the same function as ShowClaimAll, so the dot and the button go by one rule.
const Dot gifts("booster", Card::HasRewards);

class BoosterUnlockHandler final : public SpecialUnlockHandler {
    // Has to be the name given to the dot above; rename them together.
    std::string DotName() const override { return "booster"; }
};
REGISTER_HOME_ICON(BoosterUnlockHandler, "Common", 71);

}  // namespace
}  // namespace kelvrax
