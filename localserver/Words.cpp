/*
 * Said wraps words in a marked object, and Spoken copies a reply, at any depth, with each marked
 * object turned into plain text for the caller's language.
 */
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
  // Words given per language are used as they stand, without `about`. Plain text is English and
  // serves as the key to its translations.
  if (!words.IsText()) return Pick(call, words);
  const std::string english = words.ToText();
  const Json& translated = Pick(call, ServerData::Of(call.server)["account/words"])[english];
  // Without a translation the English itself is used, so "Not enough: {0}." about "Anchors" reads
  // "Not enough: Anchors."
  return ReplaceAll(translated.ToText(english), "{0}",
                    (about.IsText() ? about : Pick(call, about)).ToText());
}
}  // namespace

Json Said(Json words, Json about) {
  Json said = Json::Object({{"_said", std::move(words)}});
  if (!about.IsNull()) said.Set("_about", std::move(about));
  return said;
}

Json Spoken(const Call& call, const Json& told) {
  // This must come before the object case, which would otherwise copy the marked object member by
  // member.
  if (const Json* words = told.Find("_said")) return InWords(call, *words, told["_about"]);
  if (told.IsArray()) {
    Json::List entries;
    for (const Json& entry : told.Items()) entries.push_back(Spoken(call, entry));
    return Json(std::move(entries));
  }
  if (told.IsObject()) {
    Json::Members members;
    for (const auto& [name, member] : told.Entries()) {
      members.emplace_back(name, Spoken(call, member));
    }
    return Json::Object(std::move(members));
  }
  return told;
}
