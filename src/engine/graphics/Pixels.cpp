/*
 * Decodes picture files into tightly packed RGBA bytes with SDL_image, and encodes such bytes as
 * PNG. Decode first learns the size that a file claims, from PictureHeader or from the numbers in
 * its svg tag, and refuses what does not fit before a decoder takes memory for it. Both ways then
 * end in Take, which copies the surface and frees it; a failure comes back as an empty optional.
 */
#include "engine/graphics/Pixels.h"

#include <SDL_image.h>

#include <cctype>
#include <charconv>
#include <memory>

#include "engine/graphics/PictureHeader.h"

namespace {
struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// The bytes are not copied, so the file must outlast the reader.
SDL_RWops* Reader(std::string_view file) {
  return SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
}

std::optional<Pixels> Take(Surface surface) {
  if (!surface || surface->w < 1 || surface->h < 1) return {};
  // Checked on the decoded surface too, whose size need not be what the file claimed.
  if (surface->w > Pixels::kLargestSide || surface->h > Pixels::kLargestSide) return {};
  if (surface->format->format != SDL_PIXELFORMAT_RGBA32) {
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) return {};
  }
  Pixels pixels;
  pixels.width = surface->w;
  pixels.height = surface->h;
  const size_t width = static_cast<size_t>(surface->w) * 4;
  pixels.rgba.reserve(width * surface->h);
  const auto* row = static_cast<const uint8_t*>(surface->pixels);
  // SDL may pad its rows, so each is copied by its width and stepped over by its pitch.
  for (int y = 0; y < surface->h; ++y, row += surface->pitch) {
    pixels.rgba.insert(pixels.rgba.end(), row, row + width);
  }
  return pixels;
}

// A number of the outermost tag; 0 where it has none of that name.
int64_t NumberIn(std::string_view svg, std::string_view name) {
  const std::string_view tag = svg.substr(0, svg.find('>'));
  int64_t number = 0;
  for (size_t at = 0; (at = tag.find(name, at)) != tag.npos; at += name.size()) {
    // Not as the end of another name.
    if (at == 0 || !std::isspace(static_cast<unsigned char>(tag[at - 1]))) continue;
    const std::string_view value = tag.substr(at + name.size());
    // Reads the leading digits, so "24.5px" gives 24; without any the number stays 0, which Fits
    // refuses.
    std::from_chars(value.data(), value.data() + value.size(), number);
    break;
  }
  return number;
}

Sint64 SizeOf(SDL_RWops* out) {
  return static_cast<Sint64>(static_cast<std::string*>(out->hidden.unknown.data1)->size());
}
}  // namespace

Pixels::Pixels(int width, int height)
    : width(width), height(height), rgba(static_cast<size_t>(width) * height * 4) {}

std::optional<Pixels> Pixels::Decode(std::string_view file) {
  std::optional<PictureHeader> header = PictureHeader::Read(file);
  const size_t svg = header ? file.npos : file.find("<svg");
  if (svg != file.npos) {
    // From the svg tag on, as an XML declaration before it has a '>' of its own.
    const std::string_view tag = file.substr(svg);
    header = {NumberIn(tag, "width=\""), NumberIn(tag, "height=\"")};
  }
  if (!header || !header->Fits(kLargestSide)) return {};
  if (svg == file.npos) return Take(Surface(IMG_Load_RW(Reader(file), 1)));
  return DecodeSvg(file, static_cast<int>(header->width), static_cast<int>(header->height));
}

std::optional<Pixels> Pixels::DecodeSvg(std::string_view file, int width, int height) {
  if (file.find("<svg") == file.npos) return {};
  std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> reader(Reader(file), SDL_RWclose);
  // Unlike IMG_Load_RW with its 1, this does not close its source, hence the pointer that does.
  return Take(Surface(IMG_LoadSizedSVG_RW(reader.get(), width, height)));
}

std::string Pixels::EncodePng() const {
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(
      const_cast<uint8_t*>(rgba.data()), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32));
  std::string png;
  SDL_RWops* out = SDL_AllocRW();
  if (!surface || !out) return png;
  out->type = SDL_RWOPS_UNKNOWN;
  out->hidden.unknown.data1 = &png;
  out->size = SizeOf;
  // Whatever place is asked for, the answer is the end, as write can only append.
  out->seek = [](SDL_RWops* out, Sint64, int) { return SizeOf(out); };
  out->read = [](SDL_RWops*, void*, size_t, size_t) -> size_t { return 0; };
  out->write = [](SDL_RWops* out, const void* bytes, size_t size, size_t count) {
    static_cast<std::string*>(out->hidden.unknown.data1)
        ->append(static_cast<const char*>(bytes), size * count);
    return count;
  };
  out->close = [](SDL_RWops* out) {
    SDL_FreeRW(out);
    return 0;
  };
  // The 1 has SDL call close when it is done, which frees the stream.
  IMG_SavePNG_RW(surface.get(), out, 1);
  return png;
}
