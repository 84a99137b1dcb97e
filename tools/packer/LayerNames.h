// Templates name the layer in which a panel or a figure is drawn (core/scenes/SortingLayers.h).
// What the client loads has plain numbers in their place.
#pragma once

#include <vector>

#include "engine/objects/Template.h"

// Tells unknown layers, and bare numbers that leave the range of a screen's own orders.
void NumberLayers(Json& object, std::vector<TemplateProblem>& problems);
