#include "engine/packages/TemplateAsset.h"

#include <map>
#include <vector>

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/objects/Object.h"
#include "engine/objects/Template.h"
#include "engine/packages/Package.h"

namespace {
// Nearly every screen includes the same frames, buttons and cells: what was read once stays.
struct IncludedTexts {
  std::map<std::string, std::shared_ptr<TemplateText>, std::less<>> texts;
};

const Json* Include(const std::string& name) {
  // Reads anew only where its package was opened anew.
  auto text = LoadAsset<TemplateText>(name);
  if (!text) return nullptr;
  return &(Singleton<IncludedTexts>().texts[name] = std::move(text))->json;
}
}  // namespace

TemplateAsset::TemplateAsset(Object& original) : original_(original) {}

TemplateAsset::~TemplateAsset() {
  if (original_) original_->Destroy();
}

std::shared_ptr<TemplateAsset> TemplateAsset::FromAsset(AssetBytes bytes) {
  Json json = Json::Parse(bytes.data);
  if (!json.IsObject()) return nullptr;
  std::vector<TemplateProblem> problems;
  Object& original = ReadTemplate(json, Include, problems);
  for (const TemplateProblem& problem : problems) LogWarning(bytes.path + ": " + problem.text);
  return std::make_shared<TemplateAsset>(original);
}

std::shared_ptr<TemplateText> TemplateText::FromAsset(AssetBytes bytes) {
  auto text = std::make_shared<TemplateText>(Json::Parse(bytes.data));
  return text->json.IsObject() ? text : nullptr;
}
