/*
 * Decides once, at creation, whether the player's language is among the hidden ones, and from then
 * on clears the label after each frame in which something was written into it.
 */
#include "core/texts/InvisibleLabelByLanguage.h"

#include <algorithm>

#include "core/texts/LangMaintainData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(InvisibleLabelByLanguage);

void InvisibleLabelByLanguage::created() {
  std::string tag = LangMaintainData::GetLangTag();
  bool hides = std::any_of(contents.begin(), contents.end(), [&](const Content& content) {
    return content.invisible && content.language == tag;
  });
  if (hides) target_ = GetComponent<Label>();
}

void InvisibleLabelByLanguage::afterFrame() {
  if (target_ && !target_->Text().empty()) target_->SetText("");
}
