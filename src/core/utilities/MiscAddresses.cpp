/*
 * Recognises, completes and rebuilds web addresses. ReadAddress splits one into its page and
 * decoded parameters; ProcessingURL passes these on, and RebuildURL merges, filters and encodes
 * them again. AppendNeededURL works on the raw text instead and adds what the table `kNeeded`
 * lists and the address lacks. Both ways of adding ask CheckPrepos for the separator.
 */
#include "core/Ports.h"
#include "core/settings/ProjectConfig.h"
#include "core/settings/SystemConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/LanguageLoader.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/web/PercentEncoding.h"

namespace {
using MiscUtilities::Parameters;

// In a query a plus stands for a space.
std::string Decode(std::string_view text) {
  // Pluses are replaced before decoding; the other way round "%2B", an encoded plus, would end as
  // a space.
  return PercentDecode(ReplaceAll(std::string(text), "+", " "));
}

// `page` points into the text given to ReadAddress, which must outlive it; the parameters are
// copies.
struct Address {
  std::string_view page;  // all that comes before the parameters
  Parameters parameters;
};

// None, and a line in the log, when that is no whole address.
std::optional<Address> ReadAddress(std::string_view url, const char* caller) {
  size_t scheme = url.find("://");
  bool hasHost = scheme != url.npos && scheme > 0 &&
                 url.find_first_of("/?#", scheme + 3) != scheme + 3 && url.size() > scheme + 3;
  if (!hasHost) {
    LogError(std::string("[") + caller + "] Parser Uri Error: this is no whole address");
    return {};
  }
  // The fragment is dropped here, so a rebuilt address has none.
  url = url.substr(0, url.find('#'));
  Address address{url.substr(0, url.find('?')), {}};
  // Without a "?" the page is the whole text, and one past it would be out of range for `substr`;
  // the minimum gives an empty query.
  std::string_view query = url.substr(std::min(address.page.size() + 1, url.size()));
  while (!query.empty()) {
    std::string_view pair = query.substr(0, query.find('&'));
    query.remove_prefix(std::min(pair.size() + 1, query.size()));
    if (pair.empty()) continue;
    // A pair without "=" is all name, with an empty value.
    size_t equals = std::min(pair.find('='), pair.size());
    std::string name = Decode(pair.substr(0, equals));
    // The first of equal names wins: "a=1&a=2" gives 1.
    if (address.parameters.Contains(name)) continue;
    address.parameters[name] = Decode(pair.substr(std::min(equals + 1, pair.size())));
  }
  return address;
}

std::string Setting(const char* name) { return SystemConfig::instance().global().Get(name); }

using Value = std::optional<std::string>;

Value PartOfDeviceID() {
  Value id = CorePorts::Current().deviceID();
  // An ID of 8 characters or fewer gives an empty value, not none, so "im=" is still added.
  // Without any ID the parameter is left out.
  if (id) id = id->size() > 8 ? id->substr(0, 8) : "";
  return id;
}
Value PlayerID(std::string CorePorts::Player::*id) {
  auto player = CorePorts::Current().player();
  return player ? Value(std::move((*player).*id)) : Value();
}

// A parameter that web pages need. It is added where the address does not hold the mark yet.
struct NeededParameter {
  std::string_view mark, name;
  Value (*value)();
};
// The values are functions, so each is asked for at the moment its parameter is found missing.
// They are added in the order of this table.
constexpr NeededParameter kNeeded[] = {
    {"server=", "server=", [] { return Value(Setting("game_server_address")); }},
    {"port=", "port=", [] { return Value(Setting("game_server_port")); }},
    {"uid=", "uid=", [] { return PlayerID(&CorePorts::Player::UID); }},
    {"publicid", "publicid=", [] { return PlayerID(&CorePorts::Player::publicID); }},
    {"im=", "im=", PartOfDeviceID},
    {"lang=", "lang=", [] { return Value(LangMaintainData::GetLangTag()); }},
    {"symbol=", "symbol=", [] { return Value(ProjectConfig::SYMBOL); }},
    {"randommagic=", "randommagic=",
     [] { return Value(std::to_string(Random::Shared().Range(0, 9999999))); }},
    {"isAdult=", "isAdult=",
     [] { return Value(std::to_string(static_cast<int>(ProjectConfig::isAdult))); }},
};
}  // namespace

bool MiscUtilities::IsWebviewURL(std::string_view url, std::string& webURL) {
  webURL.clear();
  if (url.starts_with("http")) {
    webURL = url;
    return true;
  }
  LanguageTable addresses;
  // Other texts must be a JSON table of addresses, from which the language loader picks one. The
  // result can be false while `webURL` holds a picked text that does not begin with "http".
  if (!url.starts_with('{') || !ReadJson(std::string(url), addresses)) return false;
  if (!addresses.IsEmpty()) webURL = LanguageLoader::GetInstance().GetCaption(addresses);
  return webURL.starts_with("http");
}

std::string_view MiscUtilities::CheckPrepos(std::string_view origURL) {
  // "page?" needs no separator, "page" gets "?" and "page?a=1" gets "&".
  if (origURL.ends_with('?')) return "";
  return origURL.find('?') == origURL.npos ? "?" : "&";
}

std::string MiscUtilities::AppendNeededURL(std::string url) {
  if (url.empty()) return url;
  for (const NeededParameter& needed : kNeeded) {
    if (url.find(needed.mark) != url.npos) continue;
    Value value = needed.value();
    // The separator is asked for anew each time, as the first addition may have brought the "?".
    if (value) url.append(CheckPrepos(url)).append(needed.name).append(*value);
  }
  return url;
}

void MiscUtilities::ProcessingURL(
    const std::string& url,
    const std::function<void(std::string url, Parameters parameters)>& callback) {
  if (url.empty()) return callback("", {});
  auto address = ReadAddress(url, "ProcessingURL");
  // The callback runs exactly once on each path; an address that cannot be read is passed on
  // unchanged, without parameters.
  if (!address) return callback(url, {});
  // These parameters still hold the names that RebuildURL drops from the address.
  callback(RebuildURL(url), std::move(address->parameters));
}

std::string MiscUtilities::RebuildURL(const std::string& url, Parameters parameters) {
  if (url.empty()) return url;
  auto address = ReadAddress(url, "RebuildURL");
  if (!address) return url;
  for (const auto& [name, value] : address->parameters) {
    // A parameter given by the caller wins over the one in the address.
    if (!parameters.Contains(name)) parameters[name] = value;
  }
  // Done after merging, so names from the caller are dropped too.
  for (const std::string& name : ProjectConfig::URL_SKIP_QUERYKEY()) parameters.Remove(name);
  std::string rebuilt(address->page);
  for (const auto& [name, value] : parameters) {
    // "%" and "+" are encoded because Decode would change them, "&" and "#" because they would end
    // the value. A name must hide "=" as well, since the first one ends it; in a value it does no
    // harm.
    rebuilt.append(CheckPrepos(rebuilt)).append(PercentEncodeOnly(name, "&#%+=")).append("=");
    rebuilt += PercentEncodeOnly(value, "&#%+");
  }
  return rebuilt;
}

std::string_view MiscUtilities::WithoutQuery(std::string_view url) {
  return url.substr(0, url.find_first_of("?#"));
}
