// Somebody who has never been here, and plays as the game suggests: follows its lessons, sets out
// on the next quest of the story, and after a defeat sees to her crew. She comes every day at four.
// When the sparks run out she closes the game until the next day.
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <set>
#include <string>
#include <string_view>

#include "player/DailyCalendar.h"
#include "player/ForcedQuests.h"
#include "player/Greetings.h"
#include "player/Player.h"
#include "player/SteppedTime.h"

// All that the game shows by itself.
struct WithoutHelp : ForcedQuests, FirstSettings, DailyNotices, DailyCalendar {};

class Newcomer : private WithoutHelp, private SteppedTime, public Player {
 public:
  // What chance brings follows from the seed. Each answer takes up to `lag` seconds.
  Newcomer(uint64_t seed, double lag);
  ~Newcomer() override;

  // From the first picture to the first story, or to the hall.
  void Arrive();
  // Until that quest is won and the hall has nothing more to say. Answers the lessons and questions
  // that she has met since the last time.
  std::string PlayUntil(int areaID, int questID);
  void PlayUntil(const std::function<bool()>& condition, std::string_view what);
  // Takes what has come in and what was earned, rings for company, and dresses and teaches the
  // crew.
  void SeeToTheCrew();
  // Closes the game and opens it again.
  void ComeBack();

  int days = 1, defeats = 0;

 private:
  // Deals with what asks for it. False if nothing does.
  bool Attend();
  void AttendToAll();
  bool Learn();
  void Fight();
  void GoOn();
  void GoHome();
  void SleepUntilFour();

  void TakeGifts();
  void TakeRewards();
  void RingForCompany();
  void Teach(int place);
  void PutOn(int slot);
  void Practise();

  void Meet(const std::string& what);
  void Use(std::initializer_list<std::string> buttons);
  bool TapAny(std::initializer_list<std::string_view> controls);
  bool CanTap(std::string_view control) const;
  void Note(std::string_view what) const;

  bool hasLost_ = false, isTired_ = false;
  int puzzled_ = 0, taps_ = 0;
  std::string met_;
  std::set<std::string> known_;
};
