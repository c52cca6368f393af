// A drum of texts, one of which is in its middle: it turns for ever, and stops with one there.
//   UI_NODE(Picker, customModeScroll);                        // a scroll that holds a column with an item "ShowTex"
//   customModeScroll.onChosen = [](int which) { … };
//   customModeScroll.Show({"Normal", "Hard"}, 1);
#pragma once

#include <functional>

#include "engine/ui/ScrollView.h"
#include "ui/ItemView.h"

namespace kelvrax {

class Picker final : public Panel {
public:
    void Show(std::vector<std::string> texts, int chosen);
    std::function<void(int which)> onChosen;

private:
    static constexpr int Turns = 5;  // so often the texts stand below each other; the middle ones are shown

    void OnInit() override;
    void OnUpdate(FrameTime frame) override;

    float OffsetOf(int row) const;
    int Middle() const;  // the row that is nearest to it
    void GoTo(int row) { goal_ = row; }

    engine::ScrollView* scroll_ = nullptr;
    List<std::string>* rows_ = nullptr;
    int count_ = 0, chosen_ = 0;
    int goal_ = -1;  // the row that it turns to
    bool opens_ = false;
    float before_ = 0;  // the last frame's offset
};

}  // namespace kelvrax
