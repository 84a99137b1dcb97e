#include "localserver/Words.h"

#include "core/texts/ReplaceAll.h"
#include "localserver/Handler.h"
#include "localserver/ServerData.h"

namespace {
// What stands there for the client's language, or else for English.
const Json& Pick(const Call& call, const Json& languages) {
  const Json* own = languages.Find(call.parameters["system_language"].ToText());
  return own ? *own : languages["en"];
}

Json InWords(const Call& call, const Json& words, const Json& about) {
  if (!words.IsText()) return Pick(call, words);
  const std::string english = words.ToText();
  const Json& translated = Pick(call, ServerData::Of(call.server)["account/words"])[english];
  return ReplaceAll(translated.ToText(english), "{0}",
                    (about.IsText() ? about : Pick(call, about)).ToText());
}

void Speak(const Call& call, Json& told) {
  if (const Json* words = told.Find("_said")) {
    told = InWords(call, *words, told["_about"]);
    return;
  }
  for (const Json& entry : told.Items()) Speak(call, const_cast<Json&>(entry));
  for (const auto& [name, member] : told.Entries()) Speak(call, const_cast<Json&>(member));
}
}  // namespace

Json Said(Json words, Json about) {
  Json said = Json::Object({{"_said", std::move(words)}});
  if (!about.IsNull()) said.Set("_about", std::move(about));
  return said;
}

Json Spoken(const Call& call, Json told) {
  Speak(call, told);
  return told;
}
