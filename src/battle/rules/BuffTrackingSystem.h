// Which buff sits on which character until when, for any kind of time that can be compared.
#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

namespace RBattleSystem {

// Keeps one list sorted by expiry time, so that expiring means cutting off its front. Insertion
// and UpdateTime both rely on that order, so code that changes the public list directly has to
// keep it.
template <class Time>
class BuffTrackingSystem {
 public:
  struct BuffTracker {
    Time expireTime{};
    int charID = 0;
    int buffID = 0;
  };

  void AddOrRefreshBuff(int charID, int buffID, Time expireTimeStamp,
                        [[maybe_unused]] bool stackable) {
    // Dropping the old tracker first leaves one for each pair of character and buff. The new time
    // simply replaces the old, even if it is earlier.
    std::erase_if(buffInstanceList, [&](const BuffTracker& tracker) {
      return tracker.charID == charID && tracker.buffID == buffID;
    });
    // Among equal times the newcomer goes last: an 8 put into 5, 8, 9 lands between 8 and 9.
    auto later = std::upper_bound(
        buffInstanceList.begin(), buffInstanceList.end(), expireTimeStamp,
        [](const Time& time, const BuffTracker& tracker) { return time < tracker.expireTime; });
    buffInstanceList.insert(later, {expireTimeStamp, charID, buffID});
  }

  // Answers the trackers that have expired by then, and forgets them.
  std::vector<BuffTracker> UpdateTime(Time time) {
    currentTime = time;
    auto begin = buffInstanceList.begin();
    // A buff expires at its very time: at 8, the trackers 5 and 8 go and 9 stays.
    auto end = std::find_if(begin, buffInstanceList.end(),
                            [&](const BuffTracker& tracker) { return time < tracker.expireTime; });
    // Copied before the erase, which invalidates both iterators.
    std::vector<BuffTracker> removedBuffs(begin, end);
    buffInstanceList.erase(begin, end);
    return removedBuffs;
  }

  int ForceRemoveBuffOnChar(int charID) {
    return static_cast<int>(std::erase_if(
        buffInstanceList, [&](const BuffTracker& tracker) { return tracker.charID == charID; }));
  }

  std::vector<BuffTracker> GetBuffOnChar(int charID) const {
    return Where([&](const BuffTracker& tracker) { return tracker.charID == charID; });
  }
  std::vector<BuffTracker> GetBuffOfID(int buffID) const {
    return Where([&](const BuffTracker& tracker) { return tracker.buffID == buffID; });
  }

  Time currentTime{};
  // What expires first stands first.
  std::vector<BuffTracker> buffInstanceList;

 private:
  template <class Test>
  std::vector<BuffTracker> Where(Test test) const {
    std::vector<BuffTracker> found;
    std::copy_if(buffInstanceList.begin(), buffInstanceList.end(), std::back_inserter(found), test);
    return found;
  }
};

}  // namespace RBattleSystem
