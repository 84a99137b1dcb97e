// The profiles of the characters behind the cards: birthday, voice, likes, and the story that their
// page tells.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/Table.h"

struct Card;
struct UserInfo;

struct CharBaseInformation {
  std::string GetInfo() const;
  std::string GetLastName() const;
  std::string GetCV() const;
  std::string GetAge() const;
  bool IsTodayBirthday() const;
  // Whether the player has any card of this character.
  bool HasOwnThisChar() const;
  // The profile story as far as that card has earned it. `avatar` is the account that the avatar's
  // card belongs to, null for every other card.
  std::string GetStory(const Card* card, const UserInfo* avatar = nullptr) const;

  int id = 0;
  // The voice actor, as the profile shows it and by language.
  std::string voice;
  LanguageTable cv;
  LanguageTable lastName;
  // These and `favorite` and `hate` are for LanguageLoader::ProcessString.
  std::string birthPlace, camp;
  // Both 0: no birthday.
  int birthMonth = 0, birthDay = 0;
  std::string favorite, hate;
  // The profile story. Its tags mark passages that have to be earned.
  LanguageTable info;
  float height = 0, weight = 0;
  // Below 0: not told.
  int age = 0;
  LanguageTable age_hint;
  // The bond level from which the character may give the avatar a nickname; 0 or less for never.
  int unlock_nickNameForMain_kizuna = 0;
  FIELDS(CharBaseInformation, void, id, voice, cv, lastName, birthPlace, camp, birthMonth, birthDay,
         favorite, hate, info, height, weight, age, age_hint, unlock_nickNameForMain_kizuna)
};

class CharBaseData : public Table<CharBaseInformation> {
 public:
  static CharBaseData& GetInstance() { return Singleton<CharBaseData>(); }
  CharBaseData() : Table("CharInfoData") {}

  bool IsBaseChar(int id) const { return Find(id) != nullptr; }
  // Each character once, in file order. An empty file leaves it as it was.
  const std::vector<int>& baseCharIDList() const { return baseCharIDList_; }
  std::vector<RecordPtr<CharBaseInformation>> GetTodayBirthDayCharList() const;

  // Type 1 writes the day in Chinese numerals.
  static std::string GetBirth(int type, int month, int day);

 protected:
  void Loaded(Records& records) override;

 private:
  std::vector<int> baseCharIDList_;
};
