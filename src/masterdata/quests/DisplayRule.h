// How lists treat the window of time and the prerequisites of a quest, an area, a benefit or a
// pack.
#pragma once

enum class DisplayRule { DEFAULT = 0, FORCE_ENABLE = 1, FORCE_DISABLE = 2, SKIP_PREREQUISITE = 3 };
