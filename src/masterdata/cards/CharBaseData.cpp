/*
 * Turns character records into the texts of a profile and answers questions about birthdays and
 * owned cards. A story starts as the text in the current language and passes through Story, which
 * keeps or replaces tagged passages, first by the card's limit and rarity, then by the avatar's
 * birthday and looks; names are put in at the end. The account, its cards and the server's time
 * are asked for through AccountPort at each call, so results can change between calls. Loading
 * also gathers the list of distinct character IDs.
 */
#include "masterdata/cards/CharBaseData.h"

#include <algorithm>
#include <unordered_set>

#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/HTMLlikeParser.h"
#include "core/texts/LanguageLoader.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/values/TextFormat.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"

REGISTER_TABLE(CharBaseData, "CharBase.json");

namespace {
using Avatar = AccountPort::Avatar;

// A profile story, whose tags are named by the configuration.
class Story {
 public:
  explicit Story(std::string text) : text_(std::move(text)) {}

  // Leaves the passage, or puts something in its place.
  template <typename... Numbers>
  void Show(bool isShown, std::string_view tagKey, std::string_view replaceTo, Numbers... numbers) {
    // The numbers become part of the tag, so each month, day, look or step has a tag of its own
    // under one configured pattern.
    std::string tag = Format(ConfigStringData::GetInstance().GetConfig(tagKey), numbers...);
    text_ = isShown ? HTMLlikeParser::KeepContent(std::move(text_), tag)
                    : HTMLlikeParser::RemoveContent(std::move(text_), tag, replaceTo);
  }

  // Passages for a birthday or a look that the avatar may have.
  void ShowFor(const Avatar& avatar) {
    // Walks through all months, not just the matching one, because the passages for the others
    // have to be taken out. For a birthday in May, month 5 keeps its content and the other eleven
    // are removed.
    for (int month = 1; month <= 12; ++month) {
      Show(month == avatar.birthMonth, "x_HTMLlike_story_month", "", month);
    }
    for (int day = 1; day <= 31; ++day) {
      Show(day == avatar.birthDay, "x_HTMLlike_story_day", "", day);
    }
    ShowLooks(avatar, avatar.faceID, ProjectConfig::CHAR_FACE(), "x_HTMLlike_story_genderFace");
    ShowLooks(avatar, avatar.hairID, ProjectConfig::CHAR_HAIR(), "x_HTMLlike_story_genderHair");
  }

  // Passages that the card earns by growing so far, from one number to another.
  void ShowEarned(int reached, int from, int to, std::string_view tagKey,
                  std::string_view notReached) {
    // With 3 reached out of 0 to 6, the passages for 0 to 3 stay, and those for 4 to 6 give way to
    // a notice that names the number needed.
    for (int needed = from; needed <= to; ++needed) {
      Show(reached >= needed, tagKey, Format(Caption::Get(notReached), needed), needed);
    }
  }

  // Moves the text out, so this has to be the last call on a Story.
  std::string TakeText() { return std::move(text_); }

 private:
  void ShowLooks(const Avatar& avatar, int chosen, const CharGenderDiff& looks,
                 std::string_view tagKey) {
    // `chosen` is a place in the list of the avatar's gender, while the tag carries the value
    // found there: 1 in {101, 105} keeps the passage for 105. The other gender's list is walked
    // too, so that its passages are removed even at the same place.
    for (Gender gender : {Gender::FEMALE, Gender::MALE}) {
      const std::vector<int>& list = gender == Gender::FEMALE ? looks.FEMALE : looks.MALE;
      for (int i = 0; i < static_cast<int>(list.size()); ++i) {
        bool isOwn = gender == avatar.gender && i == chosen;
        Show(isOwn, tagKey, "", static_cast<int>(gender), list[i]);
      }
    }
  }

  std::string text_;
};

// The player's own name with all that stories know of it; of others only the name.
std::string PutNames(std::string text, const Avatar& avatar) {
  AccountPort& account = AccountPort::Current();
  const UserInfo* own = account.myProfile();
  // Compares UIDs because the avatar is a copy and need not come from the same profile object.
  if (own && account.avatar(*own).UID == avatar.UID) return account.storyText(std::move(text));
  return ReplaceAll(std::move(text), "<name>", avatar.name);
}

std::string Show(const LanguageTable& text) {
  return LanguageLoader::GetInstance().GetCaption(text);
}
}  // namespace

std::string CharBaseInformation::GetInfo() const { return Show(info); }
std::string CharBaseInformation::GetLastName() const { return Show(lastName); }
std::string CharBaseInformation::GetCV() const { return Show(cv); }

std::string CharBaseInformation::GetAge() const {
  std::string text =
      age < 0 ? Caption::Get("2_lobby_system_Library_c_age_-1") : std::to_string(age);
  // The hint follows an untold age as well as a number. Age 0 counts as told.
  if (age_hint.IsEmpty()) return text;
  return text + Caption::Get("2_lobby_system_Library_c_age_hint", Show(age_hint));
}

bool CharBaseInformation::IsTodayBirthday() const {
  // If only one of the two is 0, no date matches either, since months and days start at 1.
  if (birthMonth == 0 && birthDay == 0) return false;
  DateTime now = AccountPort::Current().serverTime();
  return now.Month() == birthMonth && now.Day() == birthDay;
}

bool CharBaseInformation::HasOwnThisChar() const {
  CardData::Infos infos = CardData::GetInstance().GetPlayerCardDatas(
      [this](const CardInformation& info) { return info.originIDBind != id; });
  const CardList& cards = AccountPort::Current().cards();
  // One owned card with a matching ID is enough; without cards or candidates the answer is false.
  return std::any_of(infos.begin(), infos.end(), [&cards](const auto& info) {
    return std::any_of(cards.begin(), cards.end(),
                       [&info](const auto& card) { return card->id == info->id; });
  });
}

std::string CharBaseInformation::GetStory(const Card* card, const UserInfo* avatar) const {
  std::string text = GetInfo();
  // Without a card the text goes out with its tags untouched, even when it is empty. The caption
  // for an empty story appears only when a card is given.
  if (!card) return text;
  if (text.empty()) return Caption::Get("x_HTMLlike_empty");

  Story story(std::move(text));
  story.ShowEarned(card->limit, 0, 6, "x_HTMLlike_story_limit", "x_HTMLlike_story_notReach_limit");
  story.ShowEarned(card->rare, 1, 5, "x_HTMLlike_story_rare", "x_HTMLlike_story_notReach_rare");
  // Birthday, looks and names belong to an avatar, so for other cards the work ends with what
  // limit and rarity have earned.
  if (!avatar) return story.TakeText();
  Avatar look = AccountPort::Current().avatar(*avatar);
  story.ShowFor(look);
  // Last, so that nothing in a player's name is taken for a tag.
  return PutNames(story.TakeText(), look);
}

std::vector<RecordPtr<CharBaseInformation>> CharBaseData::GetTodayBirthDayCharList() const {
  return FindAll([](const CharBaseInformation& info) { return info.IsTodayBirthday(); });
}

std::string CharBaseData::GetBirth(int type, int month, int day) {
  // A date counts as known if either part is set; only 0 and 0 together is unknown.
  bool isKnown = month != 0 || day != 0;
  if (type != 1) {
    std::string format = Caption::Get("x_calendar_format_rco_0");
    if (isKnown) return Format(format, month, day);
    std::string none = Caption::Get("x_calendar_format_none2");
    return Format(format, none, none);
  }
  if (!isKnown) return Caption::Get("x_calendar_format_none");
  // Here `none` is the key of a caption, not its text as in the branch above. Each part falls back
  // alone: month 3 with day 0 gives the name of month 3 and the caption for none.
  std::string none = "x_calendar_format_none2";
  std::string monthName =
      Caption::Get(month == 0 ? none : "x_calendar_month_" + std::to_string(month));
  std::string dayName =
      day == 0 ? Caption::Get(none) : MiscUtilities::GetCountRefundInfoInChinese(day);
  return Caption::Get("x_calendar_format_rco_1", {monthName, dayName});
}

void CharBaseData::Loaded(Records& records) {
  // Returns before the clear, so that the earlier list survives an empty file.
  if (records.empty()) return;
  baseCharIDList_.clear();
  std::unordered_set<int> known;
  for (const CharBaseInformation& info : records) {
    // The second part of insert's result is true only for a new ID, so 3, 1, 3 becomes 3, 1. The
    // set only tests for repeats, as it would not keep the file's order.
    if (known.insert(info.id).second) baseCharIDList_.push_back(info.id);
  }
}
