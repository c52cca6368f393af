// The cover over a change of scene. Whoever leaves a scene shows it and goes on once it covers everything; the next
// scene hides it when it is ready. It stays for a moment at least, keeps touches away, and outlives scenes and forms.
#pragma once

#include <functional>
#include <span>
#include <string_view>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace kelvrax {

class CATransition : public engine::Component {
public:
    using Action = std::function<void()>;

    // `covered` runs when nothing of the scene is seen any more; never while a change of scene is under way. A scene
    // that has just arrived may lead on to another one.
    static void Show(Action covered);
    static void ShowSlimeTown(Action covered);
    static void ShowIsLand(Action covered);
    static void ShowGolf(Action covered);
    static void ShowBingo(Action covered);
    static void ShowDragonNest(Action covered);
    static void ShowSlimeExpedition(Action covered);
    static void ShowMiningClickerGame(Action covered) { Show(std::move(covered)); }

    static void Hide(Action uncovered = {});  // runs when the cover is gone; never where there is none
    static void ForceHide();                  // at once
    static bool IsShown() { return Get().isShown_; }

protected:
    void OnRealTick(float dt) override;

private:
    static CATransition& Get();  // made when first needed
    static void Show(std::span<const std::string_view> tips, bool green, Action covered);
    void Cover(std::string_view tip, Action covered);
    void HideDes(Action uncovered);
    void Uncover();
    void FadeTo(float alpha, Action done);

    bool isShown_ = false, needHide_ = false;
    float shownFor_ = 0;
    Action uncovered_;
    engine::Ref<engine::Tween> fade_;
};

}  // namespace kelvrax
