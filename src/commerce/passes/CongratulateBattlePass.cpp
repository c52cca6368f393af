// Congratulates on what was bought for good or for a season: passes, cards for speed, the pack for new players.
#include "data/player/rewards/RewardsDto.h"
#include "engine/base/Log.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

// Ties a type of goods to the node that pictures it. The last two fields go together: either both
// are set or neither.
struct Goods {
    const char* type;
    const char* node;
    const char* bonus = nullptr;  // what came with it, and how many
    const char* count = nullptr;
};
constexpr Goods AllGoods[] = {
    {"BattlePass", "passNode"},
    {"PassUltimatePremium", "passPreNode"},
    {"PassUltimateUltimate", "passUltNode"},
    {"NewbiePack", "newbiePackNode"},
    {"SevenDayEvent", "sevenDayEvnetNode"},
    {"LordReturnLogin", "lordReturnLoginNode"},
    {"MiniGameGolf", "miniGameGolf", "miniGameGolfReward2Obj", "miniGameGolfTmp"},
    {"MiniGameIsland", "miniGameIsland", "miniGameIslandReward2Obj", "miniGameIslandTmp"},
    {"MiniGameBingo", "miniGameBingo", "miniGameBingoReward2Obj", "miniGameBingoTmp"},
    {"MiniGameDragonNestMagicOrb", "miniGameDragonNest", "miniGameDragonNestReward2Obj", "miniGameDragonNestTmp"},
    {"X5Speed", "x5SpeedNode"},
    {"RemoveAds", "removeAdsNode"},
    {"TalentFund", "talentNode"},
    {"ChapterFund", "chapterNode"},
    {"DragonLairFund", "dragonNode"},
};

// Plays a short sequence for one kind of goods: everything is hidden first, then title, picture,
// stars and the ways to close appear in turn. The type in the parameter picks the picture.
class CongratulateBattlePass final : public Form<MerchandiseOpenParam> {
    UI_NODE(Node, titleText);
    UI_NODE(Node, titleText1);  // flashes over the other
    UI_NODE(Node, starAnim);
    UI_NODE(Node, closeBtnNode);
    UI_NODE(Button, closeBtn);
    UI_NODE(Button, closeMaskBtn);

    void OnInit() override {
        for (Button* close : {&closeBtn, &closeMaskBtn}) Click(*close, [this] { Close(); });
    }
    void OnOpen() override {
        for (Node* later : {&titleText, &titleText1, &starAnim, &closeBtnNode, &closeMaskBtn.GetNode()})
            later->SetActive(false);
        // Hides the pictures of all goods, so that only the one bought can appear later. A node
        // that the layout lacks is passed over.
        for (const Goods& goods : AllGoods)
            if (Node* other = Find<Node>(goods.node)) other->SetActive(false);
        const auto bought = std::ranges::find(AllGoods, Param().type, &Goods::type);
        // Without a matching entry there would be nothing to show, so the form logs the type and
        // closes before any sound or step.
        if (bought == std::end(AllGoods)) {
            engine::Log::Error("BattlePassCongratulate unknown type: {0}", Param().type);
            return Close();
        }
        PlaySound(EnumSound::tf_getreward);
        Show(*bought);
    }

    void Show(const Goods& goods) {
        if (goods.bonus) {
            const auto& reward = Param().rewardsDto;
            // The bonus part is shown only if a reward came along; a count of 3 then reads "x3".
            Bind<Node>(goods.bonus).SetActive(reward != nullptr);
            if (reward) Bind<Label>(goods.count).SetText(fmt::format("x{}", reward->GetCount()));
        }
        Node& node = Bind<Node>(goods.node);
        // Starting values for the tweens below: the picture grows from half size and fades in from
        // nothing.
        node.SetScale(0.5f);
        node.SetAlpha(0);
        After(5, [this] { titleText.SetActive(true); });
        // Frame 8 is about 0.27 seconds in. The second title starts fully visible and fades out
        // over 5 frames, about 0.17 seconds, while the picture appears.
        After(8, [this, &node] {
            titleText1.SetActive(true);
            titleText1.SetAlpha(1);
            Tweens().Register(engine::Tween::Fade(titleText1, 0, 5 * Frame).SetRealTime());
            node.SetActive(true);
            Tweens().Register(engine::Tween::Scale(node, 1, 0.2f).SetRealTime());
            Tweens().Register(engine::Tween::Fade(node, 1, 0.1f).SetRealTime());
        });
        After(14, [this] { starAnim.SetActive(true); });
        // The mask takes taps only from frame 20, about 0.67 seconds in, so an early tap on it
        // can't cut the sequence short.
        After(20, [this] {
            closeBtnNode.SetActive(true);
            closeMaskBtn.GetNode().SetActive(true);
        });
    }

    static constexpr float Frame = 1.0f / 30;
    // Steps are counted in frames of 1/30 second but run by real time, like the tweens, so both
    // keep pace if the game's time is slowed or stopped.
    void After(float frames, std::function<void()> step) { DoDelay(frames * Frame, std::move(step)).SetRealTime(); }
};
REGISTER_FORM(CongratulateBattlePass);

}  // namespace
}  // namespace kelvrax
