// How players look wherever they are shown: their picture in its frame, their name, the flag of their country, the
// emblem of their guild. Each takes any box or label of a layout.
#pragma once

#include <string_view>

#include "net/PlayerCard.h"
#include "ui/Widgets.h"

namespace kelvrax {

void ShowHead(Node& place, const HeadItemData& head);  // the frame goes when its time is over
HeadItemData MyHead();                                 // the player's own
void ShowFlag(Node& place, std::string_view countryCode);
// As it was written, without any tags in it. A place is one of a ranking: the first three have colours of their own.
void ShowName(Label& label, const std::string& name, int nickColor = 0, int place = 0);

// "3_12_7": pattern, sign and colour. The sign lies in a box of its own over the shape.
void ShowEmblem(Node& shape, Node* sign, std::string_view logo);

}  // namespace kelvrax
