// The player chooses a giant. Those that have opened since the last time step out of their locks.
#include "data/player/boss/BossChallenge.h"
#include "data/player/boss/BossChallengeController.h"
#include "data/tables/unlocks/DataBossChallengeUnlockModel.h"
#include "engine/motion/Tween.h"
#include "engine/text/Texts.h"
#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// Times on this page are counted in thirtieths of a second, so 11 * Frame is about 0.37 s.
constexpr float Frame = 1.f / 30;

class BossChoose final : public Form<> {
    UI_NODE(engine::ScrollView, mScroll);

    void OnInit() override {
        for (int i = 0; i < BossChallengeController::Giants; ++i)
            Click(Bind<Button>(fmt::format("item{}", i)), [this, i] { Choose(i); });
    }
    void OnOpen() override {
        constexpr int Last = BossChallengeController::Giants - 1;
        opening_ = false;
        // A choice that points at the last giant while it isn't released falls back to the first
        // one, because the next line hides its item.
        if (!BossChallengeController::IsReleased(Last) && Chosen() == Last)
            BossChallengeController::Choose(BossChallengeController::First);
        Part("item", Last).SetActive(BossChallengeController::IsReleased(Last));
        // This draws the locks as they were before Unlock() runs. Drawn after it, the newly opened
        // giants would stand there open before ShowOpening() could free them.
        Show(BossChallengeController::Unlocked());
        const std::vector<int> opened = BossChallengeController::Unlock();
        // The last giant sits at the far end of the scroll, so the page starts there if it is
        // chosen or has just opened. Looking only at back() relies on the indices in opened
        // rising.
        const bool atEnd = Chosen() == Last || (!opened.empty() && opened.back() == Last);
        mScroll.SetPosition({atEnd ? 1.f : 0.f, 0});
        if (!opened.empty()) Run(ShowOpening(opened));
    }
    void OnCloseClick() override {
        if (!opening_) Close();
    }

    static int Chosen() { return MemberDataManager::getChooseBossEnemyId() - BossChallengeController::First; }
    Node& Part(const char* name, int index) { return Bind<Node>(fmt::format("{}{}", name, index)); }

    void Show(int unlocked) {
        const int chosen = Chosen();
        for (int i = 0; i < BossChallengeController::Giants; ++i) {
            // unlocked is an index, not a count: 2 opens the giants 0, 1 and 2. The chosen giant
            // is drawn open even beyond it.
            const bool open = i <= unlocked || i == chosen;
            Part("beimianImgArr", i).SetActive(!open);
            Part("suoImgArr", i).SetActive(!open);
            Part("bossImgArr", i).SetActive(open);
            Part("nameTmpImgArr", i).SetActive(open);
            Part("zhezhaoImgArr", i).SetActive(open && i != chosen);
            Part("gouImgArr", i).SetActive(i == chosen);
            Part("jiesuoAniArr", i).SetActive(false);
        }
    }
    Task<> ShowOpening(std::vector<int> opened) {
        opening_ = true;
        for (const int i : opened) {
            Node& light = Part("jiesuoAniArr", i);
            light.SetActive(true);
            light.SetScale(0.2f);
            Tweens().Register(engine::Tween::Scale(light, 1, 11 * Frame));
        }
        // Two frames more than the light needs to grow, so it reaches full size before Show()
        // hides it.
        co_await engine::Seconds(13 * Frame);
        Show(BossChallengeController::Unlocked());
        // Show() has just switched these pictures on. They start again from transparent and fade
        // in, and taps count again once the fade is over.
        for (const int i : opened)
            for (const char* part : {"bossImgArr", "nameTmpImgArr"}) {
                Part(part, i).SetAlpha(0);
                Tweens().Register(engine::Tween::Fade(Part(part, i), 1, 10 * Frame));
            }
        co_await engine::Seconds(10 * Frame);
        opening_ = false;
    }

    void Choose(int index) {
        // A tap during the opening would call Show(), which hides the lights halfway through.
        if (opening_) return;
        const int boss = BossChallengeController::First + index;
        if (index > BossChallengeController::Unlocked()) return TellLock(boss);
        if (index != Chosen()) BossChallengeController::Choose(boss);
        Show(BossChallengeController::Unlocked());
    }
    static void TellLock(int boss) {
        const auto* row = GetData<DataBossChallengeUnlockModel>().GetDRBossChallengeUnlockModelByBossId(boss);
        if (!row) return;
        std::string text = engine::Texts::Get("Tip/" + row->TipDesr);
        // Only the first place of each mark is filled in: with a Wave of 20, "#1001#" becomes
        // "20". A text without the mark stays as it is.
        for (const auto& [mark, number] : {std::pair("#1001#", row->Wave), std::pair("#2002#", row->WorldId)})
            if (const auto at = text.find(mark); at != std::string::npos)
                text.replace(at, std::string_view(mark).size(), std::to_string(number));
        ShowTipText(text);
    }

    bool opening_ = false;
};
REGISTER_FORM(BossChoose);

}  // namespace
}  // namespace kelvrax
