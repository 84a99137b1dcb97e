/*
 * Checks how the client learns from a proxy service under which domain its files lie.
 * EncipherDomain() plays the service's part and enciphers an address with the key that the fixture
 * sets; Answer() wraps it in a reply, and Parse() hands that to ProxyHandler and returns what it
 * has kept. The last test takes the whole way over the network, with one address out of reach and
 * the local server as the second.
 */
#include <openssl/evp.h>

#include "core/files/Base64.h"
#include "engine/packages/BuiltInContent.h"
#include "net/NetTest.h"
#include "net/ProxyHandler.h"

namespace {
// Gives the enciphered text followed by its 16-byte tag, in the Base64 form for URLs without
// padding. GCM keeps the length, so "x" becomes 1 + 16 = 17 bytes, and those become 23 characters.
std::string EncipherDomain(const std::string& text) {
  auto data = [](const std::string& from) {
    return reinterpret_cast<const unsigned char*>(from.data());
  };
  std::string out(text.size() + 16, '\0');
  auto* to = reinterpret_cast<unsigned char*>(out.data());
  int length = 0;
  EVP_CIPHER_CTX* cipher = EVP_CIPHER_CTX_new();
  EVP_EncryptInit_ex(cipher, EVP_aes_256_gcm(), nullptr, data(BuiltInContent::Setting("proxyKey")),
                     data(BuiltInContent::Setting("proxyIV")));
  EVP_EncryptUpdate(cipher, to, &length, data(text), static_cast<int>(text.size()));
  // In GCM this step adds no bytes but completes the tag, which can be fetched only afterwards.
  EVP_EncryptFinal_ex(cipher, to + length, &length);
  EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_GET_TAG, 16, to + text.size());
  EVP_CIPHER_CTX_free(cipher);
  std::string base64 = ToBase64(out);
  std::replace(base64.begin(), base64.end(), '+', '-');
  std::replace(base64.begin(), base64.end(), '/', '_');
  // Without a '=' find() gives npos, and the whole text is returned.
  return base64.substr(0, base64.find('='));
}

class Proxy : public NetTest {
 protected:
  // AES-256 takes a key of 32 bytes and GCM by default an IV of 12. OpenSSL gets bare pointers and
  // cannot notice shorter texts.
  Proxy() {
    BuiltInContent::SetSetting("proxyKey", "0123456789abcdef0123456789abcdef");
    BuiltInContent::SetSetting("proxyIV", "abcdefghijkl");
  }
  static const ProxyHandler::Information& Parse(const std::string& answer) {
    ProxyHandler::ProxyResponse response;
    EXPECT_TRUE(ReadJson(answer, response));
    ProxyHandler::ParseResponse(&response);
    return ProxyHandler::GetInformation();
  }
  // What is passed as more stands before the domain and has to bring its own comma.
  static std::string Answer(const std::string& domain, const std::string& more = "") {
    return R"({"result": {"code": 1}, "data": {"count": 2, "area": "CN", "domain_proxy": [)" +
           more + R"({"is_active": 1, "domain_path": ")" + domain + "\"}]}}";
  }
};
}  // namespace

TEST_F(Proxy, TakesTheFirstDomainWhenItIsActiveAndGenuine) {
  std::string domain = EncipherDomain("https://files.example.org:443");
  std::string forged = domain;
  forged[3] = forged[3] == 'A' ? 'B' : 'A';
  // An inactive first entry is not made up for by a good second one; a changed character breaks
  // the tag; "?" is no enciphered text; and "x" deciphers well but is no address.
  for (const std::string& answer : {Answer(domain, R"({"is_active": 0},)"), Answer(forged),
                                    Answer("?"), Answer(EncipherDomain("x"))}) {
    EXPECT_FALSE(Parse(answer).isInitialized());
  }
  const ProxyHandler::Information& found = Parse(Answer(domain));
  EXPECT_EQ(found.fileDomain, "files.example.org");
  // The path for the configuration keeps scheme and port, while fileDomain is the host alone.
  EXPECT_EQ(found.configPath, "https://files.example.org:443/config/");
  EXPECT_EQ(found.area(), "cn");
  EXPECT_EQ(CorePorts::Current().configPlace()->configPath, found.configPath);

  APIData::ClientInfo info;
  // The proxy's domain takes the place of [cdn], ahead of the CDNDomain in the same reply.
  ReadJson(R"({"CDNDomain": "old.example.org", "fileurl": "https://[cdn]/files/"})", info);
  EXPECT_EQ(info.fileurl(), "https://files.example.org/files/");
}

TEST_F(Proxy, AsksTheNextAddressWhenOneIsOutOfReach) {
  for (const char* name : {"proxyCategory", "proxyToken", "proxyHeader"}) {
    BuiltInContent::SetSetting(name, "x");
  }
  BuiltInContent::SetSetting("proxyPath0", "http://127.0.0.1:9/v1/domain-proxy");
  BuiltInContent::SetSetting("proxyPath1", server->Address() + "v1/domain-proxy");
  bool isOver = false;
  ProxyHandler::GetProxyInformation([&] { isOver = true; });
  ASSERT_TRUE(RunUntil([&] { return isOver; }));
  // The suffix carries the number of the address that answered, here proxyPath1.
  EXPECT_EQ(ProxyHandler::GetInformation().configSuffix, "_1");
  EXPECT_EQ(Asked("v1/domain-proxy"), 1);
}
