/*
 * Looks up a key at creation, on enabling and at each language change while enabled, and hands a
 * changed text to the listeners, one of which writes it on a label.
 */
#include "startup/platform/LocalizeString.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"
#include "startup/platform/Localizer.h"

namespace VuzevaZovazidu::UI {

REGISTER_COMPONENT(LocalizeString);
REGISTER_COMPONENT(LocalizeRichText);

void LocalizeString::UpdateString() {
  if (key.empty()) return;
  std::string now = SDK::Localizer::GetLocalizedString(key);
  if (now == handlingString) return;
  handlingString = std::move(now);
  onStringChanged.Invoke(GetObject(), handlingString);
}

void LocalizeString::enabled() {
  UpdateString();
  listener_ = SDK::Localizer::RegisterOnLanguageChange([this](auto) { UpdateString(); });
}

void LocalizeString::disabled() { SDK::Localizer::RemoveOnLanguageChange(listener_); }

void LocalizeRichText::created() {
  if (!text) text = GetComponent<Label>();
  // Added before the update below: an unchanged text is not passed on again, so a later listener
  // would miss the first one.
  onStringChanged.Add([this] { HandleStringChanged(); });
  UpdateString();
}

void LocalizeRichText::HandleStringChanged() {
  if (text) text->SetText(handlingString);
}

}  // namespace VuzevaZovazidu::UI
