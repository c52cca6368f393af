// Writes a sound of content/sounds.txt to a file, for ears:   Sing NAME OUT.wav
#include <cstdint>
#include <cstdio>
#include <fstream>

#include "engine/sound/SoundLibrary.h"
#include "engine/sound/Synthesis.h"

using namespace kelvrax::engine;

int main(int count, char** arguments) {
    const SoundBook book = SoundBook::Read("content/sounds.txt");
    const SoundBook::Effect* effect = count == 3 ? book.FindEffect(arguments[1]) : nullptr;
    const SoundBook::Piece* piece = count == 3 ? book.FindPiece(arguments[1]) : nullptr;
    if (!effect && !piece) {
        std::puts("Sing NAME OUT.wav, with a name from content/sounds.txt");
        return 1;
    }
    const SoundClip clip(effect ? Synthesis::Render(book, *effect) : Synthesis::Render(book, *piece));
    const auto bytes = static_cast<std::uint32_t>(clip.samples.size() * 2);
    struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        std::uint32_t size;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        std::uint32_t formatSize = 16;
        std::uint16_t plain = 1, channels = 1;
        std::uint32_t rate = Synthesis::Rate, bytesASecond = Synthesis::Rate * 2;
        std::uint16_t bytesASample = 2, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        std::uint32_t dataSize;
    } const header{.size = bytes + 36, .dataSize = bytes};
    std::ofstream file(arguments[2], std::ios::binary);
    file.write(reinterpret_cast<const char*>(&header), sizeof header);
    file.write(reinterpret_cast<const char*>(clip.samples.data()), bytes);
    return file ? 0 : 1;
}
