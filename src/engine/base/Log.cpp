/*
 * Formats each line and passes it to one spdlog logger, then to the listeners, all under one
 * mutex. The logger begins with the terminal alone, and ToFile adds a file. The logger lets
 * everything through, and the terminal has its own level on top, so ShowFrom doesn't affect the
 * file.
 */
#include "engine/base/Log.h"

#include <spdlog/sinks/rotating_file_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <map>
#include <mutex>

namespace kelvrax::engine {
namespace {

struct Sinks {
    std::shared_ptr<spdlog::sinks::stderr_color_sink_mt> terminal =
        std::make_shared<spdlog::sinks::stderr_color_sink_mt>();
    spdlog::logger logger{"kelvrax", terminal};
    std::recursive_mutex mutex;  // a listener may log
    std::map<int, Log::Listener> listeners;
    int lastListener = 0;

    Sinks() {
        logger.set_level(spdlog::level::debug);
        logger.set_pattern("%H:%M:%S.%e %^%L%$ %v");
        logger.flush_on(spdlog::level::debug);  // few lines; the last ones are there however the game ends
        terminal->set_level(spdlog::level::warn);
    }
};

Sinks& TheSinks() {
    static Sinks sinks;
    return sinks;
}

// The level is the index, so the array must keep the order of LogLevel.
spdlog::level::level_enum ToSpdlog(LogLevel level) {
    constexpr spdlog::level::level_enum levels[] = {spdlog::level::debug, spdlog::level::info, spdlog::level::warn,
                                                    spdlog::level::err, spdlog::level::critical};
    return levels[static_cast<int>(level)];
}

}  // namespace

void Log::Write(LogLevel level, fmt::string_view text, fmt::format_args args) {
    const std::string line = fmt::vformat(text, args);
    Sinks& sinks = TheSinks();
    const std::lock_guard lock(sinks.mutex);
    sinks.logger.log(ToSpdlog(level), line);
    // A copy, since a listener may create or destroy a Listening and so change the map during the
    // loop. A listener that logs is called again for its own line and must not do so every time.
    const auto listeners = sinks.listeners;
    for (const auto& [id, listener] : listeners) listener(level, line);
}

void Log::Exception(std::string_view what, const std::exception& error) {
    Error("{}: {}", what, error.what());
}

void Log::ToFile(const std::string& path) {
    Sinks& sinks = TheSinks();
    const std::lock_guard lock(sinks.mutex);
    // 5 << 20 bytes are 5 MiB.
    constexpr std::size_t Largest = 5 << 20, Earlier = 5;
    try {
        // The file is opened before the assignment, so if that fails the terminal stays in place,
        // and the message below goes there. The last argument starts a new file at each opening.
        sinks.logger.sinks() = {sinks.terminal,
                                std::make_shared<spdlog::sinks::rotating_file_sink_mt>(path, Largest, Earlier, true)};
    } catch (const spdlog::spdlog_ex& error) {  // no reason not to play
        Exception("There is no log file", error);
    }
}

void Log::ShowFrom(LogLevel level) {
    TheSinks().terminal->set_level(ToSpdlog(level));
}

Log::Listening::Listening(Listener listener) {
    Sinks& sinks = TheSinks();
    const std::lock_guard lock(sinks.mutex);
    id_ = ++sinks.lastListener;
    sinks.listeners.emplace(id_, std::move(listener));
}

// Waits for a Write on another thread to finish, so that thread can't call the listener
// afterwards.
Log::Listening::~Listening() {
    Sinks& sinks = TheSinks();
    const std::lock_guard lock(sinks.mutex);
    sinks.listeners.erase(id_);
}

}  // namespace kelvrax::engine
