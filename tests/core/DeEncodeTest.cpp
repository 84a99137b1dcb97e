/*
 * Checks the ciphers, digests, Base64 and gzip helpers against known results and by round trips.
 * The DeEncode tests share a fixture that records the log, because Decrypt reports a failure as an
 * empty optional and a log line, while text that is no Base64 makes it throw. The Base64 and gzip
 * tests need no record and stand alone.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "core/files/GZip.h"
#include "engine/Log.h"

namespace {
// AES-256 takes a key of 32 bytes and CBC a vector of 16, so the lengths of these two strings
// matter.
const std::string kKey = "01234567890123456789012345678901";
const std::string kVector = "0123456789012345";

class DeEncodeTest : public testing::Test {
 protected:
  void SetUp() override {
    SetLogSink([this](LogLevel, std::string_view text) { log.emplace_back(text); });
  }
  // The sink holds a pointer to this fixture and has to go before it does, or a later log line
  // would be written into a destroyed vector.
  void TearDown() override { SetLogSink({}); }

  std::vector<std::string> log;
};

TEST_F(DeEncodeTest, EnciphersAsTheStandardSays) {
  // printf TEXT | openssl enc -aes-256-cbc -K HEX -iv HEX -base64
  EXPECT_EQ(DeEncode::EncryptString("Nine bells, 貓", kKey, kVector), "LuLlz2wOav+DKILydyI/gg==");
  // Sixteen bytes fill a block exactly, so the padding adds a whole second one: 32 bytes, or 44
  // characters of Base64. The text above has 15 bytes and fits into one block.
  EXPECT_EQ(DeEncode::EncryptString("0123456789abcdef", kKey, kVector),
            "gwzzLJf1EiuWlvl2CJPtm+PVmcEuTz2TG7j530ddGIE=");
  EXPECT_EQ(DeEncode::Decrypt("LuLlz2wOav+DKILydyI/gg==", kKey, kVector), "Nine bells, 貓");
  EXPECT_EQ(DeEncode::Decrypt(*DeEncode::EncryptString("", kKey, kVector), kKey, kVector), "");
  // The three bytes in front are the UTF-8 byte order mark, which Decrypt drops.
  auto marked = DeEncode::EncryptString("\xEF\xBB\xBF{}", kKey, kVector);
  EXPECT_EQ(DeEncode::Decrypt(*marked, kKey, kVector), "{}");
}

TEST_F(DeEncodeTest, TellsWhatCannotBeDeciphered) {
  std::string secret = *DeEncode::EncryptString("Nine bells", kKey, kVector);
  // Of the right length, 32 characters, but the wrong key, so the failure comes from deciphering
  // and not from the check of the size.
  std::string otherKey = kVector + kVector;
  EXPECT_EQ(DeEncode::Decrypt(secret, otherKey, kVector), std::nullopt);
  EXPECT_EQ(DeEncode::Decrypt(secret, "short", kVector), std::nullopt);
  // Eight bytes are valid Base64 but no whole block of 16.
  EXPECT_EQ(DeEncode::Decrypt(ToBase64("no block"), kKey, kVector), std::nullopt);
  EXPECT_EQ(DeEncode::Decrypt("", kKey, kVector), std::nullopt);
  ASSERT_EQ(log.size(), 4u);
  for (auto& line : log) EXPECT_TRUE(line.starts_with("A Cryptographic error occurred: ")) << line;
  EXPECT_THROW(DeEncode::Decrypt("{\"a\":1}", kKey, kVector), std::invalid_argument);

  // EncryptString reports its failure on the standard output, not in the log that the fixture
  // records.
  testing::internal::CaptureStdout();
  EXPECT_EQ(DeEncode::EncryptString("text", "", ""), std::nullopt);
  EXPECT_TRUE(testing::internal::GetCapturedStdout().starts_with("A Cryptographic error occurred"));
}

// One letter of the key serves two neighbouring bytes, and the key starts over after its last
// letter. 0x41 turned left by 1 is 0x82, by 0 it stays 0x41, by 7 it is 0xA0 twice, and the fifth
// byte meets "B" again.
TEST_F(DeEncodeTest, TurnsBytesByTheKey) {
  // "B" is 1: its even bytes turn by 1, its odd ones by 0. "/" is 63 and "?" no letter of the
  // alphabet: both turn by 7.
  EXPECT_EQ(FromBase64(DeEncode::EncryptFast("\x41\x41\x41\x41\x41", "B/")),
            "\x82\x41\xA0\xA0\x82");
  EXPECT_EQ(DeEncode::EncryptFast("AA", "?"), DeEncode::EncryptFast("AA", "/"));
  for (std::string text : {"", "a", "{\"sessionID\":\"貓\"}"}) {
    EXPECT_EQ(DeEncode::DecryptFast(DeEncode::EncryptFast(text, "xY7+"), "xY7+"), text);
  }
  // "A" is 0 and turns nothing, so the byte 0xFF arrives as it was. It cannot occur in UTF-8 and
  // is replaced by U+FFFD.
  EXPECT_EQ(DeEncode::DecryptFast(ToBase64("a\xFF"), "A"), "a\uFFFD");
  EXPECT_THROW(DeEncode::EncryptFast("a", ""), std::invalid_argument);
}

TEST_F(DeEncodeTest, DigestsBytes) {
  EXPECT_EQ(DeEncode::GetMd5Hash(""), "d41d8cd98f00b204e9800998ecf8427e");
  // Upper-case digits match too, but half a digest does not.
  EXPECT_TRUE(DeEncode::VerifyMd5Hash("abc", "900150983CD24FB0D6963F7D28E17F72"));
  EXPECT_FALSE(DeEncode::VerifyMd5Hash("abc", "900150983cd24fb0"));
  EXPECT_EQ(DeEncode::GetCRC32Hash("123456789"), 0xCBF43926u);
  EXPECT_EQ(DeEncode::GetCRC32Hash(""), 0u);
}

TEST(Base64, ReadsOnlyWhatItWrites) {
  std::pair<std::string_view, std::string_view> cases[] = {
      {"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
      {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFB\xFF", "+/8="}};
  for (auto& [bytes, text] : cases) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  // White space is skipped wherever it stands, even between the padding signs.
  EXPECT_EQ(FromBase64("Zm9v\r\nZm9v Yg = ="), "foofoob");
  // Wrong lengths, too little or too much padding, letters after the padding, and signs outside
  // the alphabet, among them the "-" of the URL variant.
  for (const char* text :
       {"Z", "Zg", "Zg=", "Zg===", "=", "====", "Z===", "Zg==Zg==", "Zm9v!mm9", "Zm9-", "Zm9=v"}) {
    EXPECT_THROW(FromBase64(text), std::invalid_argument) << text;
  }
}

TEST(GZip, UnpacksNothingBeyondAllMeasure) {
  // 129 MiB of spaces pack into very little, so the limit has to act on the size while unpacking,
  // not on the size of the input.
  std::string zipped = GZip::CompressString(std::string(129 << 20, ' '));
  EXPECT_THROW(GZip::DecompressString(zipped), std::runtime_error);
}

TEST(GZip, PacksTextAndBack) {
  std::string text;
  // The largest square is 19999 * 19999 = 399960001, which an int holds; with more than 46341
  // rounds it would overflow.
  for (int i = 0; i < 20000; ++i) text += std::to_string(i * i) + "貓";
  std::string packed = GZip::CompressString(text);
  EXPECT_LT(packed.size(), text.size());
  EXPECT_EQ(GZip::DecompressString(packed), text);
  EXPECT_EQ(GZip::CompressString(""), "");
  EXPECT_EQ(GZip::DecompressString(""), "");
  // printf bells | gzip | base64
  EXPECT_EQ(GZip::DecompressString("H4sIAAAAAAAAA0tKzckpBgBo4qFoBQAAAA=="), "bells");

  // CompressString returns Base64, so the raw stream is taken out before it is cut. Half a stream
  // never reaches its end, and the flipped bit below must be noticed although the length is right.
  std::string bytes = FromBase64(packed);
  EXPECT_THROW(GZip::Decompress(std::string_view(bytes).substr(0, bytes.size() / 2)),
               std::runtime_error);
  bytes[bytes.size() / 2] ^= 1;
  EXPECT_THROW(GZip::Decompress(bytes), std::runtime_error);
}
}  // namespace
