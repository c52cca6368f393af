/*
 * Fills a home icon from its module's data and leaves what is special about it to the
 * SpecialUnlockHandler of the same type and id. That handler is looked up anew for each use, and
 * without one a tap just opens the form. OnShow first resets dot, pointer and clock, so that
 * nothing stays from earlier data, then Refresh lets the handler set them.
 */
#include "ui/home/HomeIconButton.h"

#include "data/tables/rows/UnlockRows.h"
#include "engine/app/Events.h"
#include "ui/OpenUIForm.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

// The position in the list becomes the enum's value, so the names must stand in the enum's order.
// "Gift" gives 1; an unknown type gives 6, which is no name's place.
HomeIconGroupEnum GroupOf(std::string_view type) {
    static constexpr std::string_view names[] = {"Common",           "Gift",  "Wheel",
                                                 "IntelligentOffer", "Event", "SpecialOffer"};
    return static_cast<HomeIconGroupEnum>(std::ranges::find(names, type) - names);
}

}  // namespace

REGISTER_ITEM(HomeIconButton);

HomeIconData::HomeIconData(const DRSettingUnlockModel& module)
    : type(module.Group.empty() ? "Common" : module.Group),
      bizId(module.Group.empty() ? module.Id : module.GroupParam),
      index(module.HomeIndex),
      title(module.Title),
      image(module.UnlockImage),
      formId(module.FormId) {}

std::string HomeIconData::Name() const {
    return fmt::format("{}Module-{}", type, bizId);
}

SpecialUnlockHandler* HomeIconData::Handler() const {
    return SpecialUnlockHandler::Of(type, bizId);
}

bool HomeIconData::Is(HomeIconGroupEnum group, int id) const {
    return GroupOf(type) == group && (id == 0 || id == bizId);
}

void HomeIconButton::OnInit() {
    Click(btnIcon, [this] { OpenForm(false); });
}

void HomeIconButton::OnShow() {
    Markup::Set(imgIcon, "src", Data().image);
    txtTitle.SetTerm(Data().title);
    AlterGuide(false);
    SetTip(false);
    SetEndTime({});
    Refresh();
}

// When it has come, the home looks whether the icon stays. The picture makes room for its clock.
void HomeIconButton::SetEndTime(std::optional<std::int64_t> end) {
    Markup::SetOn(btnIcon.GetNode(), end.has_value());
    // Holds copies of type and id, as the icon may show other data by the time the clock runs out.
    const auto over = [type = Data().type, id = Data().bizId] {
        Fire(RefreshHomeModelIconsEventArg{GroupOf(type), id});
        return true;
    };
    endTime.SetEndAt(end, over, TimerWrapper::ClockFormat);
}

void HomeIconButton::Refresh() {
    SpecialUnlockHandler* handler = Data().Handler();
    // Without an answer the dot stays as it is. The handler's own Refresh comes last, so it can
    // still overrule it.
    if (const auto due = handler ? handler->IsDue() : std::nullopt) SetTip(*due);
    if (handler) handler->Refresh(*this);
}

void HomeIconButton::OpenForm(bool fromUnlock) {
    AlterGuide(false);
    SpecialUnlockHandler* handler = Data().Handler();
    if (!handler || handler->PreOpenForm(*this, fromUnlock)) OpenUIForm(Data().formId);
}

}  // namespace kelvrax
