// The service that keeps a profile of each player beside what they do. It hears nothing before somebody has signed in,
// nor without an address.
//   Statistics::Track("power_up", {{"trigger_reason", "level_up"}, {"change_value", 120}});
#pragma once

#include "framework/AppMetricaUtility.h"

namespace kelvrax {

class Statistics {
public:
    // Whoever takes the lines: the account they are about, what it is, and its values.
    using Service = std::function<void(const std::string& account, const std::string& what, const Parameters& values)>;
    static void Start(Service service) { service_ = std::move(service); }
    // Into the file that the deployment names; in development builds there always is one.
    static void StartFromDeployment();

    static void AfterSignIn(const std::string& account, const std::string& name);  // who plays from now on
    static bool Hears() { return service_ && !account_.empty(); }

    static void Track(const std::string& event, const Parameters& values);
    static void SetCommon(const Parameters& properties) { Track("$super_set", properties); }  // of all reports
    static void Set(const Parameters& properties) { Track("$user_set", properties); }         // of the player
    static void Paid(double yuan, const std::string& orderId, const std::string& reason);
    static void AdShown(const std::string& placement);

private:
    static inline Service service_;
    static inline std::string account_;
};

}  // namespace kelvrax
