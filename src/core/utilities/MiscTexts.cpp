/*
 * Puts names into tagged texts, formats times, amounts and colours, and reads lists and versions.
 * RegText goes through the text from left to right and hands each bracketed piece to ValueOf,
 * which tries the fixed tags, then caption keys, then the table of numbered tags. The names come
 * from the functions in CorePorts. Split is the common base for reading tags, configuration lists
 * and version numbers.
 */
#include <algorithm>
#include <charconv>

#include "core/Ports.h"
#include "core/settings/SystemConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/values/Clock.h"
#include "engine/values/Color.h"
#include "engine/values/TextFormat.h"

namespace {
constexpr std::string_view kPlayerTag = "<name>";
constexpr std::string_view kTitleTag = "<title>";
constexpr std::string_view kKeyTag = "<key_";

using Name = CorePorts::Name;
using Parts = std::vector<std::string_view>;

// Gives at least one part and keeps empty ones: "a,,b" becomes "a", "" and "b". The parts are
// views into `text`, which must outlive them.
Parts Split(std::string_view text, char separator) {
  Parts parts;
  while (true) {
    size_t end = std::min(text.find(separator), text.size());
    parts.push_back(text.substr(0, end));
    if (end == text.size()) return parts;
    text.remove_prefix(end + 1);
  }
}

// 0 for what is no number.
int ToNumber(std::string_view text) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be the number: "12a" gives 0, as does a number too large for an int.
  return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

bool IsSameWord(std::string_view a, std::string_view b) {
  // The bytes are taken as unsigned because tolower is undefined for negative values, which bytes
  // beyond ASCII can have as plain char.
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](unsigned char c, unsigned char d) {
    return std::tolower(c) == std::tolower(d);
  });
}

std::string NickName(std::string_view key) {
  std::string name = CorePorts::Current().nickName(std::string(key));
  // A key without a nickname falls back to the player's own event name.
  return name.empty() ? CorePorts::Current().eventName() : name;
}

// Tags as "<areaName_3>": a word, and the numbers of what it names.
struct NumberedTag {
  std::string_view word;
  // How many parts must follow the word. FindNumbered checks this before it calls `find`, so
  // `find` may index that many without looking.
  size_t numbers;
  Name (*find)(const CorePorts& ports, const Parts& numbers);
};
Name QuestName(const CorePorts& ports, const Parts& numbers) {
  return ports.questName(ToNumber(numbers[0]), ToNumber(numbers[1]));
}
constexpr NumberedTag kNumberedTags[] = {
    {"nickname", 1, [](const CorePorts&, const Parts& keys) { return Name(NickName(keys[0])); }},
    {"areaName", 1,
     [](const CorePorts& p, const Parts& ids) { return p.areaName(ToNumber(ids[0])); }},
    {"questName", 2, QuestName},
    {"qusetName", 2, QuestName},  // as older stories spell it
    {"cardName", 1,
     [](const CorePorts& p, const Parts& ids) { return p.cardName(ToNumber(ids[0])); }},
    {"cardTitle", 1,
     [](const CorePorts& p, const Parts& ids) { return p.cardTitle(ToNumber(ids[0])); }},
    {"itemName", 1,
     [](const CorePorts& p, const Parts& ids) { return p.itemName(ToNumber(ids[0])); }},
};

Name FindNumbered(std::string_view tag) {
  // Cuts off both brackets: "<questName_1_2>" becomes the word "questName" and the parts "1" and
  // "2".
  Parts parts = Split(tag.substr(1, tag.size() - 2), '_');
  std::string_view word = parts[0];
  parts.erase(parts.begin());
  // An empty part passes as well, and ToNumber reads it as 0.
  bool areNumbers = std::all_of(parts.begin(), parts.end(), [](std::string_view part) {
    return part.find_first_not_of("0123456789") == part.npos;
  });
  for (const NumberedTag& known : kNumberedTags) {
    if (!areNumbers || parts.size() != known.numbers || !IsSameWord(word, known.word)) continue;
    return known.find(CorePorts::Current(), parts);
  }
  return {};
}

std::string Title(const CorePorts::Player& player) {
  return Caption::Get(player.isMale ? "eventmode_maleTitle" : "eventmode_femaleTitle");
}

// What stands for a tag; none when it is no tag or leads nowhere.
Name ValueOf(std::string_view tag, const CorePorts::Player& player) {
  if (tag == kPlayerTag) return CorePorts::Current().eventName();
  if (tag == kTitleTag) return Title(player);
  if (tag.starts_with(kKeyTag)) {
    // Leaves out the opening and the closing bracket: "<key_ABC>" has 9 characters, so 9 - 5 - 1 =
    // 3 are taken from position 5.
    return Caption::Get(tag.substr(kKeyTag.size(), tag.size() - kKeyTag.size() - 1));
  }
  return FindNumbered(tag);
}

std::vector<int> ReadVersion(std::string_view text) {
  std::vector<int> version;
  for (std::string_view part : Split(text, '.')) version.push_back(ToNumber(part));
  // Three numbers on both sides make the comparison even: "1.2" counts as 1.2.0, and a fourth
  // number is dropped.
  version.resize(3);
  return version;
}
}  // namespace

// The text is gone through once: a name that a player chose may look like a tag, and is none.
std::string MiscUtilities::RegText(std::string input) {
  auto player = CorePorts::Current().player();
  if (!player) return RegTex_ProcessAvatarMode(std::move(input));
  // Before a name is chosen the title can already be filled in, while "<name>" is left to the name
  // being entered.
  if (player->name.empty()) {
    return RegTex_ProcessAvatarMode(ReplaceAll(std::move(input), kTitleTag, Title(*player)));
  }
  std::string text;
  // A view into `input`, which must therefore stay unchanged during the loop; results go only to
  // `text`.
  std::string_view rest = input;
  while (true) {
    size_t open = std::min(rest.find('<'), rest.size());
    text += rest.substr(0, open);
    rest.remove_prefix(open);
    size_t close = rest.find('>');
    if (close == rest.npos) return text.append(rest);
    Name value = ValueOf(rest.substr(0, close + 1), *player);
    // When the piece is no tag, just its "<" is copied and the search goes on right behind it. In
    // "< <name>" the first piece is the whole text and fails, but "<name>" is still found
    // afterwards.
    text += value ? *value : "<";
    rest.remove_prefix(value ? close + 1 : 1);
  }
}

std::string MiscUtilities::RegTex_ProcessAvatarMode(std::string input) {
  std::optional<std::string> name = CorePorts::Current().enteredName();
  return name ? ReplaceAll(std::move(input), kPlayerTag, *name) : input;
}

std::string MiscUtilities::ShowRestTime(DateTime time) {
  if (time.Date() != Clock::Now().Date()) return Format("{0}/{1}", time.Month(), time.Day());
  return Format("{0:00}:{1:00}", time.Hour(), time.Minute());
}

std::string MiscUtilities::GetCountRefundInfoInChinese(int inputNum) {
  constexpr const char* kNumerals[] = {"", "壹", "貳", "參", "肆", "伍", "陸", "柒", "捌", "玖"};
  constexpr const char* kUnits[] = {"", "拾", "佰", "仟", "萬", "拾萬", "百萬", "千萬", "億"};
  std::string text;
  // Works from the last digit to the first and puts each in front of the text. For 105 that is 伍,
  // then nothing for the 0, then 壹佰, together 壹佰伍.
  for (size_t place = 0; inputNum > 0 && place < std::size(kUnits); ++place, inputNum /= 10) {
    int digit = inputNum % 10;
    if (digit == 0) continue;
    // A single ten is written without its numeral, so 12 is 拾貳 and not 壹拾貳.
    bool isPlainTen = digit == 1 && place == 1;
    text.insert(0, std::string(isPlainTen ? "" : kNumerals[digit]) + kUnits[place]);
  }
  return text;
}

uint8_t MiscUtilities::ToByte(float value) {
  // Clamping keeps the conversion within a byte; the fraction is cut off, so 0.5 becomes 127.
  return static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255);
}

std::string MiscUtilities::ToRGBHex(const Color& color) {
  return Format("{0:X2}{1:X2}{2:X2}", ToByte(color.r), ToByte(color.g), ToByte(color.b));
}

std::vector<std::string> MiscUtilities::SplitConfig(std::string_view config) {
  std::vector<std::string> parts;
  for (std::string_view part : Split(config, ',')) {
    size_t first = std::min(part.find_first_not_of(' '), part.size());
    part.remove_prefix(first);
    // A part of nothing but spaces is empty by now; the search then returns npos, and adding 1
    // makes it 0, which gives an empty string.
    parts.emplace_back(part.substr(0, part.find_last_not_of(' ') + 1));
  }
  return parts;
}

bool MiscUtilities::CheckClientVersionIs(const std::vector<int>& checkType) {
  std::string client = SystemConfig::instance().global().Get("game_version");
  std::string server = CorePorts::Current().gameServerVersion();
  auto order = ReadVersion(client) <=> ReadVersion(server);
  return std::any_of(checkType.begin(), checkType.end(), [&](int type) {
    // Sameness compares the texts, order compares the numbers: 1.10.0 is newer than 1.9.9. An
    // empty list gives false.
    return type == 0 ? client == server : type < 0 ? order < 0 : order > 0;
  });
}
