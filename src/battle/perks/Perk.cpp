/*
 * Keeps the registry from which a hero's perks are built, and the part of a perk that leans on its
 * hero. RowsOf lists what a hero has, New turns one such row into a perk bound to its tower, and
 * Start and Silence open and close its life in battle. Makers and sources are shared by all
 * heroes. A perk must be bound before it is started or asked for its level, attack or generation,
 * since these come from its tower and row.
 */
#include "battle/perks/Perk.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

using Key = std::pair<PerkKind, int>;
// Built at the first call, so a registration during static initialisation finds it ready, whatever
// order the files are initialised in.
std::map<Key, Perks::Make>& Makers() {
    static std::map<Key, Perks::Make> makers;
    return makers;
}
std::vector<Perks::Source>& Sources() {
    static std::vector<Perks::Source> sources;
    return sources;
}

constexpr int Level150 = 150, Level200 = 200;

void AddSkills(EntityTower& tower, std::vector<PerkRow>& rows) {
    const DataTower& tables = GetData<DataTower>();
    const GameMode mode = tower.Level().GetGameMode();
    const auto add = [&](const SettingSkillData* skill) {
        if (!tables.getSettingSkillData(tower.towerId, skill->Id, mode)) return;  // forbidden here
        if (!skill->IsSkillUnlocked(tower.TowerLevel(), tower.StarLevel(), true)) return;
        const int level = SlimeLevelControl::GetSkillLevel(skill->Id, tower.TowerLevel(), tower.StarLevel());
        // The numbers are found by SkillId, while the perk itself is found by Id.
        const auto numbers =
            GetData<DataSkillConfig>().GetSkillLevel(skill->SkillId, level, SlimeLevelControl::IsNewServer());
        // Without numbers the variable stays empty, and Params then keeps the values of its
        // struct.
        rows.push_back({.kind = PerkKind::Skill,
                        .id = skill->Id,
                        .variable = numbers ? numbers->SkillParams : "",
                        .atBreak = skill->SkillUnlockLevel >= Level200});
    };
    for (const SkillType type : {SkillType::Active, SkillType::Passive})
        for (const SettingSkillData* skill : tables.GetSkills(tower.towerId, type, mode)) add(skill);
    // The id here is the hero's, not that of a skill, so a Level150 perk is registered under its
    // tower.
    if (tower.TowerLevel() >= Level150)
        rows.push_back({.kind = PerkKind::Level150,
                        .id = tower.towerId,
                        .variable = tables.GetAdditionalVariable(tower.towerId, Level150).value_or(""),
                        .atBreak = true});
}

}  // namespace

// The result only lets REGISTER_PERK call this from a static's initialiser.
bool Perks::Add(PerkKind kind, int id, Make make) {
    if (!Makers().emplace(Key{kind, id}, make).second)
        throw std::logic_error("There are two perks for " + std::to_string(id));
    return true;
}
bool Perks::AddSource(Source source) {
    Sources().push_back(std::move(source));
    return true;
}
std::unique_ptr<Perk> Perks::New(EntityTower& tower, PerkRow row) {
    const auto make = Makers().find({row.kind, row.id});
    if (make == Makers().end()) return nullptr;
    auto perk = make->second();
    perk->Bind(tower, std::move(row));
    return perk;
}
std::vector<PerkRow> Perks::RowsOf(EntityTower& tower) {
    std::vector<PerkRow> rows;
    AddSkills(tower, rows);
    for (const Source& source : Sources()) source(tower, rows);
    // Sources append in their own order, so an artifact's row may come after the skills and still
    // has to hear first. The sort is stable: rows of one kind stay as they were added, active
    // skills before passive ones.
    std::ranges::stable_sort(rows, {}, &PerkRow::kind);
    return rows;
}

LevelControl& Perk::Level() const {
    return Tower().Level();
}
CombatEntity* Perk::Actor() const {
    return Tower().Actor();
}
engine::Vec3 Perk::ShotsFrom() const {
    return Tower().Muzzle();
}
float Perk::Attack() const {
    return Tower().Attack();
}

void Perk::CastOwn(engine::Vec3 place) {
    const SettingSkillData* skill = GetData<DataTower>().getSettingSkillData(row_.id);
    const SkillConfig* config = skill ? GetData<DataSkillConfig>().GetData(skill->SkillId) : nullptr;
    if (config) Tower().Combat().AttachSkill(*config).SpellWithPoint(place);
}

// Silence comes first, so a perk that starts again after a rise doesn't keep what its last start
// began. The numbers are read before OnStart, which may use them.
void Perk::Start() {
    Silence();
    silent_ = false;
    ReadParams();
    OnStart();
}
void Perk::Silence() {
    // Set before the rest, so whatever runs while things end already finds the perk silent.
    silent_ = true;
    EndAll();
    Reset();
}

// With rows for 2 and 4 pieces, asking for 4 gives the second, 3 gives "", and 0 gives the row's
// own variable.
std::string Perk::ParamsRow(int pieces) const {
    for (const auto& [needed, variable] : row_.ofPieces)
        if (needed == pieces) return variable;
    return pieces == 0 ? row_.variable : "";
}
// The perk itself is among them. The tower keeps ownership; these are bare pointers.
std::vector<Perk*> Perk::Siblings() const {
    std::vector<Perk*> perks;
    for (const auto& perk : Tower().Perks()) perks.push_back(perk.get());
    return perks;
}

namespace {

// Worked out anew at each question from the hero's present level and stars; nothing is kept.
SkillEffectLogicType GenerationOf(const Perk& perk) {
    return SlimeLevelControl::GetSkillEffectLogicType(perk.Row().id, perk.Tower().TowerLevel(),
                                                      perk.Tower().StarLevel());
}

}  // namespace

bool Perk::Is(std::initializer_list<SkillEffectLogicType> generations) const {
    return std::ranges::find(generations, GenerationOf(*this)) != generations.end();
}
bool Perk::IsOld() const {
    return Is({SkillEffectLogicType::Legacy});
}
bool Perk::ByStars() const {
    return Evolved() && !IsOld();
}
bool Perk::Evolved() const {
    return !Is({SkillEffectLogicType::NewServer_NoEvolution});
}
bool Perk::AtItsBest() const {
    return IsOld() || Newest();
}
bool Perk::Newest() const {
    return Is({SkillEffectLogicType::NewServer_Evolution2});
}

}  // namespace kelvrax
