// Texts inside addresses: a byte that may not stand there is written as "%2F".
#pragma once

#include <string>
#include <string_view>

// Everything but letters, digits and "-._~".
std::string PercentEncode(std::string_view text);
// Only spaces, control characters and the special ones.
std::string PercentEncodeOnly(std::string_view text, std::string_view special);
// A "%" that begins no escape stays, and so does a "+".
std::string PercentDecode(std::string_view text);
