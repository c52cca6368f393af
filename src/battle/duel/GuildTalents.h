// What a guild gives each slime of its members in a war: the talents of its tree that it has lit. Some raise
// attributes, others are perks; how a slime suffers less from an element holds for its whole side.
//   GuildTalents ours(GuildWarControl::GetUnlockedGuildWarTalentInfos(card.talentIds), card.signUpNum);
#pragma once

#include <map>
#include <vector>

#include "data/player/talents/MemberFortressDto.h"
#include "engine/record/Record.h"

namespace kelvrax {

enum class EnumElement : std::int32_t;
struct GuildConfigTalentInfo;

struct GuildWarTalentMechanicVariable {
    float Time = 0, Count = 0, Increase = 0, Probability = 0, Reduce = 0;
    FIELDS(Time, Count, Increase, Probability, Reduce)
};

struct GuildTalents {
    std::vector<FortressRaise> raises = {};
    std::map<int, GuildWarTalentMechanicVariable> mechanics = {};  // the perks, by their rows
    int signedUp = 1;                                              // members
    std::map<EnumElement, float> lessFrom = {};

    GuildTalents() = default;
    GuildTalents(const std::vector<GuildConfigTalentInfo>& lit, int signedUp);

private:
    void AddAttribute(const GuildConfigTalentInfo& talent, int id);
    void AddMechanic(const GuildConfigTalentInfo& talent, int id);
};

}  // namespace kelvrax
