// The pages that quests, the calendar and other scenes lead to: what must be open for each, and where it lies.
//   if (HomePlace::MayOpen("Blacksmith")) …                     else the player has read what it waits for
//   Fire(QuestGoToPagesEventArgs{.PageType = "ShopArtifact"});  the home, the town or the guild's hall goes there
//   HomePlace::Find("Blacksmith")->Visit();                     the same from another scene
#pragma once

#include <optional>
#include <string_view>

#include "ui/EnumUIForm.h"
#include "ui/home/HomeTab.h"

namespace kelvrax {

struct HomePlace {
    std::string_view page, module = {};  // the module that must be open, if any
    std::optional<HomeTab> tab = {};
    EnumUIForm form = EnumUIForm::None;  // over it
    std::string_view section = {};       // of the tab's page
    int building = 0;                    // of the slime town, where the page lies then

    static const HomePlace* Find(std::string_view page);
    static bool MayOpen(std::string_view page);  // else the player reads why not; false also for what is no page
    void Visit() const;                          // leaves the scene for the home or the town, which opens it
};

}  // namespace kelvrax
