// What a status does by itself as long as it lasts, where its row is not enough. It is added before the status is
// activated, and goes with it:
//   status.Add<StatusRegeneration>(1.f, 20.f);
#pragma once

#include <functional>

namespace kelvrax {

class Entity;
class StatusAbility;

class StatusBehaviour {
public:
    virtual ~StatusBehaviour() = default;
    virtual void OnActivate() = 0;

protected:
    StatusAbility& Status() const { return *status_; }
    // Calls again and again, until the status ends or what it returns is destroyed.
    Entity& Every(float seconds, std::function<void()> call);

private:
    friend class StatusAbility;
    StatusAbility* status_ = nullptr;
};

}  // namespace kelvrax
