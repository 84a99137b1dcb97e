/*
 * Asks a few addresses in turn where the game's files and configuration lie, and keeps the answer
 * in one shared Information. LookUp sends the requests, and ParseResponse checks the reply,
 * decrypts the address in it and fills in the fields. Failures are logged and not reported to the
 * callback, which runs either way; whoever needs the result has to look at the Information.
 */
#include "net/ProxyHandler.h"

#include <openssl/evp.h>

#include <algorithm>
#include <stdexcept>

#include "core/files/Base64.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/Routine.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/web/WebRequest.h"

namespace {
constexpr int kAddresses = 3;
// All of them are spent on the first address that does not answer.
constexpr int kRetries = 4;
constexpr size_t kTagSize = 16;

ProxyHandler::Information& Current() { return Singleton<ProxyHandler::Information>(); }

WebRequest MakeRequest(int index) {
  const auto& setting = BuiltInContent::Setting;
  WebRequest request = WebRequest::Get(setting("proxyPath" + std::to_string(index)) +
                                       "?category=" + setting("proxyCategory"));
  request.SetHeader("Authorization", "Bearer " + setting("proxyToken"));
  request.SetHeader("brio-quimbel", setting("proxyHeader"));
  return request;
}

void ReadAnswer(WebRequest& request) {
  std::shared_ptr<ProxyHandler::ProxyResponse> response;
  // The response may still be null afterwards; ProblemOf deals with that.
  ReadJson(request.TakeBody(), response);
  ProxyHandler::ParseResponse(response.get());
}

Routine LookUp(std::function<void()> callback) {
  int index = 0, retries = 0;
  while (true) {
    // Each attempt starts from an empty Information, so nothing of an earlier lookup remains if
    // this one fails.
    Current() = {};
    WebRequest request = MakeRequest(index);
    request.Send();
    co_await Until([&request] { return request.IsDone(); });
    if (request.Succeeded()) {
      ReadAnswer(request);
      break;
    }
    // Only a failed connection leads to another attempt. Any other failure ends the lookup, even
    // with addresses left.
    bool isUnreachable = request.GetOutcome() == WebRequest::Outcome::ConnectionError;
    // The count is not reset for the next address: if none can be reached, the first is asked five
    // times and the other two once each, seven requests in all.
    if (isUnreachable && retries < kRetries) {
      ++retries;
    } else if (isUnreachable && index + 1 < kAddresses) {
      ++index;
    } else {
      LogError("[Proxy] " + request.Error());
      break;
    }
  }
  // Set after the loop, as each attempt clears the Information. The second address gives "_1"; the
  // first leaves the suffix as it was.
  if (index > 0) Current().configSuffix = "_" + std::to_string(index);
  if (callback) callback();
}

// Of an absolute address; empty for anything else.
std::string HostOf(std::string_view address) {
  size_t start = address.find("://");
  if (start == address.npos || start == 0) return {};
  address.remove_prefix(start + 3);
  address = address.substr(0, address.find_first_of("/?#"));
  if (size_t user = address.find('@'); user != address.npos) address.remove_prefix(user + 1);
  return std::string(address.substr(0, address.rfind(':')));
}

// Empty if the response can be used. The order matters, since each check makes sure of what the
// next one reads. Of the domains, only the first is looked at.
std::string ProblemOf(const ProxyHandler::ProxyResponse* response) {
  if (!response) return "Empty Response";
  if (!response->result) return "Empty Response Result";
  if (response->result->code != 1) return "Response Error: " + response->result->msg;
  if (!response->data) return "Empty Response data";
  if (response->data->count == 0 || response->data->domain_proxy.empty()) {
    return "Empty Response domainData";
  }
  return response->data->domain_proxy.front().is_active == 1 ? "" : "not active";
}
}  // namespace

void ProxyHandler::Information::SetArea(std::string_view area) {
  area_ = area;
  // Changes the letters A to Z alone, whatever the locale: 'A' is 65, and 65 + 32 is 97, 'a'.
  std::transform(area_.begin(), area_.end(), area_.begin(),
                 [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + 32 : letter; });
}

const ProxyHandler::Information& ProxyHandler::GetInformation() { return Current(); }

void ProxyHandler::GetProxyInformation(std::function<void()> callback) {
  StartRoutine(LookUp(std::move(callback)), "GetProxyInformation");
}

void ProxyHandler::ParseResponse(const ProxyResponse* response) {
  std::string problem = ProblemOf(response);
  // Past this line the response, its data and a first domain are sure to exist.
  if (!problem.empty()) return LogError("[Proxy] " + problem);
  std::string address = Decrypt_AES_GCM(response->data->domain_proxy.front().domain_path);
  std::string host = HostOf(address);
  // Also catches a failed decryption, which gives an empty text. Nothing has been stored up to
  // here.
  if (host.empty()) return LogError("[Proxy] The domain cannot be read");
  Current().fileDomain = host;
  // Keeps the whole address, with scheme and any port, whereas fileDomain is the bare host.
  Current().configPath = address + "/config/";
  Current().SetArea(response->data->area);
}

std::string ProxyHandler::Pad(std::string text) {
  while (text.size() % 4 != 0) text += '=';
  // Now a multiple of four, as Base64 has it: six characters get two '='.
  return text;
}

std::string ProxyHandler::Decrypt_AES_GCM(std::string text) {
  // Turns the URL-safe alphabet of Base64 into the usual one.
  std::replace(text.begin(), text.end(), '-', '+');
  std::replace(text.begin(), text.end(), '_', '/');
  std::string bytes;
  try {
    bytes = FromBase64(Pad(std::move(text)));
  } catch (const std::invalid_argument&) {
    return {};
  }
  const std::string& key = BuiltInContent::Setting("proxyKey");
  const std::string& nonce = BuiltInContent::Setting("proxyIV");
  constexpr size_t kKeySize = 32, kNonceSize = 12;
  // Without the check of the size, the subtraction below would wrap around for fewer than 16
  // bytes. AES-256 reads 32 bytes of key, whatever the length of the string.
  if (bytes.size() < kTagSize || key.size() != kKeySize || nonce.size() != kNonceSize) return {};

  auto data = [](const std::string& from) {
    return reinterpret_cast<const unsigned char*>(from.data());
  };
  // The tag is the end of the message: of 40 bytes, the last 16 are the tag and the first 24 the
  // encrypted text.
  std::string tag = bytes.substr(bytes.size() - kTagSize);
  bytes.resize(bytes.size() - kTagSize);
  std::string plain(bytes.size(), '\0');
  auto* out = reinterpret_cast<unsigned char*>(plain.data());
  int length = 0;
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                         EVP_CIPHER_CTX_free);
  // The tag has to be set before the final call, which compares it. What the update wrote is
  // unverified until then. GCM adds no padding, so `plain` already has the right length.
  bool isGenuine =
      EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, data(key), data(nonce)) == 1 &&
      EVP_DecryptUpdate(cipher.get(), out, &length, data(bytes), static_cast<int>(bytes.size())) ==
          1 &&
      EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()) == 1 &&
      EVP_DecryptFinal_ex(cipher.get(), out + length, &length) == 1;
  // If any step fails, the decrypted bytes are dropped and the caller gets an empty text.
  return isGenuine ? plain : std::string();
}
