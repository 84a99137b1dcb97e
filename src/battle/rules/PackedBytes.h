// Records as short Base64 texts: the fields one after the other, lowest byte first, without names,
// lengths or gaps.
#pragma once

#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

#include "core/files/Base64.h"

static_assert(__BYTE_ORDER__ == __ORDER_LITTLE_ENDIAN__, "The bytes are copied as they stand");

template <class... Fields>
std::string PackBytes(const Fields&... fields) {
  std::string bytes;
  (bytes.append(reinterpret_cast<const char*>(&fields), sizeof fields), ...);
  return ToBase64(bytes);
}

// Throws std::invalid_argument for a text that is damaged or too short, after filling the fields
// that it does hold. More bytes than the fields need do no harm.
template <class... Fields>
void UnpackBytes(std::string_view text, Fields&... fields) {
  std::string bytes = FromBase64(text);
  size_t read = 0;
  auto take = [&]<class Field>(Field& field) {
    if (bytes.size() - read < sizeof field) {
      throw std::invalid_argument("The packed record is too short");
    }
    if constexpr (std::is_same_v<Field, bool>) {
      field = bytes[read] != 0;
    } else {
      std::memcpy(&field, bytes.data() + read, sizeof field);
    }
    read += sizeof field;
  };
  (take(fields), ...);
}
