// The game server's clock. Resets, countdowns and unique codes go by it, never by the device's own, which the player
// can set. The time is fetched once and then runs on with the frames. After the app was away it counts as stale: the
// next asynchronous read asks the server again, the others keep the running clock until then.
#pragma once

#include <functional>
#include <map>

#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

class ServerTimeComponent {
public:
    using Success = std::function<void(DateTime)>;
    using Failure = std::function<void(std::string_view reason)>;

    static void SetServerURL(std::string url);  // the game server's address with the path of its game endpoints
    static void SetServerTime(DateTime time);
    static void AddSleep(double seconds);  // of the whole machine: no frame has counted them
    static void SetIsPaused(bool stale);
    static void SetTestPaused();  // for testers: the next asynchronous read asks the server; development builds only
    static void Reset();          // nothing is known; tests begin like that

    // One of the callbacks runs, at once when the time is known.
    static void GetServerTime(Success success, Failure failure);
    static void ForceRefreshServerTime(Success success, Failure failure);
    // Fails with "Disable version" when this version of the app may not be used any more.
    static void GetServerTimeAndCheckVersion(const std::map<std::string, std::string>& parameters, Success success,
                                             Failure failure);

    // The device's time while the server's isn't known.
    static DateTime GetServerTime();    // to whole seconds
    static DateTime GetServerDate();    // when the server's day began
    static std::int64_t GetTimeLeft();  // of the server's day, s
    static std::string GetServerTimeStr();
    static std::string GetServerDateStr();
    static double GetServerTimeTotalSeconds();
    static std::int64_t GetMillisecondTimestamp();

    static std::int64_t GetServerTimeTotalMilliSeconds();  // always the device's own clock
};

}  // namespace kelvrax
