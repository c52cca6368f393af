/*
 * Keeps the player's talent levels and unlocked tiers. Upgrading, obtaining and taking over all
 * write through SetTalent(), so each of them also announces the change, once it is committed.
 * CompleteTalents() brings stored data in line with the lists below and the tier table; run a
 * second time, it finds nothing left to do.
 */
#include "data/player/talents/Talents.h"

#include "data/player/pass/DiamondFunds.h"
#include "data/tables/Cells.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "engine/text/Texts.h"
#include "framework/StartStep.h"

namespace kelvrax::MemberDataManager {
namespace {

using Tiers = Collection<MemberUnlockTalentDto>;

void TellOthers() {
    DBComponent::AfterCommit([] { Fire(MemberTalentsEventArgs{}); }, "talents");
}

// Nobody has to unlock these.
constexpr int FirstTalents[] = {1001, 1002, 1004, 1005, 1020, 1021, 1029, 1030, 1065, 1066, 1068, 10212};

constexpr std::pair<int, int> OldAndNew[] = {{1019, 1071}, {1072, 1044}, {1073, 1023}};

// Only ever raises: a talent at level 5 keeps it when it is obtained at level 1.
void Obtain(int talent, int level = 1) {
    if (Talents::Find(talent).TalentLevel < level) SetTalent(talent, level);
}

// The old level has to be read before its talent is deleted. With 1019 at 30 and 1071 at 12, 1071
// rises to 30; had it been at 40, it would stay there.
void TakeOver(int old, int now) {
    if (!Talents::Has(old)) return;
    Obtain(now, Talents::Find(old).TalentLevel);
    DeleteTalent(old);
}

const StartStep complete(StartTurn::Member, "the talents", CompleteTalents);

}  // namespace

void CompleteTalents() {
    DBComponent::Together([] {
        for (const int talent : FirstTalents) Obtain(talent);
        for (const auto& [old, now] : OldAndNew) TakeOver(old, now);
        for (const auto& [id, bought] : Tiers::All()) {  // later versions put more into some
            const auto* tier = GetData<DataSettingTalentUnlock>().FindSettingTalentUnlockByUnlockId(
                bought.Sequence, bought.TalentCategory);
            for (const int talent : Numbers(tier ? tier->TalentId : "")) Obtain(talent);
        }
    });
}

void SetTalent(int talentId, int level) {
    DBComponent::Together([=] {
        Talents::Change(talentId, [=](MemberTalentLevelDto& talent) { talent.TalentLevel = level; });
        TellOthers();
    });
}

void UpgradeTalent(int talentId) {
    // Thrown before anything is written, so a failed upgrade leaves the levels as they were.
    if (!Talents::Has(talentId)) throw std::invalid_argument(fmt::format("The player has no talent {}", talentId));
    DBComponent::Together([=] {
        SetTalent(talentId, Talents::Find(talentId).TalentLevel + 1);
        // Comes after SetTalent(), so that the new level is already counted.
        DiamondFunds::RefreshMaxTalentLevel();
    });
}

void DeleteTalent(int talentId) {
    DBComponent::Together([=] {
        // Where there was nothing to delete, nobody is told.
        if (Talents::Remove(talentId)) TellOthers();
    });
}

std::string TextOfRaise(const std::string& raise, int talentId) {
    return Talents::Has(talentId) ? raise : engine::Texts::Fill(engine::Texts::Get("gear.talent.first"), {&raise, 1});
}

bool IsTalentTierUnlocked(const std::string& category, int sequence) {
    return std::ranges::any_of(Tiers::All(), [&](const auto& entry) {
        const MemberUnlockTalentDto& tier = entry.second;
        return tier.TalentCategory == category && tier.Sequence == sequence;
    });
}

void UnlockTalentTier(const std::string& category, int sequence) {
    // Keeps one row for each pair of category and sequence. It records the tier alone and doesn't
    // hand out the talents in it.
    if (!IsTalentTierUnlocked(category, sequence)) Tiers::Add({{}, sequence, category});
}

}  // namespace kelvrax::MemberDataManager
