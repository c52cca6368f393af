// A week of events: a bar for each, from its first to its last day. A tap on one that is on leads there.
#pragma once

#include "framework/text/DateTimeUtility.h"
#include "net/DailyEventApi.h"
#include "ui/Form.h"

namespace kelvrax {

struct CalendarDay {
    DateTime day;
    bool isToday = false;
};

struct CalendarBar {
    EventCalendarDetailDto event;
    DateTime today, firstDay;

    bool IsOn() const;
    int From() const;  // which day of the week that is shown, from 0; may lie outside
    int To() const;
};

class EventCalendar final : public Form<EventCalendarDto> {
public:
    void GoTo(const EventCalendarDetailDto& event);

private:
    UI_NODE(Label, dateTmp);
    UI_NODE(List<CalendarDay>, tabDays);
    UI_NODE(List<CalendarBar>, contentTF);

    void OnOpen() override;
};

}  // namespace kelvrax
