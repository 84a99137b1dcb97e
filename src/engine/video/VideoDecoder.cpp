// All that knows the file format: the clip's reading, and the decoder.
#include "engine/video/VideoDecoder.h"

#include <ogg/ogg.h>
#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>
#include <optional>
#include <utility>

namespace {
// A Theora stream begins with three header packets: identification, comment and setup.
constexpr size_t kHeaderCount = 3;
constexpr unsigned kLongestSide = 4096;

// The packet only borrows the bytes, so the string must outlive it. The cast is there because
// libogg's struct has no const pointer.
ogg_packet PacketOf(const std::string& bytes) {
  ogg_packet packet{};
  packet.packet = reinterpret_cast<unsigned char*>(const_cast<char*>(bytes.data()));
  packet.bytes = static_cast<long>(bytes.size());
  packet.granulepos = -1;
  return packet;
}

// One that needs no frame before it. An empty frame repeats the last.
bool IsWhole(const std::string& frame) { return !frame.empty() && (frame[0] & 0xc0) == 0; }

// The packets of a file's video stream; other streams are passed over.
class OggReader {
 public:
  // Copies the whole file into libogg's buffer at once. An empty file leaves it empty, and Read
  // then finds no page.
  explicit OggReader(std::string_view file) {
    ogg_sync_init(&sync_);
    const long size = static_cast<long>(file.size());
    if (char* buffer = ogg_sync_buffer(&sync_, size); buffer && size > 0) {
      std::memcpy(buffer, file.data(), file.size());
      ogg_sync_wrote(&sync_, size);
    }
  }
  ~OggReader() {
    if (stream_) ogg_stream_clear(&*stream_);
    ogg_sync_clear(&sync_);
  }

  // Answers what is wrong, or nothing.
  std::string Read(std::vector<std::string>& packets) {
    ogg_page page;
    // Gives 0 when the bytes are used up and a negative number when some had to be skipped to find
    // a page.
    while (int found = ogg_sync_pageout(&sync_, &page)) {
      if (found < 0) return stream_ ? "a part of it is damaged" : "it is no Ogg file";
      // The first Theora stream is kept; a later one no longer gets here.
      if (!stream_ && BeginsVideo(page)) {
        ogg_stream_init(&stream_.emplace(), ogg_page_serialno(&page));
      }
      // Pages of other streams carry another serial number, and ogg_stream_pagein refuses them.
      if (!stream_ || ogg_stream_pagein(&*stream_, &page) != 0) continue;
      ogg_packet packet;
      while (int taken = ogg_stream_packetout(&*stream_, &packet)) {
        if (taken < 0) return "a part of it is missing";
        // Copied, because the packet points into libogg's own memory, which later calls reuse.
        packets.emplace_back(reinterpret_cast<const char*>(packet.packet),
                             static_cast<size_t>(packet.bytes));
      }
      // Other streams' pages have been passed over above, so this is the end of the video itself.
      if (ogg_page_eos(&page)) return {};
    }
    return stream_ ? "its end is missing" : "it holds no Theora video";
  }

 private:
  static bool BeginsVideo(const ogg_page& page) {
    return ogg_page_bos(&page) && page.body_len >= 7 && !std::memcmp(page.body, "\x80theora", 7);
  }

  ogg_sync_state sync_;
  std::optional<ogg_stream_state> stream_;
};

// Takes a number in 256ths; what the conversion pushes out of range is clamped instead of
// wrapping.
uint8_t Byte(int fixed) { return static_cast<uint8_t>(std::clamp(fixed >> 8, 0, 255)); }

void ToPixels(const th_ycbcr_buffer planes, const th_info& info, Pixels& pixels) {
  // Used as shifts: 1 where the colour planes are smaller than the light plane, so that two pixels
  // share a sample, and 0 where they are equal.
  const int across = planes[1].width < planes[0].width, down = planes[1].height < planes[0].height;
  const int left = static_cast<int>(info.pic_x), width = pixels.width;
  for (int y = 0; y < pixels.height; ++y) {
    // The visible picture is a window in the coded frame, which is padded to whole blocks; hence
    // the offsets.
    const ptrdiff_t row = y + info.pic_y;
    const uint8_t* light = planes[0].data + row * planes[0].stride;
    const uint8_t* blue = planes[1].data + (row >> down) * planes[1].stride;
    const uint8_t* red = planes[2].data + (row >> down) * planes[2].stride;
    uint8_t* out = pixels.At(0, y);
    for (int x = left; x < left + width; ++x, out += 4) {
      // The 128 rounds to the nearest. Without colour, light 16 gives 128 >> 8 = 0 and light 235
      // gives 65390 >> 8 = 255.
      const int l = 298 * (light[x] - 16) + 128;
      const int b = blue[x >> across] - 128, r = red[x >> across] - 128;
      out[0] = Byte(l + 409 * r);
      out[1] = Byte(l - 100 * b - 208 * r);
      out[2] = Byte(l + 516 * b);
      out[3] = 255;
    }
  }
}
}  // namespace

// What libtheora reads from the header packets, freed with this object. FromFile uses it to check
// a clip, VideoDecoder to set up its context.
struct VideoDecoder::Headers {
  th_info info;
  th_setup_info* setup = nullptr;
  bool areSound = true;

  // Expects at least kHeaderCount packets, which FromFile sees to before it fills headers_.
  explicit Headers(const std::vector<std::string>& packets) {
    th_info_init(&info);
    th_comment comment;
    th_comment_init(&comment);
    for (size_t i = 0; i < kHeaderCount && areSound; ++i) {
      ogg_packet packet = PacketOf(packets[i]);
      // libtheora takes the identification header only from a packet marked as the beginning of
      // the stream.
      packet.b_o_s = i == 0;
      areSound = th_decode_headerin(&info, &comment, &setup, &packet) > 0;
    }
    th_comment_clear(&comment);
    areSound = areSound && setup && info.pic_width > 0 && info.pic_height > 0;
  }
  ~Headers() {
    th_setup_free(setup);
    th_info_clear(&info);
  }
};

std::shared_ptr<VideoClip> VideoClip::FromFile(std::string_view file, std::string& problem) {
  auto refuse = [&problem](const char* why) { return problem = why, nullptr; };
  auto clip = std::make_shared<VideoClip>();
  std::vector<std::string>& packets = clip->frames_;
  problem = OggReader(file).Read(packets);
  if (!problem.empty()) return nullptr;
  // Beyond the headers there must be a frame, which keeps FrameCount() at one or more.
  if (packets.size() <= kHeaderCount) return refuse("it has no frames");
  clip->headers_.assign(packets.begin(), packets.begin() + kHeaderCount);
  packets.erase(packets.begin(), packets.begin() + kHeaderCount);

  const VideoDecoder::Headers headers(clip->headers_);
  const th_info& info = headers.info;
  if (!headers.areSound) return refuse("its headers are damaged");
  // Measures the coded frame, not the smaller visible part, because the decoder's memory follows
  // the coded size.
  if (std::max(info.frame_width, info.frame_height) > kLongestSide)
    return refuse("it is too large");
  // Reach walks back to a whole frame and relies on this one to stop it before the index falls
  // below 0.
  if (!IsWhole(packets.front())) return refuse("its first frame is no whole picture");
  clip->width_ = static_cast<int>(info.pic_width);
  clip->height_ = static_cast<int>(info.pic_height);
  // Rates need not be whole: 30000 / 1001 is about 29.97.
  clip->frameRate_ = static_cast<double>(info.fps_numerator) / info.fps_denominator;
  return clip;
}

// The reason for a failure is dropped here; the caller gets only a null pointer.
std::shared_ptr<VideoClip> VideoClip::FromAsset(AssetBytes bytes) {
  std::string problem;
  return FromFile(bytes.data, problem);
}

// The members are set in the order of their declaration, and each needs the one before. If the
// context stays null, Reach answers false.
VideoDecoder::VideoDecoder(std::shared_ptr<const VideoClip> clip)
    : clip_(std::move(clip)),
      headers_(std::make_unique<Headers>(clip_->headers_)),
      context_(th_decode_alloc(&headers_->info, headers_->setup)) {}

VideoDecoder::~VideoDecoder() { th_decode_free(context_); }

// Feeds the decoder until `frame` is the last it has taken. It starts at the nearest whole frame
// before it, or goes on from last_ if that comes first. With last_ at 10 and a whole frame at 16,
// frame 20 needs 16 to 20, but frame 14 needs only 11 to 14.
bool VideoDecoder::Reach(int frame) {
  if (!context_ || frame < 0 || frame >= clip_->FrameCount()) return false;
  const std::vector<std::string>& frames = clip_->frames_;
  int first = frame;
  while (first != last_ + 1 && !IsWhole(frames[static_cast<size_t>(first)])) --first;
  // Forgotten until all have gone in, so that after a failure the next call does not build on a
  // half-finished run.
  for (last_ = -1; first <= frame; ++first) {
    ogg_packet packet = PacketOf(frames[static_cast<size_t>(first)]);
    // Only negative answers are errors; a repeated frame gives a positive one.
    if (th_decode_packetin(context_, &packet, nullptr) < 0) return false;
  }
  last_ = frame;
  return true;
}

// Goes upward, so that each step feeds a single packet.
bool VideoDecoder::IsSound() {
  for (int frame = 0; frame < clip_->FrameCount(); ++frame) {
    if (!Reach(frame)) return false;
  }
  return true;
}

bool VideoDecoder::Decode(int frame, Pixels& pixels) {
  th_ycbcr_buffer planes;
  if (!Reach(frame) || th_decode_ycbcr_out(context_, planes) != 0) return false;
  // Pixels of the right size are used again, which spares an allocation for each frame.
  if (pixels.width != clip_->Width() || pixels.height != clip_->Height()) {
    pixels = Pixels(clip_->Width(), clip_->Height());
  }
  ToPixels(planes, headers_->info, pixels);
  return true;
}
