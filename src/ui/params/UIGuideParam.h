// One line that a guide character says. Whoever guides opens a guide form with it and hands it the next lines.
#pragma once

#include <functional>
#include <string>

namespace kelvrax {

class UIGuide;

struct UIGuideParam {
    std::string ModelEnum;  // the guide's name, handed back
    std::string Text;       // a term under "Common/"
    int SlimeExpression = 0;
    int NextStep = 0;  // handed back
    // Closes the guide or gives it the next line; without it the guide closes itself.
    std::function<void(UIGuide& guide, const UIGuideParam& line)> Finished;
    std::string TextWidthEnum;
    float TEXT_WIDTH = 888;
    bool IsNeedPrefix = true;  // false: Text is no term, but what is said
};

}  // namespace kelvrax
