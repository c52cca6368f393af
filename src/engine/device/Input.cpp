#include "engine/device/Input.h"

#include <SDL.h>

#include <deque>
#include <map>

#include "engine/draw/Screen.h"

namespace kelvrax::engine {
namespace {

struct State {
    std::vector<Touch> touches;
    std::vector<Typing> typed;
    std::string composing;
    std::string lateWord;  // typing ended within this one of an input method, which may still send it
    std::deque<Touch> waitingTouches;
    std::vector<Typing> waitingTyped;
    Vec2 cursor, wheel, arrows, waitingCursor, waitingWheel, waitingArrows;
    bool focused = true, closing = false, takesText = false, busy = false;
    bool enterWaits = false;  // it was pressed within an input method's word, which comes behind it
};
State state;

// The window counts from the top and, on dense screens, in points of several pixels.
Vec2 ToPixels(Uint32 windowId, float x, float y, bool normalised) {
    SDL_Window* window = SDL_GetWindowFromID(windowId);
    if (!window) return {};
    int width = 1, height = 1, pixelWidth = 1, pixelHeight = 1;
    SDL_GetWindowSize(window, &width, &height);
    SDL_GL_GetDrawableSize(window, &pixelWidth, &pixelHeight);
    if (!normalised) {
        x /= static_cast<float>(width);
        y /= static_cast<float>(height);
    }
    return {x * static_cast<float>(pixelWidth) - Screen::Left(), (1 - y) * static_cast<float>(pixelHeight)};
}

void OnKey(const SDL_Keysym& pressed) {
    using Key = Typing::Key;
    static const std::map<SDL_Keycode, Key> plain = {
        {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete},  {SDLK_LEFT, Key::Left},
        {SDLK_RIGHT, Key::Right},         {SDLK_HOME, Key::Home},      {SDLK_END, Key::End},
        {SDLK_RETURN, Key::Enter},        {SDLK_KP_ENTER, Key::Enter}, {SDLK_ESCAPE, Key::Escape},
        {SDLK_AC_BACK, Key::Escape},      {SDLK_F10, Key::Menu},       {SDLK_MENU, Key::Menu}};
    static const std::map<SDL_Keycode, Key> withControl = {
        {SDLK_a, Key::SelectAll}, {SDLK_c, Key::Copy}, {SDLK_x, Key::Cut}, {SDLK_v, Key::Paste}};
    const auto& keys = pressed.mod & KMOD_CTRL ? withControl : plain;
    const auto key = keys.find(pressed.sym);
    if (key == keys.end()) return;
    state.enterWaits = key->second == Key::Enter && !state.composing.empty();
    if (!state.enterWaits) Input::Type({key->second, "", (pressed.mod & KMOD_SHIFT) != 0});
}

void EnterBehindWord() {
    if (!std::exchange(state.enterWaits, false)) return;
    if (!state.composing.empty()) {
        state.lateWord = std::exchange(state.composing, {});
        Input::Type({Typing::Key::Text, state.lateWord});
    }
    Input::Type({Typing::Key::Enter});
}

void OnArrows() {
    const Uint8* held = SDL_GetKeyboardState(nullptr);
    const auto way = [held](SDL_Scancode forth, SDL_Scancode alsoForth, SDL_Scancode back, SDL_Scancode alsoBack) {
        return static_cast<float>((held[forth] | held[alsoForth]) - (held[back] | held[alsoBack]));
    };
    Input::HoldArrows({way(SDL_SCANCODE_RIGHT, SDL_SCANCODE_D, SDL_SCANCODE_LEFT, SDL_SCANCODE_A),
                       way(SDL_SCANCODE_UP, SDL_SCANCODE_W, SDL_SCANCODE_DOWN, SDL_SCANCODE_S)});
}

void OnWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return Input::SetFocused(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return Input::SetFocused(false);
        default:
            return;
    }
}

void Handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            state.closing = true;
            return;
        case SDL_WINDOWEVENT:
            return OnWindow(event.window);
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
            return Input::Press(ToPixels(event.button.windowID, event.button.x, event.button.y, false));
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
            return Input::Release();
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;
            return Input::Move(ToPixels(event.motion.windowID, event.motion.x, event.motion.y, false));
        case SDL_MOUSEWHEEL: {
            const float way = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f;
            return Input::Turn({way * static_cast<float>(event.wheel.x), way * static_cast<float>(event.wheel.y)});
        }
        case SDL_FINGERDOWN:
            return Input::Press(ToPixels(event.tfinger.windowID, event.tfinger.x, event.tfinger.y, true),
                                event.tfinger.fingerId);
        case SDL_FINGERUP:
            return Input::Release(event.tfinger.fingerId);
        case SDL_FINGERMOTION:
            return Input::Move(ToPixels(event.tfinger.windowID, event.tfinger.x, event.tfinger.y, true),
                               event.tfinger.fingerId);
        case SDL_TEXTEDITING:
            state.composing = event.edit.text;
            if (!state.composing.empty()) state.lateWord.clear();
            return;
        case SDL_TEXTINPUT:
            if (std::exchange(state.lateWord, {}) == event.text.text) return;
            state.composing.clear();
            return Input::Type({Typing::Key::Text, event.text.text});
        case SDL_KEYDOWN:
            EnterBehindWord();
            if (state.takesText) state.lateWord.clear();
            if (!event.key.repeat || state.takesText) OnKey(event.key.keysym);  // one press closes one window
            return OnArrows();
        case SDL_KEYUP:
            return OnArrows();
        default:
            return;
    }
}

Touch* Find(int finger) {
    for (Touch& touch : state.touches)
        if (touch.finger == finger) return &touch;
    return nullptr;
}

// Takes over what waits, up to the second change of a finger's phase: that one belongs to the next frame.
void TakeTouches() {
    std::erase_if(state.touches, [](const Touch& touch) { return !touch.Down(); });
    for (Touch& touch : state.touches) touch.phase = Touch::Phase::Stationary;
    while (!state.waitingTouches.empty()) {
        const Touch& next = state.waitingTouches.front();
        Touch* touch = Find(next.finger);
        const bool settled = !touch || touch->phase == Touch::Phase::Stationary || touch->phase == Touch::Phase::Moved;
        if (next.phase == Touch::Phase::Began) {
            if (touch && !touch->Down()) return;
            if (!touch) state.touches.push_back(next);
        } else if (touch && next.phase == Touch::Phase::Moved) {
            if (!settled) return;
            touch->position = next.position;
            touch->phase = Touch::Phase::Moved;
        } else if (touch) {
            if (!settled) return;
            touch->phase = next.phase;
        }
        state.waitingTouches.pop_front();
    }
}

}  // namespace

const std::vector<Touch>& Input::Touches() {
    return state.touches;
}
const std::vector<Typing>& Input::Typed() {
    return state.typed;
}
const std::string& Input::Composing() {
    return state.composing;
}
Vec2 Input::Cursor() {
    return state.cursor;
}
Vec2 Input::Wheel() {
    return state.wheel;
}
Vec2 Input::Arrows() {
    return state.arrows;
}
bool Input::IsBusy() {
    return state.busy;
}
bool Input::Focused() {
    return state.focused;
}
bool Input::TakesText() {
    return state.takesText;
}
bool Input::CloseRequested() {
    return state.closing;
}

void Input::BeginTyping(const Rect& place) {
    state.takesText = true;
    SDL_Window* window = SDL_GetKeyboardFocus();
    int height = 0;
    if (window) SDL_GetWindowSize(window, nullptr, &height);
    const SDL_Rect area{static_cast<int>(place.x + Screen::Left()), height - static_cast<int>(place.Top()),
                        static_cast<int>(place.w), static_cast<int>(place.h)};
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

void Input::EndTyping() {
    state.takesText = false;
    SDL_StopTextInput();
    if (!state.composing.empty()) state.lateWord = std::exchange(state.composing, {});
}

void Input::NextFrame() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) {
        SDL_Event event;
        while (SDL_PollEvent(&event)) Handle(event);
        EnterBehindWord();
    }
    TakeTouches();
    state.busy = state.cursor != state.waitingCursor || state.waitingWheel != Vec2{} || !state.touches.empty() ||
                 !state.waitingTyped.empty() || state.waitingArrows != Vec2{};
    state.cursor = state.waitingCursor;
    state.arrows = state.waitingArrows;
    state.wheel = std::exchange(state.waitingWheel, {});
    state.typed.clear();
    state.typed.swap(state.waitingTyped);
}

bool Input::Waits() {
    return !state.waitingTouches.empty();
}

void Input::Press(Vec2 position, int finger) {
    if (finger == 0) state.waitingCursor = position;
    state.waitingTouches.push_back({finger, position, Touch::Phase::Began});
}
void Input::Move(Vec2 position, int finger) {
    if (finger == 0) state.waitingCursor = position;
    state.waitingTouches.push_back({finger, position, Touch::Phase::Moved});
}
void Input::Release(int finger, bool canceled) {
    state.waitingTouches.push_back({finger, {}, canceled ? Touch::Phase::Canceled : Touch::Phase::Ended});
}
void Input::Turn(Vec2 notches) {
    state.waitingWheel = state.waitingWheel + notches;
}
void Input::HoldArrows(Vec2 way) {
    state.waitingArrows = way;
}
void Input::Type(Typing typing) {
    state.waitingTyped.push_back(std::move(typing));
}

void Input::SetFocused(bool focused) {
    if (!focused)
        for (const Touch& touch : state.touches)
            if (touch.Down()) Release(touch.finger, true);
    state.focused = focused;
}

void Input::Reset() {
    state = {};
}

}  // namespace kelvrax::engine
