// Turns a line of the sound book into samples. The same words give the same samples in every run, so nothing is stored.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/sound/SoundBook.h"

namespace kelvrax::engine {

class Synthesis {
public:
    static constexpr int Rate = 32000;  // samples a second, mono

    static bool HasWave(std::string_view name);
    // Scaled to the level that the book gives; throws when the sound would grow beyond all measure.
    static std::vector<float> Render(const SoundBook& book, const SoundBook::Effect& effect);
    static std::vector<float> Render(const SoundBook& book, const SoundBook::Piece& piece);
    // How loud it seems: the loudest fifth of a second, without what small speakers don't play.
    static float Loudness(const std::vector<float>& samples);
};

}  // namespace kelvrax::engine
