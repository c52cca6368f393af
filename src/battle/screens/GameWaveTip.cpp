#include "battle/screens/GameWaveTip.h"

#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

constexpr float From = -16, To = 16, Rises = 14.82f;  // units a second
constexpr float Appears = 0.03f, Leaves = 0.98f, Gone = 2.17f, BackgroundFades = 0.4f;

struct Words {
    const char *for_, *what;
    bool first = false;  // what waits is out of date
};

Words WordsOf(EnumWaveCoinTip tip) {
    switch (tip) {
        case EnumWaveCoinTip::Gold:
            return {"Tip/Wave done", "Tip/gold"};
        case EnumWaveCoinTip::Silver:
            return {"Tip/Wave done", "Tip/coins"};
        case EnumWaveCoinTip::Fifty:
            return {"Tip/50kills", "Tip/coins"};
        case EnumWaveCoinTip::Hundred:
            return {"Tip/100kills", "Tip/gold"};
        case EnumWaveCoinTip::Boss:
            return {"Tip/Boss Bonus", "Tip/gold"};
        case EnumWaveCoinTip::Revive:
            return {"Tip/Revival Bonus", "Tip/coins", true};
        case EnumWaveCoinTip::ExpressBonus:
            return {"Tip/Express Bonus", "Tip/coins", true};
    }
    return {};
}

}  // namespace

void GameWaveTip::OnShow() {
    waiting_.clear();
    age_.reset();
    GetNode().SetActive(false);
    Hear<PlayerWaveCoinTipEventArgs>([this](const auto& paid) {
        if (!GetUIForm(EnumUIForm::onhook)) OnPlay(paid.Tip, paid.CurrentCoin);  // nobody looks
    });
}

void GameWaveTip::OnPlay(EnumWaveCoinTip tip, int coins) {
    const Words words = WordsOf(tip);
    if (words.first) waiting_.clear();
    const bool gold = std::string_view(words.what) == "Tip/gold";
    waiting_.push_back(fmt::format("{}<color={}>+{}{}</color>", Texts::Get(words.for_), gold ? "#f7cf34" : "#d7d7db",
                                   coins, Texts::Get(words.what)));
    if (age_) return;  // they wait for the one that is shown
    Bg.SetAlpha(0);
    GetNode().SetActive(true);
    Next();
}

void GameWaveTip::Next() {
    age_.reset();
    tipText.GetNode().SetActive(!waiting_.empty());
    if (waiting_.empty()) return;
    tipText.SetText(waiting_.front());
    waiting_.pop_front();
    age_ = 0;
    Place(0);
}

void GameWaveTip::Place(float seconds) {
    Node& text = tipText.GetNode();
    text.MakeFrame().anchored.y = std::min(From + Rises * seconds, To);
    text.SetAlpha(seconds < Leaves ? std::min(seconds / Appears, 1.f) : (Gone - seconds) / (Gone - Leaves));
}

void GameWaveTip::OnUpdate(FrameTime frame) {
    const bool leaves = !age_ || (waiting_.empty() && *age_ > Gone - BackgroundFades);  // with the last one's words
    const float change = frame.real / BackgroundFades;
    Bg.SetAlpha(std::clamp(Bg.Alpha() + (leaves ? -change : change), 0.f, 1.f));
    if (!age_) {
        if (Bg.Alpha() <= 0) GetNode().SetActive(false);
        return;
    }
    *age_ += frame.real;
    *age_ < Gone ? Place(*age_) : Next();
}

}  // namespace kelvrax
