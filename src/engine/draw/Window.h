// The game's window. Without a display it is a picture in memory that behaves the same, so tests and scripts see what
// players see. It draws only what has changed.
#pragma once

#include <atomic>
#include <chrono>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/draw/Painter.h"

union SDL_Event;
struct SDL_Window;

namespace kelvrax::engine {

class Renderer;

class Window {
public:
    // In pixels; 0: a phone's shape. Throws when no window can be had.
    Window(const std::string& title, Vec2 size = {});
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    Vec2 Size() const;  // in pixels; changes when the player pulls at it
    void Resize(Vec2 size);
    SDL_Window* Handle() const { return window_; }
    void SetIcon(const Sprite& drawn);  // in its title bar and in lists of windows

    bool Show(Painter frame);            // false: it shows exactly that already, and nothing was drawn
    std::unique_ptr<Texture> Picture();  // what it shows
    void Save(const std::filesystem::path& png);

    bool Minimised() const;
    void Rest() const;  // sleeps while it is minimised: until something happens, a second at most
    bool IsWokenBefore(std::chrono::steady_clock::time_point end) const;  // waits until somebody does something

private:
    void Close();
    void MeasureScreen() const;
    static int Watch(void* self, SDL_Event* event);

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::unique_ptr<Renderer> renderer_;
    std::optional<Painter> shown_;
    std::atomic<bool> damaged_ = false;  // the display has lost what was shown
};

}  // namespace kelvrax::engine
