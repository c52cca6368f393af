// Beside Perk, for what saves heroes other than its own. Who is about to fall helps itself first; then the lowest turn
// is asked: what would end anyway, what is gathered again, and at last what there is only once.
#pragma once

namespace kelvrax {

class SavesLater {
public:
    virtual ~SavesLater() = default;
    virtual int RescueTurn() const = 0;  // from 1 on
};

}  // namespace kelvrax
