// A screen, a window, a pop-up or a tip. Forms are opened by their id; those of one depth lie on each other in the order
// in which they were opened. Close takes a form off the screen within the call; the object lives on until the end of the
// frame, so that a form may close itself anywhere.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/app/View.h"

namespace kelvrax::engine {

struct FormRow {
    int id = 0;
    std::string name;                  // of the layout
    std::string group;
    bool allowMultiInstance = false;
    bool pauseCoveredUIForm = false;   // what lies below it stands still
    const ViewType* type = nullptr;    // its class
};

class UIForm : public View {
public:
    static constexpr Turn UpdateTurn = Turn::Forms;

    void Close() { Hide(); }
    const FormRow& Row() const;
    int Depth() const { return GetNode().Order().value_or(0); }

protected:
    virtual void OnOpen() {}
    virtual void OnClose() {}

private:
    void OnShow() final;
    void OnHide() final;
};

class UIForms {
public:
    static constexpr int DepthFactor = 100;  // drawing orders between two forms, for what they hold

    static void SetTable(std::function<const FormRow*(int id)> table);
    static void AddUIGroup(const std::string& name, int depth);  // in steps of one form; groups may share a depth

    // None: there is no such form, only one may be open and is, or it can't be shown with this data.
    static UIForm* Open(int id, UserData data = {});
    static UIForm* Get(int id);                // of several the one opened last
    static const std::vector<UIForm*>& All();  // in the order opened
    static void CloseAll();

private:
    friend class UIForm;
    static void Arrange();
};

}  // namespace kelvrax::engine
