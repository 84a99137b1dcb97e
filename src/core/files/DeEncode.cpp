/*
 * Turns text into opaque Base64 and back in two ways, and makes digests of bytes. The AES pair
 * runs through RunCipher, which overwrites its own copy of the bytes; the fast pair runs through
 * TurnBytes, which rotates each byte by an amount that GetHalfBase64 draws from the key. What the
 * cipher refuses is a CipherFailure inside and an empty optional outside, while the fast pair
 * throws.
 */
#include "core/files/DeEncode.h"

#include <openssl/evp.h>
#include <strings.h>
#include <zlib.h>

#include <cstdio>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

#include "core/files/Base64.h"
#include "engine/Log.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Utf8.h"

namespace {
constexpr size_t kBlock = 16;
constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

struct CipherFailure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

const EVP_CIPHER* CipherFor(std::string_view key) {
  switch (key.size()) {
    case 16:
      return EVP_aes_128_cbc();
    case 24:
      return EVP_aes_192_cbc();
    case 32:
      return EVP_aes_256_cbc();
    default:
      throw CipherFailure("The key has no length that the cipher knows.");
  }
}

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

// Works on the bytes where they stand: whole tables come this way.
std::string RunCipher(std::string bytes, std::string_view key, std::string_view vector,
                      bool encipher) {
  // Key and vector lengths are checked here because OpenSSL gets bare pointers and would read past
  // a text that is too short.
  const EVP_CIPHER* cipher = CipherFor(key);
  if (vector.size() != kBlock) throw CipherFailure("The vector is not one block long.");
  size_t size = bytes.size();
  if (!encipher && size % kBlock != 0) {
    throw CipherFailure("The length is not a whole number of blocks.");
  }
  // Freeing the context also wipes the key from memory.
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                          EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, so one more block is enough: 20 bytes become 32, and 16 also
  // become 32. This must happen before `data` is taken, since growing may move the bytes.
  if (encipher) bytes.resize(size + kBlock);
  auto* data = reinterpret_cast<unsigned char*>(bytes.data());
  int written = 0, rest = 0;
  // Final writes the last block right behind the others. When deciphering it also checks the
  // padding, which is where a wrong key usually shows. Of 32 bytes that hold 20, Update writes 16
  // and Final 4.
  bool done =
      EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(vector), encipher) &&
      EVP_CipherUpdate(context.get(), data, &written, data, static_cast<int>(size)) &&
      EVP_CipherFinal_ex(context.get(), data + written, &rest);
  if (!done) throw CipherFailure("The padding is wrong.");
  bytes.resize(written + rest);
  return bytes;
}

template <typename Turn>
std::string TurnBytes(std::string bytes, std::string_view key, Turn turn) {
  if (key.empty()) throw std::invalid_argument("The fast cipher needs a key");
  // The key repeats after two bytes for each of its characters.
  std::vector<int> amounts(2 * key.size());
  // For the key "K", number 10 or binary 001010, the amounts are 2 and 1: bytes 0, 2, 4 turn by 2,
  // bytes 1, 3, 5 by 1.
  for (size_t i = 0; i < amounts.size(); ++i) amounts[i] = DeEncode::GetHalfBase64(key, i);
  for (size_t i = 0, at = 0; i < bytes.size(); ++i) {
    bytes[i] = static_cast<char>(turn(static_cast<unsigned char>(bytes[i]), amounts[at]));
    if (++at == amounts.size()) at = 0;
  }
  return bytes;
}
}  // namespace

const std::string& DeEncode::cryptKey() { return BuiltInContent::Setting("cryptKey"); }
const std::string& DeEncode::cryptIV() { return BuiltInContent::Setting("cryptIV"); }

std::optional<std::string> DeEncode::EncryptString(std::string_view message, std::string_view ck,
                                                   std::string_view civ) {
  try {
    return ToBase64(RunCipher(std::string(message), ck, civ, true));
  } catch (const CipherFailure& failure) {
    std::printf("A Cryptographic error occurred: %s\n", failure.what());
  } catch (const std::exception& failure) {
    std::printf("An error occurred: %s\n", failure.what());
  }
  return {};
}

std::optional<std::string> DeEncode::Decrypt(std::string_view cipherData, std::string_view ck,
                                             std::string_view civ) {
  // This stands outside the try, so text that is not Base64 throws, while a wrong key or length
  // gives none.
  std::string bytes = FromBase64(cipherData);
  try {
    std::string text = ValidUtf8(RunCipher(std::move(bytes), ck, civ, false));
    if (text.starts_with(kByteOrderMark)) text.erase(0, kByteOrderMark.size());
    return text;
  } catch (const CipherFailure& failure) {
    LogError(std::string("A Cryptographic error occurred: ") + failure.what());
    return {};
  }
}

std::string DeEncode::EncryptFast(std::string_view text, std::string_view key) {
  // Rotates to the left; the cast in TurnBytes drops what spills above 8 bits. 0x81 turned by 1
  // gives 0x103, kept as 0x03, and DecryptFast turns that back into 0x81.
  return ToBase64(
      TurnBytes(std::string(text), key, [](unsigned b, int s) { return b << s | b >> (8 - s); }));
}

std::string DeEncode::DecryptFast(std::string_view text, std::string_view key) {
  return ValidUtf8(
      TurnBytes(FromBase64(text), key, [](unsigned b, int s) { return b >> s | b << (8 - s); }));
}

std::string DeEncode::GetMd5Hash(std::string_view bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr)) {
    throw std::runtime_error("The MD5 digest is not available");
  }
  return ByteArrayToString({reinterpret_cast<char*>(digest), size});
}

bool DeEncode::VerifyMd5Hash(std::string_view input, std::string_view hash) {
  std::string own = GetMd5Hash(input);
  // The lengths must match first, as strncasecmp would otherwise read beyond a shorter `hash`.
  return own.size() == hash.size() && strncasecmp(own.data(), hash.data(), own.size()) == 0;
}

uint32_t DeEncode::GetCRC32Hash(std::string_view data) {
  return static_cast<uint32_t>(crc32_z(0, Bytes(data), data.size()));
}

std::string DeEncode::ByteArrayToString(std::string_view ba) {
  std::string text;
  for (char byte : ba) text += ByteToString(static_cast<uint8_t>(byte));
  return text;
}

std::string DeEncode::ByteToString(uint8_t b) {
  constexpr char kDigits[] = "0123456789abcdef";
  return {kDigits[b >> 4], kDigits[b & 15]};
}

uint8_t DeEncode::GetBase64Byte(char ch) {
  if (ch >= 'A' && ch <= 'Z') return ch - 'A';
  if (ch >= 'a' && ch <= 'z') return ch - 'a' + 26;
  if (ch >= '0' && ch <= '9') return ch - '0' + 52;
  return ch == '+' ? 62 : ch == '/' ? 63 : 255;
}

int DeEncode::GetHalfBase64(std::string_view str64, size_t idx) {
  // A character outside the alphabet counts as 255 and so gives 7 for both halves. The index
  // wraps: with two characters, `idx` 5 means the upper half of the first.
  uint8_t value = GetBase64Byte(str64[idx / 2 % str64.size()]);
  return idx % 2 == 0 ? value & 7 : value >> 3 & 7;
}
