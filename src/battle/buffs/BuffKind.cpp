#include "battle/buffs/BuffKind.h"

#include <stdexcept>

#include "battle/buffs/StatusWords.h"
#include "data/tables/skills/DataStatusConfig.h"
#include "data/tables/skills/DataStatusEffectsConfig.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr std::string_view Yes = "是";

// What is left of the text behind the prefix; none: it begins otherwise.
const char* After(const std::string& text, std::string_view prefix) {
    return text.starts_with(prefix) ? text.c_str() + prefix.size() : nullptr;
}

int ReadStackLimit(const std::string& canStack) {
    if (canStack == Yes) return 999;
    return canStack.empty() || canStack[0] < '0' || canStack[0] > '9' ? 1 : std::stoi(canStack);
}

void ReadCure(const std::string& words, BuffEffectKind& kind) {
    kind.does = BuffEffectKind::Does::Cures;
    const char* type = After(words, "治疗类型=");
    if (!type) return;
    const std::string cured = type;
    if (const char* share = After(cured, "生命值上限*")) {
        kind.healthShare = std::stof(share);
    } else if (const char* shieldShare = After(cured, "护盾值上限*")) {
        kind.shieldShare = std::stof(shieldShare);
    } else if (cured == "护盾") {
        kind.cureType = CureType::Shield;
    } else if (cured == "仅生命") {
        kind.cureType = CureType::OnlyHealth;
    }
}

BuffEffectKind ReadEffect(const std::string& id, const StatusConfig& status) {
    BuffEffectKind kind;
    if (id.empty()) return kind;
    kind.effectId = id == "Id" ? status.Id : std::stoi(id);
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

void DataBuffKinds::OnLoad() {
    for (const StatusConfig& status : GetData<DataStatusConfig>().All()) {
        BuffKind kind;
        kind.name = status.ID;
        kind.harmful = status.Benefit == "2";
        kind.restarts = status.CanReset == Yes;
        kind.controls = ReadActionControl(status.ActionControl);
        const std::string* effects[] = {&status.Effect1, &status.Effect2, &status.Effect3};
        try {
            kind.stackLimit = ReadStackLimit(status.CanStack);
            for (int i = 0; i < 3; ++i) kind.effects[i] = ReadEffect(*effects[i], status);
        } catch (const std::exception& problem) {
            engine::Log::Error("StatusConfig, row {} ({}): {}", status.Id, status.ID, problem.what());
        }
        kinds_.insert_or_assign(status.ID, std::move(kind));
    }
}

}  // namespace kelvrax
