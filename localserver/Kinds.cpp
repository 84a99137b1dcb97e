/*
 * Compares a value with an example by walking through both together, and refuses the whole at the
 * first part whose kind differs.
 */
#include "localserver/Kinds.h"

#include <algorithm>

#include "localserver/Account.h"

namespace {
bool IsLike(const Json& example, const Json& value) {
  if (example.IsNull() || value.IsNull()) return true;
  // A whole number must also fit into an int: 3000000000 is refused.
  if (example.IsInt()) return value.IsInt() && value.ToInt64() == value.ToInt();
  if (example.IsNumber()) return value.IsNumber();
  if (example.IsArray()) {
    return value.IsArray() && std::ranges::all_of(value.Items(), [&](const Json& entry) {
             return IsLike(example.At(0), entry);
           });
  }
  if (example.IsObject()) {
    return value.IsObject() && std::ranges::all_of(value.Entries(), [&](const auto& member) {
             const Json* named = example.Find(member.first);
             // If the example has no "*", an unnamed member is held against null, which anything
             // fits.
             return IsLike(named ? *named : example["*"], member.second);
           });
  }
  return example.IsText() ? value.IsText() : value.IsBool();
}
}  // namespace

const Json& Like(const Json& example, const Json& value) {
  if (!IsLike(example, value)) throw Refusal("Nobody here can read that.");
  return value;
}
