// A round has begun: the guild's badge shows where it stands now, and flies to its place on the page.
#include "social/guildwar/GuildWarViews.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::Tween;

// The form takes its tier, the change and the target position from its data, plays one coroutine
// and closes itself at the end.
class GuildWarRankAnimation final : public Form<GuildWarRankAnimationData> {
    UI_NODE(Node, mask);
    UI_NODE(Node, maskGroup);
    UI_NODE(Node, rankAnimation);

    struct Show {
        const char *group, *name;
        EnumSound sound;
    };
    // The order matters: OnOpen picks an entry by 1 + RankType, so -1 gives demotion, 0 stayed and
    // 1 promotion.
    static constexpr Show Shows[] = {{"demotion", "txtDemotion", EnumSound::tf_GuildWarDegration},
                                     {"stayed", "txtStayed", EnumSound::tf_GuildWarNoLadder},
                                     {"promotion", "txtPromotion", EnumSound::tf_GuildWarPromotion}};

    void OnOpen() override {
        // The clamp keeps the index within 0 to 2 whatever number arrives: a RankType of 2 still
        // gives promotion.
        const Show& show = Shows[1 + std::clamp(Param().RankType, -1, 1)];
        for (const Show& each : Shows) Bind<Node>(each.group).SetActive(&each == &show);
        // The first opening remembers where the badge was laid out. Present leaves it moved, small
        // and faded parts behind it, so a later opening must start from this place again.
        if (!start_) start_ = rankAnimation.MakeFrame().anchored;
        rankAnimation.MakeFrame().anchored = *start_;
        rankAnimation.SetScale(1);
        rankAnimation.SetAlpha(1);
        mask.SetActive(true);
        maskGroup.SetAlpha(0);
        Tween::Fade(maskGroup, 1, 1.0f / 6);
        Run(Present(show));
    }

    void ShowTier(RankGuildWarEnum tier) {
        Markup::Set(rankAnimation, "src", WarRankPicture(tier));
        rankAnimation.SetScale(0.6f);
        Tween::Scale(rankAnimation, 1, 0.3f).SetEase(engine::Ease::OutBack);
    }

    // The reference stays valid across the waits because it points into the static table Shows.
    Task<> Present(const Show& show) {
        const std::string group = show.group;
        Node &title = Bind<Node>(group + "TitleGroup"), &name = Bind<Node>(group + "NameGroup");
        Label& tier = Bind<Label>(show.name);
        const GuildWarDataManage& war = GuildWarDataManage::Instance();
        const int change = std::clamp(Param().RankType, -1, 1);
        title.SetAlpha(0);
        name.SetAlpha(0);
        if (Param().IsTierChg && war.CurrentSeasonInfo) {  // the old one first
            // The earlier tier is worked out from the new one: a promotion to 3 shows 2 first, a
            // demotion to 3 shows 4.
            ShowTier(static_cast<RankGuildWarEnum>(static_cast<int>(Param().RankLevel) - change));
            tier.SetTerm("Guild/" + war.CurrentSeasonInfo->lastRankGuildWarName);
            Tween::Fade(name, 1, 0.13f);
            co_await engine::RealSeconds(1);
        }
        ShowTier(Param().RankLevel);
        tier.SetTerm("Guild/" + war.Archive().rankGuildWarName);
        Tween::Fade(name, 1, 0.13f);
        PlaySound(show.sound);
        co_await engine::RealSeconds(1.0f / 3);
        Tween::Fade(title, 1, 1.0f / 6);
        co_await engine::RealSeconds(1.2f);
        Tween::Fade(title, 0, 0.13f);
        Tween::Fade(name, 0, 0.13f);
        // Move and shrink run together for half a second, and the wait below lasts as long as they
        // do.
        Tween::Move(rankAnimation, Param().EndPos, 0.5f);
        Tween::Scale(rankAnimation, 0.6f, 0.5f);
        co_await engine::RealSeconds(0.5f);
        Tween::Fade(maskGroup, 0, 1.0f / 3);
        co_await engine::RealSeconds(1.0f / 3);
        // The callback runs before Close, so the opener can bring back its own badge while this
        // form is still there.
        const auto finish = Param().OnFinish;
        if (finish) finish();
        Close();
    }

    std::optional<engine::Vec2> start_;
};
REGISTER_FORM(GuildWarRankAnimation);

}  // namespace
}  // namespace kelvrax
