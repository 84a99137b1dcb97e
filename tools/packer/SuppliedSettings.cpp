/*
 * Fills the gaps in a settings file from the list of wanted ones. What stands in the file is kept,
 * even where the list gives another value. The file is written once, after the gaps are filled, so
 * a setting that comes to nothing leaves it as it was.
 */
#include "SuppliedSettings.h"

#include <random>

#include "ContentProblem.h"
#include "SourceFiles.h"
#include "engine/files/Files.h"

namespace {
std::string Make(const Json& how) {
  // A fixed value goes before letters and length.
  if (how.Find("value")) return how["value"].ToText();
  std::string letters = how["letters"].ToText();
  std::string text;
  std::random_device random;
  std::uniform_int_distribution<size_t> any(0, letters.size() - 1);
  // Without letters the loop ends before the first draw, as the range above would then lead
  // outside the text.
  for (int i = how["length"].ToInt(); i > 0 && !letters.empty(); --i) text += letters[any(random)];
  return text;
}
}  // namespace

Json SupplySettings(const std::filesystem::path& wanted, const std::filesystem::path& file) {
  Json settings = FileExists(file) ? ReadSourceJson(file) : Json::Object();
  bool isComplete = true;
  Json all = ReadSourceJson(wanted);
  for (const auto& [name, how] : all.Entries()) {
    if (settings.Find(name)) continue;
    std::string value = Make(how);
    if (value.empty()) throw ContentProblem(wanted, how.Line(), name + " comes to nothing");
    settings.Set(name, std::move(value));
    isComplete = false;
  }
  if (!isComplete) WriteFile(file, settings.WritePretty() + "\n", FileAccess::OwnerOnly);
  return settings;
}
