// What an icon at the edge of the home does beyond opening the form of its row. Most have none.
//   class BattlePassUnlockHandler final : public SpecialUnlockHandler {
//       std::string DotName() const override { return "battlePass"; }
//   };
//   REGISTER_HOME_ICON(BattlePassUnlockHandler, "Common", 9);   // the module with that id; "Gift": the activity
//   REGISTER_HOME_ICONS(GiftUnlockHandler, "Gift");             // all others of a type, each with its own
//   GiftUnlockHandler(bizId)
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/app/Registry.h"

namespace kelvrax {

class HomeIconButton;
namespace engine {
class Node;
}

class SpecialUnlockHandler {
public:
    virtual ~SpecialUnlockHandler() = default;

    virtual std::optional<bool> CanUnlock() { return std::nullopt; }  // none: by the wave of its row
    virtual int SharedIcon() const { return 0; }                      // the module whose icon stands for this one, too
    virtual const engine::Node* Place() const { return nullptr; }     // where it is, if it has no icon
    virtual void HandleUnlock() {}                                    // once, when its module has unlocked
    virtual void Renew() {}                                           // stores what begins or ends as the home shows it
    virtual bool IsShown() { return true; }                           // false: there is no icon for now
    virtual std::string DotName() const { return {}; }                // of the dot that it follows, data/player/Dots.h
    virtual std::optional<bool> IsDue() const;                        // whether that one is; none: it has none
    virtual void Refresh(HomeIconButton&) {}                          // its time, or a dot of its own
    virtual bool PreOpenForm(HomeIconButton&, bool /*fromUnlock*/) { return true; }  // false: it has opened it itself

    static SpecialUnlockHandler* Of(std::string_view type, int bizId);  // none: there is nothing special about it
    static bool Register(std::string_view type, int bizId, std::unique_ptr<SpecialUnlockHandler> handler);
    using Maker = std::unique_ptr<SpecialUnlockHandler> (*)(int bizId);
};

}  // namespace kelvrax

#define REGISTER_HOME_ICONS(Class, type)                                                                            \
    static const bool registered##Class = ::kelvrax::engine::Registry<::kelvrax::SpecialUnlockHandler::Maker>::Add( \
        type,                                                                                                       \
        [](int bizId) -> std::unique_ptr<::kelvrax::SpecialUnlockHandler> { return std::make_unique<Class>(bizId); })

#define REGISTER_HOME_ICON(Class, type, bizId) \
    static const bool registered##Class =      \
        ::kelvrax::SpecialUnlockHandler::Register(type, bizId, std::make_unique<Class>())
