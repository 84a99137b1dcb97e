/*
 * Fills a list with one button for each page template and switches between the quay, the list and
 * an open page. page_ is set only while a page is open, and Back goes by it to choose its way.
 * ShowPage passes through ShowList, which destroys the old page before a new one is made.
 */
#include "devtools/workshop/WorkshopPages.h"

#include <string_view>

#include "engine/objects/Object.h"
#include "engine/packages/Package.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(WorkshopPages);

namespace {
constexpr std::string_view kPrefix = "page-";
}

void WorkshopPages::created() {
  for (const std::string& asset : Package::Find("workshop")->Names(AssetKind::Template)) {
    if (!asset.starts_with(kPrefix)) continue;
    const std::string name = asset.substr(kPrefix.size());
    // entry_ is the pattern for the copies. The template "page-bars" gives the label "bars" and
    // the button "workshop_page_bars".
    Object& entry = Object::Copy(*entry_, list_.Get());
    entry.GetInChildren<Label>(true)->SetText(name);
    entry.Get<Button>()->buttonID = "workshop_page_" + name;
    entry.Get<Button>()->onClick.Add([this, name] { ShowPage(name); });
    entry.SetActive(true);
  }
}

void WorkshopPages::ShowList() {
  if (page_) page_->Destroy();
  page_ = nullptr;
  if (quay) quay->SetActive(false);
  opener_->SetActive(false);
  sheet_->SetActive(true);
  list_->SetActive(true);
}

void WorkshopPages::ShowPage(const std::string& name) {
  ShowList();
  const auto page = LoadAsset<TemplateAsset>("workshop/" + std::string(kPrefix) + name);
  // Without a template the list stays up, as ShowList has just shown it.
  if (!page) return;
  list_->SetActive(false);
  page_ = Object::Copy(page->Original(), place_.Get());
}

void WorkshopPages::Back() {
  if (page_) return ShowList();
  sheet_->SetActive(false);
  opener_->SetActive(true);
  if (quay) quay->SetActive(true);
}
