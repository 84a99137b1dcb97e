// Bytes as text in the standard alphabet, padded and without line breaks.
#pragma once

#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);
// White space between the characters is skipped. Throws std::invalid_argument for anything else
// that does not belong there.
std::string FromBase64(std::string_view text);
