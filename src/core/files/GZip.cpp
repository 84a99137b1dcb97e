/*
 * Packs text into gzip and Base64 and back, wholly in memory. The two text methods let empty input
 * through untouched and wrap the raw ones: Compress then Base64 on the way out; Base64, Decompress
 * and a UTF-8 pass on the way in. Each call works on a zlib stream of its own.
 */
#include "core/files/GZip.h"

#include <zlib.h>

#include <stdexcept>

#include "core/files/Base64.h"
#include "engine/values/Utf8.h"

namespace {
// Asks zlib for the gzip form instead of its own.
constexpr int kGzipWindow = MAX_WBITS + 16;
// A short text can unpack to a thousand times its length.
constexpr size_t kLongestText = 128 << 20;

// The stream keeps only the pointer, so the data must outlive the work done on it.
void SetInput(z_stream& stream, std::string_view data) {
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
  stream.avail_in = static_cast<uInt>(data.size());
}

struct Inflater {
  z_stream stream{};
  Inflater() {
    if (inflateInit2(&stream, kGzipWindow) != Z_OK) throw std::bad_alloc();
  }
  ~Inflater() { inflateEnd(&stream); }
};
}  // namespace

std::string GZip::CompressString(std::string_view rawString) {
  return rawString.empty() ? "" : ToBase64(Compress(rawString));
}

std::string GZip::DecompressString(std::string_view zippedString) {
  return zippedString.empty() ? "" : ValidUtf8(Decompress(FromBase64(zippedString)));
}

std::string GZip::Compress(std::string_view rawData) {
  z_stream stream{};
  constexpr int kMemoryLevel = 8;
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzipWindow, kMemoryLevel,
                   Z_DEFAULT_STRATEGY) != Z_OK) {
    throw std::bad_alloc();
  }
  // deflateBound needs the initialised stream and allows for the worst case, so a single deflate
  // with Z_FINISH can end the stream; total_out then cuts off the unused room.
  std::string zipped(deflateBound(&stream, rawData.size()), '\0');
  SetInput(stream, rawData);
  stream.next_out = reinterpret_cast<Bytef*>(zipped.data());
  stream.avail_out = static_cast<uInt>(zipped.size());
  deflate(&stream, Z_FINISH);
  zipped.resize(stream.total_out);
  deflateEnd(&stream);
  return zipped;
}

std::string GZip::Decompress(std::string_view zippedData) {
  Inflater inflater;
  z_stream& stream = inflater.stream;
  SetInput(stream, zippedData);
  std::string data;
  char chunk[16 * 1024];
  int state = Z_OK;
  while (state != Z_STREAM_END) {
    stream.next_out = reinterpret_cast<Bytef*>(chunk);
    stream.avail_out = sizeof chunk;
    state = inflate(&stream, Z_NO_FLUSH);
    // Input that stops before its end is caught here too: with nothing left to read, inflate
    // answers Z_BUF_ERROR.
    if (state != Z_OK && state != Z_STREAM_END) throw std::runtime_error("Damaged gzip data");
    data.append(chunk, sizeof chunk - stream.avail_out);
    if (data.size() > kLongestText) throw std::runtime_error("The gzip data are too long");
  }
  return data;
}
