// What players do with their runes.
#pragma once

namespace kelvrax {

class InscriptionController {
public:
    static bool Enabled();       // the blacksmith has opened once
    static bool CanAutoMerge();  // there are enough loose runes of a part and quality for a better one
};

}  // namespace kelvrax
