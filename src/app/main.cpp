// Starts the game. `./run` does so with everything that it needs around it.
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <string>

#include "app/Game.h"
#include "engine/device/LinkInbox.h"
#include "engine/files/Files.h"

namespace {

// Printed on stdout for --help and on stderr after a refusal. Read compares the options one by
// one, so a new option needs a branch there and a line here.
constexpr char kHelp[] =
    "ninebells [options] [link that leads into the game, as ninebells://auth]\n"
    "  --server ADDRESS    a local server that stands for all of the game's servers\n"
    "  --scene NAME        begins with that scene\n"
    "  --size WIDTHxHEIGHT of the window, in pixels\n"
    "  --fullscreen\n"
    "  --prologue          new players make their Captain in a story\n"
    "  --preview           a button in the lobby starts stories and tutorials by name\n"
    "  --picture FILE      plays a few seconds unseen, saves a picture (PNG) and ends\n"
    "  --after SECONDS     how long to play before the picture; 5 unless set\n"
    "  --content FOLDER    what ships with the program, if it is not beside it\n";

struct Arguments {
  GameOptions game;
  std::string picture;
  float after = 5;
};

// Ends the process with code 2, while main answers 1 for a game that failed. Read relies on this
// never returning.
[[noreturn]] void Refuse(const std::string& reason) {
  std::fprintf(stderr, "%s\n%s", reason.c_str(), kHelp);
  std::exit(2);
}

Arguments Read(int count, char** words) {
  Arguments arguments;
  for (int i = 1; i < count; ++i) {
    std::string option = words[i];
    // Takes the next word and moves `i` past it, so that the loop does not read the value as an
    // option. Call it once per option.
    auto value = [&]() -> std::string {
      if (i + 1 >= count) Refuse(option + " needs a value.");
      return words[++i];
    };
    if (option == "--help" || option == "-h") {
      std::fputs(kHelp, stdout);
      std::exit(0);
    } else if (option == "--server") {
      arguments.game.server = value();
    } else if (option == "--scene") {
      arguments.game.scene = value();
    } else if (option == "--content") {
      arguments.game.builtin = value();
    } else if (option == "--picture") {
      arguments.picture = value();
    } else if (option == "--after") {
      std::string seconds = value();
      if (std::sscanf(seconds.c_str(), "%f", &arguments.after) != 1) {
        Refuse("--after is a number of seconds.");
      }
    } else if (option == "--fullscreen") {
      arguments.game.fullscreen = true;
    } else if (option == "--prologue") {
      arguments.game.hasPrologue = true;
    } else if (option == "--preview") {
      arguments.game.hasPreview = true;
    } else if (option == "--size") {
      std::string size = value();
      // Both numbers must be read: 1280x720 sets width 1280 and height 720, while 1280 alone is
      // refused.
      if (std::sscanf(size.c_str(), "%dx%d", &arguments.game.width, &arguments.game.height) != 2) {
        Refuse("--size is written as 1920x1080.");
      }
    } else if (!option.starts_with('-') && option.find("://") != std::string::npos) {
      // Only a word without a leading dash that holds "://" gets here; other words are refused. Of
      // several links the last one stays.
      arguments.game.link = option;
    } else {
      Refuse("Unknown option " + option);
    }
  }
  return arguments;
}

}  // namespace

int main(int count, char** words) {
  Arguments arguments = Read(count, words);
  try {
    // Comes before the Game is built: once the link has been handed over, this process ends with 0
    // and opens nothing.
    if (!arguments.game.link.empty() && LinkInbox::HandOver(arguments.game.link)) return 0;
    Game game(arguments.game);
    if (arguments.picture.empty()) {
      game.Run();
    } else {
      // Plays for the set time first, so that Capture has something to show, and then ends without
      // entering Run.
      game.Play(arguments.after);
      WriteFile(arguments.picture, game.Capture().EncodePng());
    }
  } catch (const std::exception& problem) {
    std::fprintf(stderr, "The game cannot go on: %s\n", problem.what());
    return 1;
  }
  return 0;
}
