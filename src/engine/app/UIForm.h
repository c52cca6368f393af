// A screen, a window, a pop-up or a tip, opened by its id. Forms of one depth lie on each other in the order in which
// they were opened. Close takes a form off the screen within the call; its object lives on until the end of the frame,
// so that a form may close itself anywhere.
#pragma once

#include <string>
#include <vector>

#include "engine/app/View.h"

namespace kelvrax::engine {

class UIForm : public View {
public:
    static constexpr Turn UpdateTurn = Turn::Forms;

    // How, for those who keep count of forms: "hand", the player closed it; "get", and took what it offered; "": it
    // went by itself.
    void Close(std::string_view how = "hand");
    const Markup::Form& Row() const { return *row_; }  // what the layout says of the form
    int Depth() const { return GetNode().Order().value_or(0); }

protected:
    virtual void OnOpen() {}
    virtual void OnClose() {}
    virtual void OnCloseClick() { Close(); }  // the layout's close button, or a tap beside the window

private:
    friend class UIForms;
    void OnShow() final;
    void OnHide() final;
    void BindCloseButtons();
    void Arrive();

    static inline const Markup::Form* opening_ = nullptr;
    const Markup::Form* row_ = opening_;
    bool bound_ = false;                               // its close buttons
    std::vector<std::pair<Ref<Node>, Vec3>> windows_;  // with their own scales
};

class UIForms {
public:
    static constexpr int DepthFactor = 100;  // drawing orders between two forms, for what they hold

    // None: there is no such form, only one may be open and is, or it can't be shown with this data.
    static UIForm* Open(int id, UserData data = {});
    static UIForm* Get(int id);                // of several the one opened last
    static const std::vector<UIForm*>& All();  // in the order opened
    static void CloseAll();

    struct Observer {
        void (*opened)(const UIForm& form) = nullptr;
        void (*closed)(const UIForm& form, std::string_view how) = nullptr;
    };
    static void Observe(Observer observer);  // just one

private:
    friend class UIForm;
    static void Arrange();
};

}  // namespace kelvrax::engine
