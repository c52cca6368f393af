// A new slime comes on stage with what else was given: title, slime, name, then the rest. It can be closed when all of
// that is there.
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/heroes/DataTower.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/CongratulateCommon.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// One name for three uses: the unlock, the release and the popup that is put first.
constexpr const char* StarPack = "SlimeStarUpPack";

// Who gets his first slime of the highest rank is offered its stars.
bool OpensStarPack(const TowerData& slime) {
    const auto excluded = RewardUtil::GetExcludeShardSlimeIds();
    // All four conditions must hold. Once the star pack is unlocked, a further SS slime no longer
    // brings it up.
    return slime.RarityLevel == "SS" && std::ranges::find(excluded, slime.Id) == excluded.end() &&
           !MemberDataManager::IsUnlocked(StarPack) && RestrictedModuleReleaseController::IsRelease(StarPack);
}

// OnOpen only empties the stage and sets the timetable; the two Refresh methods fill it when their
// step comes. The rewards in Param must contain a slime, since Slime() is needed both for the show
// and at closing.
class SpecialPackageCongratulate final : public Form<UICongratulateCommonParam> {
    UI_NODE(Button, closeBtn);
    UI_NODE(Node, titleText1);
    UI_NODE(Label, nameText);
    UI_NODE(Node, slimeTransform);
    UI_NODE(List<RewardsDto>, rewardTransform);

    void OnInit() override {
        Click(closeBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override;
    // Assigning an empty Unseen lets go of what OnOpen held back for the flight.
    void OnClose() override { flying_ = {}; }
    void OnCloseClick() override;
    const TowerData& Slime() const;
    void RefreshSlimeState();
    void RefreshRewards();

    Unseen flying_;  // counted when they have flown there
};
REGISTER_FORM(SpecialPackageCongratulate);

void SpecialPackageCongratulate::OnOpen() {
    // RefreshSlimeState switches one frame on and none off, so a frame left from an earlier
    // showing would stay beside the new one.
    for (const char* frame : {"slimeAObj", "slimeBObj", "slimeObj", "slimeSSObj", "slimeSSSObj"})
        Bind<Node>(frame).SetActive(false);
    rewardTransform.Clear();
    PlaySound(EnumSound::tf_getreward);
    // The numbers rise with the time of each step. The step at 13 has no node and only hides
    // titleText1, which came at 8, before the slime enters at 16. The button comes last, so nobody
    // can close the form before the rewards are filled in at 20.
    RevealInSteps(*this, {{1, "rarityAnim"},
                          {5, "titleText"},
                          {8, "titleText1"},
                          {13, "", [this] { titleText1.SetActive(false); }},
                          {16, "slimeTransform", [this] { RefreshSlimeState(); }, true},
                          {16, "nameText"},
                          {20, "rewardTransform", [this] { RefreshRewards(); }},
                          {21, "starAnim"},
                          {26, "tapText"},
                          {32, "closeBtn"}});
    if (Param().IsAni) flying_ = Unseen(Param().RewardsDtos);
}

// Of several the last one.
const TowerData& SpecialPackageCongratulate::Slime() const {
    const auto& rewards = Param().RewardsDtos;
    // Searched from the end: of slime 1, gems and slime 2 it finds slime 2. The result is
    // dereferenced unchecked, so a list without a slime must not get here.
    const auto slime = std::ranges::find(rewards.rbegin(), rewards.rend(), "Slime", &RewardsDto::PropCategory);
    return *GetData<DataTower>().GetTowerData(slime->Id());
}

void SpecialPackageCongratulate::RefreshSlimeState() {
    static const std::map<std::string, const char*> frames = {
        {"A", "slimeAObj"}, {"B", "slimeBObj"}, {"SS", "slimeSSObj"}, {"SSS", "slimeSSSObj"}};
    const TowerData& slime = Slime();
    // S has no entry of its own: it gets slimeObj, as does a rank the map doesn't know.
    const auto frame = frames.find(slime.RarityLevel);
    Bind<Node>(frame == frames.end() ? "slimeObj" : frame->second).SetActive(true);
    Markup::Set(slimeTransform, "src", PictureOfSlime(slime.Id));
    nameText.SetText(fmt::format("<color={}>{}</color>", slime.RarityLevel == "S" ? "#ea9ff8" : "#e7ba46",
                                 Texts::Get("Slime/" + slime.NameId)));
}

void SpecialPackageCongratulate::RefreshRewards() {
    // A copy, because Param must keep its slime for OnCloseClick and the whole list for
    // CloseWithRewards.
    std::vector<RewardsDto> others = Param().RewardsDtos;
    std::erase_if(others, [](const RewardsDto& reward) { return reward.PropCategory == "Slime"; });
    // Measured after the slimes are out, so that the size fits what is really listed.
    FitToRewards(rewardTransform.GetNode(), std::ssize(others));
    rewardTransform.Show(others);
}

void SpecialPackageCongratulate::OnCloseClick() {
    // Asked before closing, while Param with its slime still belongs to an open form.
    const bool opensStarPack = OpensStarPack(Slime());
    CloseWithRewards(*this, Param());
    HomeBottomTab* tabs = HomeBottomTab::Instance();
    // Without the tabs there is no queue to put the offer in, and it is left out.
    if (tabs && opensStarPack) tabs->Popups().PutFirst({StarPack});
}

}  // namespace
}  // namespace kelvrax
