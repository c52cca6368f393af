/*
 * Turns the rows of the status table into BuffKind records when the data is loaded. ReadBuffKind
 * takes a row apart; for each effect that it names, ReadEffect looks up the effect's own row, and
 * ReadCure reads the words of a cure. The readers throw on text they can't make out, and
 * ReadBuffKind catches that for the stack limit and each effect separately, so the rest of the row
 * still counts.
 */
#include "battle/buffs/BuffKind.h"

#include <fmt/core.h>

#include <charconv>
#include <stdexcept>

#include "battle/buffs/StatusWords.h"
#include "data/tables/skills/DataStatusConfig.h"
#include "data/tables/skills/DataStatusEffectsConfig.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr std::string_view Yes = "是";

template <class Number>
Number Read(std::string_view text) {
    Number number{};
    // The whole text has to be the number: "12a", " 12" and an empty text are refused.
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (problem != std::errc() || end != text.data() + text.size())
        throw std::invalid_argument(fmt::format("\"{}\" isn't a number", text));
    return number;
}

int ReadStackLimit(const std::string& canStack) {
    // As for the other cases, "3" gives 3, and an empty text or other words give 1.
    if (canStack == Yes) return 999;
    const bool number = !canStack.empty() && canStack.find_first_not_of("0123456789") == std::string::npos;
    return number ? Read<int>(canStack) : 1;
}

void ReadCure(std::string_view words, BuffEffectKind& kind) {
    // Cuts off a prefix that it finds, so the next test or number reads what follows it.
    const auto begins = [&](std::string_view prefix) {
        const bool found = words.starts_with(prefix);
        if (found) words.remove_prefix(prefix.size());
        return found;
    };
    kind.does = BuffEffectKind::Does::Cures;
    if (!begins("治疗类型=")) return;
    if (begins("生命值上限*"))
        kind.healthShare = Read<float>(words);
    else if (begins("护盾值上限*"))
        kind.shieldShare = Read<float>(words);
    else
        kind.cureType = ReadCureType(words);
}

BuffEffectKind ReadEffect(const std::string& id, const StatusConfig& status) {
    BuffEffectKind kind;
    // The word Id stands for an effect with the same number as the status.
    kind.effectId = id == "Id" ? status.Id : Read<int>(id);
    const StatusEffectsConfig* row = GetData<DataStatusEffectsConfig>().GetData(kind.effectId);
    if (!row) throw std::invalid_argument("there is no effect " + id);
    if (row->EffectType == "Damage") {
        kind.does = BuffEffectKind::Does::Hurts;
    } else if (row->EffectType == "Cure") {
        ReadCure(row->KV1, kind);
    } else if (row->EffectType == "AttributeModify") {
        const AttributeWord word = ReadAttribute(row->KV1);
        if (word.attribute == AttributeType::None) throw std::invalid_argument("there is no attribute " + row->KV1);
        kind.does = BuffEffectKind::Does::ChangesAttribute;
        kind.attribute = word.attribute;
        kind.modifier = word.percent ? ModifierType::FinalPctAdd : ModifierType::FinalAdd;
    }
    return kind;
}

}  // namespace

BuffKind ReadBuffKind(const StatusConfig& status) {
    const auto orReport = [&](const auto& read) {
        try {
            read();
        } catch (const std::exception& problem) {
            engine::Log::Error("StatusConfig, row {} ({}): {}", status.Id, status.ID, problem.what());
        }
    };
    BuffKind kind;
    kind.name = status.ID;
    kind.harmful = status.Benefit == "2";
    kind.restarts = status.CanReset == Yes;
    kind.controls = ReadActionControl(status.ActionControl);
    orReport([&] { kind.stackLimit = ReadStackLimit(status.CanStack); });
    for (int i = 0; i < 3; ++i) {
        const std::string& id = status.GetEffectAt(i);
        // If reading throws, nothing is assigned: effectId stays 0, which Buff takes for an unused
        // slot.
        if (!id.empty()) orReport([&] { kind.effects[i] = ReadEffect(id, status); });
    }
    return kind;
}

void DataBuffKinds::OnLoad() {
    // emplace keeps the first row if a name comes twice.
    for (const StatusConfig& status : GetData<DataStatusConfig>().All())
        kinds_.emplace(status.ID, ReadBuffKind(status));
}

}  // namespace kelvrax
