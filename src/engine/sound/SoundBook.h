// The sounds and the music of content/sounds.txt, whose head explains the words. A line that makes no sense is reported
// and left out; everything else stays usable.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace kelvrax::engine {

class SoundBook {
public:
    // "len=.2 vol=.5>.1 low=C3": numbers, or notes as keys
    class Options {
    public:
        void Set(std::string_view word);  // throws when it is no option
        bool Has(std::string_view name) const { return values_.contains(name); }
        float Number(std::string_view name, float otherwise) const;
        std::vector<float> Numbers(std::string_view name, float otherwise) const;

    private:
        std::map<std::string, std::vector<float>, std::less<>> values_;
    };

    using Glide = std::vector<float>;  // Hz
    using Chord = std::vector<Glide>;
    struct Layer {
        std::string wave;          // "@name": the layers of another sound; "echo"
        std::vector<Chord> steps;  // one after another
        Options options;
    };
    struct Effect {
        std::string name;
        Options options;
        std::vector<Layer> layers;
        float level = 0;
        float vary = 0;  // each playing may be so much faster or slower
    };
    struct Voice {
        std::string wave;
        Options options;
        std::vector<std::string> tokens;
    };
    struct Piece {
        std::string name;
        Options options;
        std::vector<std::string> chords;
        std::vector<Voice> voices;
        float level = 0;
    };

    SoundBook(std::string_view text, const std::string& fileName);
    static SoundBook Read(const std::string& path);

    const Effect* FindEffect(std::string_view name) const;
    const Piece* FindPiece(std::string_view name) const;
    const std::vector<Effect>& Effects() const { return effects_; }
    const std::vector<Piece>& Pieces() const { return pieces_; }

    static int Key(std::string_view note);  // "A4" is 69; throws when it is no note

private:
    void ReadLine(std::string_view line);
    void AddEffect(std::string_view line);

    std::vector<Effect> effects_;
    std::vector<Piece> pieces_;
    std::map<std::string, std::size_t, std::less<>> effectByName_, pieceByName_;
    float level_ = 0.1f, vary_ = 0;             // of the sounds that follow
    std::vector<std::string>* open_ = nullptr;  // takes the indented lines that follow
};

}  // namespace kelvrax::engine
