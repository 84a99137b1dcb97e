/*
 * Decides which lines of a character suit the moment. In the lobby a birthday greeting not yet
 * given today replaces all other lines; otherwise greetings given earlier join the ordinary lines,
 * followed by those of the hour and, in season, the special ones. The client settings remember
 * which greetings were given. After crafting, lines meant for one of the rewards go before general
 * ones.
 */
#include "ui/display/audio/VoiceLines.h"

#include <algorithm>
#include <map>

#include "core/Ports.h"
#include "core/settings/ClientConfig.h"
#include "core/time/TimePeriod.h"
#include "engine/Log.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"

namespace {
using VoiceLines::Lines;

void Append(Lines& lines, const Lines& more) {
  lines.insert(lines.end(), more.begin(), more.end());
}

template <typename Test>
Lines Only(Lines lines, Test test) {
  std::erase_if(lines, [&test](const auto& line) { return !test(*line); });
  return lines;
}

// New papers bear the day of the first sign-in until the player writes in another one.
bool HasBirthday(const UserInfo& player) {
  return player.isTodayBirthday() &&
         player.createdAt.Date() != CorePorts::Current().serverTime().Date();
}

// What a character has to say in the lobby, with what is special about the moment.
class HomeLines {
 public:
  HomeLines(const CardInformation& card, Lines lines) : card_(card), lines_(std::move(lines)) {}

  // Moves lines_ out, so each HomeLines serves for one call.
  Lines Choose(const std::string& spTime) {
    // One call gives at most one new greeting. If the player and the character share a birthday,
    // the first visit greets the player, the second lets the character speak of her own day with
    // the first greeting set aside, and from the third on both sets join the ordinary lines.
    if (CongratulateAnyone()) return std::move(lines_);
    Append(lines_, OfThisHour());
    if (IsSeason(spTime)) Append(lines_, Of(VoiceSituation::home_sp));
    return std::move(lines_);
  }

 private:
  Lines Of(VoiceSituation situation) const {
    return CharLinesData::GetInstance().GetDataInfo(card_.dialog, situation);
  }

  // True when nothing else counts, because it is the first time today.
  bool CongratulateAnyone() {
    // The keys use originIDBind, so cards that share it also share their greetings for the day.
    const std::string character = std::to_string(card_.originIDBind);
    const auto& player = ClientData::instance().myProfile;
    Lines toPlayer = Of(VoiceSituation::birthday_toMain);
    // The check for lines must come before Congratulate, which marks the greeting as given;
    // otherwise a character without such lines would use it up.
    if (player && HasBirthday(*player) && !toPlayer.empty() &&
        Congratulate(toPlayer, "birthday_toMain_" + character)) {
      return true;
    }
    auto self = CharBaseData::GetInstance().Find(card_.originIDBind);
    Lines toSelf = Of(VoiceSituation::birthday_toSelf);
    if (self && self->IsTodayBirthday() && !toSelf.empty() &&
        Congratulate(toSelf, "birthday_toSelf_" + character)) {
      return true;
    }
    return CongratulateOthers(character);
  }

  bool CongratulateOthers(const std::string& character) {
    const Lines toOthers = Of(VoiceSituation::birthday_toOther);
    if (toOthers.empty()) return false;
    for (const auto& other : CharBaseData::GetInstance().GetTodayBirthDayCharList()) {
      if (!other->HasOwnThisChar()) continue;
      // In these lines param1 is the id of the character whose birthday it is; in home_time lines
      // the same field is an hour.
      Lines toOther =
          Only(toOthers, [&other](const auto& line) { return line.param1 == other->id; });
      std::string key = "birthday_toOther_" + character + "_" + std::to_string(other->id);
      if (Congratulate(std::move(toOther), key)) return true;
    }
    return false;
  }

  // The first time on a day these are the only lines.
  bool Congratulate(Lines lines, const std::string& key) {
    if (ClientConfig::AlreadyWatched(key)) {
      // Already given today: the lines become ordinary ones, and false lets the search for another
      // greeting go on.
      Append(lines_, lines);
      return false;
    }
    // Choosing the lines already counts as giving the greeting, whether or not a voice is found
    // for them afterwards.
    ClientConfig::Set(key, AccountPort::Current().serverTime().ToString("yyyy-MM-dd"));
    lines_ = std::move(lines);
    return true;
  }

  // Each line of the hour lasts until the next one in the table begins, the last one till midnight.
  Lines OfThisHour() const {
    Lines lines = Of(VoiceSituation::home_time);
    std::map<int, int> ends;
    for (size_t i = 0; i < lines.size(); ++i) {
      ends.emplace(lines[i]->param1, 24);
      // Several lines may share an hour, and the last of them sets its end. Hours 6, 6, 12, 18
      // give 6 to 12, 12 to 18 and 18 to 24, so at 13 only the line of 12 remains, and at 5 none
      // does. The table must list the hours in ascending order.
      if (i > 0) ends[lines[i - 1]->param1] = lines[i]->param1;
    }
    const int hour = AccountPort::Current().serverTime().Hour();
    return Only(std::move(lines), [&ends, hour](const CharLinesInformation& line) {
      return line.param1 <= hour && ends[line.param1] > hour;
    });
  }

  static bool IsSeason(const std::string& spTime) {
    if (spTime.empty()) return false;
    TimePeriod season;
    std::string problems;
    if (!ReadJson(spTime, season, &problems)) {
      LogWarning("home sp time parse error: " + problems);
      return false;
    }
    // A period that lacks either date counts as no season.
    return !season.dateBegin.empty() && !season.dateEnd.empty() &&
           season.IsInTime(AccountPort::Current().serverTime());
  }

  // Only borrowed: the card must outlive this object, which AtHome keeps for a single expression.
  const CardInformation& card_;
  Lines lines_;
};
}  // namespace

Lines VoiceLines::AtHome(const CardInformation& card, Lines lines, const std::string& spTime) {
  return HomeLines(card, std::move(lines)).Choose(spTime);
}

Lines VoiceLines::AfterCrafting(Lines lines, const std::vector<int>& rewardIDs) {
  // Works on a copy, as the fallback below still needs the full list. For rewards 7 and 9 a line
  // with paramList 9, 12 is meant; if no line matches, those with an empty paramList remain, and
  // that may be none.
  Lines meant = Only(lines, [&rewardIDs](const CharLinesInformation& line) {
    return std::ranges::find_first_of(line.paramList, rewardIDs) != line.paramList.end();
  });
  if (!meant.empty()) return meant;
  return Only(std::move(lines), [](const auto& line) { return line.paramList.empty(); });
}
