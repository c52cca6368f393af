// Icons of features at one side of the home page. Its columns are lists; a full one goes on in the next, and when all
// are full, everything gets smaller.
#pragma once

#include "ui/home/HomeIconButton.h"

namespace kelvrax {

class HomeIconColumns final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void Show(std::vector<HomeIconData> icons);
    HomeIconButton* Add(const HomeIconData& icon);
    HomeIconButton* Find(const HomeIconData& icon) const;
    std::vector<HomeIconButton*> Buttons() const;

private:
    std::vector<List<HomeIconData>*> Columns() const;
    std::size_t PerColumn() const;
    void Shrink(std::size_t rows);

    std::vector<HomeIconData> icons_;
};

}  // namespace kelvrax
