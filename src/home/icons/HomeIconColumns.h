// Icons of features at one side of the home page, the first ones at the top and at the edge of the screen. Its layout
// has lists as columns; there are as many as the icons need, and those that still find no room are scrolled to.
#pragma once

#include "ui/home/HomeIconButton.h"

namespace kelvrax {

class HomeIconColumns final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void Show(std::vector<HomeIconData> icons);
    HomeIconButton* Add(const HomeIconData& icon);  // and has it in sight
    void ShowFirst();
    HomeIconButton* Find(const HomeIconData& icon) const;
    std::vector<HomeIconButton*> Buttons() const;
    void SetMore(engine::Button& more);  // shows while there are further ones below, and leads there

    void OnUpdate(engine::FrameTime) override;

private:
    std::vector<List<HomeIconData>*> Columns() const;
    std::size_t PerColumn() const;

    std::vector<HomeIconData> icons_;
    std::size_t perColumn_ = 1;
    Ref<engine::Button> more_;
};

}  // namespace kelvrax
