#include "engine/device/Device.h"

#include <SDL.h>

#include <algorithm>
#include <fstream>
#include <random>

#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/SafeFile.h"

namespace kelvrax::engine {
namespace {

std::string clipboard;  // without a window
int frameRate = 60;
bool developmentBuild = false;

std::string NewId() {
    std::random_device chance;
    std::string id;
    for (int i = 0; i < 4; ++i) id += fmt::format("{:08x}", chance());
    return id;
}

bool IsId(std::string_view text) {
    return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

}  // namespace

bool Device::HasDisplay() {
    const char* driver = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetCurrentVideoDriver() : nullptr;
    return driver && std::string_view(driver) != "offscreen";
}

std::string Device::ClipboardText() {
    if (!HasDisplay()) return clipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Device::SetClipboardText(const std::string& text) {
    clipboard = text;
    if (HasDisplay()) SDL_SetClipboardText(text.c_str());
}

void Device::OpenUrl(const std::string& url) {
    const bool known = url.starts_with("https://") || url.starts_with("http://") || url.starts_with("mailto:");
    if (!known) return Log::Warning("This address isn't opened: {}", url);
    if (!HasDisplay()) return Log::Info("Would open {}", url);
    if (SDL_OpenURL(url.c_str()) != 0) Log::Warning("{} can't be opened: {}", url, SDL_GetError());
}

const std::string& Device::UniqueId() {
    static std::filesystem::path file;
    static std::string id;
    const std::filesystem::path path = SaveFolder::Get() / "device-id";
    if (file == path) return id;
    file = path;
    id.clear();
    try {
        if (std::filesystem::exists(path)) id = SafeFile::Read(path);
        if (!IsId(id)) SafeFile::Write(path, id = NewId());
    } catch (const std::exception& error) {
        Log::Exception("The device's id can't be kept", error);
    }
    return id;
}

std::string Device::Model() {
    std::ifstream product("/sys/devices/virtual/dmi/id/product_name");
    std::string name;
    std::getline(product, name);
    return name.empty() ? "PC" : name;
}

std::optional<float> Device::Battery() {
    int percent = -1;
    SDL_GetPowerInfo(nullptr, &percent);
    if (percent < 0) return {};
    return static_cast<float>(percent) / 100;
}

int Device::FrameRate() {
    return frameRate;
}
void Device::SetFrameRate(int framesASecond) {
    frameRate = std::clamp(framesASecond, 1, 240);
}
bool Device::DevelopmentBuild() {
    return developmentBuild;
}
void Device::SetDevelopmentBuild(bool development) {
    developmentBuild = development;
}

}  // namespace kelvrax::engine
