/*
 * Keeps the choice of up to three pieces for a merge and lists the candidates that go with it.
 * Taps arrive as events and lead to Choose or Leave, and another event can clear the choice. After
 * a change the list is built anew from the merge candidates, and then onChoice tells the owner.
 * The first place holds the main piece, and the rules for filling, hiding and locking depend on
 * it.
 */
#include "heroes/equipment/MergePack.h"

#include "data/player/equipment/EquipMerging.h"
#include "framework/events/HeroEvents.h"

namespace kelvrax {

void MergePack::OnShow() {
    constexpr int Choice = 1, NewPack = 3;
    On<EquipItemSceneEventArgs>([this](const EquipItemSceneEventArgs& tapped) {
        if (!tapped.memberEquipDto) return;
        const std::string& id = tapped.memberEquipDto->BackEquipId;
        // Any other SelectType than Choice takes the piece out again.
        tapped.SelectType == Choice ? Choose(id) : Leave(id);
    });
    On<RefreshEquipMergeEventArgs>([this](const RefreshEquipMergeEventArgs& changed) {
        if (changed.UserData == NewPack) Clear();
    });
    // Showing the pack drops an earlier choice. onChoice isn't called here, so the owner has to
    // draw its own first state.
    chosen_ = {};
    RefreshEquips();
}

int MergePack::ChosenCount() const {
    return static_cast<int>(std::ranges::count_if(chosen_, [](const Piece& piece) { return piece != nullptr; }));
}

bool MergePack::IsFull() const {
    // The count includes the main piece, hence "more than": if 2 others are required, 3 chosen
    // pieces make it full. Without a main piece it isn't full.
    return chosen_[0] && ChosenCount() > EquipMerging::GetRequiredMaterialCount(*chosen_[0]);
}

void MergePack::Clear() {
    chosen_ = {};
    RefreshEquips();
    if (onChoice) onChoice();
}

void MergePack::Choose(const std::string& backEquipId) {
    const auto candidates = EquipMerging::SelectEquips4Merge();
    const auto found = std::ranges::find_if(
        candidates, [&](const MergeCandidate& candidate) { return candidate.Piece->BackEquipId == backEquipId; });
    // A piece that is no candidate, or one too many, is ignored. The next line needs an empty
    // place, and this test vouches for one as long as no merge asks for more than two pieces
    // beside the main one.
    if (found == candidates.end() || IsFull()) return;
    *std::ranges::find(chosen_, nullptr) = found->Piece;
    RefreshEquips();
    if (onChoice) onChoice();
}

void MergePack::Leave(const std::string& backEquipId) {
    // The others were picked to match the main piece, so they go with it. Clear redraws and calls
    // onChoice itself.
    if (chosen_[0] && chosen_[0]->BackEquipId == backEquipId) return Clear();
    for (Piece& piece : chosen_)
        if (piece && piece->BackEquipId == backEquipId) piece = nullptr;
    RefreshEquips();
    if (onChoice) onChoice();
}

void MergePack::RefreshEquips() {
    std::vector<EquipMentItemData> shown;
    for (const MergeCandidate& candidate : EquipMerging::SelectEquips4Merge()) {
        const MemberEquipDto& piece = *candidate.Piece;
        const bool chosen = std::ranges::any_of(
            chosen_, [&](const Piece& other) { return other && other->BackEquipId == piece.BackEquipId; });
        // Chosen pieces stay listed even if the rules would hide them, for instance a main piece
        // that is worn. They can then be tapped again to leave.
        if (!chosen && IsHide4SelectMode(piece)) continue;
        // If anything is chosen, chosen_[0] is set: Choose fills the first empty place, and Leave
        // drops everything together with the main piece. The main one goes to the head of the
        // list.
        const bool isMain = chosen && chosen_[0]->BackEquipId == piece.BackEquipId;
        shown.insert(isMain ? shown.begin() : shown.end(), {.Equip = candidate.Piece,
                                                            .SenceType = EquipSenceType::EquipMerge,
                                                            .Equipped = piece.WearType == 1,
                                                            .Tip = candidate.CanMerge,
                                                            .Selected = chosen,
                                                            .Locked = !chosen && IsFull()});
    }
    Owner<View>().Bind<Node>("objNo").SetActive(shown.empty());
    equipmentList.SetData(std::move(shown));
}

bool MergePack::IsHide4SelectMode(const MemberEquipDto& piece) const {
    const Piece& main = chosen_[0];
    // Before there is a main piece nothing is hidden, so a worn piece can become the main one but
    // not be consumed.
    if (!main) return false;
    const bool isTooPlain = main->SuperLevel == static_cast<int>(EquipSuperEnum::SS) &&
                            piece.SuperLevel == static_cast<int>(EquipSuperEnum::None);
    return piece.WearType == 1 || isTooPlain || EquipMerging::GetMergeKey(piece) != EquipMerging::GetMergeKey(*main);
}

}  // namespace kelvrax
