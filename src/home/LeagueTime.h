// What the league counts down to, and how long it is until then.
#pragma once

#include "engine/scene/Node.h"
#include "engine/text/Label.h"
#include "engine/ui/Markup.h"

namespace kelvrax {

class LeagueTime final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void SetLeagueTime(std::string time) { Text("time").SetText(std::move(time)); }
    void SetLeagueText(const std::string& key) { Text("txtTime").SetTerm("Home/" + key); }  // "Ends in:"

private:
    engine::Label& Text(const char* id) { return engine::Markup::Find(GetNode(), id)->GetOrAdd<engine::Label>(); }
};

}  // namespace kelvrax
