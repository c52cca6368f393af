/*
 * Runs the merge screen on top of the choice that mergePack keeps. Each change of the choice comes
 * back through onChoice to Refresh, which looks up the next quality of the main piece and redraws
 * the places, the gains, the cost and the buttons. Merging the chosen pieces awaits an answer
 * under a cover, while merging all gets its result directly. Both finish in TellOfMerges, which
 * sends the events and clears the pack, and that leads to Refresh once more.
 */
#include "heroes/equipment/MergeEquip.h"

#include "data/TaskEnums.h"
#include "data/player/MemberInfo.h"
#include "data/player/equipment/EquipMerging.h"
#include "data/player/materials/Wallet.h"
#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"
#include "framework/events/HeroEvents.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "framework/text/NumberUtil.h"
#include "heroes/equipment/EquipReports.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

// Pictures of a part without a piece of its own.
int AnyOf(int partId) {
    // Another part than 11 to 14 makes at() throw, so a new part needs its entry here.
    static const std::map<int, int> items{{11, 2677}, {12, 2678}, {13, 2676}, {14, 2675}};
    return items.at(partId);
}

// Any piece of the part and quality will do.
bool TakesAny(const MemberEquipDto& piece) {
    using enum EquipmentQualityEnum;
    // The last two digits of the id are the quality: an id that ends in 07 gives 7.
    const auto quality = static_cast<EquipmentQualityEnum>(piece.EquipmentQualityId % 100);
    return quality >= MYTH && quality != MYTH3;
}

}  // namespace

REGISTER_FORM(MergeEquip);

void MergeEquip::OnInit() {
    // The pack calls this after it has changed the choice and redrawn its list, so Refresh can
    // rely on Chosen().
    mergePack.onChoice = [this] { Refresh(); };
    Click(Merge, &MergeEquip::OnMerge);
    Click(MergeAll, &MergeEquip::OnMergeAll);
    Click(Bind<Button>("BtnClose"), [this] { Close(); });
}

void MergeEquip::OnOpen() {
    Refresh();
}

void MergeEquip::Refresh() {
    const auto& chosen = mergePack.Chosen();
    // Null while no main piece is chosen. ShowNextEquipMent tests for that.
    next_ = chosen[0] ? EquipMerging::FindNextEquipmentQualityDto(*chosen[0]) : nullptr;
    for (std::size_t i = 0; i < chosen.size(); ++i) ShowPlace(i);
    ShowNextEquipMent();
    RefreshCosts();
    // More than a look: OnMerge reads this node to decide whether a tap may merge. It must be set
    // anew whenever the choice changes.
    MergeDis.SetActive(!mergePack.IsFull() || !IsCovered());
    // Merging all is offered while there is no main piece, so it can't cut across a choice that
    // has been started.
    const bool canMergeAll = !chosen[0] && EquipMerging::CanAutoMerge();
    CanMergeAllType.SetActive(!canMergeAll);
    MergeAll.SetInteractable(canMergeAll);
}

// A place that is still to be filled shows what may come there.
void MergeEquip::ShowPlace(std::size_t index) {
    const auto& chosen = mergePack.Chosen();
    const MergePack::Piece& main = chosen[0];
    const std::string number = std::to_string(index + 1);
    auto& place = Bind<List<EquipMentItemData>>("Equipment" + number);
    place.Clear();
    // Without a main piece all places stay open. With one that needs 1 more, indexes 0 and 1 pass
    // and index 2 is hidden.
    const bool needed = !main || static_cast<int>(index) <= EquipMerging::GetRequiredMaterialCount(*main);
    if (Node* box = Find<Node>("place" + number)) box->SetActive(needed);
    auto* any = Find<List<std::string>>("material" + number);
    // The picture of any piece appears in a needed place that is still empty, and just for
    // qualities where the exact piece doesn't matter.
    if (any) any->GetNode().SetActive(main && needed && !chosen[index] && TakesAny(*main));
    if (any && any->GetNode().Active()) {
        any->Show(std::vector{main->EquipmentQuality});
        if (const ItemData* picture = GetData<DataItem>().GetItemData(AnyOf(main->EquipmentPartId)))
            engine::Layouts::Dress(any->Views().front()->GetNode(), picture->AssetPath);
    } else if (main && needed) {
        // A place still to be filled shows the main piece masked. Once something is chosen for it,
        // that piece is shown unmasked.
        place.Add({.Equip = chosen[index] ? chosen[index] : main,
                   .SenceType = EquipSenceType::EquipMerge,
                   .Masked = !chosen[index],
                   .CanClick = false});
    }
}

void MergeEquip::ShowNextEquipMent() {
    ContentText.SetActive(next_ != nullptr);
    ContentText01.SetActive(!next_);
    NewEquipment.Clear();
    if (!next_) return;
    // Bound by position, so these names have to follow the order of the fields in
    // EquipMergeNextDetail.
    const auto& [merged, before, after, entry] = *next_;
    NewEquipment.Add({.Equip = merged, .SenceType = EquipSenceType::EquipMerge, .CanClick = false});
    NewEquipName.SetTerm("Equip/" + after.EquipName);
    AttributeName.SetTerm(after.IsAttack ? "Equip/ATK" : "Equip/HP");
    AttributeNum1.SetText(NumberUtil::Short(before.EquipAttribute));
    AttributeNum.SetText(NumberUtil::Short(after.EquipAttribute));
    MaxLevelAgo.SetTerm("Equip/Max Level:");
    CurrentLevel.SetText(std::to_string(before.MaxEquipLevel));
    MaxLevel.SetText(std::to_string(after.MaxEquipLevel));
    CiTiao.GetNode().SetActive(!entry.empty());
    if (!entry.empty()) CiTiao.SetTerm("Entry/" + entry);
}

void MergeEquip::RefreshCosts() {
    const MergePack::Piece& main = mergePack.Chosen()[0];
    // No main piece counts as a cost of 0, so the node without a price is the one that shows.
    const int cost = main ? EquipMerging::UpQualityCost(*main) : 0;
    mergeWithPriceNode.SetActive(cost > 0);
    mergeNoPriceNode.SetActive(cost == 0);
    mergePriceText.SetText(fmt::format("{}/{}", Wallet::Balance(EnumMaterial::EtherEssence), cost));
}

bool MergeEquip::IsCovered() const {
    const MergePack::Piece& main = mergePack.Chosen()[0];
    // The test for a main piece comes first because the cost is asked of the piece itself. Without
    // one the answer is false.
    return main && Wallet::Covers(EnumMaterial::EtherEssence, EquipMerging::UpQualityCost(*main));
}

Task<> MergeEquip::OnMerge() {
    // The button takes taps even when merging is barred, so that it can say why. The tip comes
    // when a main piece is there and essence is short; a choice that is merely incomplete ends
    // quietly.
    if (MergeDis.Active()) {
        if (mergePack.Chosen()[0] && !IsCovered()) ShowTip("Not Enough Materials");
        co_return;
    }
    // Taken before the wait. Later TellOfMerges clears the pack and Refresh resets next_, while
    // the success form still needs the state from before the merge.
    const auto next = next_;
    std::vector<MergePack::Piece> pieces;
    std::vector<std::string> consumed;
    for (const MergePack::Piece& piece : mergePack.Chosen()) {
        if (!piece) continue;
        // The first piece is the main one and isn't consumed. With A, an empty place and B chosen,
        // pieces becomes A and B, and consumed holds just the id of B. MergeDis being off means
        // the main place is filled, so pieces[0] exists below.
        if (!pieces.empty()) consumed.push_back(piece->BackEquipId);
        pieces.push_back(piece);
    }
    auto cover = std::make_unique<NetWait>(0.5f);
    const auto merged = co_await EquipMerging::MergeEquip(pieces[0]->BackEquipId, consumed);
    // Dropped by hand before a tip or the next form opens. Otherwise the cover would last until
    // the coroutine ends.
    cover.reset();
    if (!merged) co_return ShowTip("Merge Failed");
    OpenUIForm(EnumUIForm::MergeSuccess, MergeSuccessParam{next, pieces});
    // The report owns what it captures, so it can still run after this coroutine has finished.
    TellOfMerges(1, [before = pieces[0], merged] { ReportMerge(*before, *merged); });
}

void MergeEquip::OnMergeAll() {
    // Counted before the attempt, so one that yields nothing counts as well.
    MemberInfo::Change([](MemberInfoDto& member) { ++member.MergerAllCount; });
    const auto merged = EquipMerging::OneClickSynthesis();
    if (!merged) return ShowTip("Merge All Failed");
    OpenUIForm(EnumUIForm::MergeSuccessMany, *merged);
    // The number of new pieces is reported, not the number that went in.
    TellOfMerges(std::ssize(merged->ResEquip), ReportMergeAll);
}

void MergeEquip::TellOfMerges(std::int64_t count, std::function<void()> report) {
    using enum TaskEnums;
    // One event carries all the tasks, each with the same count: merging all with 5 results puts 5
    // into every entry.
    TaskRenewEventArgs tasks{};
    for (const TaskEnums task : {WeeklyTotalMergeEquipment, CarnivalY1W1MergeEquipment, BingoTotalMergeEquipment,
                                 DragonNestMagicOrbTotalMergeEquipment, GolfTotalMergeEquipment,
                                 HalloweenTotalMergeEquipment, IslandTotalMergeEquipment})
        tasks.FireTaskConditionDtos.push_back({count, task});
    Fire(tasks);
    Fire(MergeSuccessEventArgs{std::move(report)});
    Fire(RefreshPackEventArgs{3});
    // Comes last, as it empties the choice and, through onChoice, redraws the form.
    mergePack.Clear();
}

}  // namespace kelvrax
