/*
 * Opens an SDL window with an OpenGL ES 2 context, shows painted frames in it and waits for input.
 * Show measures the window, uploads changed pixels and draws only if the frame, the textures or
 * damaged_ give a reason. The last frame stays in shown_, to be compared with the next and drawn
 * again for Picture. The renderer needs the context and the context the window, so Close takes
 * them down in that order.
 */
#include "engine/draw/Window.h"

#include <SDL.h>

#include <cstdlib>
#include <stdexcept>

#include "engine/draw/Png.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"

namespace kelvrax::engine {
namespace {

// A phone's shape, as high as the display allows.
Vec2 UsualSize() {
    constexpr Vec2 phone{1125, 2436}, small{562, 1218};
    SDL_Rect display;
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen" || SDL_GetDisplayUsableBounds(0, &display) != 0)
        return small;
    // 1080 usable rows give a height of 993.6 and a width of 459; from about 2648 rows on, the
    // phone's full 2436 are used.
    const float height = std::min(phone.y, static_cast<float>(display.h) * 0.92f);
    return {std::round(height * phone.x / phone.y), height};
}

// As other programs take it: not premultiplied.
std::uint32_t Straight(std::uint32_t pixel) {
    const std::uint32_t alpha = pixel >> 24;
    std::uint32_t straight = alpha << 24;
    // A red of 64 with alpha 128 becomes 64 * 255 / 128 = 127. Alpha 0 skips the loop, which would
    // divide by it.
    for (int shift = 0; alpha > 0 && shift < 24; shift += 8) straight |= (pixel >> shift & 255) * 255 / alpha << shift;
    return straight;
}

}  // namespace

Window::Window(const std::string& title, Vec2 size) {
    std::error_code none;
    ::setenv("XDG_RUNTIME_DIR", std::filesystem::temp_directory_path(none).c_str(), 0);  // the driver warns without one
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // who comes back from another window needn't click twice
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(fmt::format("There is no display: {}", SDL_GetError()));
    // Not earlier, as UsualSize asks for the driver and the display, which SDL knows only once
    // video has started.
    if (size == Vec2{}) size = UsualSize();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x),
                               static_cast<int>(size.y), SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (window_) context_ = SDL_GL_CreateContext(window_);
    try {
        if (!context_) throw std::runtime_error(fmt::format("There is no OpenGL ES 2: {}", SDL_GetError()));
        renderer_ = std::make_unique<Renderer>();
    } catch (...) {
        // A constructor that throws gets no destructor, so what exists already is closed here.
        Close();
        throw;
    }
    SDL_AddEventWatch(Watch, this);
    MeasureScreen();
}

Window::~Window() {
    SDL_DelEventWatch(Watch, this);
    Close();
}

void Window::Close() {
    renderer_.reset();
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// SDL calls a watch as soon as an event is queued, perhaps on another thread, so this does no more
// than set the flag that Show takes back.
int Window::Watch(void* self, SDL_Event* event) {
    if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_EXPOSED)
        static_cast<Window*>(self)->damaged_ = true;
    return 0;
}

Vec2 Window::Size() const {
    int width = 0, height = 0;
    // In pixels, which can be more than the window's own units on a dense display.
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
}

void Window::Resize(Vec2 size) {
    SDL_SetWindowSize(window_, static_cast<int>(size.x), static_cast<int>(size.y));
}

void Window::SetIcon(const Sprite& drawn) {
    const Texture& page = *drawn.page;
    const int width = static_cast<int>(drawn.texels.w), height = static_cast<int>(drawn.texels.h);
    const std::uint32_t* row =
        page.Pixels().data() + static_cast<int>(drawn.texels.y) * page.Width() + static_cast<int>(drawn.texels.x);
    std::vector<std::uint32_t> pixels;
    for (int y = 0; y < height; ++y, row += page.Width())
        std::transform(row, row + width, std::back_inserter(pixels), Straight);
    // The surface only borrows the pixels, so they must live until it is freed.
    SDL_Surface* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window_, icon);
    SDL_FreeSurface(icon);
}

void Window::MeasureScreen() const {
    Screen::SetWindow(Size());
    Sprites::SetScale(Screen::PixelsPerUnit());
}

bool Window::Show(Painter frame) {
    MeasureScreen();
    // Comes before the decision, so that the textures are up to date even if this frame isn't
    // drawn.
    const bool newPixels = renderer_->Upload(frame);
    const bool same = shown_ && !newPixels && !damaged_.exchange(false) && frame == *shown_;
    shown_ = std::move(frame);
    if (same || Minimised()) return false;
    renderer_->Draw(*shown_);
    SDL_GL_SwapWindow(window_);
    return true;
}

std::unique_ptr<Texture> Window::Picture() {
    const Vec2 size = Size();
    // Drawn anew, because after a swap the content of the back buffer is no longer certain.
    renderer_->Draw(shown_ ? *shown_ : Painter(size));
    return renderer_->Read(static_cast<int>(size.x), static_cast<int>(size.y));
}

void Window::Save(const std::filesystem::path& png) {
    WritePng(*Picture(), png);
}

bool Window::Minimised() const {
    return (SDL_GetWindowFlags(window_) & SDL_WINDOW_MINIMIZED) != 0;
}

void Window::Rest() const {
    // Without a place to put it, the event stays in the queue for whoever reads it next.
    if (Minimised()) SDL_WaitEventTimeout(nullptr, 1000);
}

bool Window::IsWokenBefore(std::chrono::steady_clock::time_point end) const {
    // Without a display nobody does anything, and SDL would look for it every millisecond.
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") return false;
    // Cut to whole milliseconds, so the wait doesn't aim past the end; with less than one left the
    // answer is false at once.
    const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - std::chrono::steady_clock::now());
    return left.count() > 0 && SDL_WaitEventTimeout(nullptr, static_cast<int>(left.count()));
}

}  // namespace kelvrax::engine
