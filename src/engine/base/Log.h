// The log. Debug, Info, Warning, Error and Fatal take a format text and its values.
// Nothing secret goes in here: the file may be sent along with a problem report.
#pragma once

#include <fmt/core.h>

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace kelvrax::engine {

enum class LogLevel { Debug, Info, Warning, Error, Fatal };

class Log {
public:
    template <class... A>
    static void Debug(fmt::format_string<A...> text, A&&... args) {
        Write(LogLevel::Debug, text, fmt::make_format_args(args...));
    }
    template <class... A>
    static void Info(fmt::format_string<A...> text, A&&... args) {
        Write(LogLevel::Info, text, fmt::make_format_args(args...));
    }
    template <class... A>
    static void Warning(fmt::format_string<A...> text, A&&... args) {
        Write(LogLevel::Warning, text, fmt::make_format_args(args...));
    }
    template <class... A>
    static void Error(fmt::format_string<A...> text, A&&... args) {
        Write(LogLevel::Error, text, fmt::make_format_args(args...));
    }
    template <class... A>
    static void Fatal(fmt::format_string<A...> text, A&&... args) {
        Write(LogLevel::Fatal, text, fmt::make_format_args(args...));
    }

    // "what: message of the exception", as an error.
    static void Exception(std::string_view what, const std::exception& error);

    static void ToFile(const std::string& path);
    static void ShowFrom(LogLevel level);  // on the terminal; the file takes everything

    // Sees every line while it lives; tests use it to expect errors.
    using Listener = std::function<void(LogLevel, std::string_view)>;
    class Listening {
    public:
        explicit Listening(Listener listener);
        ~Listening();
        Listening(const Listening&) = delete;
        Listening& operator=(const Listening&) = delete;

    private:
        int id_;
    };

private:
    static void Write(LogLevel level, fmt::string_view text, fmt::format_args args);
};

}  // namespace kelvrax::engine
