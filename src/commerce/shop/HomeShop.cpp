// The shop's page at home, with a tab each for equipment, relics, gems and gold, and artifacts. It only says what
// stands where: the layout has a list for each ScriptName of the store's rows, and whoever registers the item that this
// list repeats (REGISTER_ITEM) has it in the shop. Lists whose item has no class yet stay empty.
#include "commerce/shop/ChapterTabs.h"
#include "data/player/GuideSpines.h"
#include "data/player/Worlds.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/events/EventRun.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/wheels/WheelController.h"
#include "data/tables/store/DataStore.h"
#include "engine/ui/PageTab.h"
#include "engine/ui/ScrollView.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/home/HomeTab.h"

namespace kelvrax {
namespace {

const HomeTabDot shop(HomeTab::Shop, "shop");

struct ShopTab {
    ShopTabEnum name;
    const char *button, *page, *tip, *dot;
    const char *module, *lock, *reason;  // why it can't be entered yet; none: it always can
};
constexpr ShopTab Tabs[] = {
    {ShopTabEnum::EquipmentShop, "tabEquipment", "centerEquipmentShop", "tabEquipmentTip", "shop.chests", nullptr,
     nullptr, nullptr},
    {ShopTabEnum::Relic, "tabRelic", "CenterRelic", "tabRelicTip", "relicChest", "Relic", "lockRelic",
     "Please Unlock Relic First."},
    {ShopTabEnum::Recharge, "tabRecharge", "centerRecharge", "tabRechargeTip", "shop.recharge", nullptr, nullptr,
     nullptr},
    {ShopTabEnum::Artifacts, "tabArtifacts", "CenterArtifacts", "tabArtifactsTip", "shop.artifacts", "Artifacts",
     "lockArtifacts", "Please Unlock Artifacts First."},
};

// Chests that are there for a few days, once the player has come so far.
struct LimitedGoods {
    const char *run, *from, *item, *title, *list;
    int wheel;
};
constexpr LimitedGoods Limited[] = {
    {"gearChest", "Normal#4#0", "LimitedChest", "LimitedChestTitle", "LimitedChestRoot", 5},
    {"artifactChest", "Normal#4#20", "LimitedArtifacts", "LimitedArtifactTitle", "LimitedArtifactChestRoot", 6},
};

class HomeShop final : public Form<std::optional<QuestGoToPagesEventArgs>> {
    using Goods = List<const StoreData*>;
    UI_NODE(ChapterTabs, chapterGifts);

    void OnInit() override {
        for (const ShopTab& tab : Tabs) {
            Bind<DotView>(tab.tip).Follow(tab.dot);
            Bind<engine::PageTab>(tab.button).OnSelect([this, &tab] { Enter(tab); });
            if (tab.lock) Click(Bind<Button>(tab.lock), [&tab] { ShowTip(tab.reason); });
        }
    }
    void OnOpen() override {
        StoreToShow([this] { ShowGoods(); });  // the day's first look stores something for most of them
        for (const LimitedGoods& goods : Limited) ShowLimited(goods);
        ShowTabs();
        ShowSection(Param() ? Param()->Section : "");
        On<RunEventArgs>([this](const RunEventArgs& event) {
            for (const LimitedGoods& goods : Limited)
                if (event.run == goods.run) ShowLimited(goods);
        });
    }

    // ---- tabs

    void ShowTabs() {
        for (const ShopTab& tab : Tabs) {
            if (!tab.module) continue;
            const bool open = MemberDataManager::IsUnlocked(tab.module), sells = Sells(tab);
            Bind<Node>(tab.button).SetActive(open && sells);
            Bind<Node>(tab.lock).SetActive(!open && sells);
        }
    }
    static bool Sells(const ShopTab& tab) {
        const auto& store = GetData<DataStore>();
        const auto& rows = tab.name == ShopTabEnum::Relic ? store.getRelicChestData() : store.getArtifactChestData();
        return std::ranges::any_of(rows, IsSold);
    }
    void Enter(const ShopTab& tab) {
        if (std::exchange(current_, &tab) != &tab) ShopController::shop_action_open(ShopEnum::MainShop, tab.name);
    }
    void ShowSection(const std::string& section) {
        static const std::map<std::string, std::pair<ShopTabEnum, float>> sections{
            {"gems", {ShopTabEnum::Recharge, 0}},  // gold is below
            {"diamonds", {ShopTabEnum::Recharge, 1}},
            {"Artifacts", {ShopTabEnum::Artifacts, 1}},
            {"Relic", {ShopTabEnum::Relic, 1}}};
        const auto found = sections.find(section.empty() && LeadsToArtifacts() ? "Artifacts" : section);
        const bool isGuided = Records<&GuideSpines::GuideSpine>::Has("Shop");
        auto [name, height] =
            found == sections.end() ? std::pair(ShopTabEnum::EquipmentShop, isGuided ? 0.0f : 1.0f) : found->second;
        if (!Bind<Node>(TabOf(name).button).Active()) name = ShopTabEnum::EquipmentShop;
        const ShopTab& tab = TabOf(name);
        Bind<engine::PageTab>(tab.button).Select();
        current_ = nullptr;
        Enter(tab);
        Run(ScrollTo(Bind<engine::ScrollView>(tab.page), height));
    }
    // A guide that leads there would go on with its chests. Without them it ends here.
    bool LeadsToArtifacts() {
        if (!Records<&GuideSpines::GuideSpine>::Has("Artifacts")) return false;
        const bool sells = Bind<Node>(TabOf(ShopTabEnum::Artifacts).button).Active();
        if (!sells) MemberDataManager::RemoveMemberGuideAnimRecord("Artifacts");
        return sells;
    }
    static const ShopTab& TabOf(ShopTabEnum name) { return *std::ranges::find(Tabs, name, &ShopTab::name); }
    Task<> ScrollTo(engine::ScrollView& page, float height) {
        co_await engine::FrameEnd();  // the rows have their sizes then
        page.SetPosition({0, height});
    }

    // ---- goods

    void ShowGoods() {
        const auto& store = GetData<DataStore>();
        ShowRows(store.getChestData(), "ChestsTitle");
        ShowRows(store.getGemData(), "GemsTitle");
        ShowRows(store.getGoldData(), "CoinsTitle");
        ShowRows(store.getArtifactChestData(), "ArtifactsChestsTitle");
        const bool hasRelics = WheelController::Info(12).Enabled;
        ShowRows(hasRelics ? store.getRelicChestData() : DataStore::List(), "RelicChestsTitle");
    }
    void ShowRows(const DataStore::List& rows, const char* title) {
        std::map<std::string, DataStore::List> lists;
        for (const StoreData* row : rows)
            if (IsSold(row)) lists[ListOf(*row)].push_back(row);
        for (const auto& [list, sold] : lists) Bind<Goods>(list).Show(sold);
        Bind<Node>(title).SetActive(!lists.empty());
    }
    // Diamond1 has the list diamond1: the layout names those of gems and gold after their pictures.
    static std::string ListOf(const StoreData& row) {
        std::string name = row.ScriptName;
        if (row.Type == "Currency" || row.Type == "HourCoin") name[0] = static_cast<char>(std::tolower(name[0]));
        return name;
    }
    static bool IsSold(const StoreData* row) { return Markup::Game().TypeOf(ListOf(*row)) != nullptr; }

    void ShowLimited(const LimitedGoods& goods) {
        const bool open = Markup::Game().TypeOf(goods.item) && Runs::Find(goods.run).IsOn() &&
                          WheelController::Info(goods.wheel).Enabled &&
                          WorldWaveUtil::IsAfterWorldWave(goods.from) != WorldWaveUtil::NotYet;
        Bind<Node>(goods.title).SetActive(open);
        auto& list = Bind<List<int>>(goods.list);
        list.GetNode().SetActive(open);
        list.Show(std::vector<int>(open ? 1 : 0));
    }

    const ShopTab* current_ = nullptr;
};
REGISTER_FORM(HomeShop);

}  // namespace
}  // namespace kelvrax
