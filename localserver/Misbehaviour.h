// What the local server does wrong when a test asks for it.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct Misbehaviour {
  // The address that suffers; empty means every one.
  std::string path;
  // How many requests; below 0 all of them.
  int times = 1;

  // One or more of these:
  double delay = 0;       // seconds before anything else happens
  int status = 0;         // an HTTP failure
  std::string error;      // a refusal of the game server: "401", "800" ...
  bool empty = false;     // an answer without a body
  bool cut = false;       // half an answer, then the connection breaks
  bool nonsense = false;  // a web page of somebody else's
  bool silent = false;    // no answer at all

  bool IsMoreThanLate() const { return status || empty || cut || nonsense || silent; }

  FIELDS(Misbehaviour, void, path, times, delay, status, error, empty, cut, nonsense, silent)
};
