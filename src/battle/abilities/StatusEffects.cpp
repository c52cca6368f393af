#include "battle/abilities/StatusEffects.h"

#include <stdexcept>

#include "battle/abilities/EffectReader.h"
#include "battle/buffs/StatusWords.h"
#include "data/tables/skills/DataChildStatusConfig.h"
#include "data/tables/skills/DataStatusConfig.h"
#include "data/tables/skills/DataStatusEffectsConfig.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

// "PercentAdd=15%" or "Add=20"
Effect OwnAttributeEffect(const StatusConfig& status) {
    const AttributeType attribute = ReadAttribute(status.AttributeType).attribute;
    if (attribute == AttributeType::None) throw std::invalid_argument("there is no attribute " + status.AttributeType);
    const bool percent = status.AttributeParams.find("PercentAdd") != std::string::npos;
    std::string value = status.AttributeParams.substr(status.AttributeParams.find('=') + 1);
    std::erase(value, '%');
    return {AttributeModifyEffect{attribute, percent ? ModifierType::FinalPctAdd : ModifierType::FinalAdd,
                                  EffectFormula(value)}};
}

Effect RowEffect(const StatusConfig& status, const std::string& id) {
    const int effect = id == "Id" ? status.Id : std::stoi(id);
    const StatusEffectsConfig* row = GetData<DataStatusEffectsConfig>().GetData(effect);
    if (!row) throw std::invalid_argument("there is no effect " + id);
    return EffectReader().Read(row->EffectType, *row);
}

ChildStatus ReadChild(const std::string& id, const std::string& first, const std::string& second) {
    ChildStatus child{EffectReader::FindStatus(id)};
    EffectReader::ReadParam(first, child.Params);
    EffectReader::ReadParam(second, child.Params);
    return child;
}

template <class Read>
void Try(const StatusConfig& status, Read read) {
    try {
        read();
    } catch (const std::exception& problem) {
        engine::Log::Error("StatusConfig, row {} ({}): {}", status.Id, status.ID, problem.what());
    }
}

StatusEffects Read(const StatusConfig& status) {
    StatusEffects read;
    const auto add = [&](Effect effect) { read.effects.push_back(std::make_shared<const Effect>(std::move(effect))); };
    if (!status.ActionControl.empty()) add({ActionControlEffect{ReadActionControl(status.ActionControl)}});
    if (!status.AttributeType.empty() && !status.AttributeParams.empty())
        Try(status, [&] { add(OwnAttributeEffect(status)); });
    for (int i = 0; i < 3; ++i)
        if (const std::string& id = status.GetEffectAt(i); !id.empty())
            Try(status, [&] { add(RowEffect(status, id)); });

    const ChildStatusConfig* children = GetData<DataChildStatusConfig>().GetData(status.Id);
    if (!children) return read;
    const auto addChild = [&](const std::string& id, const std::string& first, const std::string& second) {
        if (!id.empty()) Try(status, [&] { read.children.push_back(ReadChild(id, first, second)); });
    };
    addChild(children->ChildStatus1, children->Status1KV1, children->Status1KV2);
    addChild(children->ChildStatus2, children->Status2KV1, children->Status2KV2);
    return read;
}

}  // namespace

void DataStatusEffects::OnLoad() {
    for (const StatusConfig& status : GetData<DataStatusConfig>().All()) byId_.emplace(status.Id, Read(status));
}
const StatusEffects& DataStatusEffects::Of(const DRStatusConfig& status) const {
    static const StatusEffects none;
    const auto found = byId_.find(status.Id);
    return found == byId_.end() ? none : found->second;
}

}  // namespace kelvrax
