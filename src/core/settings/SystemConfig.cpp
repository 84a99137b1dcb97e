/*
 * Downloads the enciphered server settings, keeps their JSON in memory and parses it when it is
 * first needed. LoadConfigFromURL stores the text and marks the instance as not loaded; the next
 * global() then calls Load, which parses it. The text is held apart from the instance and so
 * outlives Reset. With LoadFromURL off, a local file takes the place of the download.
 */
#include "core/settings/SystemConfig.h"

#include <optional>

#include "core/Ports.h"
#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "core/files/LocalFileHandler.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/device/Device.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/web/WebRequest.h"

// Load consults this when it runs, so a change after the settings were read has no effect until
// they are loaded again.
bool SystemConfig::LoadFromURL = true;

namespace {
// The deciphered settings as they were last downloaded.
struct Downloaded {
  std::string json;
};
std::string& loadedURLConfig() { return Singleton<Downloaded>().json; }

// The optional lets Reset destroy the instance, which also ends references got from instance() or
// global().
std::optional<SystemConfig>& CurrentInstance() { return Singleton<std::optional<SystemConfig>>(); }

// Letters that stand for themselves in an address.
std::string ForAddress(std::string base64) {
  while (base64.ends_with('=')) base64.pop_back();
  // Together with the stripped padding, "+/8=" becomes "-_8".
  for (char& letter : base64) {
    if (letter == '+') letter = '-';
    if (letter == '/') letter = '_';
  }
  return base64;
}

std::string LowerCase(std::string text) {
  for (char& letter : text) {
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  }
  return text;
}

// None when the answer is no file of settings: a sign-in page of the network, for one.
std::optional<std::string> Decipher(std::string_view answer) {
  try {
    std::string json = DeEncode::DecryptFast(answer, SystemConfig::dataKey());
    // A wrong key or a foreign answer can yield bytes without an error, so the text must also
    // start like a JSON object. The parse below is a test; the text itself is returned, and Load
    // parses it again.
    if (!json.starts_with('{')) return {};
    SystemConfig::Settings settings;
    std::string problems;
    if (ReadJson(json, settings, &problems)) return json;
    LogError("The server settings cannot be read: " + problems);
  } catch (const std::invalid_argument&) {
  }
  return {};
}

std::string DownloadAddress() {
  auto place = CorePorts::Current().configPlace().value_or(CorePorts::ConfigPlace());
  // Works before the first download too, because Load fills in the version and product even when
  // it has no JSON.
  const SystemConfig::Settings& global = SystemConfig::instance().global();
  const std::string& folder =
      place.configPath.empty() ? SystemConfig::config_url_root() : place.configPath;
  // The tick count changes the address between calls, so a cache that goes by address does not
  // answer with an older copy.
  return folder +
         SystemConfig::GetPath(global.Get("game_version"), global.Get("product_id"),
                               LowerCase(place.area), place.configSuffix) +
         "?r=" + std::to_string(Clock::Now().Ticks());
}
}  // namespace

const std::string& SystemConfig::pathKey() { return BuiltInContent::Setting("pathKey"); }
const std::string& SystemConfig::dataKey() { return BuiltInContent::Setting("dataKey"); }
const std::string& SystemConfig::config_url_root() {
  return BuiltInContent::Setting("config_url_root");
}

SystemConfig& SystemConfig::instance() {
  std::optional<SystemConfig>& instance = CurrentInstance();
  return instance ? *instance : instance.emplace();
}

void SystemConfig::Reset() { CurrentInstance().reset(); }

const SystemConfig::Settings& SystemConfig::global() {
  if (!isLoad_) Load();
  return global_;
}

void SystemConfig::Load() {
  std::string json = loadedURLConfig();
  if (!LoadFromURL) {
    LocalFileHandler& files = LocalFileHandler::instance();
    json = files.Load(config_file_name, false);
    // A missing or blank file is replaced by the generated settings, which are saved for the next
    // start.
    if (json.empty() || json == "{}") {
      json = WriteJson(GenerateConfig());
      files.TrySave(json, config_file_name, false);
    }
  }
  if (!json.empty()) {
    Settings settings;
    if (!ReadJson(std::move(json), settings)) LogWarning("The server settings are damaged");
    global_ = std::move(settings);
    // Set even after a damaged text, so that global() does not parse it again at each call. With
    // no text at all it stays false, and the next global() tries again.
    isLoad_ = true;
  }
  // Written after the replacement above, so the build's own product and version override entries
  // of the same name in the JSON.
  global_["product_id"] = GetProductID();
  global_["game_version"] = Device::Current().version;
}

std::string SystemConfig::GetPath(std::string_view game_version, std::string_view product_id,
                                  std::string_view langTag, std::string_view proxyIndex) {
  std::string name(game_version);
  // Joined without separators, so order matters: "1.2", "kx27_jp_android", "jp" and "2" give
  // "1.2kx27_jp_androidjp2". The version also stands in plain form before the enciphered name.
  name.append(product_id).append(langTag).append(proxyIndex);
  return std::string(game_version) + ForAddress(ToBase64(DeEncode::EncryptFast(name, pathKey())));
}

SystemConfig::Settings SystemConfig::GenerateConfig() {
  return {{"isUseAssetBundle", "false"}, {"isLocalStaticData", "false"}};
}

Routine SystemConfig::LoadConfigFromURL() {
  if (!LoadFromURL) co_return;
  std::string address = DownloadAddress();
  // There is no limit to the tries: a failed request and an undecipherable answer both lead to
  // another round, and callers wait until one succeeds.
  while (true) {
    WebRequest request = WebRequest::Get(address);
    request.Send();
    co_await Until([&request] { return request.IsDone(); });
    auto settings = request.Succeeded() ? Decipher(request.Body()) : std::nullopt;
    if (settings) {
      loadedURLConfig() = *settings;
      instance().isLoad_ = false;  // what it knows is of the last time
      LogInfo("Download config success, URL: " + address);
      co_return;
    }
    const Settings& global = instance().global();
    LogError("Download config failed from [" + address + "] ver [" + global.Get("game_version") +
             "] pID [" + global.Get("product_id") + "]");
    // The pause keeps a failure from being repeated at once, and its random length spreads out
    // clients that failed together.
    co_await RealSeconds(static_cast<float>(Random::Shared().Range(1, 3)));
  }
}
