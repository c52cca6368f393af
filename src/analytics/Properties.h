// What the statistics service knows of each player beside what they do. Whoever changes any of it says nothing more
// than that something may have changed.
#pragma once

namespace kelvrax::Properties {

void Send();  // what differs from what was sent last

}  // namespace kelvrax::Properties
