#include "ui/home/HomeIconButton.h"

#include "data/tables/rows/UnlockRows.h"
#include "engine/ui/Layout.h"
#include "ui/FormsToCome.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {

REGISTER_ITEM(HomeIconButton);

HomeIconData::HomeIconData(const DRSettingUnlockModel& module)
    : type(module.Group.empty() ? "Common" : module.Group),
      bizId(module.Group.empty() ? module.Id : module.GroupParam),
      index(module.HomeIndex),
      title(module.Title),
      image(module.UnlockImage),
      formId(module.FormId) {}

SpecialUnlockHandler* HomeIconData::Handler() const {
    return SpecialUnlockHandler::Of(type, bizId);
}

bool HomeIconData::Is(HomeIconGroupEnum group, int id) const {
    static constexpr std::string_view names[] = {"Common", "Gift", "Wheel", "IntelligentOffer", "Event"};
    return type == names[static_cast<std::size_t>(group)] && (id == 0 || id == bizId);
}

void HomeIconButton::OnInit() {
    Click(btnIcon, [this] { OpenForm(false); });
}

void HomeIconButton::OnShow() {
    Markup::Set(imgIcon, "src", Data().image);
    ShowTitle();
    AlterGuide(false);
    SetTip(false);
    Refresh();
}

// A long name takes a second line, so that it needn't be tiny.
void HomeIconButton::ShowTitle() {
    constexpr float LeastPart = 0.85f;
    txtTitle.SetTerm(Data().title);
    engine::Layout::RebuildNow(GetNode());
    engine::TextStyle style = txtTitle.Style();
    const bool isLong = txtTitle.PreferredSize().x * LeastPart > txtTitle.GetNode().Size().x;
    style.fit = isLong ? engine::TextFit::Wrap : engine::TextFit::Shrink;
    txtTitle.SetStyle(style);
}

void HomeIconButton::Refresh() {
    if (SpecialUnlockHandler* handler = Data().Handler()) handler->Refresh(*this);
}

void HomeIconButton::OpenForm(bool fromUnlock) {
    AlterGuide(false);
    SpecialUnlockHandler* handler = Data().Handler();
    if (!handler || handler->PreOpenForm(*this, fromUnlock)) OpenOrTell(Data().formId);
}

}  // namespace kelvrax
