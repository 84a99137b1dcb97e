// Tests in which nobody looks spare themselves the decoding: pictures have their size then, and
// stay blank.
#pragma once

struct PictureDecoding {
  static inline bool isWanted = true;
};
