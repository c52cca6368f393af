// Labels that know by themselves what they say about the player. A term on them keeps its words around it.
//   UI_NODE(AttemptsLestTmp, txtTickets);
#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace kelvrax {

class AttemptsLestTmp final : public engine::Component {  // tickets for the boss challenge, and how many a day gives
public:
    static constexpr bool MadeByClass = true;
    void SetNum();

private:
    void OnEnable() override { SetNum(); }
};

class ServerName final : public engine::Component {  // as the last ranking had it
public:
    static constexpr bool MadeByClass = true;
    void RefreshServerName(std::string server);

private:
    void OnEnable() override;
};

}  // namespace kelvrax
