/*
 * Gives the label on the same object the alignment of the first entry whose language equals the
 * current tag. Without such an entry or a label nothing changes.
 */
#include "core/texts/SetAlignmentByLanguage.h"

#include <algorithm>

#include "core/texts/LangMaintainData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(SetAlignmentByLanguage);

void SetAlignmentByLanguage::created() {
  std::string tag = LangMaintainData::GetLangTag();
  auto wanted = std::find_if(contents.begin(), contents.end(),
                             [&](const Content& content) { return content.language == tag; });
  auto* label = GetComponent<Label>();
  if (label && wanted != contents.end()) label->SetAlign(wanted->alignment);
}
