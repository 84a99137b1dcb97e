/*
 * Turns text into positioned glyphs with HarfBuzz and keeps the results for texts that come again.
 * Font::Shape goes to one shaper for each weight, made when first needed, which looks in its two
 * tables before it shapes anything. The folder, the face and a version number are shared state: a
 * setter that changes the choice raises the version, the next Shape then drops both shapers, and
 * new ones open the file that FindFontFile names.
 */
#include "engine/graphics/Font.h"

#include <hb-ot.h>
#include <hb.h>

#include <array>
#include <cmath>
#include <memory>
#include <unordered_map>
#include <utility>

#include "engine/Log.h"
#include "engine/graphics/FontFiles.h"
#include "engine/loop/Time.h"
#include "engine/objects/Scene.h"

namespace {
struct Choice {
  std::string folder = "/usr/share/fonts/opentype/noto";
  int face = 0;
  int version = 0;
};

Choice& Chosen() {
  static Choice choice;
  return choice;
}

// In the order of the faces in the file; the first that begins the tag counts.
constexpr struct {
  // A longer tag stands before the one it begins with: were "zh" first, "zh-hant" would never be
  // reached.
  std::string_view tag;
  int face;
} kFaces[] = {{"ja", 0}, {"ko", 1}, {"zh-hant-hk", 4}, {"zh-hk", 4}, {"zh-hant", 3}, {"zh-tw", 3},
              {"tw", 3}, {"zh", 2}, {"cn", 2},         {"jp", 0},    {"kr", 1}};

struct FreeFont {
  void operator()(hb_font_t* font) const { hb_font_destroy(font); }
  void operator()(hb_buffer_t* buffer) const { hb_buffer_destroy(buffer); }
};

class Shaper {
 public:
  explicit Shaper(bool bold) {
    FontFile file = FindFontFile(bold);
    hb_blob_t* blob = hb_blob_create_from_file(file.path.c_str());
    if (hb_blob_get_length(blob) == 0) LogError("No font: " + file.path);
    hb_face_t* face = hb_face_create(blob, static_cast<unsigned>(file.face));
    font_.reset(hb_font_create(face));
    // A new HarfBuzz font measures in the face's own units, so this factor turns them into ems:
    // with 1000 units to the em, an advance of 500 becomes 0.5.
    ems_ = 1 / static_cast<float>(hb_face_get_upem(face));
    // The font holds its own reference to the face, and the face one to the blob, so both can be
    // let go here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
  }

  const std::vector<ShapedGlyph>& Shape(std::string_view text) {
    key_.assign(text);
    auto found = known_.find(key_);
    if (found != known_.end()) return found->second;
    // Moves the entry back among the recent ones without shaping it again, so it outlasts the next
    // change of tables.
    if (auto old = older_.extract(key_)) return known_.insert(std::move(old)).position->second;
    // What has not been asked for during one whole period is forgotten.
    if (known_.size() > kMostKnown || std::abs(Time::UnscaledNow() - since_) > kPeriodSeconds) {
      older_ = std::exchange(known_, {});
      since_ = Time::UnscaledNow();
    }
    std::vector<ShapedGlyph>& glyphs = known_[key_];
    ShapeNew(text, glyphs);
    return glyphs;
  }

  void Forget() {
    known_.clear();
    older_.clear();
  }

 private:
  static constexpr size_t kMostKnown = 10000;
  static constexpr double kPeriodSeconds = 60;

  // Kerning and ligatures belong to a script, so each stretch of one script is shaped by itself.
  void ShapeNew(std::string_view text, std::vector<ShapedGlyph>& glyphs) {
    hb_buffer_clear_contents(buffer_.get());
    hb_buffer_add_utf8(buffer_.get(), text.data(), static_cast<int>(text.size()), 0, -1);
    unsigned count = 0;
    const hb_glyph_info_t* letters = hb_buffer_get_glyph_infos(buffer_.get(), &count);
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    hb_script_t script = HB_SCRIPT_COMMON;
    size_t begin = 0;
    // Each pair is where a stretch ends, in bytes, and its script. Two Latin letters, a space and
    // a Hangul syllable of three bytes give (3, Latin) and (6, Hangul): characters without a
    // script of their own, like the space, stay with the stretch they follow, or join the first
    // one if they lead.
    std::vector<std::pair<size_t, hb_script_t>> ends;
    for (unsigned i = 0; i < count; ++i) {
      hb_script_t next = hb_unicode_script(unicode, letters[i].codepoint);
      if (next == HB_SCRIPT_COMMON || next == HB_SCRIPT_INHERITED || next == script) continue;
      if (script != HB_SCRIPT_COMMON) ends.emplace_back(letters[i].cluster, script);
      script = next;
    }
    ends.emplace_back(text.size(), script);
    for (auto [end, script] : ends) {
      ShapeStretch(text, begin, end, script, glyphs);
      begin = end;
    }
  }

  void ShapeStretch(std::string_view text, size_t begin, size_t end, hb_script_t script,
                    std::vector<ShapedGlyph>& glyphs) {
    hb_buffer_t* buffer = buffer_.get();
    hb_buffer_clear_contents(buffer);
    // The whole text goes in with the stretch marked, so that HarfBuzz sees the neighbouring
    // characters and counts clusters from the start of the text, as ShapedGlyph::byte needs.
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()),
                       static_cast<unsigned>(begin), static_cast<int>(end - begin));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, script == HB_SCRIPT_COMMON ? HB_SCRIPT_LATIN : script);
    hb_shape(font_.get(), buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
      glyphs.push_back({infos[i].codepoint, infos[i].cluster,
                        static_cast<float>(places[i].x_advance) * ems_,
                        static_cast<float>(places[i].x_offset) * ems_,
                        static_cast<float>(places[i].y_offset) * ems_});
    }
  }

  std::unique_ptr<hb_font_t, FreeFont> font_;
  std::unique_ptr<hb_buffer_t, FreeFont> buffer_{hb_buffer_create()};
  float ems_ = 1;
  std::string key_;
  std::unordered_map<std::string, std::vector<ShapedGlyph>> known_, older_;
  double since_ = 0;
};

// Regular and bold.
std::array<std::unique_ptr<Shaper>, 2>& Shapers() {
  static std::array<std::unique_ptr<Shaper>, 2> shapers;
  return shapers;
}

// Needed for its initializer, which hooks in the clearing as the program starts.
const int forgetting = SceneManager::OnReleaseUnused().Add([] {
  for (const auto& shaper : Shapers()) {
    if (shaper) shaper->Forget();
  }
});
}  // namespace

void Font::SetFolder(const std::string& folder) {
  if (Chosen().folder == folder) return;
  Chosen().folder = folder;
  ++Chosen().version;
}

// "zh_TW" becomes "zh-tw" and takes face 3; a tag that no entry begins leaves the choice as it
// was.
void Font::SetLanguage(std::string_view tag) {
  std::string small(tag);
  for (char& letter : small) {
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    if (letter == '_') letter = '-';
  }
  for (const auto& known : kFaces) {
    if (!small.starts_with(known.tag)) continue;
    if (Chosen().face != known.face) ++Chosen().version;
    Chosen().face = known.face;
    return;
  }
}

const std::vector<ShapedGlyph>& Font::Shape(std::string_view text, bool bold) {
  static int version = -1;
  // Takes the version last seen and stores the present one in the same step, so each change
  // empties the array once.
  if (std::exchange(version, FontFilesVersion()) != FontFilesVersion()) Shapers() = {};
  std::unique_ptr<Shaper>& shaper = Shapers()[bold];
  if (!shaper) shaper = std::make_unique<Shaper>(bold);
  return shaper->Shape(text);
}

FontFile FindFontFile(bool bold) {
  return {Chosen().folder + "/" + (bold ? Font::kBold : Font::kRegular), Chosen().face};
}

int FontFilesVersion() { return Chosen().version; }
