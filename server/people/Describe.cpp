/*
 * Writes what is known of a player or a slime into a record of whatever type, finding its fields
 * by name at run time. Both forms of Describe turn values into text and hand them to Set, which
 * passes over names the record doesn't have. One list thus serves records that hold only some of
 * the fields.
 */
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

void Set(const rec::Type& type, void* record, const char* name, const std::string& text) {
    const rec::Field* field = type.Find(name);
    if (!field) return;
    const rec::Type* its = field->type;
    void* member = field->In(record);
    // An optional must get a value first; from then on both pointer and type mean what is inside
    // it.
    if (its->kind == rec::Kind::Optional) {
        member = its->Optional().make(member);
        its = &its->element();
    }
    rec::SetText(*its, member, text);
}

}  // namespace

void Describe(const rec::Type& type, void* record, const PlayerCard& who) {
    const std::string id = std::to_string(who.memberId), picture = std::to_string(who.head.Avatar),
                      power = std::to_string(static_cast<std::int64_t>(who.power));
    // Some values stand under several names because records call them differently. The names must
    // match the fields letter by letter, "cambatPower" too.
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
    for (const auto& [name, text] : all) Set(type, record, name, text);
}

void Describe(const rec::Type& type, void* record, const PresetTowerDataDto& slime) {
    Set(type, record, "slimeId", std::to_string(slime.towerId));
    Set(type, record, "slimeSkin", std::to_string(slime.skinId));
    // Without an artifact the field keeps what it had.
    if (slime.artifactData) Set(type, record, "artifactId", std::to_string(slime.artifactData->artifactId));
}

}  // namespace kelvrax::server
