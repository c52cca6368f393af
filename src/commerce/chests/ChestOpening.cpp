/*
 * Plays the opening of chests whose prizes are already drawn, and grants nothing itself.
 * ShowOpening picks a form by the kind of chest. ShowOpenBoxUI shows the prizes one by one: next_
 * says which is to come, and BoxQuelmItem plays each chest. After the last of several, or on a
 * skip, it hands the same data on to the form that shows them all, where each OpenBoxSlot appears
 * at its own time. A single prize ends in the first form, which may then start a guide.
 */
#include "commerce/chests/ChestOpening.h"

#include "data/player/GuideSpines.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Sequence.h"
#include "framework/AppMetricaUtility.h"
#include "home/popups/HomeGuides.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

using engine::Tween;

constexpr float Frame = 1.0f / 30;

// "EpicChests" gives "big.chest.epic"; a type that isn't in the map gets the artifact's picture,
// which is how "ArtifactChests" finds its own. Callers add ".open" for the opened chest, so each
// picture needs both versions.
std::string PictureOf(const std::string& chestType) {
    static const std::map<std::string, std::string> pictures{
        {"NomalChests", "normal"}, {"PremiumChests", "premium"}, {"EpicChests", "epic"}, {"LimitedChest", "limited"}};
    const auto picture = pictures.find(chestType);
    return "big.chest." + (picture == pictures.end() ? "artifact" : picture->second);
}

bool IsArtifactChest(const std::string& chestType) {
    return chestType == "ArtifactChests";
}

std::string PrizeQuality(const RewardsDto& reward) {
    // Artifacts are asked first; OTHER means that the prize is neither an artifact nor a fragment
    // of one, and then the general quality counts.
    const ArtifactQualityEnum ofArtifact = ArtifactDataManager::FindQualityByRewardDto(reward);
    return ofArtifact == ArtifactQualityEnum::OTHER ? QualityOf(reward) : std::string(rec::NameOf(ofArtifact));
}

std::string NameOf(const RewardsDto& reward) {  // a term; empty: its picture says it
    // Must come before the test for fragments: a whole artifact has an artifact quality too and
    // would be looked up there as a material.
    if (reward.PropCategory == "Artifact")
        return "Game/" + GetData<DataArtifactLoader>().GetArtifactBaseInfoById(reward.Id())->ArtifactName;
    if (ArtifactDataManager::FindQualityByRewardDto(reward) != ArtifactQualityEnum::OTHER)  // its fragments
        return "Home/" + GetData<DataMaterials>().GetMaterial(reward.Id())->Name;
    if (reward.PropCategory != "Equip") return "";
    // The id stands for a piece in one quality while the name belongs to the equipment behind it,
    // hence two look-ups. An unknown piece stays without a name.
    const auto* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(reward.Id());
    return piece ? "Equip/" + GetData<DataSettingEquip>().FindEquipById(piece->EquipmentId)->EquipName : "";
}

void ShowQuality(Label& label, const std::string& quality) {
    label.GetNode().SetActive(!quality.empty());
    label.SetTerm("Common/" + quality);
    Markup::Set(label.GetNode(), "color", ColorOf(quality));
}

void ReportPopup(const char* popup, const char* result) {
    ReportEvent("pop_up", {{"pop_up_id", popup}, {"show_reason", "tap"}, {"result", result}, {"tab_id", "home"}});
}

// ---- one prize and its chest

struct OpenedChest {
    std::string ChestType;
    RewardsDto Reward;
};

class BoxQuelmItem final : public ItemView<OpenedChest> {
    UI_NODE(Node, chestQuelm);
    UI_NODE(Node, openQuelm);
    UI_NODE(Node, starQuelm);
    UI_NODE(Label, equipNameText);
    UI_NODE(Label, equipQualityText);
    UI_NODE(List<RewardsDto>, equipTF);

    void OnShow() override {
        // The view may have shown another chest before, so prize, light and texts are put away
        // until the lid opens.
        equipTF.Clear();
        equipTF.GetNode().SetTouchable(false);
        for (Node* part : {&openQuelm, &starQuelm, &equipNameText.GetNode(), &equipQualityText.GetNode()})
            part->SetActive(false);
        const std::string quality = PrizeQuality(Data().Reward);
        for (Node* light : {&openQuelm, &starQuelm}) Markup::Set(*light, "tint", ColorOf(quality));
        Run(PlayOpenBox(quality));
    }

    // The quality is taken by value because it is read again after the wait, when the local string
    // of OnShow is gone.
    Task<> PlayOpenBox(std::string quality) {
        Markup::Set(chestQuelm, "src", PictureOf(Data().ChestType));
        const bool isArtifact = IsArtifactChest(Data().ChestType);
        PlaySound(isArtifact ? EnumSound::tf_ArtifactChest : EnumSound::tf_openbox1);
        Tremble();
        // Tremble takes seven turns of 2/30 s, about 0.47 s, so the chest is still again just
        // before it opens. Change the two together. Both run in real time, so a slowed game clock
        // can't pull them apart.
        co_await engine::RealSeconds(0.53f);
        Markup::Set(chestQuelm, "src", PictureOf(Data().ChestType) + ".open");
        if (!isArtifact) PlaySound(EnumSound::tf_openbox2);  // that one has it all
        Burst(openQuelm, 1);
        Burst(starQuelm, 1);
        // A full turn in 24 seconds, without end. The linear ease keeps the speed even where one
        // turn passes into the next.
        Tweens().Register(Tween::Rotate(starQuelm, 360, 24).SetEase(engine::Ease::Linear).SetLoops(-1).SetRealTime());
        equipTF.Show(std::vector{Data().Reward});
        ShowQuality(equipQualityText, quality);
        const std::string name = NameOf(Data().Reward);
        equipNameText.GetNode().SetActive(!name.empty());
        equipNameText.SetTerm(name);
        Markup::Set(equipNameText.GetNode(), "color", ColorOf(quality));
    }

    void Tremble() {
        // A shake that was cut short could have left the chest tilted. The angles below are
        // positions, not steps, and end at 0, which sets it upright again.
        chestQuelm.SetAngle(0);
        auto& shake = engine::Sequence::New();
        for (const float angle : {5.f, -6.f, 7.f, -8.f, 8.f, -6.f, 0.f})
            shake.Append(Tween::Rotate(chestQuelm, angle, 2 * Frame));
        Tweens().Register(shake.SetRealTime());
    }
    void Burst(Node& light, float size) {
        light.SetActive(true);
        // Grows from a fifth to its full size; OutBack carries it a little beyond and back.
        light.SetScale(0.2f);
        Tweens().Register(Tween::Scale(light, size, 0.35f).SetEase(engine::Ease::OutBack).SetRealTime());
    }
};
REGISTER_ITEM(BoxQuelmItem);

class ShowOpenBoxUI final : public Form<ChestParamData> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, btnSkip);
    UI_NODE(List<OpenedChest>, itemList);

    void OnInit() override {
        Click(btnClose, [this] { OnCloseClick(); });
        Click(btnSkip, [this] { OnSkipClick(); });
    }
    void OnOpen() override {
        // The same form may be opened again, so the count starts over.
        next_ = 0;
        btnSkip.GetNode().SetActive(Param().RewardsDtos.size() > 1);
        SetButtonEnable(false);  // for nobody taps the first one away
        DoDelay(1, [this] { SetButtonEnable(true); }).SetRealTime();
        CreateBoxQuelm();
    }
    void SetButtonEnable(bool enabled) {
        btnClose.SetInteractable(enabled);
        btnSkip.SetInteractable(enabled);
    }
    void CreateBoxQuelm() {
        // next_ counts the chests begun. With three prizes OnOpen shows the first, two taps bring
        // the second and third, and the next tap finds 3 == 3 and goes on to the list of all. An
        // empty draw would go there at once.
        if (next_ == Param().RewardsDtos.size()) return OnSkipClick();
        itemList.Show(std::vector{OpenedChest{Param().ChestType, Param().RewardsDtos[next_++]}});
    }
    void OnCloseClick() override {
        // This overrides a method of Form, so the tap on btnClose need not be the only way in; the
        // check keeps the first second closed to others too.
        if (!btnClose.Interactable()) return;
        if (Param().RewardsDtos.size() > 1) return CreateBoxQuelm();
        ReportPopup("open_box_ui", "get");
        // Read before Close, so that nothing is asked of the parameters once the form is gone.
        const bool guided = Param().IsGuideOpen, isArtifact = IsArtifactChest(Param().ChestType);
        Close("get");
        if (guided) HomeGuides::OpenGuideToEquip();
        // The guided draw of the artifact chest leaves this record. While it is there, closing a
        // single artifact prize leads on to equipping it.
        if (isArtifact && Records<&GuideSpines::GuideSpine>::Has("ArtifactsEquip"))
            HomeGuides::OpenGuideArtifactToEquip();
    }
    void OnSkipClick() {
        // A copy, because the form is closed before the next one gets the data.
        const ChestParamData all = Param();
        Close("");
        OpenUIForm(IsArtifactChest(all.ChestType) ? EnumUIForm::OpenArtifactBoxTen : EnumUIForm::OpenBoxUITen, all);
    }

    std::size_t next_ = 0;
};
REGISTER_FORM(ShowOpenBoxUI);

// ---- all of them

class OpenBoxSlot final : public ItemView<RewardsDto> {
    UI_NODE(Node, light);
    UI_NODE(List<RewardsDto>, item);
    UI_NODE(Label, equipQualityText);

    void OnShow() override {
        const std::string quality = PrizeQuality(Data());
        item.Show(std::vector{Data()});
        ShowQuality(equipQualityText, quality);
        const bool isArtifact = ArtifactDataManager::FindQualityByRewardDto(Data()) != ArtifactQualityEnum::OTHER;
        // Artifacts and their fragments shine whatever their quality, other prizes from LEGEND and
        // MYTH only. Comparing the beginning lets longer names of those qualities count as well.
        light.SetActive(isArtifact || quality.starts_with("LEGEND") || quality.starts_with("MYTH"));
        Markup::Set(light, "tint", ColorOf(quality));
        PlaySound(EnumSound::tf_reward);
    }
};
REGISTER_ITEM(OpenBoxSlot);

class ShowOpenBoxUITen final : public Form<ChestParamData> {
    UI_NODE(Button, btnClose);
    UI_NODE(Node, openQuelm);
    UI_NODE(List<RewardsDto>, itemList);

    void OnInit() override {
        Click(btnClose, [this] { OnCloseClick(); });
    }
    void OnOpen() override {
        // The first prize comes after 2/30 s, the third after 8/30 and the tenth after 26/30,
        // about 0.87 s. Any further ones share the tenth's time, so all are due before the button
        // wakes after one second.
        static constexpr float due[] = {2, 4, 8, 10, 15, 17, 19, 21, 24, 26};  // thirtieths of a second
        Markup::Set(openQuelm, "src", PictureOf(Param().ChestType) + ".open");
        itemList.Clear();
        const auto& rewards = Param().RewardsDtos;
        for (std::size_t i = 0; i < rewards.size(); ++i)
            DoDelay(due[std::min(i, std::size(due) - 1)] * Frame, [this, i] {
                // The delay keeps the index and reads the prize from the parameters, since the
                // locals of OnOpen are gone by then.
                itemList.Add(Param().RewardsDtos[i]);
            }).SetRealTime();
        btnClose.SetInteractable(false);
        DoDelay(1, [this] { btnClose.SetInteractable(true); }).SetRealTime();
    }
    void OnCloseClick() override {
        if (!btnClose.Interactable()) return;
        ReportPopup("open_box10_ui", "get");
        Close("get");
    }
};
REGISTER_FORM(ShowOpenBoxUITen);

}  // namespace

void ShowOpening(ChestParamData chest) {
    // The name follows the number of prizes, so that this "show" pairs with the "get" of the form
    // where the player ends: the single one, or the one with all.
    ReportPopup(chest.RewardsDtos.size() > 1 ? "open_box10_ui" : "open_box_ui", "show");
    // Chosen in a line of its own, before the move: within the call below, the type could already
    // have been moved away when it is read.
    const EnumUIForm form = IsArtifactChest(chest.ChestType) ? EnumUIForm::OpenArtifactBoxUI : EnumUIForm::OpenBoxUI;
    OpenUIForm(form, std::move(chest));
}

// Returns true when the user has been stopped and told, so callers must leave at once, before any
// advert, draw or form. IsVip() being true is what bars here.
bool TellIfBarred() {
    if (!KeyValueDataManager::IsVip()) return false;
    ShowTip("You are an unauthorized user. Access to this module is prohibited.");
    return true;
}

}  // namespace kelvrax
