#include "server/Describe.h"

namespace kelvrax::server {

void Describe(const rec::Type& type, void* record, const PlayerCard& who) {
    const std::string id = std::to_string(who.memberId), picture = std::to_string(who.head.Avatar),
                      power = std::to_string(static_cast<std::int64_t>(who.power));
    const std::pair<const char*, std::string> all[] = {
        {"memberId", id},
        {"avatar", picture},
        {"avatarUrl", picture},
        {"currentAvatarFrameId", std::to_string(who.head.CurrentAvatarFrameId)},
        {"currentAvatarFrameExpiredTime", std::to_string(who.head.CurrentAvatarFrameExpiredTime)},
        {"name", who.name},
        {"nickname", who.name},
        {"nickColor", std::to_string(who.nickColor)},
        {"nickExpiredTime", std::to_string(who.nickColor ? INT32_MAX : 0)},
        {"country", who.countryCode},
        {"region", who.countryCode},
        {"guildName", who.guildName},
        {"guildLogo", who.guildLogo},
        {"combatPower", power},
        {"cambatPower", power},
        {"fightingCapacity", power}};
    for (const auto& [name, text] : all) {
        const rec::Field* field = type.Find(name);
        if (!field) continue;
        const rec::Type* its = field->type;
        void* member = field->In(record);
        if (its->kind == rec::Kind::Optional) {
            member = its->Optional().make(member);
            its = &its->element();
        }
        rec::SetText(*its, member, text);
    }
}

}  // namespace kelvrax::server
