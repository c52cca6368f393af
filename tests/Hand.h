// A form on a screen of one pixel a unit, and the finger that works it.
#pragma once

#include <memory>
#include <string>

#include "engine/device/Input.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Markup.h"
#include "engine/ui/Pointer.h"

// Builds a form from markup in a scene tree of its own and works it without the app. Press, Move
// and Release each change the input and run one frame, in which the pointer sees the touches
// before the tree steps, so a test can check the result right after the call.
class Hand {
public:
    using Vec2 = kelvrax::engine::Vec2;

    explicit Hand(const std::string& form) {
        namespace engine = kelvrax::engine;
        engine::Screen::SetPixels({1125, 2340});
        engine::Input::Reset();
        markup.Read("form.xml", "<ui>" + form + "</ui>");
        view = &engine::Canvas::Of(tree).Add(markup.Make("F"));
        Frame();
    }

    // The id must exist in the form: what Find returns is dereferenced unchecked.
    kelvrax::engine::Node& operator[](std::string_view id) const { return *kelvrax::engine::Markup::Find(*view, id); }
    template <class T>
    T& Get(std::string_view id) const {
        return *(*this)[id].Get<T>();
    }

    Vec2 MiddleOf(std::string_view id) const {
        const auto& node = (*this)[id];
        return node.WorldMatrix() * node.LocalRect().Center();
    }
    void Press(Vec2 at) {
        kelvrax::engine::Input::Press(at);
        Frame();
    }
    void Move(Vec2 to) {
        kelvrax::engine::Input::Move(to);
        Frame();
    }
    void Release() {
        kelvrax::engine::Input::Release();
        Frame();
    }
    void Tap(Vec2 at) {
        Press(at);
        Release();
    }
    void Tap(std::string_view id) { Tap(MiddleOf(id)); }

    void Frame(float seconds = 0.02f) {
        kelvrax::engine::Input::NextFrame();
        pointer.Update(kelvrax::engine::Input::Touches());
        tree.Step({seconds, seconds});
    }
    void Wait(float seconds) {
        // Rounds up to whole frames: Wait(0.05f) runs three, 0.06 seconds in all.
        for (; seconds > 0; seconds -= 0.02f) Frame();
    }

    kelvrax::engine::Markup markup;
    kelvrax::engine::SceneTree tree;
    // Refers to the tree, so it must be declared after it.
    kelvrax::engine::Pointer pointer{tree};
    kelvrax::engine::Node* view;
};
