// Whatever takes part in a fight besides what is seen of it: fighters, their statuses, skills, executions and effects.
// A parent owns its children; the CombatContext owns the fighters. Who else knows one keeps a Ref. A destroyed entity
// loses its Refs and its children at once and its memory with the end of the frame, so code that still runs on it, or
// holds it as a plain reference during a call, can finish.
//   auto& status = AddChild<StatusAbility>(config);   // StatusAbility(Entity* parent, const StatusConfig& config)
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace kelvrax {

class Entity : public engine::Trackable {
public:
    explicit Entity(Entity* parent);  // in its parent's battle area
    explicit Entity(std::string battleAreaName);
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;
    ~Entity() override;

    std::int64_t Id() const { return id_; }  // never used twice in one run
    std::string Name;
    const std::string& BattleAreaName() const { return battleAreaName_; }
    Entity* Parent() const { return parent_; }
    template <class T>
    T* GetParent() const {
        return dynamic_cast<T*>(parent_);
    }

    template <class T, class... Args>
    T& AddChild(Args&&... args) {
        return static_cast<T&>(Adopt(std::make_unique<T>(this, std::forward<Args>(args)...)));
    }
    Entity& Adopt(std::unique_ptr<Entity> child);
    const std::vector<std::unique_ptr<Entity>>& Children() const { return children_; }
    template <class T>
    std::vector<T*> GetTypeChildren() const {
        std::vector<T*> found;
        for (const auto& child : children_)
            if (T* typed = dynamic_cast<T*>(child.get())) found.push_back(typed);
        return found;
    }

    void Destroy();  // again: nothing
    bool IsDisposed() const { return disposed_; }

protected:
    // Each frame of game time from the next one on, while neither the battle nor its area stands still.
    void SetUpdating(bool updating);
    virtual void Update(float /*dt*/) {}
    virtual void OnDestroy() {}  // once; children are still there

private:
    friend class MasterEntity;

    std::int64_t id_;
    Entity* parent_ = nullptr;
    std::string battleAreaName_;
    std::vector<std::unique_ptr<Entity>> children_;
    int updatingAt_ = -1;  // in the master's list
    bool disposed_ = false;
};

}  // namespace kelvrax
