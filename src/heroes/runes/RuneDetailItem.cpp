/*
 * Gathers the sockets of a part and draws each with its rune, which can be locked or removed
 * there. SocketsOf gives the bare contents; whoever shows them adds whether a socket can be chosen
 * and what a tap does.
 */
#include "heroes/runes/RuneDetailItem.h"

#include "data/player/equipment/InscriptionController.h"
#include "data/player/talents/Talents.h"
#include "heroes/equipment/EquipReports.h"

namespace kelvrax {

REGISTER_ITEM(RuneDetailItem);

// The place in the result is the socket's number. Runes with a number outside 0 to 3 are left out,
// and a socket without a rune keeps its null pointer.
std::vector<RuneSocketData> SocketsOf(EquipPartEnum part) {
    std::vector<RuneSocketData> sockets(4);
    for (const MemberInscriptionDto& rune : InscriptionDataManager::ListByEquipPartId(part))
        if (rune.EquipSocketId >= 0 && rune.EquipSocketId < std::ssize(sockets))
            sockets[static_cast<std::size_t>(rune.EquipSocketId)].Rune = std::make_shared<MemberInscriptionDto>(rune);
    return sockets;
}

void RuneDetailItem::OnInit() {
    Click(btnSocket, [this] {
        // Copied before the call, because the action may redraw the sockets and replace the
        // function while it runs.
        if (const auto choose = Data().OnClick) choose();
    });
    ClickOnce(btnLock, [this] { InscriptionDataManager::SetLock(Data().Rune->Id, !Data().Rune->Locked); });
    Click(btnRemoveRune, &RuneDetailItem::OnRemoveRune);
}

void RuneDetailItem::OnShow() {
    const auto& [rune, selectable, choose, isAnothers] = Data();
    btnSocket.SetInteractable(selectable && choose);
    blackMask.SetActive(!selectable);
    emptyNode.SetActive(!rune);
    btnLock.GetNode().SetActive(!isAnothers);
    btnRemoveRune.GetNode().SetActive(!isAnothers);
    runeNode.SetActive(rune != nullptr);
    if (!rune) return;
    ShowItem<ItemView<>>(rune->IconId, runePosition);
    const std::string& raise = Texts::Get("Entry/" + rune->Description);
    runeDesc.SetText(isAnothers ? raise : MemberDataManager::TextOfRaise(raise, rune->Attribution.TalentId));
    showOnLocked.SetActive(rune->Locked);
    showOnUnlocked.SetActive(!rune->Locked);
}

void RuneDetailItem::OnRemoveRune() {
    // Holding the pointer keeps the record alive for the report, even if the removal replaces this
    // item's data.
    const auto rune = Data().Rune;
    InscriptionController::RemoveFromEquip(*rune);
    ReportRune("remove", *rune);
}

}  // namespace kelvrax
