/*
 * Drives the loading screen: its texts, its bar, the buttons around the login, the announcement
 * and the intro film. Get makes the node hidden, Open shows it, and Close clears what was opened
 * on it before hiding it again. The announcement and the film run as tasks that wait, and keep
 * references to what they opened, so that a reset can end them from outside. The film is waited
 * for through filmOver_, which its last shot or the skip button sets.
 */
#include "app/start/UILoadingFormCNS.h"

#include <cmath>

#include "engine/app/App.h"
#include "engine/base/Deployment.h"
#include "engine/device/Device.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerTarget.h"
#include "home/AnnouncementController.h"
#include "net/login/QuickEventHandle.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int BetweenPagesAndDialogs = 950;

// ShowDes takes the number of a LoadingState as the index, without a check, so both lists must
// keep the same order and length: Login is 2 and gives the third text.
constexpr const char* Descriptions[] = {"检查版本...",
                                        "加载配置表...",
                                        "登录中...",
                                        "获取服务器时间...",
                                        "加载远程API...",
                                        "初始化商店...",
                                        "检查数据版本...",
                                        "加载远程配置表...",
                                        "加载业务配置表...",
                                        "初始化玩家数据...",
                                        "加载场景资源...",
                                        "应用正在更新...",
                                        "打开远程游戏存档...",
                                        "读取远程游戏存档...",
                                        "拉取远程游戏存档数据...",
                                        "推送本地数据至远程游戏存档...",
                                        "请选择本地数据或远程数据..."};

}  // namespace

UILoadingFormCNS& UILoadingFormCNS::Get() {
    static Ref<UILoadingFormCNS> screen;
    if (!screen) {
        Node& node = engine::Canvas::Of(engine::App::Tree()).Add(Markup::Game().Make("UILoadingFormCNS"));
        node.Add<engine::PointerEvents>();  // touches end here
        node.SetOrder(BetweenPagesAndDialogs);
        node.SetActive(false);
        screen = node.Add<UILoadingFormCNS>();
    }
    return *screen;
}

void UILoadingFormCNS::OnCreate() {
    Part<Label>("versionLabel").SetTerm("版本号：", std::string(engine::Device::Version()));
    SetProgress(0);
    OnTap("loginBtn", [] { QuickEventHandle::Instance().BeginLoginFlow(); });
    OnTap("ageBtn", [this] { Part("ageTipNode").SetActive(true); });
    for (const char* close : {"ageTipCloseBtn", "ageMaskBtn"})
        OnTap(close, [this] { Part("ageTipNode").SetActive(false); });
    for (const auto& [button, page] :
         {std::pair{"privacyBtn", "AgreementPage"}, std::pair{"personalBtn", "AgreementPage"},
          std::pair{"beianLinkBtn", "FilingRecordPage"}}) {
        const std::string url = engine::Deployment::Text(page);
        // A button without an address for its page is hidden. The lambda keeps its own copy of the
        // address, as the local one ends with the loop's turn.
        Part(button).SetActive(!url.empty());
        OnTap(button, [url] { engine::Device::OpenUrl(url); });
    }
    OnTap("btn_support", [this] {
        // A further tap opens no second form while the first is still there.
        if (!support_) support_ = OpenUIForm(EnumUIForm::UISupport);
    });
    // Doesn't go through OnTap, so it makes no click sound. Setting filmOver_ lets
    // LoadAndPlayVideo go on at its co_await.
    Part<engine::Button>("skipAniBtn").AddClick([this] { filmOver_.Set(); });
    OnTap("noticeButton", [this] { StartRoutine(ShowAnnouncement(false)); });
}

void UILoadingFormCNS::CheckAutomaticLoginAnnouncement() {
    StartRoutine(ShowAnnouncement(true));
}

// Ends with the loading screen, so that nothing of it comes up in the game.
Task<> UILoadingFormCNS::ShowAnnouncement(bool onlyNew) {
    const auto latest = co_await AnnouncementController::GetLatestLoginAnnouncement();
    Part("noticeButton").SetActive(latest.has_value());
    // Looked at after the wait, because a tap and the automatic check can both be waiting for the
    // answer, and the first of them may have opened the form by now.
    if (!latest || announcement_) co_return;
    // Coming up by itself needs an id of 0 or more that hasn't been shown. A tap on the button
    // passes this by and shows the same announcement again.
    if (onlyNew && (latest->id < 0 || AnnouncementController::HasShownLoginAnnouncement(latest->id))) co_return;
    announcement_ = OpenUIForm(EnumUIForm::LoginAnnouncement, *latest);
    // Marked only when the form did open, so that a failed opening doesn't use up the automatic
    // showing.
    if (announcement_) AnnouncementController::MarkLoginAnnouncementShown(latest->id);
}

bool UILoadingFormCNS::IsBeingRead() const {
    return announcement_ || support_ || Part("ageTipNode").Active();
}

void UILoadingFormCNS::OnTap(std::string_view button, std::function<void()> action) {
    Part<engine::Button>(button).AddClick([action = std::move(action)] {
        PlaySound(EnumSound::tf_click);
        action();
    });
}

void UILoadingFormCNS::Open() {
    // Each start procedure calls this on entering. Without the check, going from one to the next
    // would close an announcement that is being read.
    if (!Shown()) ResetFormVisualState();
    Part("btn_support").SetActive(!engine::Deployment::Text("SupportContact").empty());
    GetNode().SetActive(true);
}
void UILoadingFormCNS::Close() {
    ResetFormVisualState();
    GetNode().SetActive(false);
}
void UILoadingFormCNS::ResetFormVisualState() {
    if (announcement_) announcement_->Close();
    if (film_) film_->Destroy();
    for (const char* part : {"videoRawImage", "skipAniBtn", "ageTipNode"}) Part(part).SetActive(false);
}

// Three pictures, each with somebody who comes closer.
Task<> UILoadingFormCNS::LoadAndPlayVideo() {
    constexpr float Shot = 2, UntilSkip = 1;
    ResetFormVisualState();
    Node& screen = Part("videoRawImage");
    screen.SetActive(true);
    Node& film = screen.Add(Markup::Game().Make("IntroFilm"));
    film_ = film;
    // A fresh completion for each film: the old one may already be set, and would end this film at
    // once.
    filmOver_ = {};
    engine::Sequence& shots = engine::Sequence::New();
    // Each shot shows its own picture, hides the other two and scales its figure to 1.15. Three
    // shots of 2 s make 6 s, and the skip button comes after 1 s.
    for (int shot = 0; shot < 3; ++shot) {
        shots.Call([&film, shot] {
            for (int other = 0; other < 3; ++other)
                Markup::Find(film, fmt::format("shot{}", other))->SetActive(other == shot);
        });
        shots.Append(engine::Tween::Scale(*Markup::Find(film, fmt::format("act{}", shot)), 1.15f, Shot));
    }
    // Takes a copy of the completion, so the end of these shots is told to this film even if
    // filmOver_ has been replaced since.
    shots.SetTarget(film).OnDone([over = filmOver_] { over.Set(); });
    engine::Tween::Wait(UntilSkip).SetTarget(film).OnDone([this] { Part("skipAniBtn").SetActive(true); });
    co_await filmOver_;
    // After a skip the film is still running and has to be removed here. A reset may have
    // destroyed it already, hence the check.
    if (film_) film_->Destroy();
    Part("skipAniBtn").SetActive(false);
}

void UILoadingFormCNS::ShowDes(LoadingState state) {
    Part<Label>("m_DescriptionText").SetTerm(Descriptions[static_cast<std::size_t>(state)]);
}

void UILoadingFormCNS::ShowLoginSlider() {
    Part("loginBtnInfo").SetActive(false);
    Part("uiloadObj").SetActive(true);
}

void UILoadingFormCNS::SetProgress(float value) {
    Part<engine::Bar>("m_ProgressSlider").SetValue(value);
    // Rounds to a tenth of a percent, and the format drops a zero at the end: 0.4567 gives 45.7%,
    // 0.4 gives 40%.
    Part<Label>("m_perText").SetText(fmt::format("{:g}%", std::round(value * 1000) / 10));
}

void UILoadingFormCNS::AddProgress(float amount, float cap) {
    SetProgress(std::min(cap, Part<engine::Bar>("m_ProgressSlider").Value() + amount));
}

}  // namespace kelvrax
