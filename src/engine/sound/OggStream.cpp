/*
 * Lets vorbisfile decode from a string in memory by way of callbacks that act like a file, with
 * `at_` as the position. The constructor accepts only a file with a single logical stream. Read
 * and Seek share `hasFailed_`, which stops all further decoding once it is set.
 */
#include "engine/sound/OggStream.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

OggStream::OggStream(std::shared_ptr<const std::string> bytes) : bytes_(std::move(bytes)) {
  // The decoder keeps `this` for its callbacks, so the object must stay at its address.
  if (!bytes_ || ov_open_callbacks(this, &file_, nullptr, 0, Callbacks()) != 0) return;
  open_ = true;
  const vorbis_info* info = ov_info(&file_, -1);
  // A file of several pieces may change its channels on the way, which no sound of ours does.
  if (ov_streams(&file_) != 1 || !info || info->rate <= 0 || info->channels <= 0) {
    ov_clear(&file_);
    open_ = false;
    return;
  }
  rate_ = static_cast<int>(info->rate);
  channels_ = info->channels;
}

OggStream::~OggStream() {
  if (open_) ov_clear(&file_);
}

int OggStream::Read(float**& planes, int frames) {
  constexpr int kHolesAllowed = 100;
  for (int hole = 0; hole < kHolesAllowed && !hasFailed_; ++hole) {
    int section = 0;
    const long count = ov_read_float(&file_, &planes, frames, &section);
    if (count >= 0) return static_cast<int>(count);
    // A hole is a gap in the data and the next read may go on behind it; any other error is final.
    // The loop is bounded, so a badly damaged file cannot hold the caller for long.
    hasFailed_ = count != OV_HOLE;
  }
  return 0;
}

void OggStream::Seek(int64_t frame) {
  if (!hasFailed_) hasFailed_ = ov_pcm_seek(&file_, frame) != 0;
}

ov_callbacks OggStream::Callbacks() {
  ov_callbacks callbacks{};
  callbacks.read_func = [](void* to, size_t size, size_t count, void* self) -> size_t {
    auto& stream = *static_cast<OggStream*>(self);
    // Seeking keeps `at_` within the size, so this cannot wrap below zero.
    const size_t length = std::min(size * count, stream.bytes_->size() - stream.at_);
    if (length > 0) std::memcpy(to, stream.bytes_->data() + stream.at_, length);
    stream.at_ += length;
    return size > 0 ? length / size : 0;
  };
  callbacks.seek_func = [](void* self, ogg_int64_t offset, int whence) -> int {
    auto& stream = *static_cast<OggStream*>(self);
    const auto size = static_cast<ogg_int64_t>(stream.bytes_->size());
    const ogg_int64_t base = whence == SEEK_SET   ? 0
                             : whence == SEEK_CUR ? static_cast<ogg_int64_t>(stream.at_)
                                                  : size;
    // Compared without adding first, so a huge offset cannot overflow. At 40 of 100 bytes,
    // SEEK_CUR takes -40 to 60.
    if (offset < -base || offset > size - base) return -1;
    stream.at_ = static_cast<size_t>(base + offset);
    return 0;
  };
  callbacks.tell_func = [](void* self) {
    return static_cast<long>(static_cast<OggStream*>(self)->at_);
  };
  return callbacks;
}
