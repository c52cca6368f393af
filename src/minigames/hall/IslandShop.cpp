/*
 * Runs the shop window of whichever game the form belongs to, with gifts on one tab and goods for
 * coins on the other. OnOpen picks the tab from the parameter and the phase of the run, then
 * listens for changes of the player, which refill the lists, and of the run, which may close the
 * window or move it to the exchange. Each change of tab goes through ShowTab, which refuses the
 * gifts once the run is late or over. ShowTab and the season's timer both switch timerBg, so each
 * has to respect that the season may have ended.
 */
#include "minigames/hall/IslandShop.h"

#include "data/player/Dots.h"
#include "data/player/analytics/ShopController.h"
#include "framework/ServerTimeComponent.h"
#include "minigames/hall/MiniGameController.h"
#include "minigames/hall/MiniGameReports.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

REGISTER_FORM(IslandShop);

void IslandShop::OnInit() {
    const struct {
        MaterialCounter& counter;
        int material;
    } counters[] = {{diceNum, Game().ticket},
                    {voucherNum, Game().coin},
                    {coinNum, EnumMaterial::gold},
                    {gemNum, EnumMaterial::gem}};
    for (const auto& [counter, material] : counters) counter.Count(material, *counter.GetNode().Parent());
    diceNum.ShowInFull();
    voucherNum.ShowInFull();
    Click(tabMonopolyBtn, [this] { ShowTab(IslandShopTypeEnum::Monopoly); });
    Click(tabExchangeBtn, [this] { ShowTab(IslandShopTypeEnum::Exchange); });
}

void IslandShop::OnOpen() {
    const bool isShut = MiniGameController::CheckInDelayClose(Game());
    const IsLandShopData asked = Param() ? *Param() : IsLandShopData();
    // A late or finished run overrides the tab that was asked for. ShowTab would refuse the gifts
    // and leave the nodes as they were.
    const auto tab = isShut ? IslandShopTypeEnum::Exchange : asked.ShopType;
    // The tabs go only if the run is late or over and the caller asked for Current. With All they
    // stay, and a tap on the gifts brings the game's tip.
    const bool hasTabs = !isShut || asked.ShowType == IsLandShopShowTypeEnum::All;
    tabs.SetActive(hasTabs);
    Node& goods = Bind<Node>("exchangeNode");
    Markup::Set(goods, "wh", hasTabs ? "56 266" : "56 154");  // where the tabs were there is room for goods
    Markup::Set(goods, "xy", hasTabs ? "0 95" : "0 39");
    ShowTab(tab);
    ReportWindow(Game(), tab == IslandShopTypeEnum::Exchange ? "monopoly_exchange_shop" : "monopoly_shop");
    dailyGiftBtnTip.Follow(Game().DotName("shop"));
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { ShowGoods(); });
    On<RunEventArgs>([this](const RunEventArgs&) {
        if (!Game().Run().IsOn()) return Close("");
        if (MiniGameController::CheckInDelayClose(Game())) ShowTab(IslandShopTypeEnum::Exchange);
    });
    Dot::Watch();
    ShowGoods();
    ShowSeason();
}

void IslandShop::ShowTab(IslandShopTypeEnum tab) {
    const bool gifts = tab == IslandShopTypeEnum::Monopoly;
    // Returns before anything is reported or switched, so a refused tap leaves the exchange as it
    // stands.
    if (gifts && MiniGameController::CheckInDelayClose(Game())) return ShowTip(Game().giftsOver);
    ShopController::shop_action_open(Game().name, gifts ? ShopTabEnum::EventPackShop : ShopTabEnum::EventShop);
    for (const char* part : {"diceNode", "tabMonopoly", "monopolyNode", "monopolyText"})
        Bind<Node>(part).SetActive(gifts);
    for (const char* part : {"voucherNode", "tabExchange", "exchangeNode", "exchangeText"})
        Bind<Node>(part).SetActive(!gifts);
    timerBg.SetActive(!gifts && HasSeason());
}

void IslandShop::ShowGoods() {
    const MiniGame& game = Game();
    dailyGiftContent.Show(MiniGameShop::Gifts(game, MiniGameShop::Daily));
    std::vector<MiniGameShop::Gift> bags = MiniGameShop::Gifts(game, MiniGameShop::DailySpecial), large;
    constexpr int LargeOne = 4;  // its place
    // The test also collects what it removes, so a bag lands in exactly one of the two lists. It
    // captures large by reference, because the algorithm may copy the test.
    std::erase_if(bags, [&large](MiniGameShop::Gift bag) {
        if (bag->Sort == LargeOne) large.push_back(bag);
        return bag->Sort == LargeOne;
    });
    dailySpecialContent.Show(bags);
    dailySpecialContent2.Show(large);
    weeklySpecialContent.Show(MiniGameShop::Gifts(game, MiniGameShop::WeeklySpecial));
    weeklySpecialTime.SetEndAt(
        game.Run().EndsAt(), [] { return false; }, TimerWrapper::ClockFormat);
    exchangeContent.Show(MiniGameShop::Offers(game, [] { Fire(DotsChanged{}); }));
}

bool IslandShop::HasSeason() const {
    const MiniGameDetailInfoResp* config = Game().Config();
    // An end that wasn't told compares as less than any time, so such a season counts as unknown.
    return config && config->baseInfo.seasonIndex &&
           config->baseInfo.seasonEndTime > ServerTimeComponent::GetMillisecondTimestamp();
}

void IslandShop::ShowSeason() {
    const MiniGameDetailInfoResp* config = Game().Config();
    const bool isKnown = HasSeason();
    seasonIndexText.GetNode().SetActive(isKnown);
    const auto hide = [this] {
        timerBg.SetActive(false);
        return true;
    };
    // The config may be null here, but then isKnown is false and it isn't read.
    timerWrapper.SetEndAt(isKnown ? config->baseInfo.seasonEndTime : std::nullopt, hide, TimerWrapper::ClockFormat);
    if (!isKnown) return;
    std::string text = Texts::Get("Golf/Season #num# ends in :");
    constexpr std::string_view Number = "#num#";
    // For season 3 the marker #num# becomes 3. A translation without the marker is shown as it is.
    if (const std::size_t at = text.find(Number); at != text.npos)
        text.replace(at, Number.size(), std::to_string(*config->baseInfo.seasonIndex));
    seasonIndexText.SetText(text);
}

}  // namespace kelvrax
