// A line that the player types into. A tap begins it; a tap elsewhere, Enter and Escape end it.
// While it is empty it shows its hint, half transparent.
#pragma once

#include <functional>
#include <string>

#include "engine/device/Input.h"
#include "engine/ui/PointerTarget.h"

namespace kelvrax::engine {

class Label;

class TextInput : public PointerTarget {
public:
    std::string Text() const;
    void Set(const std::string& text, bool notify = false);
    void SetHint(std::string term);     // or a ready text
    void SetMost(std::size_t letters);  // 0: as many as one likes
    void SetChanged(std::function<void(const std::string&)> listener) { changed_ = std::move(listener); }
    void SetDone(std::function<void(const std::string&)> listener) {
        done_ = std::move(listener);
    }  // Enter was pressed

    void SetEnded(std::function<void(const std::string&)> listener) {
        ended_ = std::move(listener);
    }  // nobody types any more, and what stands there isn't what stood there before

    void Begin();  // takes what is typed from now on
    void End();
    bool Typing() const { return typing_; }

    void OnCreate() override;
    void OnDisable() override { End(); }
    void OnPointerClick(const PointerEvent& event) override;
    void OnUpdate(FrameTime) override;
    void OnPaint(Painter& painter) override;
    void OnPainted(Painter& painter) override;

private:
    void Take(const engine::Typing& typing);
    void Insert(const std::string& text);
    void Erase(std::size_t from, std::size_t to);
    bool EraseChosen();
    void MoveTo(std::size_t place, bool keepStart);
    std::string Chosen() const;
    void Show();
    Rect AreaOf(std::size_t place) const;
    Rect CaretArea() const;

    Label* label_ = nullptr;
    std::u32string text_;
    std::string hint_, composing_;
    std::size_t caret_ = 0, start_ = 0, most_ = 0;  // what lies between start and caret is chosen
    std::function<void(const std::string&)> changed_, done_, ended_;
    std::string before_;  // Begin
    bool typing_ = false;
    float shift_ = 0;  // of a text that is wider than its field
};

}  // namespace kelvrax::engine
