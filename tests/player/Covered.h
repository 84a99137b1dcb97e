// Texts that a player cannot read whole, because of what lies on them or where a list ends.
//   A bubble, a label or a hand that lies on a text. What lies on all that the text stands on takes
//   its place, as "Free" does that of a price with its plate, and so does another screen.
//   A row that ends at the edge of its list, where no scroll bar says that there is more.
#pragma once

#include <string>
#include <vector>

// Each begins with the object's path.
std::vector<std::string> FindCovered();
