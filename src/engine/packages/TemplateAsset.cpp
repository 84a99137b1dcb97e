/*
 * Builds object trees from the bytes of a template and logs the problems met on the way under the
 * asset's path. A TemplateAsset keeps its tree as an original to copy and destroys it at its own
 * end, whereas a LooseTemplate never destroys its tree and leaves that to the loader. Both come
 * back null when no tree was built.
 */
#include "engine/packages/TemplateAsset.h"

#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/objects/Template.h"

namespace {
Object* Build(AssetBytes bytes) {
  std::vector<TemplateProblem> problems;
  Object* tree = BuildTemplate(std::move(bytes.data), problems);
  for (const TemplateProblem& problem : problems) LogWarning(bytes.path + ": " + problem.text);
  return tree;
}
}  // namespace

TemplateAsset::TemplateAsset(Object& original) : original_(original) {}

TemplateAsset::~TemplateAsset() {
  if (original_) original_->Destroy();
}

std::shared_ptr<TemplateAsset> TemplateAsset::FromAsset(AssetBytes bytes) {
  Object* original = Build(std::move(bytes));
  return original ? std::make_shared<TemplateAsset>(*original) : nullptr;
}

std::shared_ptr<LooseTemplate> LooseTemplate::FromAsset(AssetBytes bytes) {
  Object* tree = Build(std::move(bytes));
  return tree ? std::make_shared<LooseTemplate>(LooseTemplate{tree}) : nullptr;
}
