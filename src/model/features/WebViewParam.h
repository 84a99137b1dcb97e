// Which page of notices is asked of the server.
#pragma once

struct WebViewParam {
  enum class type { none = -1, oshirase = 0 };
  enum class state { none = -1, correct_time = 0 };
};
