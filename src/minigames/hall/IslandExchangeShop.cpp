// All shops for coins in one window: those of the four games, and the one for medals of valor.
#include "commerce/shop/ValorShopController.h"
#include "data/player/Dots.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "heroes/slimes/SlimeSource.h"
#include "minigames/hall/MiniGameController.h"
#include "minigames/hall/MiniGameReports.h"
#include "minigames/hall/MiniGameShop.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {
namespace {

// A shop's index is also the number at the end of its nodes' names in the layout, so the order
// here has to match it: golf is 1 and owns tabBtnList1. Valor's place holds a null that can't
// become a game's name, so each lookup in ShopGames has to leave index 3 out.
constexpr int Valor = 3, Shops = 5;
constexpr const char* ShopGames[Shops] = {"island", "golf", "bingo", nullptr, "dragon"};

// The phase of the run isn't asked, only a known config with shopStatus 1. Bingo and dragon must
// also pass the release check.
bool IsOpenShop(int shop) {
    if (shop == Valor) return ValorShopController::BoolOpenExchangeShop();
    const MiniGame& game = MiniGame::Get(ShopGames[shop]);
    const bool isNew = game.forms.shop == "BingoShop" || game.forms.shop == "DragonShop";
    return game.Config() && game.Config()->shopStatus == 1 &&
           (!isNew || RestrictedModuleReleaseController::IsRelease(game.name));
}

class IslandExchangeShop final : public Form<std::optional<const MiniGame*>> {
    UI_NODE(MaterialCounter, coinNum);
    UI_NODE(MaterialCounter, gemNum);

    void OnInit() override {
        const auto count = [](MaterialCounter& counter, int material) {
            counter.Count(material, *counter.GetNode().Parent());
        };
        count(coinNum, EnumMaterial::gold);
        count(gemNum, EnumMaterial::gem);
        for (int shop = 0; shop < Shops; ++shop) {
            const int coin = shop == Valor ? +EnumMaterial::MedalOfValor : MiniGame::Get(ShopGames[shop]).coin;
            count(Of<MaterialCounter>("miniGameCoinsNumList", shop), coin);
            Of<MaterialCounter>("miniGameCoinsNumList", shop).ShowInFull();
            Click(Of<Button>("tabBtnList", shop), [this, shop] { ChangeTab(shop); });
        }
    }

    void OnOpen() override {
        ShowOffers();
        On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { ShowOffers(); });
        Dot::Watch();
        if (Param()) ReportWindow(**Param(), "monopoly_exchange_shop");
        // No tab has the index -1, so ChangeTab can't return early, and a window opened again on
        // its former tab is still laid out and reported.
        selected_ = -1;
        int first = Valor;
        // The loop doesn't stop at a match, so the last one wins: with golf and dragon open, first
        // becomes 4 and then 1. Valor is left when none matches. A game that was asked for is
        // taken even if its shop is shut.
        for (const int shop : {4, 2, 1, 0})
            if (Param() ? *Param() == &MiniGame::Get(ShopGames[shop]) : IsOpenShop(shop)) first = shop;
        ChangeTab(first);
    }

    // Fills the lists of all tabs, not just the chosen one, so ChangeTab only has to switch nodes.
    // A shut shop gets an empty list and loses its tab.
    void ShowOffers() {
        for (int shop = 0; shop < Shops; ++shop) {
            const bool isOpen = IsOpenShop(shop);
            Of<Button>("tabBtnList", shop).GetNode().Parent()->SetActive(isOpen);
            std::vector<ExchangeOffer> offers;
            if (isOpen && shop != Valor)
                offers = MiniGameShop::Offers(MiniGame::Get(ShopGames[shop]), [] { Fire(DotsChanged{}); });
            else if (isOpen)
                offers = ValorShopController::Offers();
            Of<List<ExchangeOffer>>("exchangeViewList", shop).Show(offers);
        }
    }

    void ChangeTab(int chosen) {
        // Stores the new tab and compares the old one in one step. A second tap on the same tab
        // changes and reports nothing.
        if (std::exchange(selected_, chosen) == chosen) return;
        for (int shop = 0; shop < Shops; ++shop)
            for (const char* part : {"miniGameCoinsList", "bgList", "tabExchangeList", "exchangeNodeList"})
                Of<Node>(part, shop).SetActive(shop == chosen);
        if (chosen == Valor)
            ShopController::shop_action_open("LiveOpsShopsValor");
        else
            ShopController::shop_action_open(MiniGame::Get(ShopGames[chosen]).name, ShopTabEnum::EventShop);
    }

    template <class T>
    T& Of(const char* part, int shop) {
        // The part "bgList" of shop 2 is the node bgList2.
        return Bind<T>(part + std::to_string(shop));
    }

    int selected_ = -1;
};
REGISTER_FORM(IslandExchangeShop);

// Some slimes are had in these shops alone.
template <const auto& Run>
bool SellsSlimes() {
    const MiniGame& game = MiniGame::Get(Run);
    return game.Config() && game.Config()->shopStatus == 1;
}
template <const auto& Run>
Task<bool> OpenSlimeShop() {
    // Asked again at the tap, since the config may have been replaced after the source was
    // offered. False means that no window was opened.
    if (!SellsSlimes<Run>()) co_return false;
    OpenUIForm(EnumUIForm::IslandExchangeShop, &MiniGame::Get(Run));
    co_return true;
}
// Named arrays, because a string literal can't be a template argument.
constexpr char Island[] = "island", Bingo[] = "bingo", Dragon[] = "dragon";
// The constant exists for its side effect at start. The chain stops at the first Add that returns
// false.
const bool slimeShops =
    engine::Registry<SlimeSource>::Add("Island", {SellsSlimes<Island>, OpenSlimeShop<Island>}) &&
    engine::Registry<SlimeSource>::Add("Bingo", {SellsSlimes<Bingo>, OpenSlimeShop<Bingo>}) &&
    engine::Registry<SlimeSource>::Add("DragonNestMagicOrb", {SellsSlimes<Dragon>, OpenSlimeShop<Dragon>});

}  // namespace
}  // namespace kelvrax
