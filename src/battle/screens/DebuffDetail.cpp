/*
 * Lists the effects on a fighter under the names that players know, and draws them as rows.
 * DebuffsOf gathers the ids and reduces them to one entry for each shown name; the form sizes its
 * board by their number, and each row takes picture and texts from the entry's config.
 */
#include "battle/screens/DebuffDetail.h"

#include <algorithm>

#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/buffs/StatusComponent.h"
#include "battle/towers/EntityTower.h"
#include "data/tables/skills/DataBuffMark.h"
#include "data/tables/skills/DataStatusEffectsConfig.h"
#include "ui/ItemView.h"

namespace kelvrax {

// Ids come from buffs, then statuses, then the taunt mark, and this order decides between doubles:
// of two ids with the same display name the first stays, with its own stack count. A fighter may
// lack buffs, statuses or a tower's body.
std::vector<DebuffData> DebuffsOf(CombatEntity& fighter) {
    std::vector<std::string> names;
    if (BuffAbility* buffs = fighter.Buffs()) names = buffs->GetOwnBuffNames();
    if (fighter.Statuses())
        for (const StatusAbility* status : fighter.Statuses()->All()) names.push_back(status->StatusConfig.ID);
    auto* hero = dynamic_cast<EntityTower*>(fighter.Body());
    if (hero && hero->Marks().Shows("Taunt")) names.push_back("Taunt");  // it lasts as long as the target does
    std::vector<DebuffData> shown;
    for (const std::string& name : names) {
        const StatusConfig* config = GetData<DataStatusConfig>().GetData(name);
        const auto same = [&](const DebuffData& other) { return other.config->DisplayName == config->DisplayName; };
        // The config is tested first, as an id may have no row and the comparison reads through
        // the pointer. Effects without a display name are left out.
        if (config && !config->DisplayName.empty() && std::ranges::none_of(shown, same))
            shown.push_back({config, fighter.GetBuffStackCount(name)});
    }
    return shown;
}

// The picture that it has over the hero, if any
std::string DebuffData::Picture() const {
    // The first mark whose icon has a path wins. Without one, the Benefit column chooses between
    // two general pictures.
    for (const BuffMark* mark : GetData<DataBuffMark>().Of("Hero", config->ID))
        if (const auto* icon = GetData<DataStatusEffectsConfig>().GetEffectPath(mark->Icon)) return icon->Path;
    return config->Benefit == "2" ? "status.weaker" : "status.stronger";
}

// As high as its rows, up to four; then they scroll.
void DebuffDetail::OnOpen() {
    constexpr float Row = 178, Edges = 134;
    // The fighter may be gone when the form opens; then the list is empty.
    const std::vector<DebuffData> all = Param() ? DebuffsOf(*Param()) : std::vector<DebuffData>();
    debuffBg.Show(all);
    // An empty list still keeps the height of one row, 134 + 178 = 312. Two rows give 490, and six
    // stop at the 846 of four.
    const std::size_t seen = std::clamp<std::size_t>(all.size(), 1, 4);
    statusBoard.SetSize({880, Edges + Row * static_cast<float>(seen)});
}
REGISTER_FORM(DebuffDetail);

namespace {

class DebuffDetailItem final : public ItemView<DebuffData> {
    UI_NODE(Node, debuffItemGUI);
    UI_NODE(Label, textTitle);
    UI_NODE(Label, textDes);
    void OnShow() override {
        const auto& [config, count] = Data();
        Markup::Set(debuffItemGUI, "src", Data().Picture());
        const std::string& name = Texts::Get("Slime/" + config->DisplayName);
        textTitle.SetText(count > 1 ? fmt::format("{} x{}", name, count) : name);
        textDes.SetTerm("Slime/" + config->DisplayDes);
    }
};
REGISTER_ITEM(DebuffDetailItem);

}  // namespace
}  // namespace kelvrax
