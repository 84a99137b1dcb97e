// Text from outside may hold bytes that are no text.
#pragma once

#include <string>

// Each run of bytes that is no character becomes the replacement character.
std::string ValidUtf8(std::string text);
