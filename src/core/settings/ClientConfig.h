// The player's settings on this device: volumes, language, switches, what has been seen today. Read
// from their files when first asked for, and written at each change.
//
//   ClientConfig::Set(ClientConfigKey::ForBool::battle_autoMode, true);
//   if (ClientConfig::Get<bool>(ClientConfigKey::ForBool::battle_autoMode)) ...
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "core/settings/ClientConfigKey.h"
#include "core/time/EndTimeType.h"
#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"

template <typename T>
inline constexpr bool kIsSettingNumber =
    std::is_same_v<T, int> || std::is_same_v<T, float> || std::is_same_v<T, double>;
template <typename T>
inline constexpr bool kIsSetting =
    std::is_same_v<T, std::string> || std::is_same_v<T, bool> || kIsSettingNumber<T>;

class ClientConfig {
 public:
  static void Initialize();

  // Empty, false or 0 for a key that was never set. T is a text, a flag, an int, float or double;
  // any other is logged.
  template <typename T>
  static T Get(std::string_view key);
  // False for a type that cannot be kept. `delaySave` leaves the writing to a later change.
  template <typename T>
  static bool Set(std::string_view key, const T& value, bool delaySave = false);
  static bool Set(std::string_view key, const char* value, bool delaySave = false);

  // Whether the date kept under the key lies in the present day, week or month of the server.
  static bool AlreadyWatched(std::string_view key, EndTimeType period = EndTimeType::NextDay);

  // Tables that a feature keeps for itself, each with values of one type. The caller holds the
  // table between calls; it is read from its file when there is none yet.
  template <typename T>
  using CustomTable = std::optional<OrderedMap<std::string, T>>;
  template <typename T>
  static void CustomInitialize(CustomTable<T>& table, std::string_view name);
  template <typename T>
  static T CustomGet(CustomTable<T>& table, std::string_view name, std::string_view key);
  template <typename T>
  static void CustomSet(CustomTable<T>& table, std::string_view name, std::string_view key,
                        const T& value, bool delaySave = false);

  // Empties the files of flags and numbers where someone has put readable text in their place.
  static void PreCheckFile();
  // The next use reads the files again.
  static void ForceReset();

 private:
  static std::string GetText(std::string_view key);
  static bool GetFlag(std::string_view key);
  static double GetNumber(std::string_view key);
  static void SetText(std::string_view key, std::string_view value, bool delaySave);
  static void SetFlag(std::string_view key, bool value, bool delaySave);
  static void SetNumber(std::string_view key, double value, bool delaySave);
  static bool LogUnsupported(const std::type_info& type);
  static std::string LoadCustom(std::string_view name);
  static void SaveCustom(std::string_view name, const std::string& json);
  static int ToInt(double number);
};

// ---------------------------------------------------------------------------------------------

template <typename T>
T ClientConfig::Get(std::string_view key) {
  if constexpr (std::is_same_v<T, std::string>) {
    return GetText(key);
  } else if constexpr (std::is_same_v<T, bool>) {
    return GetFlag(key);
  } else if constexpr (std::is_same_v<T, int>) {
    return ToInt(GetNumber(key));
  } else if constexpr (kIsSettingNumber<T>) {
    return static_cast<T>(GetNumber(key));
  } else {
    LogUnsupported(typeid(T));
    return T();
  }
}

template <typename T>
bool ClientConfig::Set(std::string_view key, const T& value, bool delaySave) {
  if constexpr (std::is_convertible_v<const T&, std::string_view>) {
    SetText(key, value, delaySave);
  } else if constexpr (std::is_same_v<T, bool>) {
    SetFlag(key, value, delaySave);
  } else if constexpr (kIsSettingNumber<T>) {
    SetNumber(key, value, delaySave);
  } else {
    return LogUnsupported(typeid(T));
  }
  return true;
}

inline bool ClientConfig::Set(std::string_view key, const char* value, bool delaySave) {
  return Set(key, std::string_view(value), delaySave);
}

template <typename T>
void ClientConfig::CustomInitialize(CustomTable<T>& table, std::string_view name) {
  if (table) return;
  table.emplace();
  std::string json = LoadCustom(name);
  if (!json.empty()) ReadJson(std::move(json), *table);
}

template <typename T>
T ClientConfig::CustomGet(CustomTable<T>& table, std::string_view name, std::string_view key) {
  static_assert(kIsSetting<T>);
  CustomInitialize(table, name);
  return table->Get(key);
}

template <typename T>
void ClientConfig::CustomSet(CustomTable<T>& table, std::string_view name, std::string_view key,
                             const T& value, bool delaySave) {
  static_assert(kIsSetting<T>);
  CustomInitialize(table, name);
  (*table)[key] = value;
  if (!delaySave) SaveCustom(name, WriteJson(*table));
}
