// How a normal player grows, day by day, and what waves and combat power are worth. Whatever neighbours do follows from
// it.
#pragma once

namespace kelvrax::server::Growth {

struct Stage {
    double waves = 0;       // won in normal worlds
    double firstLevel = 1;  // of the best slime
    double nextLevel = 1;   // of the others
    double talent = 1;      // level of the attack talent
    double power = 0;       // combat power, which everybody sees
    double more = 0;        // by which share all else that a player has adds to attack and health
};
Stage On(double day);
double DayOf(double waves);       // on which a normal player has won so many
double StrengthOf(double power);  // in battle, of whoever has that combat power; 1: a new player

struct Place {
    int world = 1, wave = 0;
};
Place PlaceOf(int waves);            // in the normal worlds
int WavesUpTo(int world, int wave);  // won by who stands there
double StrengthAt(int waves);        // of an enemy there; 1 in the first wave of all

}  // namespace kelvrax::server::Growth
