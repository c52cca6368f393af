// Frames and a picture for the profile, which come as materials.
#include "data/EnumMaterial.h"
#include "data/player/profile/MemberController.h"
#include "data/player/profile/MemberService.h"
#include "data/player/rewards/RewardKind.h"
#include "data/tables/catalogue/DataAvatarFrame.h"

namespace kelvrax {
namespace {

constexpr int AdAvatar = 199;

// Turns profile materials into what they stand for: one that the frame table knows goes to
// MemberController, the AdAvatar one to MemberService. Give asks only about the frame and takes
// anything else for the avatar, so it relies on Takes having accepted the reward first.
class ProfileRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        return reward.PropCategory == "Material" && (reward.Id() == EnumMaterial::AdAvatar || FrameOf(reward));
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope&) const override {
        if (const DRAvatarFrame* frame = FrameOf(reward))
            MemberController::ReceiveAvatarFrame(frame->Id);
        else
            MemberService::UnlockTowerAvatar(AdAvatar);
        // The reward is returned as it came, even if the avatar was already unlocked.
        return {reward};
    }

private:
    static const DRAvatarFrame* FrameOf(const RewardsDto& reward) {
        return GetData<DataAvatarFrame>().GetAvatarFrameByMaterialId(reward.Id());
    }
};
REGISTER_INSTANCE(RewardKind, ProfileRewards);

}  // namespace
}  // namespace kelvrax
