#include "engine/packages/TemplateAsset.h"

#include <vector>

#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/objects/Template.h"
#include "engine/packages/Package.h"

TemplateAsset::TemplateAsset(Object& original) : original_(original) {}

TemplateAsset::~TemplateAsset() {
  if (original_) original_->Destroy();
}

std::shared_ptr<TemplateAsset> TemplateAsset::FromAsset(AssetBytes bytes) {
  Json json = Json::Parse(bytes.data);
  if (!json.IsObject()) return nullptr;
  std::vector<std::shared_ptr<TemplateText>> included;
  auto include = [&included](const std::string& name) -> const Json* {
    auto text = LoadAsset<TemplateText>(name);
    if (!text) return nullptr;
    included.push_back(text);
    return &text->json;
  };
  std::vector<TemplateProblem> problems;
  Object& original = ReadTemplate(json, include, problems);
  for (const TemplateProblem& problem : problems) LogWarning(bytes.path + ": " + problem.text);
  return std::make_shared<TemplateAsset>(original);
}

std::shared_ptr<TemplateText> TemplateText::FromAsset(AssetBytes bytes) {
  auto text = std::make_shared<TemplateText>(Json::Parse(bytes.data));
  return text->json.IsObject() ? text : nullptr;
}
