// Something that is on or off and changes when it is tapped. How that looks is the markup's matter: a switch with a
// knob, or anything that the state on="1" changes. Toggles of a group take turns.
#pragma once

#include <functional>

#include "engine/scene/Node.h"

namespace kelvrax::engine {

class ToggleGroup;

class Toggle : public Component {
public:
    bool Value() const { return value_; }
    void Set(bool value, bool notify = false);
    void SetChanged(std::function<void(bool)> listener) { changed_ = std::move(listener); }
    void Join(ToggleGroup& group);

    void OnCreate() override;

private:
    void Tap();

    bool value_ = false;
    std::function<void(bool)> changed_;
    Ref<ToggleGroup> group_;
};

// At most one of its toggles is on, and a tap never turns that one off.
class ToggleGroup : public Trackable {
public:
    Toggle* Chosen() const;

private:
    friend class Toggle;
    void TurnOthersOff(const Toggle& chosen, bool notify);

    std::vector<Ref<Toggle>> toggles_;
};

}  // namespace kelvrax::engine
