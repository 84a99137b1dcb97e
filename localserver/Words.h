// What the server says itself where the client takes plain text: refusals, letters, the chat of the
// town's captains, the signs of their guilds. Such a text is kept in every language and becomes a
// plain one when a reply leaves, so everybody reads it in their own, whenever they ask:
//
//   {"_said": {"en": "Mind the fourth step.", "ja": "四段目に注意。"}}
//   {"_said": "Not enough: {0}.", "_about": {"en": "Anchors", "ja": "錨貨"}}
//
// The first form also stands in the files of answers/. The second is what code says;
// answers/account/words.json has it in other languages.
#pragma once

#include "engine/values/Json.h"

struct Call;

// `about`, a text or a name in several languages, takes the place of {0}.
Json Said(Json words, Json about = {});
// The same with all that is said in it as it reads for whoever has called.
Json Spoken(const Call& call, const Json& told);
