// What the local server does wrong when a test asks for it.
#pragma once

#include <cstdint>
#include <string>

#include "engine/values/Fields.h"

struct Misbehaviour {
  // The address that suffers; empty means every one.
  std::string path;
  // How many requests; below 0 all of them.
  int times = 1;

  // One or more of these. The first four come in place of what was asked for; with the others it
  // is done, and its answer is lost on the way.
  int status = 0;         // an HTTP failure; with `nonsense` it comes with an error page
  std::string error;      // a refusal of the game server: "401", "800" ...
  int refusal = 0;        // a reply with this `errorCode` and the words "Not today."
  std::string captcha;    // a puzzle before the next session: the hole's place, "NotPass", "Expire"
  double delay = 0;       // seconds before anything else happens
  double lag = 0;         // seconds that the answer then takes to come
  bool empty = false;     // an answer without a body
  bool cut = false;       // half an answer, then the connection breaks
  bool nonsense = false;  // a web page of somebody else's
  bool silent = false;    // no answer at all
  std::string reply;      // this text for an answer; the game server enciphers it as any other
  uint64_t damage = 0;    // a reply of the game server with a flaw (Damage.h)

  bool LosesAnswer() const { return empty || cut || nonsense || silent; }

  FIELDS(Misbehaviour, void, path, times, status, error, refusal, captcha, delay, lag, empty, cut,
         nonsense, silent, reply, damage)
};
