// Many small things that fly about by themselves. One of seven kinds, in a colour and a size, is all that an effect
// says. Where each particle is follows from the time alone: effects can be set to any moment, and hidden ones cost
// nothing.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/draw/Painter.h"
#include "engine/motion/Playable.h"

namespace kelvrax::engine {

class Particles : public Playable {
public:
    enum class Kind {
        Burst,   // something bursts: beads fly apart and fall
        Puff,    // a cloud of dust or smoke
        Ring,    // a wave runs outwards
        Sparks,  // stars rise and twinkle
        Rain,    // falls over the width of the node, or 3 units of the world
        Glow,    // a quiet light
        Chips,   // what a blow knocks off: few, and soon gone
    };
    explicit Particles(Kind kind = Kind::Burst) { SetKind(kind); }
    static std::optional<Kind> KindOf(std::string_view name);  // "burst"

    void SetKind(Kind kind);
    void SetColor(Color color) { color_ = color; }
    void SetSize(float size) { size_ = size; }
    void SetSprite(const Sprite* sprite) { sprite_ = sprite; }  // in place of the kind's own
    void SetLoop(bool loop) { loop_ = loop; }
    bool Loop() const { return loop_; }
    void SetStarts(bool starts) { starts_ = starts; }  // whether it plays each time that its node is shown

    // These act on all particles below the node as well: an effect is often made of several.
    void Play();                    // begins anew, unless it is playing
    void Stop(bool clear = false);  // no new ones; those in the air fly on unless they are cleared
    void Clear();
    void Replay() {  // begins anew in any case
        Stop(true);
        Play();
    }
    bool Finished() const;         // nothing comes any more, and nothing is in the air

    // The same for all that a view is made of, side by side or one below the other
    static void ReplayIn(const Node& view);
    static bool FinishedIn(const Node& view);

    static void SetShare(float share) { share_ = share; }  // of all particles that are drawn, where drawing is costly
    static float Share() { return share_; }

    float Duration() const;  // how long new ones come, if it doesn't loop
    float Time() const { return time_; }
    void SetTime(float seconds) { time_ = seconds; }

    void OnEnable() override;
    void OnUpdate(FrameTime frame) override;
    void OnPaint(Painter& painter) override;

private:
    struct Recipe;
    static const Recipe recipes[];

    template <class F>
    void ForAll(F call) const;
    bool OwnFinished() const;
    void PaintOne(Painter& painter, const Sprite& sprite, std::uint32_t number, float age, float width) const;

    static inline float share_ = 1;

    const Recipe* recipe_ = nullptr;
    const Sprite* sprite_ = nullptr;
    Color color_;
    float size_ = 1;
    bool loop_ = false, starts_ = true;
    std::uint32_t seed_ = 0;  // 0: never played
    float time_ = 0;
    float clearedAt_ = -1;  // what came before is gone
    float stoppedAt_ = 0;   // nothing comes from then on
};

}  // namespace kelvrax::engine
