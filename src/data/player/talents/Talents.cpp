#include "data/player/talents/Talents.h"

#include "engine/app/Events.h"
#include "framework/StartStep.h"

namespace kelvrax::MemberDataManager {
namespace {

using Tiers = Collection<MemberUnlockTalentDto>;

void TellOthers() {
    DBComponent::AfterCommit([] { Fire(MemberTalentsEventArgs{}); }, "talents");
}

// Nobody has to unlock these.
constexpr int FirstTalents[] = {1001, 1002, 1004, 1005, 1020, 1021, 1029, 1030, 1065, 1066, 1068, 10212};

const StartStep first(StartTurn::Member, "the first talents", [] {
    DBComponent::Together([] {
        for (const int talent : FirstTalents)
            if (!Talents::Has(talent)) SetTalent(talent, 1);
    });
});

}  // namespace

void SetTalent(int talentId, int level) {
    DBComponent::Together([=] {
        Talents::Change(talentId, [=](MemberTalentLevelDto& talent) { talent.TalentLevel = level; });
        TellOthers();
    });
}

void UpgradeTalent(int talentId) {
    if (!Talents::Has(talentId)) throw std::invalid_argument(fmt::format("The player has no talent {}", talentId));
    SetTalent(talentId, Talents::Find(talentId).TalentLevel + 1);
}

void DeleteTalent(int talentId) {
    DBComponent::Together([=] {
        if (Talents::Remove(talentId)) TellOthers();
    });
}

bool IsTalentTierUnlocked(const std::string& category, int sequence) {
    return std::ranges::any_of(Tiers::All(), [&](const auto& entry) {
        const MemberUnlockTalentDto& tier = entry.second;
        return tier.TalentCategory == category && tier.Sequence == sequence;
    });
}

void UnlockTalentTier(const std::string& category, int sequence) {
    if (!IsTalentTierUnlocked(category, sequence)) Tiers::Add({{}, sequence, category});
}

}  // namespace kelvrax::MemberDataManager
