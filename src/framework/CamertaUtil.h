// How the battlefield makes room for itself on wide screens. Only for what is seen: no rule of a battle asks for it.
#pragma once

#include "framework/AdapterComponent.h"

namespace kelvrax {

class CamertaUtil {
public:
    static bool ipadFlag() { return AdapterComponent::ActualDeviceAspect() >= 0.58f; }  // a tablet's shape
    static bool isBigWidthFlag() { return !ipadFlag() && TallestAspect - Tallness() > 0.28f; }
    static float ipadRate() { return Tallness() / TallestAspect; }  // how much smaller things are there

private:
    static constexpr float TallestAspect = 2.08f;
    static float Tallness() { return 1 / AdapterComponent::ActualDeviceAspect(); }
};

}  // namespace kelvrax
