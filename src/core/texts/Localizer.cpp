/*
 * Fetches the caption each time the component is enabled or refreshed and fills it with the
 * current values of the bound properties.
 */
#include "core/texts/Localizer.h"

#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(Localizer);

void Localizer::enabled() {
  if (!key.empty()) Refresh();
}

void Localizer::Refresh() {
  auto* label = GetComponent<Label>();
  if (!label) return;
  std::vector<std::string> values;
  for (const PropertyReference& reference : propertyReferences) {
    values.push_back(reference.Text(GetObject()));
  }
  // Without references the caption's places stay visible as written.
  std::string text = values.empty() ? Caption::Get(key) : Caption::Get(key, values);
  // Catches written line breaks that came in with the values; Caption::Get converts only the
  // caption's own.
  label->SetText(ReplaceAll(std::move(text), "\\n", "\n"));
}
