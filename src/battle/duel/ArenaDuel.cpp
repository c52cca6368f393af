// A duel of the arena.
#include "battle/duel/Duel.h"

namespace kelvrax {
namespace {

class ArenaDuel final : public Duel {
public:
    explicit ArenaDuel(const ProcedureData& data) : Duel(data.pvpGameConfig, GameMode::Pvp) {}
};
REGISTER_DUEL(ArenaDuel, GameMode::Pvp);

}  // namespace
}  // namespace kelvrax
