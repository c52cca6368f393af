// What the player has won and doesn't know yet: counters on the screen leave it out as long as this lives. Whatever is
// won is stored first, and then the wheel turns and the chest opens.
//   const Unseen won(drawn.RewardsDtos);
//   co_await board.SpinTo(slot);
#pragma once

#include <utility>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {

class Unseen {
public:
    Unseen() = default;
    explicit Unseen(const std::vector<RewardsDto>& rewards);
    Unseen(Unseen&& other) noexcept : held_(std::exchange(other.held_, {})) {}
    Unseen& operator=(Unseen&& other) noexcept {
        std::swap(held_, other.held_);
        return *this;
    }
    ~Unseen();

private:
    std::vector<std::pair<engine::Ref<MaterialCounter>, std::int64_t>> held_;
};

}  // namespace kelvrax
