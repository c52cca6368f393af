// Base of everything that is shown and given back to its pool: forms, item views, entities. It sits on the top node of
// its layout and lives as long as that does; OnInit runs once, the other hooks at each showing.
// What it starts through its Scope ends with the showing, and so do all Refs to it.
#pragma once

#include <list>
#include <stdexcept>
#include <string>

#include "engine/app/Scope.h"
#include "engine/app/UserData.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

class Stage;
struct ViewShelf;

class View : public Component, public Scope {
public:
    int Id() const { return id_; }  // of this showing, never used again; 0: hidden
    bool Shown() const { return id_ != 0; }
    void Hide();
    const UserData& GetUserData() const { return data_; }
    const std::string& Asset() const;  // the layout's name

    // The nearest view around this one that is a T; it must be there.
    template <class T>
    T& Owner() const {
        const Node* parent = GetNode().Parent();
        T* owner = parent ? parent->GetInParents<T>() : nullptr;
        if (!owner) throw std::logic_error(std::string(GetNode().Name()) + " lies in no " + std::string(TypeName<T>()));
        return *owner;
    }

protected:
    virtual void OnInit() {}     // once, before the first OnShow
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnRecycle() {}  // later in the frame, before it goes back to its pool
    virtual bool Takes(const UserData&) const { return true; }  // false: it can't be shown with this
    void OnDestroy() override;

private:
    friend class Scope;
    friend class Stage;
    Stage* stage_ = nullptr;
    ViewShelf* shelf_ = nullptr;  // of its pool
    Scope* owner_ = nullptr;
    std::list<View*>::iterator inOwner_;
    std::size_t inStage_ = 0;
    UserData data_;
    int id_ = 0;
    bool ready_ = false;  // OnInit has run
    bool hiding_ = false;
};

}  // namespace kelvrax::engine
