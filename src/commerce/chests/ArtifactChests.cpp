// The chests of artifacts, for keys: the one that is always there, and that of a few days with artifacts on show.
// Whoever has no key gets one draw a day for an advert. The very first artifact comes from a guide.
#include "commerce/chests/ChestOpening.h"
#include "commerce/chests/CollectibleOdds.h"
#include "commerce/chests/WheelChest.h"
#include "data/player/Dots.h"
#include "data/player/GuideSpines.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/ui/ScrollView.h"
#include "framework/storage/DBComponent.h"
#include "store/AppLovinUtility.h"
#include "ui/guide/GuideMaskNode.h"

namespace kelvrax {
namespace {

constexpr int Always = 3, Limited = 6;  // events

bool HasFreeDraw() {
    // Two things must hold: the next draw of the lasting chest goes by advert, and an advert is
    // ready. The second is asked only if the first is true.
    return WheelController::Info(Always).NextMethod() == ExtractionMethod::Ad && AppLovinUtility::IsRewardReady();
}

// The unlock is tested first, so the wheel isn't asked before the player has artifacts at all.
const Dot freeArtifact("shop.artifacts", [] { return MemberDataManager::IsUnlocked("Artifacts") && HasFreeDraw(); });

class AnyArtifactChest : public WheelChest {
protected:
    // The event goes to the base class and is kept here too, because the page of chances is looked
    // up by it.
    AnyArtifactChest(int event, std::vector<Certain> certain)
        : WheelChest({.event = event, .certain = std::move(certain), .deed = Deed::ArtifactChest}), event_(event) {}
    void Present(std::vector<RewardsDto> drawn) const override {
        // ChestOpening.cpp compares this very string to choose the form, the sound and the guide
        // that follows; another spelling would bring those of an ordinary chest.
        ShowOpening({.ChestType = "ArtifactChests", .RewardsDtos = std::move(drawn)});
    }

private:
    RewardProbabilityPageVo GetRewardProbabilities() const override { return ArtifactOdds(event_); }

    const int event_;
};

class LimitedArtifacts final : public AnyArtifactChest {
public:
    LimitedArtifacts()
        : AnyArtifactChest(Limited, {{65, "smallGuaranteeTime", "Shop/Get Epic Artifact in XX opens"},
                                     {66, "bigGuaranteeTime", "Shop/Get Legend Artifact in XX opens"}}) {}
};
REGISTER_ITEM(LimitedArtifacts);

class ArtifactChest final : public AnyArtifactChest {
    UI_NODE(Button, singleFreeDraw);
    UI_NODE(Button, adBtn);
    UI_NODE(Node, AdTicketUI);
    UI_NODE(Node, adToken);

public:
    ArtifactChest()
        : AnyArtifactChest(Always, {{30, "smallGuaranteeTime", "Shop/Get Epic Artifact in XX opens"},
                                    {31, "bigGuaranteeTime", "Shop/Get Legend Artifact in XX opens"},
                                    {37, "mythGuaranteeTime", "Shop/Get Myth Artifact in XX opens"}}) {}

private:
    void OnInit() override {
        AnyArtifactChest::OnInit();
        Click(singleFreeDraw, [this] { OnSingleFreeDraw(); });
        Click(adBtn, &ArtifactChest::OnAdClick);
    }
    void OnShow() override {
        AnyArtifactChest::OnShow();
        // Much can happen in the delay: the draw may be done or the page left. So PointAtFreeDraw
        // looks again whether the button is on show before it scrolls and puts a mask around it.
        if (IsGuided()) DoDelay(5, [this] { PointAtFreeDraw(); });
    }
    void Refresh() override {
        // The base class goes first, so that what is set below for singleDraw stands.
        AnyArtifactChest::Refresh();
        const bool guided = IsGuided();
        // Just one of the three buttons is active: the guided draw before the advert, the advert
        // before the paid draw. With the guide open and an advert ready, only singleFreeDraw is
        // there.
        const bool free = !guided && HasFreeDraw();
        singleFreeDraw.GetNode().SetActive(guided);
        adBtn.GetNode().SetActive(free);
        singleDraw.GetNode().SetActive(!guided && !free);
        AdTicketUI.SetActive(MaterialDataManager::HasAdTicketMaterial());
        adToken.SetActive(MemebrWatchAdService::CanReviceAdToken());
    }

    Task<> OnAdClick() {
        // The order matters: barred users don't get to watch an advert for nothing, and the wheel
        // opens only after PlayRewardAds has reported it as earned.
        if (TellIfBarred()) co_return;
        const AppMetricaDataDto from{.Screen = "ad_window", .Source = "Wheel", .ItemId = "Wheel"};
        const bool earned = co_await AppLovinUtility::PlayRewardAds("Wheel", from);
        if (!earned) co_return;
        const WheelSpins spin{.EventId = Always, .Method = ExtractionMethod::Ad};
        co_await Open(spin);
    }

    // ---- the player's first one

    static bool IsGuided() { return Records<&GuideSpines::GuideSpine>::Has("Artifacts"); }
    void PointAtFreeDraw() {
        Node& button = singleFreeDraw.GetNode();
        if (!button.ActiveInTree()) return;
        button.GetInParents<engine::ScrollView>()->Show(button);  // limited ones may stand above it
        GuideMaskNode::CreateRectangleMask(&button);
    }
    void OnSingleFreeDraw() {
        constexpr int Bottle = 100001;
        // The transaction below removes the record that IsGuided looks for, so a second tap ends
        // here and gives no second artifact.
        if (!IsGuided()) return;
        // The artifact and the guide's record change together. Saved apart, a failure between them
        // could leave the artifact given and the free draw still open.
        DBComponent::Transaction([] {
            ArtifactDataManager::AddMemberArtifact(Bottle);
            std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
            std::erase(guides, "Artifacts");
            // ShowOpenBoxUI looks for this entry when it is closed and then leads on to equipping,
            // so it has to be recorded before Present.
            guides.insert(guides.begin(), "ArtifactsEquip");
            MemberDataManager::SetMemberGuideAnimRecord(guides);
        });
        GuideMaskNode::CloseGuideMask();
        // IsGuided is false by now, so this swaps the guided button for the advert or the paid
        // draw.
        Refresh();
        // Gives "100001&1&Artifact", id, count and category. It serves the report and the opening
        // only, for AddMemberArtifact has already handed the artifact over.
        const std::vector<RewardsDto> drawn = RewardUtil::Read(fmt::format("{}&1&Artifact", Bottle));
        SystemReports::Draw("artifact_pool", 1, SystemReports::Paid("free", 1), drawn);
        Present(drawn);
    }
};
REGISTER_ITEM(ArtifactChest);

}  // namespace
}  // namespace kelvrax
