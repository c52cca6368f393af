// What chance decides at the server's side of a game.
#pragma once

#include <random>

namespace kelvrax::server {

struct Chance {
    static int Between(int least, int most) {
        thread_local std::mt19937 chance{std::random_device{}()};
        return std::uniform_int_distribution(least, most)(chance);
    }

    // One of them, each as likely as its weight says.
    template <class T>
    static const T& Pick(const std::vector<T>& from) {
        int all = 0;
        for (const T& one : from) all += one.weight;
        int rest = Between(1, all);
        std::size_t place = 0;
        while (place + 1 < from.size() && (rest -= from[place].weight) > 0) ++place;
        return from[place];
    }
};

}  // namespace kelvrax::server
