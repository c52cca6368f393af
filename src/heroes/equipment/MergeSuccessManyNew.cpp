// What many merges at once have made, of equipment or of runes: one after the other, or all at once for those who skip.
#include "data/player/equipment/MergeManyPopupVO.h"
#include "framework/events/HeroEvents.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/items/ItemWithTitle.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// OnOpen gathers the results and shows what went in; at frame 36 ShowResults starts to add the
// results to the grid one by one. The count of the grid is the only record of how far this has
// come, and the skip button moves it to the end through ShowAll.
class MergeSuccessManyNew final : public Form<MergeManyPopupVO> {
    UI_NODE(Node, equips);
    UI_NODE(ViewAreaLoadGrid<ItemWithTitleData>, grid);
    UI_NODE(Node, btnSkip);

    void OnInit() override {
        Bind<Node>("title").SetTouchable(false);  // a tap anywhere goes on
        Click(*btnSkip.Get<Button>(), &MergeSuccessManyNew::ShowAll);
        Click(Bind<Button>("btnClose"), [this] {
            if (canClose_) OnCloseClick();
            // False while results are still being added, when a tap must not close the form.
            return canClose_;
        });
        // A long list covers most of that button. A tap on it closes as well, and a drag scrolls.
        grid.GetNode().Add<engine::PointerEvents>().click = [this](const auto&) { Bind<Button>("btnClose").Click(); };
    }
    void OnOpen() override {
        canClose_ = false;
        btnSkip.SetActive(false);
        // Emptied first, as an earlier opening may have left results. Equipment comes before
        // runes, and the grid keeps this order.
        results_.clear();
        for (const auto& piece : Param().ResEquip) results_.push_back({.Equip = piece});
        for (const auto& rune : Param().ResIns) results_.push_back({.Rune = rune});
        // ShowResults uses the count of the grid as the index of the next result, so the grid has
        // to start empty.
        grid.ReleaseAll();
        // As many columns as results, from 1 to 5: 3 results give 3 columns and a width of 624, 12
        // give 5 and 1040. Without results there is still one column.
        const auto columns = std::clamp<std::size_t>(results_.size(), 1, 5);  // a few stand in the middle
        Markup::Set(grid.GetNode(), "cols", std::to_string(columns));
        Markup::Set(grid.GetNode(), "wh", std::to_string(columns * 208) + " 0");
        ShowMerged();
        PlaySound(EnumSound::tf_Syn);
        for (const char* later : {"tabBtn", "tabAnim"}) Bind<Node>(later).SetActive(false);
        // What went in is hidden at frame 27, before the results start at 36.
        RevealInSteps(*this, {{0, "equips"},
                              {27, "", [this] { equips.SetActive(false); }},
                              {36, "title", [this] { Run(ShowResults()); }},
                              {36, "starAnim"}});
    }
    void OnCloseClick() override {
        Close();
        Fire(TalentUpdateEventArgs{false});
    }

    void ShowMerged() {
        std::vector<EquipMentItemData> pieces;
        for (const auto& piece : Param().ShowEquip)
            pieces.push_back({.Equip = piece, .SenceType = EquipSenceType::EquipMerge, .CanClick = false});
        // Equipment and runes share one node, so each list names the item it is made of.
        Bind<List<EquipMentItemData>>("equips").Show("EquipMentItem", pieces);
        std::vector<RuneItemData> runes;
        for (const auto& rune : Param().ShowIns) runes.push_back({.Rune = rune});
        Bind<List<RuneItemData>>("equips").Show("RuneItem", runes);
    }

    Task<> ShowResults() {
        constexpr int WithoutSkip = 9;
        constexpr float Frame = 1.0f / 30;
        // Skipping is offered from 10 results on.
        btnSkip.SetActive(results_.size() > WithoutSkip);
        // The count is read again after each pause, so ShowAll can end the loop. If 4 of 12 are
        // shown when the player skips, the other 8 come at once and the loop stops.
        while (grid.Count() < std::ssize(results_)) {
            PlaySound(EnumSound::tf_reward);
            grid.AppendToEnd({results_[static_cast<std::size_t>(grid.Count())]}, true);
            // Counted after the piece was added: the pauses are 3, 3, 3 and 4 frames, so four
            // pieces take 13 frames, about 0.43 seconds.
            const float frames = grid.Count() % 4 == 0 ? 4 : 3;
            co_await engine::RealSeconds(frames * Frame);
        }
        co_await engine::RealSeconds(0.3f);
        btnSkip.SetActive(false);
        RevealInSteps(*this, {{0, "tabAnim"}, {0, "tabBtn"}});
        // Reached with or without skipping, once all results are in the grid and the short rest is
        // over.
        canClose_ = true;
    }
    // Starts at the first result that isn't in the grid yet. With none left the range is empty.
    void ShowAll() { grid.AppendToEnd({results_.begin() + grid.Count(), results_.end()}, true); }

    std::vector<ItemWithTitleData> results_;
    bool canClose_ = false;
};
REGISTER_FORM(MergeSuccessManyNew);

}  // namespace
}  // namespace kelvrax
