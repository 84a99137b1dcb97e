// Texts that a player cannot read whole, because of what lies on them or where a list ends.
//   A bubble, a label or a hand that lies on a part of a text. What lies on all of it takes its
//   place, as "Sold out" does that of a price.
//   A row that ends at the edge of its list, where no scroll bar says that there is more.
#pragma once

#include <string>
#include <vector>

// Each begins with the object's path.
std::vector<std::string> FindCovered();
