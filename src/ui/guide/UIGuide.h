// The guide that talks the player through something new. Its line is typed out letter by letter; a tap shows the whole
// line, the next one ends the step: whoever guides goes on from there, with the next line or by closing the form.
#pragma once

#include "engine/motion/Puppet.h"
#include "ui/Form.h"
#include "ui/params/UIGuideParam.h"

namespace kelvrax {

class UIGuide final : public Form<UIGuideParam> {
public:
    void RunTypewriter(const UIGuideParam& line);

    // How wide a line is in a language, "GameOneEnglish"; most have the common width.
    static float getWidth(std::string_view name);

private:
    UI_NODE(Node, guide1);
    UI_NODE(Button, allClose);
    UI_NODE(Button, guideCloseBtn);
    UI_NODE(Label, desrWords);
    UI_NODE(engine::Puppet, guideAnim);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void Complete();

    UIGuideParam line_;
    bool isComplete_ = false;
    Ref<engine::Tween> typing_;
};

}  // namespace kelvrax
