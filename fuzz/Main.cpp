// fuzz [SECONDS]: damages each target's seeds in turn. The same inputs come in the same order every time, so that the
// number that a crash prints finds its input again: fuzz TARGET NUMBER
#include <fmt/core.h>
#include <sanitizer/asan_interface.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <random>

#include "Fuzz.h"
#include "engine/base/Log.h"

namespace {

const char* target = "";
std::uint32_t number = 0;

void TellInput() {
    fmt::print(stderr, "The input was: fuzz {} {}\n", target, number);
}

std::string Damaged(const std::vector<std::string>& seeds, std::uint32_t number) {
    std::mt19937 random(number);
    const auto below = [&](std::size_t limit) { return limit ? random() % limit : 0; };
    std::string input = seeds[below(seeds.size())];
    for (std::size_t changes = 1 + below(4); changes > 0; --changes) {
        const std::size_t at = below(input.size() + 1);
        const std::size_t size = below(std::min<std::size_t>(input.size() - at, 16) + 1);
        switch (below(6)) {
            case 0:
                input.resize(at);
                break;
            case 1:
                input.erase(at, size);
                break;
            case 2:
                input.insert(at, input.substr(below(input.size() + 1), 16));
                break;
            case 3:
                input.insert(at, 1 + below(6), "\xff\x7f\x80\0{[<\"-9"[below(10)]);
                break;
            default:
                if (at < input.size()) input[at] = static_cast<char>(below(2) ? random() : input[at] ^ (1 << below(8)));
        }
    }
    return input;
}

void Run(const Fuzz::Target& fuzz, std::uint32_t round) {
    target = fuzz.name.c_str();
    number = round;
    const std::string input = Damaged(fuzz.seeds, round);
    const std::vector<char> exact(input.begin(),
                                  input.end());  // without a byte to spare, where the sanitizer sees its end
    alarm(10);
    try {
        fuzz.run({exact.data(), exact.size()});
    } catch (const std::exception&) {
        // a refusal
    }
    alarm(0);
}

}  // namespace

int main(int count, char** words) {
    __asan_set_death_callback(TellInput);
    kelvrax::engine::Log::ShowFrom(kelvrax::engine::LogLevel::Fatal);
    if (count == 3) {
        for (const Fuzz::Target& fuzz : Fuzz::All()) {
            if (fuzz.name == words[1]) Run(fuzz, static_cast<std::uint32_t>(std::atoll(words[2])));
        }
        return 0;
    }
    const double seconds = (count > 1 ? std::atof(words[1]) : 5) / static_cast<double>(Fuzz::All().size());
    for (const Fuzz::Target& fuzz : Fuzz::All()) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        std::uint32_t rounds = 0;
        while (std::chrono::steady_clock::now() < end) Run(fuzz, ++rounds);
        fmt::print("{}: {} inputs\n", fuzz.name, rounds);
    }
}
