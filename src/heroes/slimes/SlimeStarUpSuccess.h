// A slime has reached its next star: the star joins the others (five yellow ones and another become a red one), and the
// player reads what it has brought. Where stars make skills grow, the second form shows these as well.
//   OpenUIForm(EnumUIForm::SlimeStarUpSuccessV2, SlimeStarUpSuccessPro{108, 3});
#pragma once

#include "engine/motion/Puppet.h"
#include "ui/Form.h"

namespace kelvrax {

struct SlimeStarUpSuccessPro {
    int slimeId = 0;
    int star = 0;  // the new one
    std::function<void()> closed;
};

struct SlimeStarUpSuccSkillV2ItemData {
    int settingSkillId = 0;
    int SkillLevel = 0;
    bool IsNew = false;  // this star has unlocked it
};

class SlimeStarUpSuccess final : public Form<SlimeStarUpSuccessPro> {
    UI_NODE(Node, lightObj);
    UI_NODE(Node, titleCanvasGroup);
    UI_NODE(engine::Puppet, slime);
    UI_NODE(List<int>, starUp);
    UI_NODE(List<int>, starShow);
    UI_NODE(Node, starListObj);
    UI_NODE(Node, starMergeObj);
    UI_NODE(Node, mergeYellow);
    UI_NODE(Node, mergeRed);
    UI_NODE(Node, desCanvasGroup);
    UI_NODE(Label, desc);
    UI_NODE(Label, newText);
    UI_NODE(Node, tapHint);
    UI_NODE(Button, btnTap);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void Reset();
    void ShowSkills();
    Task<> Play();
    Task<> Merge();
    void ShowGains();

    bool canClose_ = false;
};

}  // namespace kelvrax
