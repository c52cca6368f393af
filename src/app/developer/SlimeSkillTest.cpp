// For developers: other parameters for skills, sets, relics and artifacts. They hold for battles that begin from now
// on, until the game ends.
#include "data/tables/Cells.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/equipment/DataSettingEquipmentSet.h"
#include "data/tables/heroes/DataSettingSlimeAdditionalAttribute.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "data/tables/skills/DataSkillConfig.h"
#include "engine/device/Device.h"
#include "engine/ui/TextInput.h"
#include "ui/Form.h"
#include "ui/items/DropDown.h"

namespace kelvrax {
namespace {

using Names = std::vector<std::string>;
using Chosen = std::vector<std::size_t>;  // one for each list

// A row of tables that can be changed: lists that lead to a cell, each by what was chosen in those before it.
struct Parameter {
    // One drop-down and the function that fills it. The function gets the whole Chosen, but may
    // rely only on the entries of lists before its own.
    struct Choices {
        const char* dropDown;
        std::function<Names(const Chosen&)> names;
        bool stays = false;  // it doesn't depend on the others
    };
    // The order counts: a list's position here is its index in Chosen, and later lists are looked
    // up through earlier choices.
    std::vector<Choices> lists;
    // Names of the form's nodes: the text field that shows the cell, and the button that writes
    // it.
    const char *field, *save;
    std::function<std::string(const Chosen&)> read;  // both only with something chosen in each list
    std::function<void(const Chosen&, const std::string&)> write;
};

// Shows the bare key when there is no text for it, whether the lookup gives nothing or hands the
// full key back. With prefix "Slime/" and key "Foo", an answer of "Slime/Foo" is shown as "Foo".
std::string NameOf(const std::string& prefix, const std::string& key) {
    if (key.empty()) return "";
    const std::string text = Texts::Get(prefix + key);
    return text.empty() || text == prefix + key ? key : text;
}

// Keeps the order of the rows, so the index picked in a drop-down is also the index of the row.
// Readers and writers depend on that.
template <class Rows, class F>
Names NamesOf(const Rows& rows, F name) {
    Names names;
    for (const auto* row : rows) names.push_back(name(*row));
    return names;
}

// The result points into `rows`, which must therefore outlive it. Rows are compared by the given
// members in turn, the second deciding where the first is equal. The sort isn't stable, so the
// members together should tell rows apart.
template <class Row, class... Order>
std::vector<const Row*> Sorted(const std::vector<Row>& rows, Order... order) {
    std::vector<const Row*> sorted;
    for (const Row& row : rows) sorted.push_back(&row);
    std::ranges::sort(sorted, {}, [=](const Row* row) { return std::tuple(row->*order...); });
    return sorted;
}

// ---- skills of slimes; the last choice is what level 150 brings

constexpr int LastLevel = 150;

// Growth rows are both looked up and updated with this answer, so that a change lands in the same
// set of rows it was read from.
bool IsNewServer() {
    return GetData<DataTower>().GetServerType() != 1;
}
// The index is a position in the iteration order of the tower table, the same order in which
// SlimeNames() lists them. There is no range check: it must come from that list.
const TowerData& SlimeAt(std::size_t index) {
    return std::next(GetData<DataTower>().GetAllTowerDatas().begin(), static_cast<std::ptrdiff_t>(index))->second.Data;
}
// Rows of the slime's skills come first, then those of its passive ones. SkillNames(), ReadSkill()
// and WriteSkill() each build this list anew and share positions in it, so its order must not
// depend on the caller.
std::vector<const SkillLevelGrowthData*> GrowthOf(const TowerData& slime) {
    std::vector<const SkillLevelGrowthData*> rows;
    const auto& all = GetData<DataSkillConfig>().GetSkillGrowthData(IsNewServer());
    const auto& towers = GetData<DataTower>();
    for (const auto* skills : {&towers.GetSettingSkillData(slime.Id), &towers.GetSettingPassiveSkillData(slime.Id)}) {
        for (const SettingSkillData* skill : *skills) {
            // The id of the growth rows is the second piece: "7#1203" leads to the rows under
            // 1203. A skill without a second piece, with one that is no number, or with an id that
            // has no rows is passed over.
            const auto parts = Pieces(skill->SkillValueId, '#');
            int id = 0;
            if (parts.size() < 2 || !rec::SetText(rec::TypeOf<int>(), &id, parts[1])) continue;
            if (const auto found = all.find(id); found != all.end())
                rows.insert(rows.end(), found->second.begin(), found->second.end());
        }
    }
    return rows;
}
Names SlimeNames(const Chosen&) {
    Names names;
    for (const auto& [id, slime] : GetData<DataTower>().GetAllTowerDatas())
        names.push_back(NameOf("Slime/", slime.Data.NameId));
    return names;
}
// A row is named by skill and level, and by star level unless that is 0: "1203-2", or "1203-2-3"
// with three stars.
Names SkillNames(const Chosen& chosen) {
    Names names = NamesOf(GrowthOf(SlimeAt(chosen[0])), [](const SkillLevelGrowthData& row) {
        const std::string name = fmt::format("{}-{}", row.SkillId, row.SkillLevel);
        return row.SkillStarLevel ? fmt::format("{}-{}", name, row.SkillStarLevel) : name;
    });
    // One entry more than there are rows: with 5 rows, indices 0 to 4 are rows and 5 means the
    // last level. It also keeps the list from being empty for a slime without growth rows.
    names.push_back(fmt::format("Additional-{}", LastLevel));
    return names;
}
std::string ReadSkill(const Chosen& chosen) {
    const TowerData& slime = SlimeAt(chosen[0]);
    const auto rows = GrowthOf(slime);
    // An index past the rows is the extra entry from SkillNames(). If the slime has no additional
    // variable at that level, the field stays empty.
    return chosen[1] < rows.size() ? rows[chosen[1]]->SkillParams
                                   : GetData<DataTower>().GetAdditionalVariable(slime.Id, LastLevel).value_or("");
}
// Changes the first attribute row that the level refers to. If the level is absent, its type is
// another or it names no rows, nothing is written, and the form then shows again what the table
// holds.
void WriteLastLevel(int slime, const std::string& text) {
    constexpr int OfSlime = 2;
    const auto& levels = GetData<DataTower>().GetAllTowerLevelByTowerId(slime);
    const auto level = levels.find(LastLevel);
    if (level == levels.end()) return;
    const auto& [type, ids] = GetData<DataTower>().GetAdditionalByServerType(level->second);
    if (type == OfSlime && !ids.empty())
        GetData<DataSettingSlimeAdditionalAttribute>().UpdateSlimeAdditionalAttributes(ids.front(), text);
}
void WriteSkill(const Chosen& chosen, const std::string& text) {
    const TowerData& slime = SlimeAt(chosen[0]);
    const auto rows = GrowthOf(slime);
    // Must split rows from the extra entry just as ReadSkill() does, or the text would be saved to
    // a cell other than the one shown.
    if (chosen[1] < rows.size())
        GetData<DataSkillConfig>().UpdateSkillGrowth(rows[chosen[1]]->Id, text, IsNewServer());
    else
        WriteLastLevel(slime.Id, text);
}

// ---- sets of equipment

std::vector<const DRSettingEquipmentSet*> Sets() {
    return Sorted(GetData<DataSettingEquipmentSet>().GetAllSetInfos(), &DRSettingEquipmentSet::Id);
}
void WriteSet(const Chosen& chosen, const std::string& text) {
    // A copy, because the update takes both variables and would otherwise be handed references
    // into the very row it changes. The variable that wasn't chosen goes back as it was: with "a"
    // and "b" stored, saving "c" for the second choice passes "a" and "c".
    const DRSettingEquipmentSet set = *Sets()[chosen[0]];
    const bool four = chosen[1] == 1;
    GetData<DataSettingEquipmentSet>().UpdateSkillGrowth(set.Id, four ? set.Variable2 : text,
                                                         four ? text : set.Variable4);
}

// ---- relics and their sets

std::vector<const DRRelicBaseConfig*> Relics() {
    // The id settles equal sequences, so repeated calls give the same order and an index chosen
    // earlier still finds its relic.
    return Sorted(GetData<DataRelicLoader>().GetRelicBaseConfigs(), &DRRelicBaseConfig::Sequence,
                  &DRRelicBaseConfig::RelicId);
}
// Needs only the first choice, so it can fill the second list before anything has been chosen
// there.
const auto& AffixesOf(const Chosen& chosen) {
    return GetData<DataRelicLoader>().GetRelicAffixConfigs(Relics()[chosen[0]]->RelicId);
}
void WriteAffix(const Chosen& chosen, const std::string& text) {
    auto& relics = GetData<DataRelicLoader>();
    const int affix = AffixesOf(chosen)[chosen[1]]->Id;
    // 0 is "StarParams" and anything else "StarGrowth", in the order in which the third drop-down
    // names them.
    chosen[2] == 0 ? relics.SetRelicAffixStarParams(affix, text) : relics.SetRelicAffixStarGrowth(affix, text);
}
std::vector<const DRRelicSetConfig*> RelicSets() {
    return Sorted(GetData<DataRelicLoader>().GetRelicSetConfigs(), &DRRelicSetConfig::Sequence,
                  &DRRelicSetConfig::SetId);
}
const auto& EffectsOf(const Chosen& chosen) {
    return GetData<DataRelicLoader>().GetRelicSetEffectConfigs(RelicSets()[chosen[0]]->SetId);
}

// ---- artifacts

std::vector<const SettingArtifactDto*> Artifacts() {
    return Sorted(GetData<DataArtifactLoader>().GetAllArtifactBaseInfo(), &SettingArtifactDto::ArtifactId);
}
std::vector<const SettingArtifactSkillLevelDto*> LevelsOf(const Chosen& chosen) {
    // The sort works on a local list and leaves the table's order alone. Being stable, it keeps
    // rows of the same level in the order they came.
    auto levels = GetData<DataArtifactLoader>().GetArtifactSkillLevelInfos(Artifacts()[chosen[0]]->ArtifactId);
    std::ranges::stable_sort(levels, {}, &SettingArtifactSkillLevelDto::ArtifactLevel);
    return levels;
}
void WriteArtifact(const Chosen& chosen, const std::string& text) {
    // The position leads to a row, but the table is written by artifact and level together.
    const auto* level = LevelsOf(chosen)[chosen[1]];
    GetData<DataArtifactLoader>().SetArtifactSkillLevelVariable(level->ArtifactId, level->ArtifactLevel, text);
}

// Each entry gives its lists, the field, the button, then how to read and how to write. A new kind
// of parameter needs an entry here and nodes with these names; the form's code stays the same.
std::vector<Parameter> Parameters() {
    return {
        {{{"dropdownSlime", SlimeNames}, {"dropdownSkill", SkillNames}},
         "skillParam",
         "btnSave",
         ReadSkill,
         WriteSkill},
        {{{"dropdownEquipSetName",
           [](const Chosen&) {
               return NamesOf(Sets(), [](const auto& set) { return NameOf("Equip/", set.SetName); });
           }},
          {"dropdownEquipSetNum",
           [](const Chosen&) {
               // The order is part of the meaning: index 1 stands for Variable4 when reading and
               // in WriteSet().
               return Names{"2件套", "4件套"};
           },
           true}},
         "equipSetParam",
         "btnEquipSetSave",
         [](const Chosen& chosen) {
             const DRSettingEquipmentSet& set = *Sets()[chosen[0]];
             return chosen[1] == 1 ? set.Variable4 : set.Variable2;
         },
         WriteSet},
        {{{"dropdownRelicName",
           [](const Chosen&) {
               return NamesOf(Relics(), [](const auto& relic) { return NameOf("Home/", relic.RelicName); });
           }},
          {"dropdownRelicUnlockStar",
           [](const Chosen& chosen) {
               return NamesOf(AffixesOf(chosen), [](const auto& affix) { return std::to_string(affix.UnlockStar); });
           }},
          {"dropdownRelicParamKind",
           [](const Chosen&) {
               return Names{"StarParams", "StarGrowth"};
           },
           true}},
         "relicAffixParam",
         "btnRelicAffixSave",
         [](const Chosen& chosen) {
             const DRRelicAffixConfig& affix = *AffixesOf(chosen)[chosen[1]];
             return chosen[2] == 0 ? affix.StarParams : affix.StarGrowth;
         },
         WriteAffix},
        {{{"dropdownRelicSetName",
           [](const Chosen&) {
               return NamesOf(RelicSets(), [](const auto& set) { return NameOf("Home/", set.RelicSetName); });
           }},
          {"dropdownRelicSetRequiredStar",
           [](const Chosen& chosen) {
               return NamesOf(EffectsOf(chosen), [](const auto& row) { return std::to_string(row.RequiredAllStar); });
           }}},
         "relicSetEffectParam",
         "btnRelicSetSave",
         [](const Chosen& chosen) { return EffectsOf(chosen)[chosen[1]]->EffectParamJson; },
         [](const Chosen& chosen, const std::string& text) {
             GetData<DataRelicLoader>().SetRelicSetEffectParamJson(EffectsOf(chosen)[chosen[1]]->Id, text);
         }},
        {{{"dropdownArtifactName",
           [](const Chosen&) {
               return NamesOf(Artifacts(), [](const auto& row) { return NameOf("Game/", row.ArtifactName); });
           }},
          {"dropdownArtifactLevel",
           [](const Chosen& chosen) {
               return NamesOf(LevelsOf(chosen), [](const auto& row) { return std::to_string(row.ArtifactLevel); });
           }}},
         "artifactParam",
         "btnArtifactSave",
         [](const Chosen& chosen) { return LevelsOf(chosen)[chosen[1]]->Variable; },
         WriteArtifact}};
}

// Runs all parameters through the same code. A choice is stored in its section and Show() refills
// the lists and the field; saving writes the field's text to the cell and shows it again.
class SlimeSkillTest final : public Form<> {
    struct Section {
        Parameter parameter;
        Chosen chosen;
        bool leads = false;  // there is a cell behind the choices
    };
    // The handlers keep references to these elements, so the vector must not grow or shrink once
    // they are bound.
    std::vector<Section> sections_;

    void OnInit() override {
        // In other builds no section is made and no handler bound, so OnOpen() has nothing to
        // show.
        if (!engine::Device::DevelopmentBuild()) return;
        // All sections are added before the next loop takes references to them, since push_back
        // may move the earlier ones. Each list starts with index 0.
        for (const Parameter& parameter : Parameters())
            sections_.push_back({parameter, Chosen(parameter.lists.size())});
        for (Section& section : sections_) {
            for (std::size_t list = 0; list < section.chosen.size(); ++list)
                Bind<DropDown>(section.parameter.lists[list].dropDown).onChosen = [this, &section, list](int which) {
                    section.chosen[list] = static_cast<std::size_t>(which);
                    // Later lists get other contents now, so an old index could point past their
                    // end. Those that stay keep theirs: with relic, star and kind at 3, 2, 1,
                    // choosing relic 5 gives 5, 0, 1.
                    for (std::size_t later = list + 1; later < section.chosen.size(); ++later)
                        if (!section.parameter.lists[later].stays) section.chosen[later] = 0;
                    Show(section);
                };
            Click(Bind<Button>(section.parameter.save), [this, &section] {
                // Without a cell, writing would index into an empty list.
                if (!section.leads) return;
                section.parameter.write(section.chosen, Bind<engine::TextInput>(section.parameter.field).Text());
                // Reads the cell back, so the field shows what the table holds, not merely what
                // was typed.
                Show(section);
            });
        }
    }
    void OnOpen() override {
        for (Section& section : sections_) Show(section);
    }

    // Goes through the lists in order. From the first empty one on, `leads` is false and lists
    // that depend on earlier choices aren't asked, because they would look up a row that isn't
    // there. A relic without affixes shows "-" for the star, still both kinds, and an empty field.
    void Show(Section& section) {
        section.leads = true;
        for (std::size_t list = 0; list < section.chosen.size(); ++list) {
            const auto& choices = section.parameter.lists[list];
            Names names = section.leads || choices.stays ? choices.names(section.chosen) : Names();
            if (names.empty()) {
                section.leads = false;
                names = {"-"};
            }
            Bind<DropDown>(choices.dropDown).Show(names, static_cast<int>(section.chosen[list]));
        }
        Bind<engine::TextInput>(section.parameter.field)
            .Set(section.leads ? section.parameter.read(section.chosen) : "");
    }
};
REGISTER_FORM(SlimeSkillTest);

}  // namespace
}  // namespace kelvrax
