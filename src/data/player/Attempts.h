// How often a mode can still be played today. Each mode keeps its own counts, in the format of its records; screens
// offer the next attempt alike:
//   startLayout.SetActive(today.Next() == Attempts::Start);
#pragma once

namespace kelvrax {

struct Attempts {
    int left = 0, free = 0;            // with tickets; what each day brings
    int adverts = 0, advertsADay = 0;  // that bring one more each

    enum Offer { Start, Advert, Tomorrow };
    Offer Next() const { return left > 0 ? Start : adverts > 0 ? Advert : Tomorrow; }
};

}  // namespace kelvrax
