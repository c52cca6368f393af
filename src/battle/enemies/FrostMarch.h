// Who falls under a lich's frost shield walks on to the wall in its ice, and explodes there.
#pragma once

namespace kelvrax {

class EntityEnemy;

class FrostMarch {
public:
    static constexpr const char* Shield = "NecroLichFrostShiedAvo";
    explicit FrostMarch(EntityEnemy& who) : who_(who) {}

    void SetDeathMartyrdomExplosionJuli(float distance,
                                        float damage);  // fifths of a unit; a share of each hero's health
    bool Running() const { return running_; }
    bool Exploded() const { return exploded_; }
    bool Begin();  // instead of falling; false: it falls
    void Walk(float seconds);
    void Reset();  // it has come, or risen

private:
    void Explode();

    EntityEnemy& who_;
    float distance_ = 6, damage_ = 0.1f;
    bool running_ = false, exploded_ = false;
};

}  // namespace kelvrax
