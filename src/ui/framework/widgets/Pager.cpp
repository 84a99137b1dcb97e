/*
 * Shows one page at a time out of parallel lists. The captions decide how many pages there are; a
 * shorter list yields empty entries. SetupFromData only fills the lists, and Refresh, which TurnBy
 * also calls, brings the page back into range and draws it.
 */
#include "ui/framework/widgets/Pager.h"

#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(Pager);

namespace {
template <typename T>
T EntryOrEmpty(const std::vector<T>& list, size_t index) {
  return index < list.size() ? list[index] : T();
}
}  // namespace

void Pager::SetupFromData(const std::vector<RecordPtr<HelperInformation>>& infos) {
  // Without records the former pages stay.
  if (infos.empty()) return;
  Caption.clear();
  Content.clear();
  if (Tex) Pic.clear();
  for (const RecordPtr<HelperInformation>& info : infos) {
    Caption.push_back(info->GetCaption());
    Content.push_back(info->GetContent());
    if (Tex) Pic.push_back(info->GetBanner().GetTexture());
  }
}

void Pager::TurnBy(int pages) {
  // Signed, so that a step below zero can be seen. Of three pages, one back from the first gives
  // the last; one on from the last gives 3, which Refresh makes 0.
  const auto count = std::ssize(Caption), next = static_cast<ptrdiff_t>(page_) + pages;
  page_ = static_cast<size_t>(next < 0 && count > 0 ? count - 1 : next < 0 ? 0 : next);
  Refresh();
}

void Pager::Refresh() {
  if (page_ >= Caption.size()) page_ = 0;
  CaptionLabel->SetText(EntryOrEmpty(Caption, page_));
  ContentLabel->SetText(Caption.empty() ? "" : EntryOrEmpty(Content, page_));
  if (ContentScrollView) ContentScrollView->ResetPosition();
  if (Tex) ShowPicture(Caption.empty() ? nullptr : EntryOrEmpty(Pic, page_));
  UpdateButton();
}

// Each in its own shape, as wide as the place is.
void Pager::ShowPicture(std::shared_ptr<Texture> picture) {
  Object& place = Tex->GetObject();
  if (picture) {
    const Vec2 size = picture->Size();
    // A picture of 400 by 200 in a place 100 wide gets a height of 50.
    place.SetSize({place.Size().x, place.Size().x * size.y / size.x});
  }
  Tex->SetTexture(std::move(picture));
}

void Pager::UpdateButton() {
  // Adding to the page avoids subtracting from an unsigned size, which would wrap round when there
  // are no captions.
  if (NextBtn) NextBtn->SetActive(page_ + 1 < Caption.size());
  if (PrevBtn) PrevBtn->SetActive(page_ >= 1);
}
