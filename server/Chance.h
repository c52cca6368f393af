// What chance decides at the server. Requests are answered one after the other, so all of them draw from one source.
#pragma once

#include <random>
#include <vector>

namespace kelvrax::server {

class Chance {
public:
    static void Seed(std::uint32_t seed) { source_.seed(seed); }  // for tests: the same draws each time

    static int Between(int least, int most) { return std::uniform_int_distribution(least, most)(source_); }

    // The place of one of them, each as likely as its weight says.
    template <class T, class W>
    static std::size_t Place(const std::vector<T>& from, W T::*weight) {
        int all = 0;
        for (const T& one : from) all += static_cast<int>(one.*weight);
        int rest = Between(1, all);
        std::size_t place = 0;
        while (place + 1 < from.size() && (rest -= static_cast<int>(from[place].*weight)) > 0) ++place;
        return place;
    }
    template <class T>
    static const T& Pick(const std::vector<T>& from) {
        return from[Place(from, &T::weight)];
    }

private:
    static inline std::mt19937 source_{std::random_device{}()};
};

}  // namespace kelvrax::server
