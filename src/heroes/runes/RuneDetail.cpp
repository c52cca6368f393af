/*
 * Shows one rune and lets the player embed, lock or refine it. SetInscription fills the form;
 * OnEmbed finds a socket or lets AskForSocket put the question to the player, and EmbedTo carries
 * it out and closes. The open question is kept in asks_ and only_, so that the sockets can be
 * redrawn without losing it. Parts looked up with Find may be missing from a layout and are then
 * passed over.
 */
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/talents/Talents.h"
#include "heroes/equipment/EquipReports.h"
#include "heroes/runes/HomePackRune.h"
#include "heroes/runes/RuneDetailItem.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

const char* NameOf(EquipPartEnum part) {
    // The names follow the order of the enum from WUQI on, which gets index 0. The part has to be
    // one of these four, and a change to the enum's order must be made here too.
    static constexpr const char* names[] = {"Weapon", "Armor", "Helmet", "Ornament"};
    return names[static_cast<int>(part) - static_cast<int>(EquipPartEnum::WUQI)];
}

// All about a rune. The player sets it into the equipment that is worn, in place of another one where there is no room:
// two runes of a part never raise the same. Its small layout only tells about the rune.
class RuneDetail final : public Form<MemberInscriptionDto> {
    UI_NODE(Label, runeName);
    UI_NODE(Label, QualityName);
    UI_NODE(Label, runeDesc);
    UI_NODE(List<RuneItemData>, runeItem);

    void OnInit() override {
        Click(Bind<Button>("bgClose"), [this] { Close(); });
        const auto bind = [this](const char* id, void (RuneDetail::*action)()) {
            if (Button* button = Find<Button>(id)) Click(*button, action);
        };
        for (const char* id : {"btnEmbed", "btnMythicEmbed", "btnNotMythicEmbed"}) bind(id, &RuneDetail::OnEmbed);
        bind("btnRefine", &RuneDetail::OnRefine);
        if (Button* lock = Find<Button>("btnLock")) ClickOnce(*lock, &RuneDetail::OnLock);
    }
    void OnOpen() override {
        On<InscriptionChangedEventArgs>([this](const InscriptionChangedEventArgs& change) {
            const auto rune = std::ranges::find(change.Changed, rune_.Id, &MemberInscriptionDto::Id);
            // Another rune has changed: the sockets are drawn again with the question as it
            // stands. A change to this rune goes through SetInscription instead, which also
            // withdraws the question.
            if (rune == change.Changed.end()) return AskForSocket(asks_, only_);  // it may be one in a socket
            SetInscription(*rune);
        });
        SetInscription(Param());
    }
    // HomePackRune listens to this and takes its mark off the rune.
    void OnClose() override { Fire(RuneDetailCloseEventArgs{}); }

    void SetInscription(const MemberInscriptionDto& rune) {
        rune_ = rune;
        runeItem.Clear();
        const RuneItemData picture{.Rune = std::make_shared<MemberInscriptionDto>(rune)};
        runeItem.Add(picture);
        runeName.SetTerm(fmt::format("Equip/{} Rune", NameOf(rune.EquipPartId)));
        QualityName.SetTerm("Common/" + kelvrax::QualityName(rune.InscriptionQuality));
        runeDesc.SetText(
            MemberDataManager::TextOfRaise(Texts::Get("Entry/" + rune.Description), rune.Attribution.TalentId));
        // One background for each quality: with quality 4, titleBgs4 is shown and the other five
        // are hidden.
        for (int quality = 1; quality <= 6; ++quality)
            Show("titleBgs" + std::to_string(quality), quality == static_cast<int>(rune.InscriptionQuality));
        // Having a price is what makes a rune refinable here, so no quality is compared.
        const bool canRefine = InscriptionController::RefineCost(rune).has_value();
        Show("activateWhenMythic", canRefine);
        Show("activateNotMythic", !canRefine);
        Show("btnRefine", !rune.Locked);
        Show("btnRefineGray", rune.Locked);
        Show("showOnLocked", rune.Locked);
        Show("showOnUnlocked", !rune.Locked);
        AskForSocket(false);
    }
    void Show(const std::string& id, bool shown) {
        if (Node* part = Find<Node>(id)) part->SetActive(shown);
    }

    // Which rune shall make room; only this one, where it raises the same.
    void AskForSocket(bool asks, std::optional<int> only = {}) {
        asks_ = asks;
        only_ = only;
        Show("maskAll", asks);
        Show("tipsNode", asks);
        if (Label* tip = Find<Label>("tipsText")) tip->SetTerm("Tip/Please select a rune stone to replace.");
        if (!Find<Node>("runeSockets")) return;
        std::vector<RuneSocketData> sockets = SocketsOf(rune_.EquipPartId);
        for (int i = 0; i < std::ssize(sockets); ++i) {
            auto& socket = sockets[static_cast<std::size_t>(i)];
            // With only at 2, sockets 0, 1 and 3 can't be chosen; without it all can. The tap is
            // set on each of them, but RuneDetailItem ignores it unless the socket is selectable
            // as well.
            socket.Selectable = !only || *only == i;
            if (asks) socket.OnClick = [this, i] { EmbedTo(i); };
        }
        Bind<List<RuneSocketData>>("runeSockets").Show(sockets);
    }

    // Needs a worn piece of that part. A socket raising the same talent comes first, then the
    // first free one. Say sockets 0 and 1 raise talents 11 and 22 and the rest are empty. A rune
    // for 33 goes straight into 2. A rune for 22 has to replace the one in 1: the first press asks
    // about that socket alone, and a second press, with asks_ set, counts as consent. With no
    // match and no room, the player must tap a socket, and pressing again just repeats the
    // question.
    void OnEmbed() {
        if (!MemberEquipDataManager::Worn::Has(std::to_string(static_cast<int>(rune_.EquipPartId))))
            return ShowTip(fmt::format("Please equip a {} first.", NameOf(rune_.EquipPartId)));
        if (rune_.IsEquipped) return Close();
        const auto sockets = SocketsOf(rune_.EquipPartId);
        const auto first = [&](const std::function<bool(const RuneSocketData&)>& fits) -> std::optional<int> {
            const auto found = std::ranges::find_if(sockets, fits);
            return found == sockets.end() ? std::nullopt : std::optional(static_cast<int>(found - sockets.begin()));
        };
        const auto same = first([this](const RuneSocketData& socket) {
            return socket.Rune && socket.Rune->Attribution.TalentId == rune_.Attribution.TalentId;
        });
        const auto free = first([](const RuneSocketData& socket) { return !socket.Rune; });
        if (same ? !asks_ : !free) return AskForSocket(true, same);
        EmbedTo(same ? *same : *free);
    }
    void EmbedTo(int socket) {
        // Reported just when the controller confirms that the rune was set.
        if (InscriptionController::EmbedToEquip(rune_, socket)) ReportRune("embed", rune_);
        PlaySound(EnumSound::tf_equiprune);
        Close();
    }

    // The copy in rune_ isn't touched here; the buttons turn when a change event brings the new
    // record.
    void OnLock() { InscriptionDataManager::SetLock(rune_.Id, !rune_.Locked); }
    void OnRefine() { OpenUIForm(EnumUIForm::RefineDetail, rune_); }

    // The latest known state of the rune, replaced by change events, so it can differ from
    // Param().
    MemberInscriptionDto rune_;
    bool asks_ = false;  // a tap on a socket replaces its rune
    // The one socket that may be replaced, counted from 0; none: whichever the player taps.
    std::optional<int> only_;
};
REGISTER_FORM(RuneDetail);

}  // namespace
}  // namespace kelvrax
