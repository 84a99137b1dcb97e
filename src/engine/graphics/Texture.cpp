/*
 * Brings pictures from files or memory to the graphics card and limits the bytes they use. A
 * worker decodes the file, Finish moves the result to waiting_, and the first Bind uploads it,
 * giving the memory back where a file can restore it. Each frame begins by taking what is decoded
 * and putting away what was long unwanted; Want brings that back. The lists and the frame counter
 * have no lock and belong to the main thread, while the byte and version counts are atomic.
 */
#include "engine/graphics/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstring>
#include <utility>

#include "engine/Log.h"
#include "engine/graphics/OpacityMap.h"
#include "engine/graphics/PictureDecoding.h"
#include "engine/graphics/PictureHeader.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"

namespace {
// Smooth edges need colours that are already multiplied by their opacity.
void Multiply(Pixels& pixels) {
  for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
    uint8_t* p = &pixels.rgba[i];
    if (p[3] == 255) continue;
    // Adding 127 rounds to the nearest: 201 at opacity 128 gives (25728 + 127) / 255 = 101, where
    // plain division gives 100.
    for (int part = 0; part < 3; ++part)
      p[part] = static_cast<uint8_t>((p[part] * p[3] + 127) / 255);
  }
}

void Divide(Pixels& pixels) {
  for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
    uint8_t* p = &pixels.rgba[i];
    // At opacity 0 the colour is gone, and dividing by it is undefined.
    if (p[3] == 255 || p[3] == 0) continue;
    for (int part = 0; part < 3; ++part) {
      // Turns 101 at opacity 128 back into (25755 + 64) / 128 = 201. A part larger than its
      // opacity would pass 255, hence the limit.
      p[part] = static_cast<uint8_t>(std::min(255, (p[part] * 255 + p[3] / 2) / p[3]));
    }
  }
}

// A sixty-fourth of the picture.
Pixels Sketch(const Pixels& pixels) {
  // Sides are rounded down: 100 x 50 gives 12 x 6, and the last 4 columns and 2 rows do not count.
  // With a side below 8 the sketch is empty. The colours are multiplied already, so clear pixels
  // add none to the average.
  constexpr int kStep = 8;
  Pixels sketch(pixels.width / kStep, pixels.height / kStep);
  uint8_t* out = sketch.rgba.data();
  for (int y = 0; y < sketch.height; ++y) {
    for (int x = 0; x < sketch.width; ++x) {
      int sum[4] = {};
      for (int row = 0; row < kStep; ++row) {
        const size_t first = static_cast<size_t>(y * kStep + row) * pixels.width + x * kStep;
        // The start is a multiple of 4, so i % 4 tells red, green, blue and opacity apart.
        for (size_t i = 4 * first; i < 4 * (first + kStep); ++i) sum[i % 4] += pixels.rgba[i];
      }
      for (int part : sum) *out++ = static_cast<uint8_t>(part / (kStep * kStep));
    }
  }
  return sketch;
}

// Figures and artwork are also shown as thumbnails, so they have two smaller levels.
int LevelsOf(const Texture& texture) {
  return std::max(texture.Width(), texture.Height()) >= 64 ? 3 : 1;
}

// Counts what each texture takes on the card from its construction on, even before it is uploaded,
// until it is put away or destroyed.
std::atomic<size_t> bytesInUse = 0;

// Those on their way, in the order in which they were asked for.
std::vector<Texture*>& Decoding() {
  // Never freed, so that a texture destroyed while the program ends still finds the list.
  static auto* textures = new std::vector<Texture*>;
  return *textures;
}

// All that can be decoded anew.
std::vector<Texture*>& FromFiles() {
  static auto* textures = new std::vector<Texture*>;
  return *textures;
}

uint64_t frame = 0;

// Giving so much memory back takes its time too.
void LetGo(Pixels pixels) {
  if (pixels.rgba.empty()) return;
  // The worker's lambda owns the pixels, and emptying them there spares the calling thread the
  // work.
  Workers::Do([pixels = std::move(pixels)]() mutable { pixels = {}; });
}

// Acts on the texture that is bound. Clamping keeps the opposite edge from showing through at the
// border.
void SetFilter(GLenum smaller) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, static_cast<GLint>(smaller));
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}
}  // namespace

// What comes from the workers is taken at the beginning of a frame, and no more than can be brought
// to the graphics card in it.
struct DecodedPictures {
  static void BeginFrame() {
    ++frame;
    // Before making room: Finish marks a picture as wanted in this frame, so that what has just
    // arrived is not put away at once.
    Take();
    MakeRoom();
  }

  // Puts away those that nobody has shown for the longest time, until this many bytes are in use.
  // Where there are far too many, one of the frame before has to go too.
  static void MakeRoom() {
    constexpr size_t kFarTooMany = 224 << 20;
    if (bytesInUse <= kMostInUse) return;
    std::vector<Texture*> unseen;
    for (Texture* texture : FromFiles()) {
      // In frame 100, with 30 kept, a picture last wanted in frame 69 may go and one of frame 70
      // stays. With 1 kept, one of frame 98 may go too.
      const uint64_t kept = bytesInUse > kFarTooMany ? 1 : 30;
      // Those being decoded or already away are not ready, so no bytes are subtracted twice.
      if (texture->IsReady() && texture->wantedAt_ + kept < frame) unseen.push_back(texture);
    }
    std::ranges::sort(unseen, {}, &Texture::wantedAt_);
    for (Texture* texture : unseen) {
      if (bytesInUse <= kMostInUse) return;
      texture->PutAway();
    }
  }
  static constexpr size_t kMostInUse = 192 << 20;

 private:
  static void Take() {
    constexpr size_t kMostBytes = 16 << 20;
    size_t taken = 0;
    // A copy, because Finish takes the texture out of the list.
    for (Texture* texture : std::vector<Texture*>(Decoding())) {
      const auto state = texture->decoding_.wait_for(std::chrono::seconds(0));
      if (state != std::future_status::ready) continue;
      texture->Finish();
      // Counted after taking, so a large picture still gets its turn: 2048 x 2048 makes 22020096
      // bytes with its smaller levels, more than the limit, and ends the round.
      taken += texture->Bytes();
      if (taken >= kMostBytes) return;
    }
  }
};

namespace {
const InPhase takeDecoded(FramePhase::Requests, DecodedPictures::BeginFrame);
}

std::shared_ptr<Texture> Texture::FromFile(AssetFile file, std::string_view name) {
  const std::optional<PictureHeader> header = PictureHeader::Read(file.Start());
  // Where the start is all there is of the file, the header has to be whole; else the bytes are
  // decoded at once below, which tells whether they are damaged.
  const bool isWhole = header && (header->isWhole || !file.IsStartAll());
  if (isWhole && header->Fits(Pixels::kLargestSide)) {
    std::shared_ptr<Texture> texture(
        new Texture(static_cast<int>(header->width), static_cast<int>(header->height)));
    texture->path_ = name;
    texture->file_ = std::make_shared<const AssetFile>(std::move(file));
    DecodedPictures::MakeRoom();
    texture->List();
    // Much of what a screen holds is never shown.
    if (bytesInUse > DecodedPictures::kMostInUse) {
      // Takes back the bytes that the constructor counted; the first Want() adds them again and
      // decodes.
      texture->PutAway();
    } else {
      texture->Decode();
    }
    return texture;
  }
  // Decoded on the calling thread and kept without its file, so this texture is never put away.
  const std::optional<std::string> bytes = file.Read();
  std::optional<Pixels> pixels = bytes ? Pixels::Decode(*bytes) : std::nullopt;
  if (pixels) return FromPixels(std::move(*pixels));
  LogWarning("Unreadable picture: " + std::string(name));
  return nullptr;
}

void Texture::Decode() {
  // Without decoding, the texture counts as ready and gets storage with nothing in it.
  if (!PictureDecoding::isWanted) return;
  // Nobody wants it any more once its file is gone.
  const bool needsSketch = sketch_.rgba.empty();
  // The work holds no pointer to the texture, which may be destroyed meanwhile; all results come
  // back through the future.
  decoding_ = Workers::Do([wanted = std::weak_ptr(file_), needsSketch]() -> std::optional<Decoded> {
    const auto file = wanted.lock();
    const std::optional<std::string> bytes = file ? file->Read() : std::nullopt;
    std::optional<Pixels> pixels = bytes ? Pixels::Decode(*bytes) : std::nullopt;
    if (!pixels) return {};
    Multiply(*pixels);
    Pixels sketch = needsSketch ? Sketch(*pixels) : Pixels();
    auto opacity = std::make_shared<const OpacityMap>(*pixels);
    return Decoded{std::move(*pixels), std::move(sketch), std::move(opacity)};
  });
  Decoding().push_back(this);
}

void Texture::Finish() {
  // A future gives its result only once, so a second call has to end here. Taking the result also
  // makes IsReady() true.
  if (!decoding_.valid()) return;
  std::erase(Decoding(), this);
  std::optional<Decoded> decoded = decoding_.get();
  wantedAt_ = frame;
  if (!decoded) {
    LogWarning("Unreadable picture: " + path_);
    Unlist();
    // Without file and listing it is neither put away nor decoded again; new pixels of the
    // announced size take its place.
    file_.reset();
  }
  opacity_ = decoded ? std::move(decoded->opacity) : nullptr;
  waiting_ = decoded ? std::move(decoded->pixels) : Pixels(width_, height_);
  if (decoded && sketch_.rgba.empty()) sketch_ = std::move(decoded->sketch);
  Changed();
}

void Texture::List() {
  if (!std::exchange(isListed_, true)) FromFiles().push_back(this);
}

void Texture::Unlist() {
  if (std::exchange(isListed_, false)) std::erase(FromFiles(), this);
}

void Texture::Want() {
  // Has to come before MakeRoom: the texture then counts as ready while not yet decoding, and only
  // this number keeps it from being put away again.
  wantedAt_ = frame;
  // The card has lost it, and its pixels were given away.
  if (onCard_.IsLost() && file_) PutAway();
  // Only the call that brings it back counts the bytes and starts decoding.
  if (!std::exchange(isAway_, false)) return;
  bytesInUse += Bytes();
  DecodedPictures::MakeRoom();
  Decode();
}

// Must not be called on one that is away, or its bytes would be subtracted twice. The sketch and
// the opacity map stay.
void Texture::PutAway() {
  isAway_ = true;
  bytesInUse -= Bytes();
  LetGo(std::exchange(waiting_, {}));
  onCard_.Free();
  Changed();
}

void Texture::Changed() {
  static std::atomic<uint64_t> versions = 0;
  // One counter for all textures, starting at 1, so that 0 is free to mean no texture.
  version_ = ++versions;
}

void Texture::FinishAll() {
  while (!Decoding().empty()) Decoding().front()->Finish();
}

size_t Texture::BytesInUse() { return bytesInUse; }

std::shared_ptr<Texture> Texture::FromPixels(Pixels pixels, AssetFile file) {
  Multiply(pixels);
  const bool hasFile = !file.Start().empty();
  // Only a texture with a file can be put away and need the small copy. It is not listed here but
  // in Upload, which runs on the drawing thread.
  Pixels sketch = hasFile ? Sketch(pixels) : Pixels();
  auto opacity = std::make_shared<const OpacityMap>(pixels);
  std::shared_ptr<Texture> texture(new Texture(std::move(pixels)));
  texture->opacity_ = std::move(opacity);
  if (hasFile) texture->file_ = std::make_shared<const AssetFile>(std::move(file));
  texture->sketch_ = std::move(sketch);
  return texture;
}

std::shared_ptr<Texture> Texture::FromAsset(AssetBytes bytes) {
  return FromFile(std::move(bytes.file), bytes.path);
}

const std::shared_ptr<Texture>& Texture::White() {
  static const std::shared_ptr<Texture> white = [] {
    Pixels pixels(1, 1);
    std::fill(pixels.rgba.begin(), pixels.rgba.end(), uint8_t{255});
    return FromPixels(std::move(pixels));
  }();
  return white;
}

Texture::Texture(Pixels pixels) : Texture(pixels.width, pixels.height) {
  waiting_ = std::move(pixels);
}

Texture::Texture(int width, int height) : Texture(width, height, Kind::Picture) {}

Texture::Texture(int glyphPageSide) : Texture(glyphPageSide, glyphPageSide, Kind::Glyphs) {
  coverage_.resize(static_cast<size_t>(glyphPageSide) * glyphPageSide);
}

Texture::Texture(int width, int height, Kind kind) : width_(width), height_(height), kind_(kind) {
  bytesInUse += Bytes();
  Changed();
}

Texture::~Texture() {
  // One that is away has given its bytes back already.
  if (!isAway_) bytesInUse -= Bytes();
  Unlist();
  if (decoding_.valid()) std::erase(Decoding(), this);
}

size_t Texture::Bytes() const {
  const size_t pixels = static_cast<size_t>(width_) * height_;
  if (kind_ == Kind::Glyphs) return pixels;
  // The half and quarter levels add 1/4 and 1/16, together 21/16: 64 x 64 takes 16384 + 4096 +
  // 1024 = 21504 bytes.
  return LevelsOf(*this) > 1 ? pixels * 4 * 21 / 16 : pixels * 4;
}

std::optional<Pixels> Texture::Read() {
  if (kind_ == Kind::Glyphs) return {};
  Want();
  Finish();
  Pixels pixels = waiting_;
  // The pixels are on the card only. OpenGL ES reads from framebuffers, not textures, so a passing
  // one is put around it and the former binding restored.
  if (pixels.rgba.empty()) {
    pixels = Pixels(width_, height_);
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Handle(), 0);
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
    glDeleteFramebuffers(1, &frame);
  }
  Divide(pixels);
  return pixels;
}

// The rectangle has to lie within the page. The bytes reach the card at the next Bind.
void Texture::Write(int x, int y, int width, int height, const uint8_t* coverage) {
  for (int row = 0; row < height; ++row) {
    std::memcpy(&coverage_[static_cast<size_t>(y + row) * width_ + x],
                coverage + static_cast<size_t>(row) * width, static_cast<size_t>(width));
  }
  // Equal bounds mean that nothing waits. Otherwise the range grows to cover both: rows 10 to 20
  // and a write of 8 rows at 40 give 10 to 48, the end not included.
  bool clean = changedTop_ == changedBottom_;
  changedTop_ = clean ? y : std::min(changedTop_, y);
  changedBottom_ = clean ? y + height : std::max(changedBottom_, y + height);
  Changed();
}

void Texture::Bind() {
  if (!IsReady()) return BindSketch();
  sketchOnCard_.Free();
  if (!onCard_) return Upload();
  glBindTexture(GL_TEXTURE_2D, onCard_.Name());
  if (changedTop_ != changedBottom_) UploadRows();
}

void Texture::Upload() {
  glBindTexture(GL_TEXTURE_2D, onCard_.Make());
  if (kind_ == Kind::Glyphs) {
    // The value reads as white with that opacity, so that text and pictures share their shaders.
    for (GLenum part :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
      glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
    }
    SetFilter(GL_LINEAR);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, width_, height_);
    // New storage is empty, so the whole page is sent, not just the latest rows.
    changedTop_ = 0;
    changedBottom_ = height_;
    return UploadRows();
  }
  // Storage alone: a RenderTexture fills it right after.
  if (waiting_.rgba.empty()) {
    SetFilter(GL_LINEAR);
    return glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width_, height_);
  }
  const int levels = LevelsOf(*this);
  SetFilter(levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
  glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, width_, height_);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE,
                  waiting_.rgba.data());
  if (levels > 1) glGenerateMipmap(GL_TEXTURE_2D);
  // Without a file these pixels are the only copy and have to stay for another upload.
  if (!file_) return;
  List();
  LetGo(std::exchange(waiting_, {}));
}

// Needs a sketch that is not empty, as IsDrawable() tells. It is uploaded once and then only
// bound.
void Texture::BindSketch() {
  const bool isNew = !sketchOnCard_;
  glBindTexture(GL_TEXTURE_2D, isNew ? sketchOnCard_.Make() : sketchOnCard_.Name());
  if (!isNew) return;
  SetFilter(GL_LINEAR);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, sketch_.width, sketch_.height);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, sketch_.width, sketch_.height, GL_RGBA, GL_UNSIGNED_BYTE,
                  sketch_.rgba.data());
}

void Texture::UploadRows() {
  // Rows are read as multiples of 4 bytes by default, which would shift a page whose width is
  // none. Pictures have 4 bytes a pixel and do not mind.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedTop_, width_, changedBottom_ - changedTop_, GL_RED,
                  GL_UNSIGNED_BYTE, &coverage_[static_cast<size_t>(changedTop_) * width_]);
  changedTop_ = changedBottom_ = 0;
}
