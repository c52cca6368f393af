/*
 * Fills the grid of enemies and opens the details of one on a tap. InitUI runs on opening and
 * again when LibraryDetail reports a change, and passes on whether anything still waits.
 */
#include "home/library/Library.h"

#include "framework/events/HeroEvents.h"
#include "home/library/FoeCard.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

REGISTER_FORM(Library);
REGISTER_ITEM(LibraryItem);

void Library::OnOpen() {
    On<LibraryMonsterTipEventArgs>([this](const LibraryMonsterTipEventArgs& changed) {
        if (changed.needTip) InitUI();
    });
    InitUI();
}

void Library::InitUI() {
    content.SetData(LibraryController::FindMemberLibraryDto());
    engine::Events::Fire(LibraryTipEventArgs{LibraryController::HasLibrary()});
}

void LibraryItem::OnInit() {
    Click(monsterBtn, [this] {
        // An entry not met opens nothing, so LibraryDetail starts from a met one.
        if (!Data().Met()) return false;
        OpenUIForm(EnumUIForm::LibraryDetail, Data());
        return true;
    });
}

void LibraryItem::OnShow() {
    const LibraryDto& entry = Data();
    title.SetTerm("Enemy/" + entry.Row->Name);
    Markup::Set(monster, "src", FoeSprite(entry.Row->MonsterItemDetail));
    ShowFoeFrame(*this, entry.quality);
    unlockNode.SetActive(!entry.Met());
    // The mark stays on an enemy already looked at until its reward is taken.
    tip.SetActive(entry.status == 1 || entry.HasReward());
}

}  // namespace kelvrax
