/*
 * Fills a reusable row of labels with tags and keeps their explanations by key. Show gives each
 * label's object the key as its name, and WatchInfoAction uses that name to find the text again.
 */
#include "ui/framework/cells/TagLabels.h"

#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Label.h"
#include "masterdata/lobby/TagData.h"
#include "ui/framework/widgets/SwitchGOButton.h"

void TagLabels::Show(const std::vector<int>& tagIDs, const Object& pattern, Arrangement& table,
                     std::vector<Ref<Label>>& labels, Explanations& explanations) {
  const TagData::Infos tags = TagData::GetInstance().GetVisibleDataInfos(tagIDs);
  // Labels are only added, so a later call reuses them: three tags and then one leave the second
  // and third hidden, not destroyed.
  while (labels.size() < tags.size()) {
    labels.emplace_back(Object::Copy(pattern, &table.GetObject()).Get<Label>());
  }
  for (size_t i = 0; i < labels.size(); ++i) {
    if (i < tags.size()) {
      InitializeInfo(*tags[i], explanations, *labels[i]);
    } else {
      labels[i]->SetActive(false);
    }
  }
  table.RepositionLater();
}

void TagLabels::InitializeInfo(const TagInformation& tag, Explanations& explanations,
                               Label& label) {
  const std::string key = "tag_" + std::to_string(tag.id);
  // An explanation already stored under this key is kept.
  explanations.try_emplace(key, tag.GetInfo());
  label.SetText(tag.GetName());
  label.GetObject().SetName(key);
  // A reused label may have been hidden by an earlier, shorter list.
  label.SetActive(true);
}

void TagLabels::WatchInfoAction(const std::string& key, const Explanations& explanations,
                                Label& text, SwitchGOButton& box) {
  const auto found = explanations.find(key);
  if (found == explanations.end()) return;
  // The text is compared too, so touching another tag while the box is open changes the text
  // instead of closing it.
  if (box.IsOpenGameObjectActive() && text.Text() == found->second) return box.ForceClose();
  text.SetText(found->second);
  box.ForceOpen();
}
