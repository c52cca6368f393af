// A line that tells the player something and goes away by itself: ShowTip("Not enough gold").
#pragma once

#include <string>

#include "ui/Form.h"

namespace kelvrax {

struct UITipPro {
    std::string Content;        // a term
    float Time = 0;             // it stays for one second more than these, or as long as reading takes
    bool IsNeedPrefix = false;  // the term lies under "Tip/"
    bool IsText = false;        // it is no term, but what shall be read
};

void ShowTip(std::string content, float time = 1);   // of a term, which may lie under "Tip/"
void ShowTipText(std::string text, float time = 1);  // ready to be read

// A request got no answer: there is no connection or, as the player then reads, the disk is full.
void ShowNoAnswer(std::string content = "No internet connection.Please connect and retry!");

class UITip final : public Form<UITipPro> {
    UI_NODE(Label, _textTip);

    void OnOpen() override;
    void MakeRoom();
    void MoveUp(float way);

    float raised_ = 0;  // over where it came in
};

}  // namespace kelvrax
