// What the game asks of the machine it runs on.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace kelvrax::engine {

class Device {
public:
    static bool HasDisplay();  // somebody can see and hear the game
    static std::string ClipboardText();
    static void SetClipboardText(const std::string& text);
    static void OpenUrl(const std::string& url);  // in the browser; only web and mail addresses
    static void Vibrate() {}                      // no machine of ours can

    static const std::string& UniqueId();  // made at first, kept in the save folder
    static std::string Model();
    static std::optional<float> Battery();  // 0 to 1
    // A server may run on this machine, so only a request can find out that there is no way.
    static bool NetworkReachable() { return true; }

    static int FrameRate();  // what the main loop aims at
    static void SetFrameRate(int framesASecond);

    static bool DevelopmentBuild();  // shows the developers' panels
    static void SetDevelopmentBuild(bool development);
    static std::string_view Version() { return "1.0.0"; }
};

}  // namespace kelvrax::engine
