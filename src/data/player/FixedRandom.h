// Draws whose outcome is fixed in advance for each player: the n-th draw for a purpose ("epic.chest") always gives the
// same, so restarting the game or going back to an older save can't change what a chest holds. Take reserves as many
// draws as will be made in one write; one too many reserves a further block.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace kelvrax {

class FixedRandom {
public:
    // The purpose's count of draws is forgotten after validDays; below 1: never.
    static FixedRandom Take(std::string scene, int count = 1, int validDays = -1);

    int Next(int max);           // 0 <= n < max
    int Next(int min, int max);  // min <= n < max
    double NextDouble();         // 0 <= x <= 1, both ends included
    std::string GenUniqueStr() const;
    std::string GenUid() const;  // 32 digits that belong to the last draw

private:
    FixedRandom(std::string scene, int count, int validDays);
    void Reserve();
    std::uint32_t Key();

    std::string seed_;
    std::string scene_;
    std::int64_t index_ = 0, maxIndex_ = 0;
    int count_, validDays_;
};

class FixedRandomUtil {
public:
    // One of the list by GetWeight, a fraction of 1. If the weights leave a rest and it is drawn: the last one, or
    // null.
    template <class T>
    static const T* WeightedRandom(const std::vector<T>& list, const std::string& scene, bool lastIfNone) {
        if (list.empty()) throw std::invalid_argument("FixedRandomUtil.WeightedRandom list cannot be null or empty.");
        double rest = FixedRandom::Take(scene).NextDouble();
        for (const T& unit : list) {
            rest -= unit.GetWeight();
            if (rest <= 0) return &unit;
        }
        return lastIfNone ? &list.back() : nullptr;
    }

    // That many different places of the list, all equally likely.
    template <class T>
    static std::vector<T> EqualWeightedRandomDraw(std::vector<T> list, const std::string& scene, int drawCount) {
        CheckDraw(list.size(), drawCount);
        FixedRandom random = FixedRandom::Take(scene, drawCount);
        for (int i = 0; i < drawCount; ++i) std::swap(list[i], list[random.Next(i, static_cast<int>(list.size()))]);
        list.resize(static_cast<std::size_t>(drawCount));
        return list;
    }

private:
    static void CheckDraw(std::size_t size, int drawCount);
};

}  // namespace kelvrax
