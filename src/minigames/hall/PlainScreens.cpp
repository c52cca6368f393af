// Games that can be entered, and not played yet. Whoever builds one takes its screen off this list.
#include "minigames/hall/MiniGameScreen.h"

namespace kelvrax {
namespace {

class PlainScreen final : public MiniGameScreen {};
REGISTER_FORM(PlainScreen, "IslandTreasure");

}  // namespace
}  // namespace kelvrax
