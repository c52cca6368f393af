// What the smith has made or got out of dismantled pieces, one after the other, or all at once for those who skip. It
// is opened with the rewards in their order.
#include "data/player/rewards/RewardsDto.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// ShowResults adds the rewards at a steady pace and alone declares the show complete; until then
// Leave refuses to close. The number of entries in the grid is the only record of progress, which
// is how ShowAll can step in.
class BlacksmithCongratulate final : public Form<std::vector<RewardsDto>> {
    UI_NODE(engine::ScrollView, scrollRect);
    UI_NODE(ViewAreaLoadGrid<RewardsDto>, grid);
    UI_NODE(Node, btnSkip);
    UI_NODE(Node, tabBtn);
    UI_NODE(Node, closingAnimation);

    void OnInit() override {
        Click(*btnSkip.Get<Button>(), &BlacksmithCongratulate::ShowAll);
        for (const char* anywhere : {"tabBtn", "btnClose"}) Click(Bind<Button>(anywhere), [this] { return Leave(); });
    }
    void OnOpen() override {
        isComplete_ = false;
        btnSkip.SetActive(false);
        closingAnimation.SetActive(false);
        tabBtn.SetActive(false);
        grid.ReleaseAll();
        FitToRewards(scrollRect, grid.GetNode(), std::ssize(Param()));
        Reveal(*this, [this] { Run(ShowResults()); }, {.tap = 0});
    }
    void OnCloseClick() override { Leave(); }

    // Tells whether the form was closed, so a tap that comes too early has no effect.
    bool Leave() {
        if (isComplete_) Close();
        return isComplete_;
    }

    Task<> ShowResults() {
        constexpr int WithoutSkip = 10;
        constexpr float Frame = 1.0f / 30;
        btnSkip.SetActive(std::ssize(Param()) > WithoutSkip);
        // Counts the grid afresh each time round: once ShowAll has filled it, the loop ends after
        // the current wait.
        while (grid.Count() < std::ssize(Param())) {
            PlaySound(EnumSound::tf_reward);
            grid.AppendToEnd({Param()[static_cast<std::size_t>(grid.Count())]}, true);
            // Every fourth reward is followed by a slightly longer pause, 4/30 of a second instead
            // of 3/30. Eight rewards take 26 frames.
            const float frames = grid.Count() % 4 == 0 ? 4 : 3;
            co_await engine::RealSeconds(frames * Frame);
        }
        isComplete_ = true;
        btnSkip.SetActive(false);
        closingAnimation.SetActive(true);
        tabBtn.SetActive(true);
    }
    // Adds only what is still to come: with 12 of 20 shown, the last 8.
    void ShowAll() { grid.AppendToEnd({Param().begin() + grid.Count(), Param().end()}, true); }

    bool isComplete_ = false;
};
REGISTER_FORM(BlacksmithCongratulate);

}  // namespace

}  // namespace kelvrax
