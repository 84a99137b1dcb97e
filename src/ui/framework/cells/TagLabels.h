// The tags of a card, a piece or a player as labels, and the box that explains the one that was
// touched. A label's button passes its own object, whose name is the key of the explanation.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/objects/Ref.h"

class Arrangement;
class Label;
class Object;
class SwitchGOButton;
struct TagInformation;

namespace TagLabels {
// By key.
using Explanations = std::map<std::string, std::string>;

// One label for each visible tag. Missing ones are copied from `pattern`, spare ones hidden.
void Show(const std::vector<int>& tagIDs, const Object& pattern, Arrangement& table,
          std::vector<Ref<Label>>& labels, Explanations& explanations);
void InitializeInfo(const TagInformation& tag, Explanations& explanations, Label& label);
// Opens the box with that explanation, or closes it when it shows that one already.
void WatchInfoAction(const std::string& key, const Explanations& explanations, Label& text,
                     SwitchGOButton& box);
}  // namespace TagLabels
