// One relic: what it gives, what its stars will add, and the next star for its shards.
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/relics/Relics.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "engine/device/Device.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/TextTemplateUtil.h"
#include "heroes/relics/RelicHome.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

struct RelicDetailSpecialEntryItemData {
    RelicAffixDto affix;
    bool isEnd = false;
    bool isNew = false;  // its star has just come
};

class RelicDetailSpecialEntryItem final : public ItemView<RelicDetailSpecialEntryItemData> {
    static constexpr float Veil = 0.45f;  // locked entries can still be read
    UI_NODE(List<int>, starItem);
    UI_NODE(Label, starLevel);
    UI_NODE(Label, entryText);
    UI_NODE(Node, maskNode);
    UI_NODE(Node, lineNode);

    void OnShow() override {
        const RelicAffixDto& affix = Data().affix;
        // The first place of RelicStars is lit for any star above 0, so it yields the colour
        // alone. An UnlockStar of 7 gives {2, 2, 0, 0, 0}: one star of colour 2 is drawn, with the
        // number 7 beside it.
        starItem.Show(std::vector{RelicStars(affix.UnlockStar).front()});
        starLevel.SetText(std::to_string(affix.UnlockStar));
        entryText.SetText(TextTemplateUtil::FormatLocalizedByJson(affix.AffixDesc, affix.AffixParams, 100));
        lineNode.SetActive(!Data().isEnd);
        // An entry that has just been unlocked still starts under the veil, so that the fade below
        // has something to take away.
        maskNode.SetActive(!affix.Unlocked || Data().isNew);
        // Set at each showing, since the fade leaves the mask at 0.
        maskNode.SetAlpha(Veil);
        if (Data().isNew) Tweens().Register(engine::Tween::Fade(maskNode, 0, 0.6f));
    }
};
REGISTER_ITEM(RelicDetailSpecialEntryItem);

// Shows one relic and raises its star. Show draws all that depends on the star, while ShowBottom
// draws the shards, the button or the sign for the last star, and also runs alone whenever
// materials change.
class RelicDetail final : public Form<RelicDetailData> {
    UI_NODE(Node, bgPreview);
    UI_NODE(Node, bgUpgrade);
    UI_NODE(Label, titleTextGroup);
    UI_NODE(Node, relicObj);
    UI_NODE(List<int>, relicStarGroup);
    UI_NODE(Label, relicDesc);
    UI_NODE(Label, relicBaseStats);
    UI_NODE(List<RelicDetailSpecialEntryItemData>, relicEntryList);
    UI_NODE(Node, fragmentNode);
    UI_NODE(Node, fragmentIcon);
    UI_NODE(Label, fragmentCountTmp);
    UI_NODE(Node, btnNode);
    UI_NODE(Node, maxNode);
    UI_NODE(Button, starUpBtn);
    UI_NODE(Button, resetBtn);

    int Id() const { return Param().RelicId; }

    void OnInit() override {
        Click(starUpBtn, &RelicDetail::StarUp);
        Click(resetBtn, [this] { ResetRelic(); });
    }
    void OnOpen() override {
        const auto relic = RelicController::GetRelicDetail(Id(), Param().ForceUnacquiredPreview);
        if (!relic) return Close("");
        // Resetting is offered in development builds only, and for owned relics only.
        resetBtn.GetNode().SetActive(engine::Device::DevelopmentBuild() && relic->Card.Owned);
        bgPreview.SetActive(Param().IsPreview);
        bgUpgrade.SetActive(!Param().IsPreview);
        // Each title is switched on or off, so at most the one of this quality is seen.
        for (const auto& [quality, title] : {std::pair(RelicQualityEnum::EPIC, "titleGroup1"),
                                             {RelicQualityEnum::LEGEND, "titleGroup2"},
                                             {RelicQualityEnum::MYTH, "titleGroup3"}})
            Bind<Node>(title).SetActive(relic->Card.Quality == static_cast<int>(quality));
        titleTextGroup.SetTerm("Home/" + relic->Card.RelicName);
        relicDesc.SetTerm("Home/" + relic->RelicDesc);
        Markup::Set(relicObj, "src", PictureOfRelic(Id()));
        Markup::Set(fragmentIcon, "src", "shard." + std::to_string(Id()));
        // Star 0 means that nothing has just been gained, so no entry is marked as new.
        Show(*relic, 0);
        // Materials change what can be paid but not the stars or stats, so the entry list and its
        // running fade are left alone.
        On<MaterialChangedEventArgs>([this](const auto&) { ShowBottom(); });
    }

    void Show(const RelicDetailDto& relic, int newStar) {
        relicStarGroup.Show(RelicStars(relic.Card.Star));
        relicBaseStats.SetText(fmt::format("{} +{}\n{} +{}", Texts::Get("Talent/Attack"), relic.BaseAtk,
                                           Texts::Get("Talent/Health"), relic.BaseHp));
        relicEntryList.Clear();
        // The last entry is found by its address, which works because the loop takes references
        // into the list. A loop over copies would match none, and the last line would be drawn
        // too.
        for (const RelicAffixDto& affix : relic.AffixList)
            relicEntryList.Add({affix, &affix == &relic.AffixList.back(), newStar > 0 && affix.UnlockStar == newStar});
        ShowBottom();
    }
    // Reads the relic afresh instead of taking it from Show, because the shards held may have
    // changed since. It counts on OnOpen having found the relic.
    void ShowBottom() {
        const RelicCardDto relic = RelicController::GetRelicDetail(Id(), Param().ForceUnacquiredPreview)->Card;
        const bool grows = relic.Star < relic.MaxStar;
        maxNode.SetActive(!grows);
        fragmentNode.SetActive(grows);
        // A preview still shows the shards needed, but offers no button.
        btnNode.SetActive(grows && !Param().IsPreview);
        fragmentCountTmp.SetText(HeldAndNeeded(relic.FragmentMaterialId, relic.NextUpgradeCost));
        starUpBtn.GetNode().SetGrey(!relic.CanPay());
    }

    // Checks the price, waits for the answer, redraws this form at the new star, and then opens
    // the celebration over it.
    Task<> StarUp() {
        if (!RelicController::GetRelicCardById(Id())->CanPay()) co_return ShowTip("Not Enough Materials");
        std::optional<UpgradeRelicSuccessDto> risen;
        {
            // The block ends the waiting sign as soon as the answer is there, before a message or
            // another form appears.
            const NetWait wait(0.5f);
            risen = co_await RelicController::UpgradeRelic(Id());
        }
        if (!risen) co_return ShowNoAnswer("No internet connection. Please connect and retry!");
        // The new star is passed on so that the entry it unlocks, if there is one, has its veil
        // faded away.
        Show(*RelicController::GetRelicDetail(Id()), risen->Star);
        OpenUIForm(EnumUIForm::RelicStarUp,
                   RelicStarUpOpenParam{Id(), std::make_shared<const UpgradeRelicSuccessDto>(*risen)});
        // RelicHome listens for this and rebuilds its lists with the new star.
        Fire(RefreshRelicStarUpEventArgs{Id(), risen->Star});
        Fire(EquipRedPointEventArgs{});
    }
    // The event carries no relic id, which stands for any relic, and makes RelicHome rebuild its
    // lists.
    void ResetRelic() {
        RelicDataManager::ResetRelic(Id());
        Fire(RefreshRelicCraftableEventArgs{});
        Close();
    }
};
REGISTER_FORM(RelicDetail);

}  // namespace
}  // namespace kelvrax
