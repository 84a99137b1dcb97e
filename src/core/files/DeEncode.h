// The ciphers and digests of everything opaque that the client stores, sends or compares. Nothing
// is kept between calls. Enciphered bytes travel as Base64; what is no Base64 throws
// std::invalid_argument.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class DeEncode {
 public:
  // Key (32 digits) and vector (16 digits) of enciphered local files and table files, as they were
  // supplied to the build. Throws where they were not.
  static const std::string& cryptKey();
  static const std::string& cryptIV();

  // AES in CBC mode, keyed by the bytes of the two texts as they stand. None on failure, which is
  // logged.
  static std::optional<std::string> EncryptString(std::string_view message, std::string_view ck,
                                                  std::string_view civ);
  static std::optional<std::string> Decrypt(std::string_view cipherData, std::string_view ck,
                                            std::string_view civ);

  // Turns each byte by an amount taken from the key: quick, and no protection against anyone
  // determined. The key must not be empty.
  static std::string EncryptFast(std::string_view text, std::string_view key);
  static std::string DecryptFast(std::string_view text, std::string_view key);

  // 32 lower-case hexadecimal digits.
  static std::string GetMd5Hash(std::string_view bytes);
  // Letter case is ignored.
  static bool VerifyMd5Hash(std::string_view input, std::string_view hash);
  static uint32_t GetCRC32Hash(std::string_view data);

  static std::string ByteArrayToString(std::string_view ba);
  static std::string ByteToString(uint8_t b);
  // The character's place in the Base64 alphabet; 255 when it has none.
  static uint8_t GetBase64Byte(char ch);
  // By how many bits the fast cipher turns the byte at `idx`, 0 to 7.
  static int GetHalfBase64(std::string_view str64, size_t idx);
};
