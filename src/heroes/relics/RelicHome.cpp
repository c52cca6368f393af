/*
 * Shows the relics in rows and the sets they form, and crafts a relic from its shards. Refresh
 * rebuilds both lists from RelicController; it runs on opening, when the filter is switched, and
 * when an event tells of a relic crafted, reset or risen by a star. The items reach back to the
 * form through Owner: cards ask it to craft, and sets keep their turned page there, so both have
 * to stand inside a RelicHome.
 */
#include "heroes/relics/RelicHome.h"

#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/StringUtility.h"
#include "framework/text/TextTemplateUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/HomeTab.h"

namespace kelvrax {
namespace {

constexpr std::size_t InARow = 4;

// The condition is handed over as a function, so it can be asked again as the player's relics
// change. It holds only once relics are unlocked.
const HomeTabDot growth(HomeTab::Equipment, "relics",
                        [] { return MemberDataManager::IsUnlocked("Relic") && RelicController::CanShowRedTips(); });

std::vector<RelicRow> RowsOf(const std::vector<RelicCardDto>& cards) {
    std::vector<RelicRow> rows;
    for (const RelicCardDto& card : cards) {
        // A new row begins when there is none or the last is full: ten cards give rows of 4, 4 and
        // 2, and no cards give no rows. Testing for empty first keeps back() off an empty vector.
        if (rows.empty() || rows.back().size() == InARow) rows.emplace_back();
        rows.back().push_back(card);
    }
    return rows;
}

// An effect that needs no star reads as activated; one with RequiredAllStar 3 has the 3 put in
// place of #num#.
std::string TextOf(const RelicSetEffectDto& effect) {
    std::string when = Texts::Get(effect.RequiredAllStar < 1 ? "Relic/Activated" : "Relic/All #num#-Star");
    StringUtility::Replace(when, "#num#", std::to_string(effect.RequiredAllStar));
    return fmt::format("[{}] {}", when,
                       TextTemplateUtil::FormatLocalizedByJson(effect.EffectDesc, effect.EffectParamJson, 100));
}

}  // namespace

REGISTER_FORM(RelicHome);
REGISTER_ITEM(RelicCollectionItem);
REGISTER_ITEM(RelicSetItem);
REGISTER_ITEM(RelicSetEntryItem);

void RelicHome::OnInit() {
    ClickOnce(upgradableBtn, [this] { OnClickChooseUpgradable(); });
    Click(goSummonBtn, [] { OpenUIForm(EnumUIForm::RelicSummonPage); });
}

void RelicHome::OnOpen() {
    On<RefreshRelicCraftableEventArgs>([this](const auto&) { Refresh(); });
    On<RefreshRelicStarUpEventArgs>([this](const auto&) { Refresh(); });
    // The filter and the turned pages are cleared before Refresh, because the items read them
    // while being shown.
    onlyUpgradable_ = false;
    turned.clear();
    Refresh();
    tabCollection.Click();
    scrollCollection.SetPosition({0, 1});
    scrollSet.SetPosition({0, 1});
}

void RelicHome::OnCloseClick() {
    Fire(EquipHomeArtifactTipEventArgs{});
    Close();
}

void RelicHome::Refresh() {
    // Crafting or a new star may use up the last thing to upgrade; the filter then lifts itself
    // instead of staying on over nothing.
    if (onlyUpgradable_ && !RelicController::CanShowRedTips()) onlyUpgradable_ = false;
    upgradableGouImg.SetActive(onlyUpgradable_);
    collectionContent.Show(RowsOf(RelicController::GetRelicAtlasList(onlyUpgradable_)));
    setContent.Show(RelicController::GetRelicSetList());
}

void RelicHome::OnClickChooseUpgradable() {
    // Only switching the filter on can be refused; switching it off works at any time.
    if (!onlyUpgradable_ && !RelicController::CanShowRedTips()) return ShowTip("No relics available for upgrade.");
    onlyUpgradable_ = !onlyUpgradable_;
    Refresh();
}

// The form runs the task, not the card that was clicked, because the cards are shown anew when the
// task fires its event.
void RelicHome::Craft(int relicId) {
    Run(CraftAndShow(relicId));
}

Task<> RelicHome::CraftAndShow(int relicId) {
    const auto relic = RelicController::GetRelicCardById(relicId);
    // A relic that is unknown or already owned ends the task without a message.
    if (!relic || relic->Owned) co_return;
    if (!relic->CanPay()) co_return ShowTip("Not Enough Materials");
    bool made = false;
    {
        const NetWait wait(0.5f);
        made = co_await RelicController::UnlockRelic(relicId);
    }
    if (!made) co_return ShowNoAnswer("No internet connection. Please connect and retry!");
    OpenUIForm(EnumUIForm::RelicCraftableSuccess, relicId);
    // This form listens to its own event too, so no direct call of Refresh is needed here.
    Fire(RefreshRelicCraftableEventArgs{relicId});
    Fire(EquipRedPointEventArgs{});
}

void RelicCollectionItem::OnShow() {
    relicItems.Clear();
    for (const RelicCardDto& relic : Data()) relicItems.Add({relic});
}

void RelicSetItem::OnInit() {
    Click(nextBtn, [this] { Turn(true); });
    Click(previousBtn, [this] { Turn(false); });
}

void RelicSetItem::OnShow() {
    titleText.SetTerm("Home/" + Data().SetName);
    RelicSetEntryItems.Show(Data().SetEffectList);
    RefreshRelicPage();
}

void RelicSetItem::Turn(bool next) {
    // The page is kept in the form under the set's id, so it outlasts a rebuilding of the list.
    Owner<RelicHome>().turned[Data().SetId] = next;
    RefreshRelicPage();
}

void RelicSetItem::RefreshRelicPage() {
    const auto& relics = Data().SetRelics;
    // A set that was not turned yet gets false here, which is the first page.
    const bool next = Owner<RelicHome>().turned[Data().SetId];
    // With six relics the first page shows 0 to 3 and the turned one 2 to 5, so two of them appear
    // on both. The size is compared before subtracting, as an unsigned difference below zero would
    // wrap round.
    const std::size_t first = next && relics.size() > InARow ? relics.size() - InARow : 0;
    RelicItems.Clear();
    for (std::size_t i = first; i < std::min(relics.size(), first + InARow); ++i) RelicItems.Add({relics[i], true});
    nextBtn.GetNode().SetActive(!next && relics.size() > InARow);
    previousBtn.GetNode().SetActive(next && relics.size() > InARow);
}

void RelicSetEntryItem::OnShow() {
    // One of three looks is switched on by the state and the others off; the text is set on all
    // three.
    for (const auto& [state, name] : {std::pair(RelicSetEffectDto::Locked, "lock"),
                                      {RelicSetEffectDto::Surpassed, "complete"},
                                      {RelicSetEffectDto::Active, "completeGreen"}}) {
        Bind<Node>(std::string(name) + "Obj").SetActive(state == Data().state);
        Label& text = Bind<Label>(std::string(name) + "Text");
        text.GetNode().SetActive(state == Data().state);
        text.SetText(TextOf(Data()));
    }
}

}  // namespace kelvrax
