/*
 * Cuts single parts out of an SVG by searching its text, without parsing the XML, and turns each
 * into a picture. The constructor keeps the whole SVG text and its shared definitions, and reads
 * the joints and boxes of the parts from the JSON file. Draw then wraps one group and those
 * definitions in a small SVG of its own and has it decoded, so nothing else of the drawing shows.
 */
#include "figures/Drawing.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace {

float Number(const Json& list, int i) { return static_cast<float>(list.At(i).ToDouble()); }

}  // namespace

std::string ReadWholeFile(const std::filesystem::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw std::runtime_error(file.string() + ": cannot be read");
  return {std::istreambuf_iterator<char>(stream), {}};
}

Json ReadJsonFile(const std::filesystem::path& file) {
  std::string error;
  Json json = Json::Parse(ReadWholeFile(file), &error);
  if (!error.empty()) throw std::runtime_error(file.string() + ": " + error);
  return json;
}

Drawing::Drawing(const std::filesystem::path& name)
    : name_(name), svg_(ReadWholeFile(name.string() + ".svg")) {
  // The 7 is the length of "</defs>". A drawing without definitions leaves the text empty, since
  // an unfound start is never below the end.
  size_t start = svg_.find("<defs>"), end = svg_.find("</defs>");
  if (end != svg_.npos && start < end) definitions_ = svg_.substr(start, end + 7 - start);

  Json json = ReadJsonFile(name.string() + ".json");
  for (const Json& entry : json["parts"].Items()) {
    const Json& box = entry["box"];
    parts_.push_back({entry["name"].ToText(),
                      entry["parent"].ToText(),
                      {Number(entry["pivot"], 0), Number(entry["pivot"], 1)},
                      Number(box, 0),
                      Number(box, 1),
                      Number(box, 2),
                      Number(box, 3),
                      entry["follow"],
                      entry["look"].ToText(),
                      entry["slot"].ToText()});
  }
}

const DrawingPart* Drawing::Find(std::string_view name) const {
  auto found = std::ranges::find(parts_, name, &DrawingPart::name);
  return found == parts_.end() ? nullptr : &*found;
}

std::string Drawing::Group(const std::string& name) const {
  // This relies on the layout of the text: a part opens and closes at the start of a line, and
  // groups inside it have to be indented, or the first inner "</g>" would end the part. If the
  // start is not found, the search for the end fails too, so one check covers both.
  size_t start = svg_.find("\n<g id=\"" + name + "\"");
  size_t end = svg_.find("\n</g>", start);
  if (end == svg_.npos) throw std::runtime_error(name_.string() + ".svg: no part " + name);
  std::string group = svg_.substr(start, end + 5 - start);
  constexpr std::string_view kHidden = " display=\"none\"";
  size_t hidden = group.find(kHidden), opened = group.find('>');
  // Only an attribute in the group's own opening tag goes, so that a look hidden in the drawing is
  // still drawn. Hidden things inside the group stay hidden.
  if (hidden < opened) group.erase(hidden, kHidden.size());
  return group;
}

Pixels Drawing::Draw(const DrawingPart& part, float scale) const {
  // A part thinner than half a pixel still gets one: 0.3 units at scale 1 round to 0 and become 1.
  int width = std::max(1, static_cast<int>(std::lround((part.right - part.left) * scale)));
  int height = std::max(1, static_cast<int>(std::lround((part.bottom - part.top) * scale)));
  auto text = [](float number) { return std::to_string(number); };
  std::string size = text(part.right - part.left) + " " + text(part.bottom - part.top);
  std::string svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(width) +
                    "\" height=\"" + std::to_string(height) + "\" viewBox=\"" + text(part.left) +
                    " " + text(part.top) + " " + size + "\">" + definitions_ + Group(part.name) +
                    "\n</svg>";
  auto pixels = Pixels::DecodeSvg(svg, width, height);
  if (!pixels) throw std::runtime_error(name_.string() + ".svg: " + part.name + " cannot be drawn");
  return *std::move(pixels);
}
