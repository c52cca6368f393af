/*
 * Shows one talent with its price and turns taps and holds on its button into purchases.
 * SetTalentItemData takes fresh data and refreshCoinBtn picks the look that fits it, while
 * HomeTalents does the buying. Levels bought in one tap or hold are gathered in purchase_ and
 * reported once, when the button is let go or no further level can be bought.
 */
#include "heroes/talents/TalentItem.h"

#include "data/player/MemberCoins.h"
#include "data/player/materials/Wallet.h"
#include "data/player/talents/Talents.h"
#include "engine/motion/Tween.h"
#include "framework/text/NumberUtil.h"
#include "heroes/talents/HomeTalents.h"
#include "heroes/talents/TalentService.h"
#include "ui/BtnPress.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/items/TalentText.h"

namespace kelvrax {

REGISTER_ITEM(TalentItem);

void TalentItem::OnInit() {
    Click(
        UpdateLevelOne,
        [this] {
            Upgrade();
            EndPurchase();
        },
        EnumSound::tf_upgradetalents);
    BtnPress& held = Bind<BtnPress>("UpdateLevelOne");
    held.onPress = [this] {
        PlaySound(EnumSound::tf_upgradetalents);
        Upgrade();
    };
    held.onPointerUp = [this] { EndPurchase(); };
    Click(NoUpdateLevel, [] { TellMissing(EnumMaterial::gold); });
    Click(lookDetail1, &TalentItem::ShowTalentDetail);
    Click(lookDetail2, &TalentItem::ShowTalentDetail);
}

void TalentItem::OnShow() {
    // A purchase still open belongs to what was shown before, and would otherwise be reported with
    // this talent's name.
    purchase_.reset();
    const DRTalents& talent = *Data().talent.Talent;
    Name.SetTerm("Talent/" + talent.TalentName);
    Markup::Set(imgIcon, "src", "talent." + std::to_string(talent.Id));
    SetTalentItemData(Data());
    // Arrive() may have left the content small if its tween was cut short.
    content.SetScale(1);
}

void TalentItem::Arrive() {
    constexpr float Small = 0.2f, Seconds = 0.5f;
    PlaySound(EnumSound::tf_unlockslimequality);
    content.SetScale(Small);
    engine::Tween::Scale(content, 1, Seconds).SetEase(engine::Ease::OutBack);
}

void TalentItem::SetTalentItemData(TalentItemData data) {
    now_ = std::move(data);
    permanentBuffNode.SetActive(now_.isRaisedByTown);
    refreshCoinBtn();
}

void TalentItem::refreshCoinBtn() {
    const MemberTalentDto& talent = now_.talent;
    const bool isTop = talent.talentLv >= talent.Talent->MaxLv();
    const bool isCovered = Wallet::Covers(EnumMaterial::gold, talent.unlockCoin);
    // The state is also the prefix of the widgets' names, so a talent that the gold doesn't cover
    // fills "DisabledShuzhi1" and "DisabledJinbi". The top level is tested first, as it has
    // nothing more to buy.
    const std::string state = isTop ? "Max" : isCovered ? "Normal" : "Disabled";
    for (const char* one : {"Normal", "Disabled", "Max"}) Bind<Node>(one).SetActive(state == one);
    lookDetail2.GetNode().SetActive(isTop);
    Bind<Label>(state + "Shuzhi1").SetText(TalentText(*talent.Talent, talent.attribute));
    if (state != "Normal") EndPurchase();  // though a finger may still hold the button
    if (isTop) return;
    Bind<Label>(state + "Shuzhi2").SetText(NextTalentText(*talent.Talent, talent.attribute, talent.nextAttribute));
    Bind<Label>(state + "Jinbi").SetText(NumberUtil::Short(talent.unlockCoin));
}

void TalentItem::Upgrade() {
    // A hold comes here again and again, and just the first time notes the level and the gold to
    // compare with.
    if (!purchase_) purchase_ = {now_.talent.talentLv, MemberDataManager::GetMemberCoin()};
    Owner<HomeTalents>().UpgradeTalent(TalentId());
}

void TalentItem::EndPurchase() {
    if (!purchase_) return;
    // Emptied at once, so letting go after refreshCoinBtn() has ended the purchase reports nothing
    // more. Going from level 5 with 1000 gold to level 8 with 400 is one report of 600 gold, from
    // 5 to 8.
    const Purchase made = *std::exchange(purchase_, {});
    MemberTalentDto talent = now_.talent;
    talent.talentLv = MemberDataManager::Talents::Find(TalentId()).TalentLevel;  // the page follows a frame later
    if (talent.talentLv > made.level)
        TalentService::talent_action("upgrade", talent, made.coins - MemberDataManager::GetMemberCoin(), made.level);
}

void TalentItem::ShowTalentDetail() {
    OpenUIForm(EnumUIForm::TalentDetail, now_.talent);
}

}  // namespace kelvrax
