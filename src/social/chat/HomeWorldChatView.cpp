/*
 * Shows the area's chat as a strip with its newest line or as an open panel, and lets the player
 * report a held line. Expand switches between strip, mask and panel, and ChangeChatViewState goes
 * through it before it decides whether the strip may show at all. Changes in the channel come as
 * events that redraw the strip's text. While the module is locked, OnOpen neither connects nor
 * loads; the unlock handler does both later through ShowUnlockedDefaultState.
 */
#include "social/chat/HomeWorldChatView.h"

#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/device/Input.h"
#include "engine/ui/Layout.h"
#include "framework/events/ChatEvents.h"
#include "framework/text/ByLanguage.h"
#include "net/chat/ChatWebSocketHelper.h"
#include "social/chat/HomeWorldChatControl.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeTab.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

using engine::Vec2;

constexpr const char* Module = "WorldChat";

// A touch begins, and not on that.
bool TouchBeginsElsewhere(const Node& than) {
    // For each new touch this climbs from the node under the finger to the root. Meeting the given
    // node means the touch is on it or on one of its children; running out of parents, or hitting
    // nothing, means elsewhere. With two new touches, one of them elsewhere is enough. No new
    // touch gives false.
    for (const engine::Touch& touch : engine::Input::Touches()) {
        if (touch.phase != engine::Touch::Phase::Began) continue;
        const Node* under = engine::Pointer(*than.Tree()).Under(touch.position);
        while (under && under != &than) under = under->Parent();
        if (!under) return true;
    }
    return false;
}

Vec2 FingerPlace() {
    const auto& touches = engine::Input::Touches();
    // Without a touch, as with a mouse, the cursor takes its place.
    return touches.empty() ? engine::Input::Cursor() : touches.front().position;
}

// The newest line in a single one: who, and what.
std::string ShortText(const ChatChannel& chat, const ChatMessage& line) {
    constexpr const char *Name = "#ed7635", *Message = "#fff0db";
    if (line.messageType == "S")
        return fmt::format("<color={}>{}</color>", Message, Texts::Plain(InPlayersLanguage(line.messageContent)));
    const std::string text = chat.GetTextMessageDisplayContent(line);
    // A line without text to display leaves the strip empty rather than showing a name and a
    // colon.
    if (text.empty()) return {};
    return fmt::format("<color={}>{} :</color>  <color={}>{}</color>", Name, Texts::Plain(line.memberNickname), Message,
                       Texts::Plain(text));
}

// It has no icon: the strip itself appears where its picture lands.
class WorldChatUnlockHandler final : public SpecialUnlockHandler {
    void HandleUnlock() override {
        if (HomeWorldChatView* chat = HomeWorldChatView::Instance()) chat->ShowUnlockedDefaultState();
    }
    const Node* Place() const override {
        const HomeWorldChatView* chat = HomeWorldChatView::Instance();
        // Null while the form doesn't exist, so whoever asks for the place must be ready for that.
        return chat ? &chat->Strip() : nullptr;
    }
};
REGISTER_HOME_ICON(WorldChatUnlockHandler, "Common", 104);

}  // namespace

REGISTER_FORM(HomeWorldChatView);

// ---- the way to report a line

void HomeWorldChatReportBubble::OnInit() {
    Click(btnReport, &HomeWorldChatReportBubble::Report);
}

void HomeWorldChatReportBubble::Show(const Node& text, ChatChannel::Line line) {
    line_ = std::move(line);
    // The root and one arrow are switched on before the layout is rebuilt, so that the size read
    // below is that of the bubble as it will show.
    reportBtnRoot.SetActive(true);
    bgArrowDown.SetActive(true);
    bgArrowUp.SetActive(false);
    engine::Layout::RebuildNow(GetNode());
    // The text lies in another part of the tree. Its edges go through world space into this node's
    // own, where they can be compared with the room.
    const engine::Affine toHere = GetNode().WorldMatrix().Inverse();
    const engine::Rect area = text.LocalRect(), room = GetNode().LocalRect();
    const Vec2 size = reportBtnRoot.Size();
    const float top = (toHere * (text.WorldMatrix() * Vec2{0, area.Top()})).y,
                bottom = (toHere * (text.WorldMatrix() * Vec2{0, area.y})).y;
    // Above the text if there is room, else below it. With the text's top at 300, its bottom at
    // 220, a bubble 120 high and the room ending at 400, 420 is too high, so the bubble's centre
    // goes to 160.
    const bool fitsAbove = top + size.y <= room.Top();
    const float side = (room.w - size.x) / 2, x = (toHere * FingerPlace()).x - room.Center().x,
                y = (fitsAbove ? top + size.y / 2 : bottom - size.y / 2) - room.Center().y;
    bgArrowDown.SetActive(fitsAbove);
    bgArrowUp.SetActive(!fitsAbove);
    // Follows the finger sideways but stays inside the room: 1000 wide with a bubble of 300 leaves
    // 350 to each side, so a finger 480 right of the centre puts it at 350.
    reportBtnRoot.MakeFrame().anchored = {std::clamp(x, -side, side), y};
}

void HomeWorldChatReportBubble::Hide() {
    line_ = nullptr;
    reportBtnRoot.SetActive(false);
}

void HomeWorldChatReportBubble::OnUpdate(FrameTime) {
    // A touch on the bubble itself doesn't count, or it would be gone before its button is
    // clicked.
    if (line_ && TouchBeginsElsewhere(reportBtnRoot)) Hide();
}

void HomeWorldChatReportBubble::Report() {
    // Kept here first, because Hide clears line_.
    const ChatChannel::Line line = line_;
    Hide();
    if (line) HomeWorldChatControl::ReportMessageStub(*line).Start();
}

// ---- the strip and the panel

HomeWorldChatView* HomeWorldChatView::Instance() {
    return GetUIForm<HomeWorldChatView>(EnumUIForm::HomeWorldChatView);
}

void HomeWorldChatView::OnInit() {
    expandChatView.Follow<HomeWorldChatControl>();
    // The bubble is placed once and doesn't move with the text, so it goes when the list scrolls.
    expandChatView.onScrolled = [this] { reportBubble.Hide(); };
    Click(btnExpand, [this] { Expand(true); });
    Click(btnShrink, [this] { Expand(false); });
    expandMask.AddClick([this] { Expand(false); });
}

void HomeWorldChatView::OnOpen() {
    constexpr int OverHomesTabs = 241;
    Markup::Set(shrinkChatView, "xy", fmt::format("0 {}", Param() ? *Param() : OverHomesTabs));
    On<AreaChatMessageEventArgs>(
        [this](const AreaChatMessageEventArgs& said) { expandChatView.Hear(*said.chatMessage); });
    On<ChatChangedEventArgs>([this](const ChatChangedEventArgs& changed) {
        if (changed.chat == &HomeWorldChatControl::Instance()) ShowNewest();
    });
    On<engine::LanguageChanged>([this](const auto&) { ShowNewest(); });
    On<HomeTabEventArgs>([this](const HomeTabEventArgs& to) { ChangeChatViewState(to.tab == HomeTab::Castle); });
    ChangeChatViewState(true);
    if (!MemberDataManager::IsUnlocked(Module)) return;
    ChatWebSocketHelper::RefreshWebSocketConnection();
    expandChatView.LoadHistory();
}

void HomeWorldChatView::OnClose() {
    // The channel is a singleton and outlives this form; its lines would otherwise still be there
    // at the next opening.
    HomeWorldChatControl::Instance().ClearMessage();
}

void HomeWorldChatView::ChangeChatViewState(bool show) {
    // Must come first: Expand(false) turns the strip on, and the next line turns it off again
    // where it may not show. The other way round, a locked chat would get its strip.
    Expand(false);
    shrinkChatView.SetActive(show && MemberDataManager::IsUnlocked(Module));
}

void HomeWorldChatView::ShowUnlockedDefaultState() {
    ChangeChatViewState(true);
    ChatWebSocketHelper::RefreshWebSocketConnection();
    expandChatView.LoadHistory();
}

void HomeWorldChatView::CloseChatView() {
    // Without this check, closing a panel that isn't open would bring back a strip that
    // ChangeChatViewState has hidden.
    if (expandChatView.GetNode().Active()) Expand(false);
}

void HomeWorldChatView::Expand(bool expanded) {
    expandMask.GetNode().SetActive(expanded);
    expandChatView.GetNode().SetActive(expanded);
    shrinkChatView.SetActive(!expanded);
    if (!expanded) ShowNewest();
}

// The bar above lies in front of the mask: its buttons work, and the panel makes room for what they open.
void HomeWorldChatView::OnUpdate(FrameTime) {
    if (!expandChatView.GetNode().Active()) return;
    const engine::UIForm* top = GetUIForm(EnumUIForm::HomeTopGold);
    const bool touches = std::ranges::any_of(engine::Input::Touches(), [](const engine::Touch& touch) {
        return touch.phase == engine::Touch::Phase::Began;
    });
    // TouchBeginsElsewhere is also false when no touch begins, so touches has to be asked as well;
    // else the panel would close in the first frame without a new touch.
    if (top && touches && !TouchBeginsElsewhere(top->GetNode())) CloseChatView();
}

void HomeWorldChatView::ShowNewest() {
    const ChatChannel& chat = HomeWorldChatControl::Instance();
    const auto& lines = chat.ChatMessageList();
    chatBtnText.SetText(lines.empty() ? "" : ShortText(chat, *lines.back()));
}

}  // namespace kelvrax
