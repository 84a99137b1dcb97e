// The label of tags, and the dialog that chooses them.
#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/tabs/UITag.h"
#include "ui/framework/tabs/UITagSelectPanel.h"

REGISTER_COMPONENT(UITag);
REGISTER_COMPONENT(UITagSelectObject);
REGISTER_COMPONENT(UITagSelectPanel);

// ---- The label

void UITag::enabled() {
  // Ids fixed on the label itself fill it as soon as it is enabled; the true gets them past the
  // check in Setup.
  if (!overwriteIDs.empty()) Setup(TagData::GetInstance().GetVisibleDataInfos(overwriteIDs), true);
}

void UITag::Setup(const TagData::Infos& tags, bool isOverwrite) {
  // Fixed ids take precedence: while there are any, tags from a caller are dropped unless
  // isOverwrite is set.
  if (!overwriteIDs.empty() && !isOverwrite) return;
  tagLabel->SetText(TagData::GetNameListByTagList(tags));
  SetShown(tagRoot, !tags.empty());
}

// ---- A tag to choose

bool UITagSelectObject::Setup(int id, std::function<bool(int id)> cb, bool isSelect) {
  const auto info = TagData::GetInstance().GetDataInfo(id);
  // An unknown id leaves the cell as it was, and the false tells the panel to hide it.
  if (!info) return false;
  this->id = id;
  this->cb = std::move(cb);
  this->isSelect = isSelect;
  tagNameLabel->SetText(info->GetName());
  RefreshUI();
  return true;
}

void UITagSelectObject::RefreshUI() { isSelectThis->SetActive(isSelect); }

void UITagSelectObject::OnClk() {
  // The callback decides first. If it refuses, as at the limit, the mark stays; if it accepts, the
  // cell flips its own mark and the list need not be drawn again.
  if (!cb || !cb(id)) return;
  isSelect = !isSelect;
  RefreshUI();
}

// ---- The dialog

void UITagSelectPanel::Setup(std::vector<int> tagList, std::vector<int> selectList, Closed closeCB,
                             const std::string& hint, int maxSelect) {
  this->tagList = std::move(tagList);
  this->closeCB = std::move(closeCB);
  this->maxSelect = maxSelect;
  // Both start out equal; taps change selectTagList, while cacheTagList keeps the first choice for
  // Cancel.
  selectTagList = cacheTagList = std::move(selectList);
  hintLabel->SetText(hint);
  // Must be set before Open, because enabled closes a panel that was not set up.
  initialize = true;
  UIViewFlow::PutUIToTheTop(GetObject());
  Open();
  ShowTags(kListToStart);
}

void UITagSelectPanel::enabled() {
  UIViewAnimate::enabled();
  if (!initialize) Close();
}

void UITagSelectPanel::Close() {
  // Each opening thus needs a new Setup; enabling the object alone closes it again.
  initialize = false;
  SetActive(false);
}

void UITagSelectPanel::ShowTags(ListPlace place) {
  auto fill = [this](UITagSelectObject& cell, int id) {
    auto select = [this](int chosen) { return SelectTag(chosen); };
    // Whether the cell is shown depends on Setup finding the tag, so an id without data leaves no
    // empty cell on view.
    cell.SetActive(cell.Setup(id, select, Contains(selectTagList, id)));
  };
  tagScrollView->Show<UITagSelectObject>(tagList, fill, place);
  UpdateSizeHint();
}

bool UITagSelectPanel::SelectTag(int id) {
  // Letting go is tried before the limit is checked, so it works on a full list too. With a limit
  // of 3 and {1, 2, 3}, tapping 2 leaves {1, 3}, while tapping 4 brings the notice and false.
  if (std::erase(selectTagList, id) == 0) {
    if (maxSelect != kNoLimit && std::ssize(selectTagList) >= maxSelect) {
      UIPopUpNoReply::Quick(Caption::Get("ui_increasePanel_times_reachMax"));
      return false;
    }
    selectTagList.push_back(id);
  }
  UpdateSizeHint();
  return true;
}

void UITagSelectPanel::DeSelectAll() {
  selectTagList.clear();
  // The cells keep marks of their own, so clearing the list is not enough: they must be filled
  // again.
  ShowTags(kListStays);
}

void UITagSelectPanel::UpdateSizeHint() {
  // Without a limit there is no maximum to name, so the hint is hidden.
  sizeHintLabel->SetActive(maxSelect != kNoLimit);
  sizeHintLabel->SetText(
      Caption::Get("2_lobby_TagSelect_hint_size",
                   {std::to_string(selectTagList.size()), std::to_string(maxSelect)}));
}

void UITagSelectPanel::Ok() {
  // The receiver is told before the panel closes, through a copy that survives if it calls Setup
  // again and replaces closeCB. The false marks a confirmed choice.
  if (const Closed tell = closeCB) tell(selectTagList, false);
  Close();
}

void UITagSelectPanel::Cancel() {
  // The receiver is told here as well, with the list from Setup and true, so it can go back to the
  // state before the dialog.
  if (const Closed tell = closeCB) tell(cacheTagList, true);
  Close();
}
