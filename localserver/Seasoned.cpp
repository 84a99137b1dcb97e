// An account that has come a long way: past the tutorial, with every feature open, well off. Each
// file of answers/account/seasoned adds to a new account; content/README.md says how.
#include <algorithm>
#include <filesystem>

#include "core/texts/ReplaceAll.h"
#include "localserver/Account.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerTime.h"

namespace {
// Lists grow, records are changed member by member.
void AddTo(Json& target, const Json& more) {
  if (target.IsArray() && more.IsArray()) {
    for (const Json& entry : more.Items()) AddOnce(target, entry);
  } else if (target.IsObject() && more.IsObject()) {
    for (const auto& [member, value] : more.Entries()) AddTo(target.Member(member), value);
  } else {
    target = more;
  }
}

std::vector<std::string> NamesIn(const std::string& folder) {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    names.push_back(file.path().stem());
  }
  std::sort(names.begin(), names.end());
  return names;
}
}  // namespace

void Account::Season() {
  for (const std::string& name : NamesIn(Data().Folder() + "account/seasoned")) {
    const std::string written = Data()["account/seasoned/" + name].Write();
    const Json file = Json::Parse(ReplaceAll(written, "[now]", ServerDate()));
    for (const auto& [member, value] : file.Entries()) {
      if (member == "give") {
        for (const Json& line : value.Items()) Give(line);
      } else if (member == "wins") {
        for (const auto& [area, last] : value.Entries()) WinQuests(std::stoi(area), last.ToInt());
      } else {
        AddTo((*this)[member], value);
      }
    }
  }
}
