#include "Fuzz.h"
#include "engine/sound/Synthesis.h"

using namespace kelvrax::engine;

namespace {

const Fuzz sounds("sounds",
                  {"level a .1 vary=.04\nsfx kit.k = sine 160>48 len=.02 vol=.7 ; noise 900 n=2 gap=.01\n"
                   "sfx b = @kit.k up=3 len=.5 ; air A4+C5,Bb3 vib=5,.1 ; echo .1 vol=.2\n",
                   "sfx kit.k = sine 99 len=.01\nmusic m tempo=900 bar=4 swing=.1 echo=1\nchords C/E [ Dm7 ]2\n"
                   "voice soft oct=4 low=C3\n [ C+E . ]2 | 013 * - -\nvoice kit\n k\n"},
                  [](std::string_view input) {
                      const SoundBook book(input, "sounds");
                      for (const SoundBook::Effect& effect : book.Effects()) Synthesis::Render(book, effect);
                      for (const SoundBook::Piece& piece : book.Pieces()) Synthesis::Render(book, piece);
                  });

}  // namespace
