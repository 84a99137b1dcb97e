#include "SuppliedSettings.h"

#include <random>

#include "ContentProblem.h"
#include "SourceFiles.h"
#include "engine/files/Files.h"

namespace {
std::string Draw(const std::string& letters, int length) {
  std::random_device random;
  std::uniform_int_distribution<size_t> any(0, letters.size() - 1);
  std::string text;
  for (int i = 0; i < length; ++i) text += letters[any(random)];
  return text;
}
}  // namespace

Json SupplySettings(const std::filesystem::path& wanted, const std::filesystem::path& file) {
  Json settings = FileExists(file) ? ReadSourceJson(file) : Json::Object();
  bool isComplete = true;
  Json all = ReadSourceJson(wanted);
  for (const auto& [name, how] : all.Entries()) {
    if (settings.Find(name)) continue;
    std::string value = how["value"].ToText(), letters = how["letters"].ToText();
    if (value.empty()) {
      if (letters.empty()) throw ContentProblem(wanted, how.Line(), name + " has no letters");
      value = Draw(letters, how["length"].ToInt());
    }
    settings.Set(name, value);
    isComplete = false;
  }
  if (!isComplete) WriteFile(file, settings.WritePretty() + "\n", FileAccess::OwnerOnly);
  return settings;
}
