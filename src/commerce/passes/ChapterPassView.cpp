/*
 * Draws the page from two values, the chosen difficulty and the id of the chosen pass, and keeps
 * no pointer to a pass, since an answer of the server ends those. Opening, tapping a tab and a new
 * config set these values and end in SelectProduct, which closes the purchase panel and redraws
 * everything through RefreshPage. A purchase redraws without changing the choice. The tabs and the
 * panel at the end of the file are list items that call back into the view.
 */
#include "commerce/passes/ChapterPassView.h"

#include "data/player/Dots.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/assets/DataAssetPath.h"
#include "engine/base/Log.h"
#include "engine/ui/Layout.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/MyIAPManager.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/items/ShowQuest.h"

namespace kelvrax {
namespace {

using Controller = ChapterPassController;

// The names of the nodes, texts and pictures that belong to one difficulty.
struct ModeLook {
    const char *tab, *tip, *selected, *banner, *colour, *icon, *title, *panel;
};
// Runs parallel to Controller::Modes: one index is used for both, so a difficulty needs its entry
// at the same place in each.
constexpr ModeLook Looks[] = {
    {"AdventurerTrialTab", "tip0", "seleced0", "BgPT", "card.green", "iconPT", "shops.chapterpass.normal",
     "AdventurerTrail"},
    {"HeroTrial", "tip1", "seleced1", "BgKN", "card.violet", "iconKN", "shops.chapterpass.hard", "HeroTrial"},
    {"LegendaryTrial", "tip2", "seleced2", "BgDY", "card.red", "iconDY", "shops.chapterpass.hell", "LegendaryTrial"}};

// As the server has chosen it for this pass, else that of its difficulty.
std::string BannerOf(const ChapterPassConfigRecord& pass, const ModeLook& look) {
    if (!pass.BannerId) return look.colour;
    try {
        const std::string& path = GetData<DataAssetPath>().GetAssetsPathByAssetsId(*pass.BannerId);
        // Drops the first folder: "a/b/c" becomes "b/c". Without a slash find gives npos, and
        // adding 1 wraps to 0, so the whole path stays.
        return path.substr(path.find('/') + 1);
    } catch (const std::exception& error) {
        // A bad id from the server costs only the special banner, not the page.
        engine::Log::Warning("[ChapterPass] Banner资源不存在 id={0}, error={1}", *pass.BannerId, error.what());
        return look.colour;
    }
}

}  // namespace

REGISTER_FORM(ChapterPassView);

void ChapterPassView::OnInit() {
    for (std::size_t mode = 0; mode < std::size(Looks); ++mode) {
        Click(Bind<Button>(Looks[mode].tab), [this, mode] { SelectMode(mode); });
        Bind<DotView>(Looks[mode].tip).Follow(fmt::format("chapterPass.{}", Controller::Modes[mode]));
    }
    Click(priceBtn, &ChapterPassView::OpenPurchasePanel);
}

void ChapterPassView::OnOpen() {
    // Listens before the request starts, so that its answer can't be missed. Until then the page
    // shows the passes already known.
    On<ChapterPassChangedEventArgs>([this](const auto& change) { OnChapterPassChanged(change); });
    LocateInitialProduct();
    Controller::RefreshConfig().Start();
}

void ChapterPassView::OnClose() {
    ClosePurchasePanel();
    HomeBottomTab::CheckNextPop(Controller::UnlockModelName);
}

// What was claimed the list shows by itself.
void ChapterPassView::OnChapterPassChanged(const ChapterPassChangedEventArgs& change) {
    // The old choice may be gone from the new config, so the page starts over at the initial pass.
    if (change.ChangeType == ChapterPassChangeType::Config) return LocateInitialProduct();
    if (change.ChangeType != ChapterPassChangeType::Purchase) return;
    // The payment may arrive when another pass is chosen already; the panel of that one stays
    // open, while tabs and price are still redrawn.
    if (change.PassId == passId_) ClosePurchasePanel();
    RefreshPage();
}

void ChapterPassView::LocateInitialProduct() {
    const ChapterPassConfigRecord* pass = Controller::GetInitialProduct();
    const auto mode = std::ranges::find(Controller::Modes, pass ? pass->Mode : "Normal");
    // A difficulty that isn't in Modes falls back to the first tab, and so does having no pass at
    // all, which then selects the id 0.
    mode_ = mode == std::end(Controller::Modes) ? 0 : static_cast<std::size_t>(mode - Controller::Modes);
    SelectProduct(pass ? pass->PassId : 0);
}

void ChapterPassView::SelectMode(std::size_t mode) {
    const char* name = Controller::Modes[mode];
    // The first difficulty is never refused, even if no chapter of it is unlocked; the others need
    // at least chapter 1.
    if (mode > 0 && Controller::GetUnlockedChapter(name) < 1) return ShowTip("该模式尚未解锁。");
    // Must be set before SelectProduct, because the redraw takes tabs, title and banner from it.
    mode_ = mode;
    const ChapterPassConfigRecord* pass = Controller::GetDefaultProduct(name);
    SelectProduct(pass ? pass->PassId : 0);
}

void ChapterPassView::SelectProduct(std::int64_t passId) {
    // The panel was opened for the pass chosen before, and would otherwise offer that one under
    // the new page.
    ClosePurchasePanel();
    passId_ = passId;
    RefreshPage();
}

void ChapterPassView::RefreshPage() {
    const ChapterPassConfigRecord* pass = Controller::FindByPassId(passId_);
    RefreshModeTabs();
    RefreshProductTabs();
    RefreshHeader(pass);
    // Hidden for an owned pass and when there is none.
    priceBtn.GetNode().SetActive(pass && !Controller::IsOwned(passId_));
    // The store's own formatted price is shown; as long as the store has none, the button just
    // says to buy.
    const IAPSkuItem* product = pass ? MyIAPManager::GetProduct(std::to_string(pass->ProductId)) : nullptr;
    price.SetText(product && !product->formatPrice.empty() ? product->formatPrice : Texts::Get("购买"));
    content.Show(Controller::LadderOf(passId_));
}

void ChapterPassView::RefreshModeTabs() {
    for (std::size_t mode = 0; mode < std::size(Looks); ++mode)
        for (const char* part : {Looks[mode].selected, Looks[mode].banner, Looks[mode].icon})
            Bind<Node>(part).SetActive(mode == mode_);
    topNameObj.SetTerm(Looks[mode_].title);
}

// One or two share the width, more of them scroll; the chosen one stands in the middle then.
void ChapterPassView::RefreshProductTabs() {
    constexpr float Gap = 15;
    const auto passes = Controller::GetProducts(Controller::Modes[mode_]);
    const std::size_t count = passes.size();
    // The strip needs a gap before, between and after the tabs: two take 2 * 495 + 15 = 1005,
    // three take 3 * 351 + 15 = 1068.
    const float width = count <= 2 ? 480 : count == 3 ? 336 : 288;
    float chosen = 0;
    std::vector<ChapterPassProductTabItemData> tabs;
    for (const ChapterPassConfigRecord* pass : passes) {
        const bool isChosen = pass->PassId == passId_;
        // The middle of the chosen tab, measured from the start of the strip. As the third of four
        // it lies at 303 * 2 + 144 + 15 = 765.
        if (isChosen) chosen = (width + Gap) * static_cast<float>(tabs.size()) + width / 2 + Gap;
        tabs.push_back({pass->PassId, pass->StartChapter, pass->EndChapter, static_cast<int>(width), isChosen});
    }
    tabContent.Show(tabs);
    const float view = chapter.GetNode().LocalRect().w;
    // A single tab is placed as if there were two, so it keeps the place of the first instead of
    // moving to the middle.
    const auto shown = static_cast<float>(std::max<std::size_t>(count, 2));
    const float spare = (view - (width + Gap) * shown - Gap) / 2;
    tabContent.GetNode().MakeFrame().anchored.x = std::max(0.0f, spare);
    // The layout has to be rebuilt first, so that Range() counts the tabs just shown.
    engine::Layout::RebuildNow(chapter.GetNode());
    // With the middle at 765 and a view of 1000 the offset is 265. The clamp keeps the first and
    // last tabs from being pulled away from the edges.
    chapter.SetOffset({std::clamp(chosen - view / 2, 0.0f, chapter.Range().x), 0});
}

void ChapterPassView::RefreshHeader(const ChapterPassConfigRecord* pass) {
    std::vector<RewardsDto> brings = RewardUtil::Read(pass ? pass->EntryRewards : "");
    for (RewardsDto& reward : brings) reward.SetCount(0);  // just what, not how many
    rewards.Show(brings);
    const ModeLook& look = Looks[mode_];
    Markup::Set(Bind<Node>(look.banner), "src", pass ? BannerOf(*pass, look) : look.colour);
}

void ChapterPassView::OpenPurchasePanel() {
    // Checked again at the tap, since the pass may have gone or been bought after the button was
    // drawn.
    if (!Controller::FindByPassId(passId_)) return ShowTip("商品信息不可用。");
    if (Controller::IsOwned(passId_)) return ShowTip("该通行证已购买。");
    // The list holds this one id, so clearing it is what closes the panel.
    purchasePanel.Show(Looks[mode_].panel, std::vector{passId_});
}

namespace {

class ChapterPassProductTabItem final : public ItemView<ChapterPassProductTabItemData> {
    UI_NODE(Button, button);
    UI_NODE(Node, normalNode);
    UI_NODE(Node, selectedNode);
    UI_NODE(Label, normalText);
    UI_NODE(Label, selectedText);
    UI_NODE(Node, tip);

    void OnInit() override {
        Click(button, [this] { Owner<ChapterPassView>().SelectProduct(Data().PassId); });
    }
    void OnShow() override {
        Markup::Set(button.GetNode(), "wh", fmt::format("{} 108", Data().Width));
        normalNode.SetActive(!Data().Selected);
        selectedNode.SetActive(Data().Selected);
        for (Label* title : {&normalText, &selectedText})
            title->SetTerm("章节 {0}-{1}", Data().StartChapter, Data().EndChapter);
        ShowDue();
        // Claims change what is due without a redraw of the page, so each tab renews its dot by
        // itself.
        On<PlayerChangedEventArgs>([this](const auto&) { ShowDue(); });
    }
    void ShowDue() { tip.SetActive(Controller::LadderOf(Data().PassId).HasReward()); }
};
REGISTER_ITEM(ChapterPassProductTabItem);

// In the colours of its difficulty.
class ChapterPassPurchasePanel final : public ItemView<std::int64_t> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, btnMaskClose);
    UI_NODE(Button, btnPurchase);
    UI_NODE(Label, priceText);
    UI_NODE(List<RewardsDto>, rewardsObj);

    void OnInit() override {
        for (Button* close : {&btnClose, &btnMaskClose})
            Click(*close, [this] { Owner<ChapterPassView>().ClosePurchasePanel(); });
        Click(btnPurchase, &ChapterPassPurchasePanel::PurchaseCurrentProduct);
    }
    void OnShow() override {
        const ChapterPassConfigRecord& pass = *Controller::FindByPassId(Data());
        const IAPSkuItem* product = MyIAPManager::GetProduct(std::to_string(pass.ProductId));
        priceText.SetText(product && !product->formatPrice.empty() ? product->formatPrice : Texts::Get("购买"));
        rewardsObj.Show(Controller::GetPurchaseRewardSummary(pass));
    }
    void PurchaseCurrentProduct() {
        const ChapterPassConfigRecord* pass = Controller::FindByPassId(Data());
        // Looks the pass up anew, as the config may have changed while the panel was open. Success
        // only means that the purchase is under way: the panel stays until the Purchase event
        // closes it.
        if (!pass || !Controller::Purchase(*pass)) ShowTip("商品信息不可用。");
    }
};
REGISTER_ITEM(ChapterPassPurchasePanel);

}  // namespace
}  // namespace kelvrax
