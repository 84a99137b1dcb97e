// What the program brings along: resources by path, content packages that are there without a
// download, and the settings that were supplied to its build.
//
//   std::shared_ptr<TextAsset> captions =
//   BuiltInContent::Load<TextAsset>("StaticData/LanguageSystem");
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/packages/Package.h"

namespace BuiltInContent {
// "content/builtin" beside the program, unless set otherwise.
const std::string& Folder();
void SetFolder(std::string folder);

// Opens the packages that ship, for the life of the program, so that screens find them before and
// without a download. A newer one that is downloaded takes precedence while it is open.
void OpenPackages();

std::shared_ptr<Package> Resources();
template <IsAsset T>
std::shared_ptr<T> Load(std::string_view path) {
  std::shared_ptr<Package> resources = Resources();
  return resources ? resources->Load<T>(path) : nullptr;
}

// Keys, vectors and addresses are supplied to the build and stand nowhere in the source. A missing
// one throws std::runtime_error that names it.
const std::string& Setting(std::string_view name);
void SetSetting(std::string_view name, std::string value);
}  // namespace BuiltInContent
