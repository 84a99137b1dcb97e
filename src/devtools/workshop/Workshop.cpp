/*
 * Loads the content packages one after another when the scene starts, then puts up two templates,
 * the quay and the pages. The package "android" comes first, because its manifest gives the names
 * and hashes of the others. Without a manifest the routine ends with a message.
 */
#include "devtools/workshop/Workshop.h"

#include "devtools/workshop/WorkshopPages.h"
#include "engine/objects/Object.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/Package.h"
#include "engine/packages/PackageManifest.h"
#include "engine/packages/PackageRequest.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(Workshop);

void Workshop::started() { StartRoutine(Open()); }

Routine Workshop::Open() {
  std::string address = BuiltInContent::Setting("local_server") + "android/";
  PackageRequest list("android", address + "android");
  co_await Until([&list] { return list.IsDone(); });
  auto package = list.GetPackage();
  auto manifest = package ? package->Load<PackageManifest>(PackageManifest::kAssetName) : nullptr;
  if (!manifest) {
    progress_->SetText("No word from " + address);
    co_return;
  }

  std::vector<std::string> names = manifest->Names();
  for (size_t i = 0; i < names.size(); ++i) {
    progress_->SetText(Format("{0} / {1}", i + 1, names.size()));
    PackageRequest request(names[i], address + names[i], manifest->Hash(names[i]));
    co_await Until([&request] { return request.IsDone(); });
    // A package that did not come is passed over and the rest still load. The others are kept here
    // beyond the life of their requests.
    if (request.GetPackage()) packages_.push_back(request.GetPackage());
  }
  progress_->SetActive(false);
  const auto quay = LoadAsset<TemplateAsset>("workshop/Quay");
  const auto pages = LoadAsset<TemplateAsset>("workshop/Pages");
  if (!quay || !pages) co_return;
  Object& shown = Object::Copy(quay->Original(), place_.Get());
  // The quay is made first, because the pages need it to hide and show it.
  Object::Copy(pages->Original(), place_.Get()).Get<WorkshopPages>()->quay = shown;
}
