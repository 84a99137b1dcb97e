// What the local server has answered is on the disk, and what it could not write has not happened.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <optional>

#include "FullDisk.h"
#include "OwnFolder.h"
#include "engine/files/Files.h"
#include "localserver/Store.h"

namespace {

class StoreInAFile : public testing::Test {
 protected:
  // Two records that always add up to nothing.
  static void Pay(Store& store, int amount) {
    // Both edits belong to one transaction: if only one of them reached the disk, the two records
    // would no longer add up to nothing.
    store.Transact([&] {
      store.Edit("purse", "theirs") = store.Edit("purse", "theirs").ToInt() + amount;
      store.Edit("purse", "ours") = store.Edit("purse", "ours").ToInt() - amount;
    });
  }
  static int Holds(Store& store, const char* whose) {
    int amount = 0;
    store.Transact([&] { amount = store.Edit("purse", whose).ToInt(); });
    return amount;
  }

  const OwnFolder folder;
  // Stands after the folder because its initializer reads the folder's path.
  const std::string file = folder.path + "/store";
};

TEST_F(StoreInAFile, KilledAtAnyMomentItHasAllThatItAnswered) {
  for (int answers : {1, 4, 9}) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t server = fork();
    if (server == 0) {
      for (Store store(file);;) {
        // A total goes into the pipe only after its payment has returned, so each number the
        // parent reads is a promise the store has made. The loop ends only by _exit or by the
        // kill, so the child never reaches the parent's checks.
        Pay(store, 1);
        const int paid = Holds(store, "theirs");
        if (write(ends[1], &paid, sizeof paid) < 0) _exit(1);
      }
    }
    // As long as the parent held this end open, the loop that empties the pipe would wait forever
    // instead of seeing its end.
    close(ends[1]);
    int answered = 0;
    for (int i = 0; i < answers; ++i) ASSERT_GT(read(ends[0], &answered, sizeof answered), 0);
    // From 300 to 2700 microseconds, so that the kill meets the child at different points of its
    // work.
    usleep(static_cast<useconds_t>(answers) * 300);
    kill(server, SIGKILL);
    waitpid(server, nullptr, 0);
    while (read(ends[0], &answered, sizeof answered) > 0) continue;
    close(ends[0]);

    Store store(file);
    // More than was answered is allowed: the kill can fall between a payment and its answer, so
    // after an answer of 6 the file may hold 7.
    EXPECT_GE(Holds(store, "theirs"), answered);
    EXPECT_EQ(Holds(store, "theirs"), -Holds(store, "ours"));
  }
}

TEST_F(StoreInAFile, AFailedWriteChangesNothing) {
  std::optional<Store> store(file);
  Pay(*store, 5);
  {
    // The disk is full only within this block. The payment of 7 leaves the 5 as it was, and the
    // later 1 makes 6, also when read from the file anew.
    const FullDisk full;
    EXPECT_THROW(Pay(*store, 7), Store::Failure);
  }
  EXPECT_EQ(Holds(*store, "theirs"), 5);
  Pay(*store, 1);
  store.reset();
  EXPECT_EQ(Holds(store.emplace(file), "theirs"), 6);
}

TEST_F(StoreInAFile, BelongsToOneServerAtATime) {
  std::optional<Store> store(file);
  try {
    Store second(file);
    ADD_FAILURE() << "two servers have all records in memory";
  } catch (const Store::Failure& failure) {
    EXPECT_NE(std::string(failure.what()).find("another server"), std::string::npos);
  }
  Pay(*store, 5);
  // The first store has to let go of the file before another can open it.
  store.reset();
  EXPECT_EQ(Holds(store.emplace(file), "theirs"), 5);
}

TEST_F(StoreInAFile, ADamagedFileIsNamedAndLeftAlone) {
  {
    Store store(file);
    Pay(store, 5);
  }
  const std::string sound = *ReadFile(file);
  // The damages are a text that is no store, a file cut in half, and one whose bytes after the
  // first 4096 are overwritten. The last needs a sound file of at least 4096 bytes.
  for (const std::string& damaged :
       {std::string("{\"U1\": {\"these are\": \"no records\"}}"), sound.substr(0, sound.size() / 2),
        sound.substr(0, 4096) + std::string(sound.size() - 4096, 'x')}) {
    WriteFile(file, damaged);
    try {
      Store store(file);
      ADD_FAILURE() << "opened " << damaged.size() << " damaged bytes";
    } catch (const Store::Failure& failure) {
      EXPECT_NE(std::string(failure.what()).find(file), std::string::npos);
    }
    EXPECT_EQ(ReadFile(file), damaged);
  }
}

}  // namespace
