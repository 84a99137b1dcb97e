/*
 * Finds the ids of captions by reading sources as text, without running or compiling them.
 * ReadFiles walks a folder and hands the text of its files to a reader, then notes the path on
 * what comes back. For code, ReadCode searches for known calls; ReadGet and ReadOther cut out
 * their arguments and take the ids from the string literals. For screens, ReadScreen walks the
 * parsed JSON. The same caption may be listed several times. Folders are relative, so the program
 * has to run from the directory that holds src and content.
 */
#include "masterdata/AskedCaptions.h"

#include <algorithm>
#include <filesystem>
#include <string_view>

#include "engine/files/Files.h"
#include "engine/values/Json.h"

namespace {
// Functions that take ids of captions. Of the first, only the first argument is one; some put a
// number behind theirs.
constexpr std::string_view kGet = "Caption::Get(";
// The search is for bare text, so a longer name that ends like one of these matches as well. The
// bracket keeps out names that go on, such as Caption::GetAbilityEnhance for kGet.
constexpr std::string_view kOthers[] = {"CaptionOrFallback(", "GetLanguage(", "ReplyProblem(",
                                        "SetMessage(",        "SetStatus(",   "TwoUnits("};
constexpr std::string_view kNumbered[] = {"NumberedCaption(", "WithNumber("};
// Where screens name captions, by component and member; "*" is any component. What begins with "#"
// is a text of its own.
constexpr std::pair<std::string_view, std::string_view> kMembers[] = {
    {"Localizer", "key"}, {"*", "msgKey"}, {"*", "prefixKey"}, {"*", "titleKey"}};

// ---- Code

size_t EndOfLiteral(std::string_view code, size_t quote) {
  // A backslash takes the next character with it, so an escaped quote does not end the literal.
  // Without a closing quote the result lies at or beyond the end of the code, which callers must
  // expect.
  size_t end = quote + 1;
  while (end < code.size() && code[end] != '"') end += code[end] == '\\' ? 2 : 1;
  return end;
}

// What stands between commas, up to the bracket that closes the list.
std::vector<std::string_view> Arguments(std::string_view code) {
  std::vector<std::string_view> arguments;
  size_t begin = 0;
  int depth = 0;
  for (size_t i = 0; i < code.size(); ++i) {
    // Skips the literal, so that commas and brackets within it do not count.
    if (code[i] == '"') i = EndOfLiteral(code, i);
    if (i >= code.size()) break;
    if (std::string_view("({[").find(code[i]) != std::string_view::npos) ++depth;
    // `depth` falls only for a closing bracket, and below 0 it is the one that ends the list. So
    // `"a", {b, c}) + d` gives `"a"` and ` {b, c}`, with the leading space kept.
    bool isClosed = std::string_view(")}]").find(code[i]) != std::string_view::npos && --depth < 0;
    if (!isClosed && (code[i] != ',' || depth > 0)) continue;
    // Empty pieces are dropped: a call without arguments gives an empty list.
    if (i > begin) arguments.push_back(code.substr(begin, i - begin));
    begin = i + 1;
    if (isClosed) break;
  }
  return arguments;
}

// Stepping back past the first character wraps `at` round to a huge number, which ends the loop.
// The space then says that there is no neighbour.
char Neighbour(std::string_view code, size_t at, int step) {
  while (at < code.size() && isspace(code[at])) at += step;
  return at < code.size() ? code[at] : ' ';
}

// The ids in an expression: "a", and with `isBeginning` "a" + b.
std::vector<AskedCaption> Ids(std::string_view code) {
  std::vector<AskedCaption> ids;
  for (size_t i = 0; i < code.size(); ++i) {
    if (code[i] != '"') continue;
    size_t begin = i + 1;
    i = EndOfLiteral(code, i);
    std::string id(code.substr(begin, i - begin));
    // A literal behind a plus is the end of some id and cannot be looked up: of `"a_" + b + "_c"`
    // only "a_" is kept, as a beginning.
    bool isEnding = Neighbour(code, begin - 2, -1) == '+';
    if (isEnding || id.empty() || id.find_first_of(" \\%") != std::string::npos) continue;
    // An id with a place in it is known up to the brace: "rare_{0}" becomes the beginning "rare_".
    size_t place = id.find('{');
    bool isBeginning = place != std::string::npos || Neighbour(code, i + 1, 1) == '+';
    ids.push_back({.id = id.substr(0, place), .isBeginning = isBeginning});
  }
  return ids;
}

// A lone name may stand for a whole list of values.
std::optional<size_t> CountValues(std::string_view argument) {
  size_t begin = argument.find_first_not_of(" \n");
  // Arguments stops at the brace that closes the list, so `{x, y}` counts 2. Anything else with a
  // bracket is taken for a call that gives one value.
  if (argument[begin] == '{') return Arguments(argument.substr(begin + 1)).size();
  if (argument.find('(') == std::string_view::npos) return {};
  return 1;
}

// `at` is where the call begins.
std::vector<AskedCaption> ReadGet(std::string_view code, size_t at) {
  std::vector<std::string_view> arguments = Arguments(code.substr(at + kGet.size()));
  if (arguments.empty()) return {};
  // Get stands directly inside Format, so the values are Format's other arguments. In
  // `Format(Caption::Get("a"), x, y)` the list read from `at` has 3 entries, less Get itself 2.
  bool isFormat = arguments.size() == 1 && code.substr(0, at).ends_with("Format(");
  std::optional<size_t> values;
  if (arguments.size() > 1) values = CountValues(arguments[1]);
  if (isFormat) values = Arguments(code.substr(at)).size() - 1;
  std::vector<AskedCaption> ids = Ids(arguments[0]);
  for (AskedCaption& caption : ids) {
    caption.values = values;
    caption.isFormat = isFormat;
  }
  return ids;
}

std::vector<AskedCaption> ReadOther(std::string_view code, size_t at, bool isNumbered) {
  std::vector<AskedCaption> ids;
  for (std::string_view argument : Arguments(code.substr(code.find('(', at) + 1))) {
    for (AskedCaption& caption : Ids(argument)) {
      // The number comes behind the id, so the literal is never the whole of it. `values` stays
      // unset for these functions, and their places go unchecked.
      caption.isBeginning |= isNumbered;
      ids.push_back(std::move(caption));
    }
  }
  return ids;
}

std::vector<AskedCaption> ReadCode(std::string_view code) {
  std::vector<AskedCaption> all;
  auto readCalls = [&](std::string_view function, auto read) {
    // Goes on one character after the last find and not after the call, so that calls within its
    // arguments are found too.
    for (size_t at = code.find(function); at != code.npos; at = code.find(function, at + 1)) {
      for (AskedCaption& caption : read(at)) all.push_back(std::move(caption));
    }
  };
  readCalls(kGet, [code](size_t at) { return ReadGet(code, at); });
  for (std::string_view function : kOthers) {
    readCalls(function, [code](size_t at) { return ReadOther(code, at, false); });
  }
  for (std::string_view function : kNumbered) {
    readCalls(function, [code](size_t at) { return ReadOther(code, at, true); });
  }
  return all;
}

// ---- Screens

bool NamesCaption(std::string_view component, std::string_view member) {
  return std::any_of(std::begin(kMembers), std::end(kMembers), [&](const auto& known) {
    return known.second == member && (known.first == "*" || known.first == component);
  });
}

void ReadScreen(const Json& node, std::string_view name, std::vector<AskedCaption>& asked) {
  // Items of a list keep the name of the member that holds the list, so components in lists are
  // still recognised.
  for (const Json& item : node.Items()) ReadScreen(item, name, asked);
  for (const auto& [member, value] : node.Entries()) {
    std::string id = NamesCaption(name, member) ? value.ToText() : "";
    if (!id.empty() && id[0] != '#') asked.push_back({.id = id});
    // The member's name becomes the component for what lies below: in {"Localizer": {"key": "a"}}
    // the "key" is met with `name` "Localizer".
    ReadScreen(value, member, asked);
  }
}

// ---- Files

std::vector<AskedCaption> ReadFiles(const char* folder, std::string_view extension,
                                    std::vector<AskedCaption> (*read)(std::string_view text)) {
  std::vector<AskedCaption> all;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    std::string path = entry.path().string();
    if (!path.ends_with(extension)) continue;
    // The text need not outlive this call, so `read` must return captions that own their ids. A
    // file that cannot be read counts as empty.
    for (AskedCaption& caption : read(ReadFile(path).value_or(""))) {
      caption.file = path;
      all.push_back(std::move(caption));
    }
  }
  return all;
}
}  // namespace

std::vector<AskedCaption> CaptionsOfTheCode() { return ReadFiles("src", ".cpp", ReadCode); }

std::vector<AskedCaption> CaptionsOfTheScreens() {
  // Captures nothing, as it has to turn into the plain function pointer that ReadFiles takes.
  return ReadFiles("content", ".json", [](std::string_view text) {
    std::vector<AskedCaption> asked;
    ReadScreen(Json::Parse(text), "", asked);
    return asked;
  });
}
