// The home scene, one for each difficulty. It shows the player what has changed since they left, and where they were.
#pragma once

#include "app/scenes/SceneProcedure.h"

namespace kelvrax {

class ProcedureHome : public SceneProcedure {
public:
    ProcedureHome() : ProcedureHome(GameMode::Normal) {}

protected:
    explicit ProcedureHome(GameMode mode) : mode_(mode) {}

private:
    void OnEnter() override;
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override;

    bool ShowReachedWorld() const;  // whether it has just been unlocked
    bool ShowRetrunMaterailUI(const std::string& from, std::function<void()> then) const;
    static void DecideUnlockModel(bool unLocked, const std::string& from);
    void GoWhereThePlayerWas(const std::string& from, const std::string& page) const;
    static void ScrollToTravelledWorld();
    void DeliverOpenOrders();

    const GameMode mode_;
};

class ProcedureHardModeHome final : public ProcedureHome {
public:
    ProcedureHardModeHome() : ProcedureHome(GameMode::Hard) {}
};

class ProcedureHellModeHome final : public ProcedureHome {
public:
    ProcedureHellModeHome() : ProcedureHome(GameMode::Hell) {}
};

}  // namespace kelvrax
