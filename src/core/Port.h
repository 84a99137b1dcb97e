// A port is a struct of functions through which a folder asks the folders above it. Whoever answers
// fills it from a static object; each test starts with the port as it then stands.
//
//   static const FillPort<CorePorts> filled([](CorePorts& ports) {
//     ports.serverTime = [] { return ServerUtil::serverTime(); };
//   });
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Log.h"
#include "engine/Singleton.h"

// The default of what the game has to answer. It logs an error, and answers nothing or false:
//
//   std::function<void(int itemID)> useItem = Unfilled{"useItem"};
struct Unfilled {
  const char* name;

  template <typename Result, typename... Arguments>
  operator std::function<Result(Arguments...)>() const {
    return [name = name](Arguments...) {
      LogError(std::string("Nothing has filled the port ") + name + ".");
      return Result();
    };
  }
};

template <typename Port>
class FillPort {
 public:
  explicit FillPort(void (*fill)(Port&)) { Fillers().push_back(fill); }

  // The port in use, made and filled when first asked for.
  static Port& Current() { return Singleton<Filled>(); }

 private:
  struct Filled : Port {
    Filled() {
      for (auto fill : Fillers()) fill(*this);
    }
  };
  static std::vector<void (*)(Port&)>& Fillers() {
    static std::vector<void (*)(Port&)> fillers;
    return fillers;
  }
};
