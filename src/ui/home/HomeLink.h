// Where quests, the calendar and other scenes lead, beyond the home's own pages: a feature says how to get there. What
// must be open for it is a row in HomePlace.cpp.
//   REGISTER_HOME_LINK(League, "Champion", [] { CATransition::Show([] { … }); });
//   Fire(QuestGoToPagesEventArgs{.PageType = "Champion"});
#pragma once

#include <functional>

#include "engine/app/Registry.h"

namespace kelvrax {

using HomeLinks = engine::Registry<std::function<void()>>;

}  // namespace kelvrax

#define REGISTER_HOME_LINK(Name, page, ...) \
    static const bool homeLink##Name = ::kelvrax::HomeLinks::Add(page, __VA_ARGS__)
