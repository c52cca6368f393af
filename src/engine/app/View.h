// Base of everything that is shown and given back to its pool: forms, item views, entities. It sits on the top node of
// its layout and lives as long as that does; OnInit runs once, the other hooks at each showing.
// What it starts through its Scope ends with the showing, and so do all Refs to it.
//   UI_NODE(Button, btnTake);                                  the layout's node of that id, inside the class
//   void OnInit() override { Click(btnTake, [this] { … }); }   may return a Task
#pragma once

#include <list>
#include <string>

#include "engine/app/UserData.h"
#include "engine/app/ViewBase.h"

namespace kelvrax::engine {

class Stage;
struct ViewShelf;

class View : public ViewBase {
public:
    void Hide();
    void Retire();  // the same once no tap on it is at work any more; until then it is just not seen
    const UserData& GetUserData() const { return data_; }
    const std::string& Asset() const;  // the layout's name

protected:
    virtual void OnRecycle() {}                                 // later in the frame, before it goes back to its pool
    virtual bool Takes(const UserData&) const { return true; }  // false: it can't be shown with this
    void OnDestroy() override;

private:
    friend class Scope;
    friend class Stage;
    Task<> HideWhenDone();

    Stage* stage_ = nullptr;
    ViewShelf* shelf_ = nullptr;  // of its pool
    Scope* owner_ = nullptr;
    std::list<View*>::iterator inOwner_;
    std::size_t inStage_ = 0;
    UserData data_;
    bool ready_ = false;  // OnInit has run
    bool hiding_ = false;
};

}  // namespace kelvrax::engine
