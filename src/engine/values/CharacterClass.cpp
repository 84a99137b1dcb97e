#include "engine/values/CharacterClass.h"

#include <hb.h>

#include <algorithm>
#include <memory>

CharacterClass ClassOf(char32_t character) {
  const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
  if (category == HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER) return CharacterClass::Uppercase;
  if (category == HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER) return CharacterClass::Lowercase;
  if (category == HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER) return CharacterClass::Digit;
  // The seven kinds of punctuation and the four of symbols are numbered in a row.
  const bool isSign = category >= HB_UNICODE_GENERAL_CATEGORY_CONNECT_PUNCTUATION &&
                      category <= HB_UNICODE_GENERAL_CATEGORY_OTHER_SYMBOL;
  return isSign ? CharacterClass::Sign : CharacterClass::Other;
}

bool HasAny(std::string_view text, CharacterClass wanted) {
  const std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> buffer(hb_buffer_create(),
                                                                    hb_buffer_destroy);
  hb_buffer_add_utf8(buffer.get(), text.data(), static_cast<int>(text.size()), 0, -1);
  unsigned count = 0;
  const hb_glyph_info_t* characters = hb_buffer_get_glyph_infos(buffer.get(), &count);
  return std::any_of(characters, characters + count, [wanted](const hb_glyph_info_t& character) {
    return ClassOf(character.codepoint) == wanted;
  });
}
