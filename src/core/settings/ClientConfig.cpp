/*
 * Keeps texts, flags and numbers in three tables, each with its own file, shared by the whole
 * program. Getters and setters reach them through Loaded(), which at first use reads the files and
 * adds missing defaults. A set that alters a value marks its table as changed and writes the whole
 * file, unless the caller delays that. ForceReset() makes the next use start over. Custom tables
 * stay with their callers and share only the file handling and the name prefix.
 */
#include "core/settings/ClientConfig.h"

#include "core/Ports.h"
#include "core/files/LocalFileHandler.h"
#include "core/settings/ProjectConfig.h"
#include "core/time/Dates.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"

namespace {
constexpr const char* FILE_PATH_PREFIX = "clientSetting_";

template <typename Value>
struct SettingsFile {
  const char* name;
  bool enciphered;
  // Empty until Load() has run; the other methods that read it rely on that.
  std::optional<OrderedMap<std::string, Value>> table;
  // True while the table holds something that its file does not.
  bool hasChanged = false;

  void Load() {
    if (table) return;
    table.emplace();
    std::string json = LocalFileHandler::instance().Load(name, enciphered);
    if (json.empty() || ReadJson(std::move(json), *table)) return;
    LogWarning(std::string(name) + " is damaged: the settings in it return to their defaults");
    // Drops whatever was read before the damage was met, so that no half-read table remains.
    table->clear();
  }
  void Save() {
    // A failed write leaves the mark set, so a later Set() tries again.
    hasChanged = !LocalFileHandler::instance().TrySave(WriteJson(*table), name, enciphered);
  }
  // What could not be written holds for the run.
  void Forget() {
    if (!hasChanged) table.reset();
  }
  // Adds what the file lacks, and writes it when there was any.
  void Complete(const OrderedMap<std::string, Value>& defaults) {
    Load();
    // Keys are only added here, never removed, so a different size means that a default was
    // missing.
    size_t before = table->size();
    for (const auto& [key, value] : defaults) {
      if (!table->Contains(key)) (*table)[key] = value;
    }
    if (table->size() != before) Save();
  }
  void Set(std::string_view key, Value value, bool delaySave) {
    // One that was never set reads as this.
    const Value* known = table->Find(key);
    // Setting a flag to false that was never stored changes nothing and writes nothing; setting it
    // to true does both.
    if ((known ? *known : Value()) != value) {
      (*table)[key] = std::move(value);
      hasChanged = true;
    }
    // Looks at the mark and not at this one value: a change that was delayed earlier is written
    // here even if the present value is the same as before.
    if (hasChanged && !delaySave) Save();
  }
};

struct Settings {
  SettingsFile<std::string> texts{"clientSetting_string", false, {}};
  SettingsFile<bool> flags{"clientSetting_bool", true, {}};
  SettingsFile<double> numbers{"clientSetting_number", true, {}};
  bool isInitializeFinished = false;
};

Settings& Current() { return Singleton<Settings>(); }
// Initialize() itself has to use Current(), since calling this from there would never end.
Settings& Loaded() {
  ClientConfig::Initialize();
  return Current();
}

OrderedMap<std::string, std::string> DefaultTexts() {
  using Key = ClientConfigKey::ForString;
  return {{Key::lastUpdate_announcement, ""}, {Key::lastUpdate_lobbyPopUp, ""}};
}

OrderedMap<std::string, bool> DefaultFlags() {
  using Key = ClientConfigKey::ForBool;
  OrderedMap<std::string, bool> flags;
  for (const char* key :
       {Key::battle_autoMode, Key::battle_loopMode, Key::battle_skipBattle, Key::battle_isSpeedUp,
        Key::system_powerSavingMode, Key::system_shadowMode, Key::system_NPCMaleEventShadowMode,
        Key::system_skipad, Key::system_settingChecked, Key::eventmode_auto,
        Key::eventmode_auto_memory, Key::trackLog_sdkregist}) {
    flags[key] = false;
  }
  for (const char* key :
       {Key::battle_autoNextQuest, Key::system_playEventWhenMainStory,
        Key::system_NPCFemaleEventShadowMode, Key::ui_isOpenedCharacterSelectorFirstTimme}) {
    flags[key] = true;
  }
  return flags;
}

OrderedMap<std::string, double> DefaultNumbers(int language) {
  using Key = ClientConfigKey::ForNumber;
  return {{Key::system_language, language},
          {Key::volumn_bgm, ProjectConfig::VOLUMN_BGM},
          {Key::volumn_sfx, ProjectConfig::VOLUMN_SFX},
          {Key::volumn_cv, ProjectConfig::VOLUMN_CV}};
}

// Switches of other editions read as off here, whatever is stored.
bool IsOffInThisEdition(std::string_view key) {
  using Key = ClientConfigKey::ForBool;
  // Needs both the client info and an edition other than NORMAL to be readable as on.
  if (key == Key::system_shadowMode) {
    return !CorePorts::Current().hasClientInfo() ||
           ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::NORMAL;
  }
  return key == Key::system_mosaicMode &&
         ProjectConfig::SKIN_TYPE != ProjectConfig::SKIN_TYPE_::ADULT;
}

// Any period other than week and month counts as a day.
DateTime BeginOf(EndTimeType period, DateTime now) {
  if (period == EndTimeType::NextWeek) return GetWeekStart(now);
  if (period == EndTimeType::NextMonth) return GetMonthStart(now);
  return GetTodaysBegin(now);
}
}  // namespace

// The names stand in the order of Key, so the number of a key is its index: 2 gives
// system_language. A number past the end, such as 9, gives an empty name.
const char* ClientConfigKey::ForNumber::GetKey(Key key) {
  constexpr const char* kNames[] = {
      "",        battle_speed,       system_language,     volumn_bgm,           volumn_sfx,
      volumn_cv, last_used_exp_item, last_used_gold_item, last_used_guild_skill};
  auto index = static_cast<size_t>(key);
  return index < std::size(kNames) ? kNames[index] : "";
}

void ClientConfig::Initialize() {
  Settings& settings = Current();
  if (settings.isInitializeFinished) return;
  settings.texts.Complete(DefaultTexts());
  settings.flags.Complete(DefaultFlags());
  // Loaded ahead of Complete(), because the language has to be looked up before the defaults fill
  // it in.
  settings.numbers.Load();
  // The device is asked at the first start only.
  bool knowsLanguage =
      settings.numbers.table->Contains(ClientConfigKey::ForNumber::system_language);
  // The 0 is never stored: it is passed only when the table already has a language, and Complete()
  // leaves existing keys alone.
  int language = knowsLanguage ? 0 : ProjectConfig::GetDefaultLanguageID();
  settings.numbers.Complete(DefaultNumbers(language));
  settings.isInitializeFinished = true;
}

// A table with unwritten changes stays in memory, and Initialize() then finds it already loaded.
// The others are read from their files again.
void ClientConfig::ForceReset() {
  Settings& settings = Current();
  settings.texts.Forget();
  settings.flags.Forget();
  settings.numbers.Forget();
  settings.isInitializeFinished = false;
}

void ClientConfig::PreCheckFile() {
  LocalFileHandler& files = LocalFileHandler::instance();
  for (const char* name : {Current().numbers.name, Current().flags.name}) {
    // Loaded without deciphering, so a leading brace means plain JSON. The emptied file then loads
    // as an empty table, which gets the defaults.
    if (files.Load(name, false).starts_with('{')) files.TrySave("", name, false);
  }
}

std::string ClientConfig::GetText(std::string_view key) { return Loaded().texts.table->Get(key); }
bool ClientConfig::GetFlag(std::string_view key) {
  // The edition is asked first, so a stored true cannot switch such a flag on.
  return !IsOffInThisEdition(key) && Loaded().flags.table->Get(key);
}
double ClientConfig::GetNumber(std::string_view key) { return Loaded().numbers.table->Get(key); }
int ClientConfig::ToInt(double number) { return RoundToInt(number); }

void ClientConfig::SetText(std::string_view key, std::string_view value, bool delaySave) {
  Loaded().texts.Set(key, std::string(value), delaySave);
}
void ClientConfig::SetFlag(std::string_view key, bool value, bool delaySave) {
  Loaded().flags.Set(key, value, delaySave);
}
void ClientConfig::SetNumber(std::string_view key, double value, bool delaySave) {
  Loaded().numbers.Set(key, value, delaySave);
}

// Returns false so that Set() can pass it on as its own result.
bool ClientConfig::LogUnsupported(const std::type_info& type) {
  LogWarning(Format("Non-implement type, Type({0}), Name({0}) ", type.name()));
  return false;
}

// With a week that began on the 4th, a date on the 6th counts as watched and one on the 3rd does
// not. Text that is no date, such as the empty default, reads as the earliest date and so as not
// watched. There is no upper limit: a date later than now counts too.
bool ClientConfig::AlreadyWatched(std::string_view key, EndTimeType period) {
  const std::string* watched = Loaded().texts.table->Find(key);
  if (!watched) return false;
  DateTime begin = BeginOf(period, CorePorts::Current().serverTime());
  return begin <= ParseDateTime(*watched).value_or(DateTime::MinValue);
}

// The prefix is also that of the three main files, so the names "string", "bool" and "number" are
// taken.
std::string ClientConfig::LoadCustom(std::string_view name) {
  return LocalFileHandler::instance().Load(FILE_PATH_PREFIX + std::string(name), false);
}
void ClientConfig::SaveCustom(std::string_view name, const std::string& json) {
  LocalFileHandler::instance().TrySave(json, FILE_PATH_PREFIX + std::string(name), false);
}
