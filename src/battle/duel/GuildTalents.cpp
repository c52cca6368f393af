/*
 * Sorts the lit talents of a guild into attribute raises, perk numbers by mechanic id, and
 * reductions by element. The constructor files each node by its type, with the tables filling in
 * what the node leaves out. Perks get their numbers later: a source, registered during static
 * initialization, hands each tower on a DuelSide one row per entry in mechanics. The two final
 * damage perks share a base, through which each renews one buff with the sum of both.
 */
#include "battle/duel/GuildTalents.h"

#include <algorithm>
#include <cmath>

#include "battle/controls/TowerControl.h"
#include "battle/duel/Duel.h"
#include "battle/duel/GuildTalentNodes.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

using engine::Log;
using Variable = GuildWarTalentMechanicVariable;

// The values count on from 10001, so RangeDamageReduction is 10005 and the ids in Proofs follow at
// 10006. A name put in between would shift the ids behind it.
enum : int { ReviveOnDeath = 10001, FinalDamageBySignUp, DamageImmune, FinalDamageByTime, RangeDamageReduction };

// Ids found here never become perks: AddMechanic turns them into an entry of lessFrom and returns.
const std::map<int, EnumElement>& Proofs() {
    static const std::map<int, EnumElement> proofs{{10006, EnumElement::Fire},
                                                   {10007, EnumElement::Water},
                                                   {10008, EnumElement::Earth},
                                                   {10009, EnumElement::Wind},
                                                   {10010, EnumElement::Special}};
    return proofs;
}

// A single number is the one that this mechanic is about.
Variable ReadVariable(int id, const std::string& text) {
    Variable variable;
    if (const auto number = GuildConfigTalentInfoHelper::GetVariableAsDoubleOrNull(text)) {
        // The id picks the field and the others stay at 0. A plain 0.2 becomes Increase for 10002
        // and 10004 but Probability for 10003; ids without a case of their own, the proofs among
        // them, fill Reduce.
        float& meant = id == ReviveOnDeath                                    ? variable.Count
                       : id == FinalDamageBySignUp || id == FinalDamageByTime ? variable.Increase
                       : id == DamageImmune                                   ? variable.Probability
                                                                              : variable.Reduce;
        meant = static_cast<float>(*number);
        return variable;
    }
    try {
        // Blank text gives zeros without a warning, text that doesn't parse gives zeros with one.
        if (text.find_first_not_of(" \t\r\n") != text.npos) return rec::FromJson<Variable>(text);
    } catch (const rec::FormatError&) {
        Log::Warning("GuildWarTalentMechanicsController 解析机制变量失败，additionalAttributeId：{0}，variable：{1}",
                     id, text);
    }
    return variable;
}

// ---- the mechanics

class GuildTalent : public Perk {
protected:
    Params<Variable> numbers_{*this};
};

class SecondWind final : public GuildTalent {  // it stands up again at once
    float used_ = 0;

    bool Rescue(EntityTower& tower) override {
        // With a Count of 1 the first call finds used_ at 0 and rescues, the second finds 1 and
        // declines. A Count of 0 rescues nobody.
        if (used_ >= numbers_->Count) return false;
        ++used_;
        tower.Combat().Attributes()->HealthPoint().SetBase(tower.MaxHp());
        if (numbers_->Time > 0) Give(tower, {.BuffName = "GuildWarGodDefend", .Duration = numbers_->Time});
        return true;
    }
};
REGISTER_PERK(SecondWind, GuildTalent, ReviveOnDeath);

// What its hits do more. Two talents give some of it, and one buff shows their sum.
class FinalDamage : public GuildTalent {
public:
    // The part that this talent adds by itself, kept so that ShareIs can add up both.
    float share = 0;

protected:
    void ShareIs(float now);
};
class StrongTogether final : public FinalDamage {
    // The row's level carries the number of members signed up: an Increase of 0.02 with 15 of them
    // makes 0.3.
    void OnStart() override { ShareIs(numbers_->Increase * static_cast<float>(Row().level)); }
};
class WarmingUp final : public FinalDamage {
    int steps_ = 0;

    void OnFrame(float) override {
        const auto* side = dynamic_cast<const DuelSide*>(&Level());
        if (!side || numbers_->Time <= 0) return;
        // Whole steps only: with a Time of 30, second 95 gives 3. The buff is renewed just when
        // this number changes, so nothing is given before the first step is full.
        const int steps = static_cast<int>(side->GetDuel().Clock().GetGameSecond() / numbers_->Time);
        if (std::exchange(steps_, steps) != steps) ShareIs(numbers_->Increase * static_cast<float>(steps));
    }
};
// Defined below both classes because Other needs their complete types. The new share is stored
// before the sum is taken, since the sum reads the stored shares and not the argument; a talent
// that the tower lacks adds nothing.
void FinalDamage::ShareIs(float now) {
    share = now;
    float sum = 0;
    if (const auto* talent = Other<StrongTogether>()) sum += talent->share;
    if (const auto* talent = Other<WarmingUp>()) sum += talent->share;
    Renew(Tower(), {.BuffName = "GuildWarFinalDamageAdd", .Value1 = sum});
}
REGISTER_PERK(StrongTogether, GuildTalent, FinalDamageBySignUp);
REGISTER_PERK(WarmingUp, GuildTalent, FinalDamageByTime);

class LuckyWobble final : public GuildTalent {  // some hits do nothing
    void OnFrame(float) override {              // skills that do the same for a while leave it at nothing
        float& rate = Tower().Combat().forceDamageZeroRate;
        // Taking the larger one keeps a higher rate set elsewhere, and the clamp holds the table's
        // number between 0 and 1.
        rate = std::max(rate, std::clamp(numbers_->Probability, 0.f, 1.f));
    }
};
REGISTER_PERK(LuckyWobble, GuildTalent, DamageImmune);

class ArrowProof final : public GuildTalent {
    // The trait takes a reduction as a negative rate: a Reduce of 0.1 is set as -0.1.
    void OnStart() override { Set(Tower(), &CombatTraits::RangeUnitDamageReductionRate, -numbers_->Reduce); }
};
REGISTER_PERK(ArrowProof, GuildTalent, RangeDamageReduction);

// Towers outside a duel have no guild side and get no rows. The numbers travel as JSON text, and
// level is used for the count of members, which StrongTogether multiplies by.
const bool lit = Perks::AddSource([](EntityTower& tower, std::vector<PerkRow>& rows) {
    const auto* side = dynamic_cast<const DuelSide*>(&tower.Level());
    if (!side) return;
    for (const auto& [id, numbers] : side->Guild().mechanics)
        rows.push_back({.kind = PerkKind::GuildTalent,
                        .id = id,
                        .variable = rec::ToJson(numbers),
                        .level = side->Guild().signedUp});
});

}  // namespace

GuildTalents::GuildTalents(const std::vector<GuildConfigTalentInfo>& lit, int signedUp) : signedUp(signedUp) {
    using Kind = GuildWarTalentTreeAdditionalConfig;
    for (const GuildConfigTalentInfo& talent : lit) {
        const auto id = GuildConfigTalentInfoHelper::GetFirstIntOrNull(talent.additionalAllAttributeIds);
        // A node without a readable first id is passed over silently, and so is one of any other
        // type.
        if (id && talent.additionalType == Kind::Attribute) AddAttribute(talent, *id);
        if (id && talent.additionalType == Kind::Mechanic) AddMechanic(talent, *id);
    }
}

void GuildTalents::AddAttribute(const GuildConfigTalentInfo& talent, int id) {
    const auto* row = GetData<DataSettingGuildWarTalentTree>().GetTalent(id);
    if (!row) return Log::Warning("GuildWarGameTalentControl 未找到纯天赋配置，additionalAttributeId：{0}", id);
    const auto told = GuildConfigTalentInfoHelper::GetVariableAsDoubleOrNull(talent.variable);
    // The node's own number goes before the default of its row. Any TalentAddType other than
    // AddValue makes the raise a scale.
    raises.push_back({row->TalentId, told.value_or(row->DefaultAttribute), row->TalentAddType != "AddValue"});
}

// The last one of a kind counts.
void GuildTalents::AddMechanic(const GuildConfigTalentInfo& talent, int id) {
    const auto* row = GetData<DataSettingGuildWarTalentTree>().GetMechanics(id);
    if (!row)
        return Log::Warning("GuildWarTalentMechanicsController 未找到机制天赋配置，additionalAttributeId：{0}", id);
    // A text of blanks alone counts as untold, so the row's default is read instead.
    const bool isTold = talent.variable.find_first_not_of(" \t\r\n") != talent.variable.npos;
    const Variable variable = ReadVariable(id, isTold ? talent.variable : row->DefaultVariable);
    if (const auto proof = Proofs().find(id); proof != Proofs().end()) {
        // A proof whose Reduce isn't above 0 leaves an earlier entry for that element as it was.
        if (variable.Reduce > 0) lessFrom[proof->second] = variable.Reduce;
        return;
    }
    mechanics[id] = variable;
}

}  // namespace kelvrax
