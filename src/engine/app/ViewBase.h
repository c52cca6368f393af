// What views and their panels have in common: the nodes of their layout, taps, and the end of all they have started.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/app/Scope.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "engine/ui/Markup.h"

// In the class of a view or panel: a reference to the part of its layout that has this name as its id.
#define UI_NODE(Type, name) Type& name = Bind<Type>(#name)

namespace kelvrax::engine {

class Panel;

class ViewBase : public Component, public Scope {
public:
    ~ViewBase() override;

    int Id() const { return id_; }  // of this showing, never used again; 0: hidden
    bool Shown() const { return id_ != 0; }

    // The T of the layout's node `id`: a component of it, or the Node itself. None: there is no such.
    template <class T>
    T* Find(std::string_view id) const {
        Node* node = Markup::Find(GetNode(), id);
        if constexpr (std::is_same_v<T, Node>)
            return node;
        else if constexpr (requires { T::MadeByClass; })
            return node ? &Joined(node->GetOrAdd<T>()) : nullptr;
        else
            return node ? node->Get<T>() : nullptr;
    }
    // The same where it must be there. If it isn't, that is reported, and something unseen takes its place.
    template <class T>
    T& Bind(std::string_view id) {
        if (T* found = Find<T>(id)) return *found;
        Node& substitute = Substitute(id, TypeName<T>());
        if constexpr (std::is_same_v<T, Node>)
            return substitute;
        else
            return Joined(substitute.Add<T>());
    }

    // Does the action at each tap, with a sound. While a Task that it returned runs, no button of this view does
    // anything; one that returns false had no effect and makes no sound.
    static constexpr int UsualSound = -1;
    template <class F>
    void Click(Button& button, F action, RowId sound = UsualSound) {
        button.AddClick([this, action = std::move(action), sound]() mutable {
            if (busy_ || !Shown()) return;
            using Result = std::invoke_result_t<F>;
            if constexpr (std::is_same_v<Result, bool>) {
                if (action()) PlayTap(sound.value);
            } else {
                PlayTap(sound.value);
                if constexpr (std::is_void_v<Result>)
                    action();
                else
                    busy_ = Run(action());
            }
        });
    }
    template <class C, class R>
    void Click(Button& button, R (C::*action)(), RowId sound = UsualSound) {
        Click(
            button, [this, action] { return (static_cast<C*>(this)->*action)(); }, sound);
    }
    // The same for what a second click would undo, or do to what has come there: a double tap is one click.
    template <class... Action>
    void ClickOnce(Button& button, Action... action) {
        button.SetClicksOnce();
        Click(button, std::move(action)...);
    }
    static void SetTapSound(void (*play)(int sound)) { tapSound_ = play; }

    bool IsBusy() const;  // with what a tap on it, or on anything in it, has started

    // The nearest view around this one that is a T; it must be there.
    template <class T>
    T& Owner() const {
        const Node* parent = GetNode().Parent();
        T* owner = parent ? parent->GetInParents<T>() : nullptr;
        if (!owner) throw std::logic_error(std::string(GetNode().Name()) + " lies in no " + std::string(TypeName<T>()));
        return *owner;
    }

protected:
    virtual void OnInit() {}  // once, before the first OnShow
    virtual void OnShow() {}
    virtual void OnHide() {}

    // Panels are ready before the view that holds them, and stay until it has said its last word.
    void InitPanels();
    void ShowPanels();
    void HidePanels();

    int id_ = 0;

private:
    friend class Panel;
    template <class T>
    T& Joined(T& part) const {
        if constexpr (std::is_base_of_v<Panel, T>) Join(part);
        return part;
    }
    void Join(Panel& panel) const;
    Node& Substitute(std::string_view id, std::string_view type);
    static void PlayTap(int sound) {
        if (tapSound_) tapSound_(sound);
    }
    static inline void (*tapSound_)(int sound) = nullptr;

    mutable std::vector<Panel*> panels_;  // in the order in which they were first asked for
    Ref<Routine> busy_;                   // with what a tap has started
};

}  // namespace kelvrax::engine
