/*
 * Reads the numbers that guild talent nodes carry as text, and finds the table row that a node
 * refers to. ReadInt picks whole numbers out of mixed text one after another, while
 * GetVariableAsDoubleOrNull wants the entire text to be one number. ConfigOf joins the two halves:
 * it reads an id from the node and looks it up in the table of the node's type. Text that can't be
 * read gives an empty result instead of an exception.
 */
#include "battle/duel/GuildTalentNodes.h"

#include <charconv>

#include "engine/base/Log.h"

namespace kelvrax {
namespace {

// The first whole number from there on, and what follows it; none: there is no other, or it is too large.
template <class T>
std::optional<T> ReadInt(std::string_view& text) {
    const std::size_t begin = text.find_first_of("0123456789");
    if (begin == text.npos) return {};
    // A minus counts if it stands right before the first digit: "id:-12,x" gives -12 and leaves
    // ",x".
    const bool isNegative = begin > 0 && text[begin - 1] == '-';
    T number{};
    const auto read = std::from_chars(text.data() + begin - isNegative, text.data() + text.size(), number);
    // The text moves on even if the number is too large, since from_chars then still points behind
    // its last digit.
    text.remove_prefix(static_cast<std::size_t>(read.ptr - text.data()));
    if (read.ec != std::errc()) return {};
    return number;
}

}  // namespace

// "1001:250" is 250 of material 1001. If either number is missing or too large, the cost is the
// default one, never half of it.
GuildConfigTalentInfoHelper::Cost GuildConfigTalentInfoHelper::TryParseConsumeMaterial(const std::string& text) {
    std::string_view rest = text;
    const auto material = ReadInt<int>(rest);
    const auto count = material ? ReadInt<std::int64_t>(rest) : std::nullopt;
    return count ? Cost{*material, *count} : Cost{};
}

std::optional<int> GuildConfigTalentInfoHelper::GetFirstIntOrNull(const std::string& text) {
    std::string_view rest = text;
    return ReadInt<int>(rest);
}

std::optional<double> GuildConfigTalentInfoHelper::GetVariableAsDoubleOrNull(const std::string& text) {
    std::string digits = text;
    // Commas are dropped as separators of thousands, so "1,250.5" is 1250.5, and "1,5" would be
    // 15. The cast is needed because isspace is undefined for negative chars.
    std::erase_if(digits, [](char c) { return c == ',' || std::isspace(static_cast<unsigned char>(c)); });
    // from_chars takes a minus but no plus, so a leading plus has to go first.
    if (digits.starts_with('+')) digits.erase(0, 1);
    double number = 0;
    const char* const end = digits.data() + digits.size();
    const auto read = std::from_chars(digits.data(), end, number);
    // Anything left over makes the text unreadable: "12%" gives nothing, not 12.
    if (digits.empty() || read.ec != std::errc() || read.ptr != end) return {};
    return number;
}

std::optional<GuildWarTalentTreeAdditionalConfig> DataSettingGuildWarTalentTree::TryGetAdditionalConfig(int type,
                                                                                                        int id) const {
    using Config = GuildWarTalentTreeAdditionalConfig;
    // An unknown type is reported apart from an unknown id, which gets the warning at the end.
    if (type != Config::Attribute && type != Config::Mechanic) {
        engine::Log::Warning("Unsupported GuildWar talent tree AdditionalType: {0}", type);
        return {};
    }
    // The type decides which table is asked, so an id that stands in the other one is not found by
    // mistake.
    if (const auto* row = type == Config::Mechanic ? GetMechanics(id) : nullptr)
        return Config{.AdditionalAttributeId = row->Id,
                      .AdditionalType = type,
                      .Name = row->Name,
                      .Describe = row->Describe,
                      .IconName = row->IconName,
                      .DefaultVariable = row->DefaultVariable};
    // Attributes take their description as their name too, and carry talent fields where mechanics
    // carry a variable.
    if (const auto* row = type == Config::Attribute ? GetTalent(id) : nullptr)
        return Config{.AdditionalAttributeId = row->Id,
                      .AdditionalType = type,
                      .Name = row->Describe,
                      .Describe = row->Describe,
                      .IconName = row->IconName,
                      .TalentId = row->TalentId,
                      .TalentAddType = row->TalentAddType,
                      .DefaultAttribute = row->DefaultAttribute};
    engine::Log::Warning(
        "Can not find GuildWar talent tree config. AdditionalType: {0}, AdditionalAllAttributeIds: {1}", type, id);
    return {};
}

std::optional<GuildWarTalentTreeAdditionalConfig> DataSettingGuildWarTalentTree::ConfigOf(
    const GuildConfigTalentInfo& node) const {
    // If the text lists several ids, the first one counts. Without one, 0 is looked up, which ends
    // in the warning unless a row has that id.
    const auto id = GuildConfigTalentInfoHelper::GetFirstIntOrNull(node.additionalAllAttributeIds);
    return TryGetAdditionalConfig(node.additionalType, id.value_or(0));
}

}  // namespace kelvrax
