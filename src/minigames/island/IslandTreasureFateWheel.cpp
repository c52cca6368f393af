/*
 * Runs a wheel form whose result is fixed beforehand: OnOpen fills the title and the fields from
 * the parameter, Spin turns the wheel to the drawn field, lets that field swell and closes the
 * form. The opener can tell by the closing that the show is over.
 */
#include "minigames/island/IslandTreasureFateWheel.h"

#include "engine/motion/Tween.h"
#include "framework/text/NumberUtil.h"
#include "ui/Form.h"
#include "ui/items/ItemPicture.h"
#include "ui/wheels/WheelBoard.h"

namespace kelvrax {
namespace {

class IslandTreasureFateWheel final : public Form<IslandWheelParam> {
    UI_NODE(Button, maskBtn);
    UI_NODE(Button, btnStart);
    UI_NODE(Node, RotatingBtn);
    UI_NODE(WheelBoard, itemSpinRoot);

    void OnInit() override {
        Click(btnStart, &IslandTreasureFateWheel::Spin);
        // The mask is active only during the spin, so a tap on it brings the wheel to its end at
        // once.
        maskBtn.AddClick([this] { itemSpinRoot.Tweens().CompleteAll(); });  // also while it spins
    }

    void OnOpen() override {
        constexpr float UntilItStarts = 0.5f;
        maskBtn.GetNode().SetActive(false);
        btnStart.GetNode().SetActive(true);
        RotatingBtn.SetActive(false);
        for (const auto& [title, multiple] :
             {std::pair("titleObjArr", 1), {"titleObjArr2", 2}, {"titleObjArr5", 5}, {"titleObjArr10", 10}})
            Bind<Node>(title).SetActive(multiple == Param().multiple);
        // Nodes are found by index, so the order of the fields has to match the layout's imgIcon0,
        // txtNum0 and so on.
        for (std::size_t i = 0; i < Param().fields.size(); ++i) {
            const auto& [material, count] = Param().fields[i];
            Markup::Set(Bind<Node>(fmt::format("imgIcon{}", i)), "src", PictureOfMaterial(material));
            Bind<Label>(fmt::format("txtNum{}", i)).SetText("x" + NumberUtil::Short(count));
        }
        // Goes through the button, so it takes the same way as a tap.
        if (Param().startsItself) DoDelay(UntilItStarts, [this] { btnStart.Click(); });
    }

    Task<> Spin() {
        btnStart.GetNode().SetActive(false);
        RotatingBtn.SetActive(true);
        maskBtn.GetNode().SetActive(true);
        co_await itemSpinRoot.SpinTo(Param().drawn, EnumSound::tf_LuckyWheelSpin);
        maskBtn.GetNode().SetActive(false);
        Node& field = Bind<Node>(fmt::format("itemRewardsTF{}", Param().drawn));
        field.SetScale(1.5f);
        Tweens().DoScale(field, {1, 1, 1}, 0.5f, engine::Ease::OutBack);
        // Longer than the 0.5 s of the swelling, so the field is back at its size before the form
        // closes.
        co_await engine::Seconds(0.7f);
        Close("");
    }
};
REGISTER_FORM(IslandTreasureFateWheel);

}  // namespace
}  // namespace kelvrax
