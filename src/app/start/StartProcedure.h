// Base of the procedures between the launch and the first scene. Each does its work as one task behind the loading
// screen and enters the next one at its end. When the work fails the player can try again: nobody is left in front of a
// bar that stands still.
#pragma once

#include <string>
#include <string_view>

#include "app/start/UILoadingFormCNS.h"
#include "engine/app/Procedure.h"

namespace kelvrax {

class StartProcedure : public engine::Procedure {
protected:
    StartProcedure(std::string_view step, LoadingState shown) : step_(step), shown_(shown) {}

    virtual Task<> Work() = 0;
    virtual const char* WhyItFailed() const { return "Please check your network and retry."; }
    void OnEnter() override;
    void OnLeave() override;

    static Task<> OfferNewVersion();  // there is no other way on

    static UILoadingFormCNS& Loading() { return UILoadingFormCNS::Get(); }

private:
    Task<> WorkUntilDone();

    const std::string_view step_;  // for the statistics; empty: they hear of parts of it
    const LoadingState shown_;
};

}  // namespace kelvrax
