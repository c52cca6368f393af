// How the guild came out of the week: a league up, down, or the same one. The badge flies to its place in the raid's
// home.
#include "social/guild/raid/GuildRaidHome.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// One class serves three form ids: promotion, relegation and no change. They differ only in what
// How() returns for the id in Row().
class GuildRaidLevelChange final : public Form<UIGuildRaidUpgradeParam> {
    UI_NODE(Node, mask);
    UI_NODE(Node, hideNode);
    UI_NODE(Label, levelText);
    UI_NODE(Node, raidLevelIcon);
    UI_NODE(Node, tapToCon);
    UI_NODE(Node, tapAnimation);

    struct Ending {
        int change;
        EnumSound sound;
        // At thirty to the second, the 45 of a promotion's tap means one and a half seconds after
        // opening.
        float newLevel, tap, closes;  // thirtieths of a second from now
    };
    Ending How() const {
        if (Row().id == static_cast<int>(EnumUIForm::GuildRaidLevelPromotion))
            return {1, EnumSound::tf_GuildRaid_Promotion, 35, 45, 50};
        if (Row().id == static_cast<int>(EnumUIForm::GuildRaidLevelRelegation))
            return {-1, EnumSound::tf_GuildRaid_Relegation, 27, 30, 40};
        return {0, EnumSound::tf_GuildRaid_NoLadder, 1, 10, 20};
    }

    // The resting place is kept before any flight moves the badge, so that OnOpen can put it back
    // there each time.
    void OnInit() override { place_ = raidLevelIcon.MakeFrame().anchored; }
    void OnOpen() override {
        const auto [change, sound, newLevel, tap, closes] = How();
        mask.SetActive(true);
        hideNode.SetActive(true);
        raidLevelIcon.MakeFrame().anchored = place_;
        raidLevelIcon.SetScale(1);
        leaving_ = false;
        PlaySound(sound);
        // RaidLevel is already the new league, so the old one is found by taking the change off. A
        // rise to 5 first shows 4, a fall to 5 first shows 6, and the newLevel step then switches
        // to 5.
        ShowLevel(Param().RaidLevel - change);
        RevealInSteps(*this, {{1, "titleText"},
                              {1, "levelText"},
                              {1, "raidLevelIcon"},
                              {newLevel, "", [this] { ShowLevel(Param().RaidLevel); }},
                              {tap, "tapToCon", [this] { tapAnimation.SetActive(true); }},
                              {closes, "btnClose"}});
    }
    void ShowLevel(int level) {
        levelText.SetTerm("Guild/" + GuildDefinitions::GetNameByLevel(level));
        Markup::Set(raidLevelIcon, "src", fmt::format("raid.{}", GuildDefinitions::GetRankIcon(level)));
    }

    void OnCloseClick() override {
        GuildRaidHome* home = Param().RaidHome.Get();
        // If the raid's home is gone, there is nowhere to fly to, and the form simply closes.
        if (!home) return Close();
        // exchange returns the old value, so the first click starts the flight and later ones are
        // ignored until OnOpen resets the flag.
        if (std::exchange(leaving_, true)) return;
        constexpr float Flight = 0.4f, Small = 0.33f;
        mask.SetActive(false);
        hideNode.SetActive(false);
        tapToCon.SetActive(false);
        PlaySound(EnumSound::tf_GuildRaid_replace);
        // Both tweens are registered separately and last equally long, so the badge shrinks while
        // it flies.
        Tweens().Register(engine::Tween::Scale(raidLevelIcon, Small, Flight));
        Tweens().Register(engine::Tween::Move(raidLevelIcon, home->GetRaidLevelIconPosition(), Flight).OnDone([this] {
            // The home is looked up again because it can close during the flight. This form closes
            // either way.
            if (GuildRaidHome* back = Param().RaidHome.Get()) back->PlayUpgradeAnimation(How().change);
            Close();
        }));
    }

    engine::Vec2 place_;
    bool leaving_ = false;
};
REGISTER_FORM(GuildRaidLevelChange);

}  // namespace
}  // namespace kelvrax
