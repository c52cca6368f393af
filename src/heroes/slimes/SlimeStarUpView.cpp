/*
 * Draws one row for each star a slime can have, shows the price of the next one, and buys it on a
 * tap. ShowStars rebuilds the rows and ends in ShowNext, which redraws only the price; material
 * and tower events choose between the two. StarUp checks the shards, asks the service, reports the
 * purchase and opens the success form, and the rows open their locks once that form is closed. The
 * star count is read anew through Data().Now() for each draw.
 */
#include "heroes/slimes/SlimeStarUpView.h"

#include "data/player/analytics/SystemReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/Wallet.h"
#include "data/player/slimes/SlimeCores.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "engine/device/Device.h"
#include "engine/ui/Layout.h"
#include "framework/events/HeroEvents.h"
#include "heroes/slimes/SlimeReport.h"
#include "heroes/slimes/SlimeStarUpSuccess.h"
#include "heroes/slimes/StarText.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

const DataSettingSlimeStarUpEntryLoader& Stars() {
    return GetData<DataSettingSlimeStarUpEntryLoader>();
}

}  // namespace

REGISTER_ITEM(SlimeStarUpItem);
REGISTER_ITEM(SlimeStarUpView);

// Alpha and scale are put back because RefreshLockBg leaves them at 0 and 2; a lock shown again on
// the same row would stay invisible.
void SlimeStarUpItem::OnShow() {
    starItem.InitUI(Data().star);
    desText.SetText(WhatStarBrings(*Data().slime, Data().star));
    doneMark.SetActive(Data().reached);
    lockBg.SetActive(Data().locked);
    lockBg.SetAlpha(1);
    lockBg.SetScale(1);
}

// The view calls this on each row, and the two conditions pick the one to play. Going from 2 stars
// to 3, rows 1 and 2 have no lock left, row 4 is still too high, and only row 3 opens.
void SlimeStarUpItem::RefreshLockBg(int starLevel) {
    if (starLevel < Data().star || !lockBg.Active()) return;
    constexpr float seconds = 0.73333335f;
    PlaySound(EnumSound::tf_unlockslimequality);
    Tweens().Register(engine::Tween::Scale(lockBg, 2, seconds));
    Tweens().Register(engine::Tween::Fade(lockBg, 0, seconds).OnDone([this] {
        lockBg.SetActive(false);
        doneMark.SetActive(true);
    }));
}

void SlimeStarUpView::OnInit() {
    Click(starUpButton, &SlimeStarUpView::StarUp);
    Click(starTestSave, &SlimeStarUpView::TakeStars);
}

void SlimeStarUpView::OnShow() {
    ShowStars();
    On<MaterialChangedEventArgs>([this](const MaterialChangedEventArgs&) { ShowNext(); });
    On<TowerChangedEventArgs>([this](const TowerChangedEventArgs& changed) {
        if (changed.TowerId != Data().slime.TowerId) return;
        // The bottom bar keeps what CanGrow() was at the last full draw, so a difference means
        // that the rows' locks are out of date too. A mere new star redraws only the price:
        // rebuilding the rows here would remove the lock before RefreshLockBg could play its
        // opening.
        const bool isNew = Data().CanGrow() != bottomObj.Active();
        isNew ? ShowStars() : ShowNext();
    });
}

void SlimeStarUpView::ShowStars() {
    const TowerDataDto slime = Data().Now();
    std::vector<SlimeStar> stars;
    for (int star = 1; star <= Stars().GetMaxStarLevel(); ++star) {
        // A slime that isn't unlocked has no reached rows, whatever its star count says.
        const bool reached = slime.Unlock && slime.Stars() >= star;
        stars.push_back(
            {GetData<DataTower>().GetTowerData(slime.TowerId), star, Data().CanGrow() && !reached, reached});
    }
    slimeStarUpItems.Show(stars);
    bottomObj.SetActive(Data().CanGrow());
    StarTest.SetActive(Data().CanGrow() && engine::Device::DevelopmentBuild());
    Markup::Set(slimeFragmentContainer, "src", "shard." + std::to_string(slime.TowerId));
    ShowNext();
    ScrollToNext();
}

void SlimeStarUpView::ShowNext() {
    const TowerDataDto slime = Data().Now();
    // There is no table row after the last star, so a null here means the slime has all of them
    // and the price gives way to maxNode.
    const auto* next = Stars().GetSettingSlimeStarUpConfigDto(slime.Stars() + 1);
    costNode.SetActive(next);
    starUpButton.GetNode().SetActive(next);
    maxNode.SetActive(!next);
    if (!next) return;
    const int shards = GetData<DataTower>().GetTowerData(slime.TowerId)->ShardMaterialId;
    starUpCostText.SetText(HeldAndNeeded(shards, next->SlimeCost));
    starUpButton.GetNode().SetGrey(!Wallet::Covers(shards, next->SlimeCost));
}

void SlimeStarUpView::ScrollToNext() {
    const auto rows = slimeStarUpItems.Views();
    if (rows.empty()) return;
    engine::Layout::RebuildNow(GetNode());
    // Rows begin at star 1, so the star count is also the index of the next row: with 2 stars,
    // index 2 is star 3. At the last star it is held to the final row, which needs the check for
    // empty rows above.
    const auto next = static_cast<std::size_t>(Data().Now().Stars());
    scrollRect.Show(rows[std::min(next, rows.size() - 1)]->GetNode());
}

void SlimeStarUpView::RefreshStarUpItemUI() {
    for (View* row : slimeStarUpItems.Views()) static_cast<SlimeStarUpItem*>(row)->RefreshLockBg(Data().Now().Stars());
    ScrollToNext();
}

Task<> SlimeStarUpView::StarUp() {
    const int slimeId = Data().slime.TowerId;
    const auto* next = Stars().GetSettingSlimeStarUpConfigDto(Data().Now().Stars() + 1);
    if (!next) co_return;
    const int shards = GetData<DataTower>().GetTowerData(slimeId)->ShardMaterialId;
    if (!Wallet::Covers(shards, next->SlimeCost)) co_return TellMissing(shards);
    bool risen = false;
    {
        // The block ends the wait as soon as the answer is there, before a message or the success
        // form opens.
        const NetWait wait(0.5f);
        risen = co_await SlimeStarUpEntryService::StarUp(slimeId);
    }
    if (!risen) co_return ShowNoAnswer("No internet connection. Please connect and retry!");
    ReportSlime(Data().Now(), {"star_up", 1, "slime_shard", next->SlimeCost});
    SystemReports::StarUp({"slime", ReportText::Slime(slimeId)}, Data().Now().Stars(),
                          SystemReports::Paid("slime_shard", next->SlimeCost));
    SystemReports::PowerUp("star_up");
    OpenUIForm(SlimeLevelControl::IsNewServer() ? EnumUIForm::SlimeStarUpSuccessV2 : EnumUIForm::SlimeStarUpSuccess,
               SlimeStarUpSuccessPro{slimeId, next->Id, [view = Ref<SlimeStarUpView>(this)] {
                                         // The view may be gone when the form closes, so the
                                         // callback holds a Ref and tests it first.
                                         if (view) view->RefreshStarUpItemUI();
                                     }});
}

// For developers: the slime has no stars any more, and nobody a core.
void SlimeStarUpView::TakeStars() {
    SlimeCores::DeleteAll();
    MemberDataManager::SetTowerInfoById(Data().slime.TowerId, [](TowerDataDto& slime) { slime.StarLevel = 0; });
    // Locks and marks of the rows change here as well, which ShowNext alone would leave as they
    // were.
    ShowStars();
}

}  // namespace kelvrax
