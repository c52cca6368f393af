/*
 * Plays a draw that is already decided: a reel stops at one of the points, a dial stops at the
 * multiplier, and the product is counted up on the reel. Param() holds the result, so nothing here
 * is random and nothing is granted. Play() runs the parts in order, waiting on completions that
 * the tweens set when they end. A tap on the mask completes the running tweens, which sets the
 * same completions and lets Play() go on. The cells and fields are gathered in OnInit(), before
 * OnOpen() and the turning functions use them.
 */
#include "minigames/hall/SlotMachine.h"

#include <array>

#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "framework/text/NumberUtil.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::Ease;
using engine::Seconds;
using engine::Tween;

// The height of a cell has to match the layout, since TurnReel() works out positions from it. A
// step of 45 degrees makes eight fields to the full dial.
constexpr float CellHeight = 226, FieldAngle = 45;

class SlotMachine final : public Form<SlotMachineParam> {
    UI_NODE(Button, maskBtn);
    UI_NODE(Button, btnStart);
    UI_NODE(Node, RotatingBtn);
    UI_NODE(Node, guang);
    UI_NODE(Node, itemSpinRoot);
    UI_NODE(Node, flyNode);
    UI_NODE(Node, numFlyendStarLine);
    UI_NODE(Node, zpZhaguangAnim);

    void OnInit() override {
        // Counts up from 0 until a name isn't found, so a gap in the numbering hides the nodes
        // after it.
        for (int i = 0; Node* cell = Find<Node>("itemPointsTF" + std::to_string(i)); ++i) cells_.push_back(cell);
        for (int i = 0; Node* field = Find<Node>("itemSpinTF" + std::to_string(i)); ++i) fields_.push_back(field);
        Click(btnStart, &SlotMachine::Play);
        maskBtn.AddClick([this] {  // also while it plays
            PlaySound(EnumSound::tf_click);
            Tweens().CompleteAll();
        });
    }

    void OnOpen() override {
        maskBtn.GetNode().SetActive(false);
        btnStart.GetNode().SetActive(true);
        for (Node* hidden : {&RotatingBtn, &flyNode, &numFlyendStarLine, &zpZhaguangAnim}) hidden->SetActive(false);
        const std::vector<std::int64_t>& points = Param().points;
        // With fewer points than cells, the last value fills the rest. Without points the loop
        // must not run, as size() - 1 would wrap around.
        for (std::size_t i = 0; i < cells_.size() && !points.empty(); ++i)
            Number(i).SetText(fmt::format("x{}", points[std::min(i, points.size() - 1)]));
        TurnReel(0);
        TurnDial(0);
        for (Node* part : {&btnStart.GetNode(), &guang}) {
            part->SetScale(0);
            Tweens().DoDelay(0.4f, [this, part] { Tweens().DoScale(*part, {1, 1, 1}, 0.25f, Ease::OutBack); });
        }
        // Goes through the button, so both ways to start share one path. The button has finished
        // growing by then: 0.4 + 0.25 is 0.65 seconds.
        if (Param().startsItself) DoDelay(0.8f, [this] { btnStart.Click(); });
    }

    Label& Number(std::size_t cell) { return Bind<Label>("num" + std::to_string(cell)); }
    // The length after which the reel repeats. At least one cell, so that TurnReel() doesn't
    // divide by 0.
    float Band() const { return CellHeight * static_cast<float>(std::max<std::size_t>(Param().points.size(), 1)); }

    // Cells that leave it below come in again above.
    void TurnReel(float way) {
        constexpr float Below = -2 * CellHeight;
        for (std::size_t i = 0; i < cells_.size(); ++i) {
            const float home = CellHeight * (1 - static_cast<float>(i));  // where the layout has it
            // Whole bands to take off, so that the cell lands at -452 or above, within one band.
            // With 5 points the band is 1130: at way 0, cell 4 has its home at -678, turns is -1,
            // and it shows at 452.
            const float turns = std::floor((home - way - Below) / Band());
            // An offset from the cell's own place in the layout, which is why home isn't part of
            // it.
            cells_[i]->GetFrame()->anchored.y = -way - turns * Band();
        }
    }
    void TurnDial(float angle) {
        itemSpinRoot.SetAngle(angle);
        // Turned back by the same angle, so the numbers stay upright while the dial turns.
        for (Node* field : fields_) field->SetAngle(-angle);
    }

    // A tap goes on to the next part at once.
    Task<> Play() {
        const auto& [points, drawn, multiplier, startsItself] = Param();
        btnStart.GetNode().SetActive(false);
        RotatingBtn.SetActive(true);
        maskBtn.GetNode().SetActive(true);
        const auto sound = PlaySound(EnumSound::tf_SlotMachine);
        constexpr int Turns = 20;
        // Twenty full bands, then as far as brings the drawn cell to height 0. With 5 points and
        // drawn 3, that is 22600 - 452 = 22148; the home of cell 3 is -452, so it ends at 0.
        const float way = Turns * Band() + CellHeight * static_cast<float>(1 - drawn);
        co_await Turn(&SlotMachine::TurnReel, way, 2.8f, Ease::OutQuart);
        Pulse(*cells_.at(static_cast<std::size_t>(drawn)), 1.08f);

        const std::size_t field = FieldOf(multiplier);
        // Four full turns that end where the field belongs: field 2 gives 90 - 1440 = -1350, the
        // same position as 90 degrees.
        const float angle = FieldAngle * static_cast<float>(field) - 4 * 360;
        co_await Turn(&SlotMachine::TurnDial, angle, 1.8f, Ease::OutQuad);
        SoundExtension::StopSound(sound);
        // From here on taps no longer skip; the rest is short and waits partly on plain time.
        maskBtn.GetNode().SetActive(false);
        Sparkle(zpZhaguangAnim);
        Pulse(*fields_.at(field), 1.8f);
        co_await Seconds(0.45f);
        co_await FlyToReel(multiplier);
        co_await CountUp(static_cast<std::size_t>(drawn), points.at(static_cast<std::size_t>(drawn)), multiplier);
        co_await Seconds(0.6f);
        Close("");
    }

    Task<> FlyToReel(int multiplier) {
        // The layout has flying numbers for 1, 3 and 5; another multiplier flies without one.
        for (const int one : {1, 3, 5}) Bind<Node>(fmt::format("flyNum{}Node", one)).SetActive(one == multiplier);
        flyNode.SetActive(true);
        const engine::Vec2 from = flyNode.GetFrame()->anchored;
        const float toReel = numFlyendStarLine.Position().x - flyNode.Position().x;
        Tweens().Register(Tween::MoveAnchored(flyNode, from + engine::Vec2{toReel, 0}, 0.45f).SetEase(Ease::InQuad));
        // Must last as long as the flight above, since it is the time that is waited for and not
        // the tween.
        co_await Seconds(0.45f);
        flyNode.SetActive(false);
        // Put back to where it started, as the next flight reads its start from here.
        flyNode.GetFrame()->anchored = from;
        Sparkle(numFlyendStarLine);
    }

    // Drives one of the turning functions from 0 to end. The completion is set by the tween's end,
    // so a tap that completes the tween also wakes Play().
    Completion<> Turn(void (SlotMachine::*turn)(float), float end, float seconds, Ease ease) {
        Completion<> done;
        Tweens().DoTo([] { return 0.0f; }, [this, turn](float now) { (this->*turn)(now); }, end, seconds, ease,
                      [done] { done.Set(); });
        return done;
    }
    Completion<> CountUp(std::size_t cell, std::int64_t points, int multiplier) {
        Completion<> done;
        // Counts the factor, not the points: 200 with a multiplier of 3 runs from 200 to 600, and
        // a multiplier of 1 stays at 200. The "x" from OnOpen() is gone from the first step on.
        const auto show = [this, cell, points](float times) {
            Number(cell).SetText(std::to_string(std::llround(static_cast<double>(points) * times)));
        };
        Tweens().DoTo([] { return 1.0f; }, show, static_cast<float>(multiplier), 0.3f, Ease::Linear,
                      [done] { done.Set(); });
        return done;
    }
    void Sparkle(Node& node) {
        node.SetActive(true);
        node.SetAlpha(1);
        Tweens().Register(Tween::Fade(node, 0, 0.4f).SetEase(Ease::InQuad));
    }
    // Jumps to the larger size and eases back to 1, so the node ends at its normal size.
    void Pulse(Node& node, float scale) {
        node.SetScale(scale);
        Tweens().DoScale(node, {1, 1, 1}, 0.45f, Ease::OutBack);
    }

    // Finds the field by the text on its label, so the order of the fields is up to the layout. If
    // none matches, it warns and the dial stops at field 0.
    std::size_t FieldOf(int multiplier) {
        for (std::size_t i = 0; i < fields_.size(); ++i)
            if (const auto* number = fields_[i]->GetInChildren<Label>(true);
                number && number->Text() == "x" + std::to_string(multiplier))
                return i;
        engine::Log::Warning("The slot machine's dial has no x{}", multiplier);
        return 0;
    }

    std::vector<Node*> cells_, fields_;
};
REGISTER_FORM(SlotMachine);

}  // namespace
}  // namespace kelvrax
