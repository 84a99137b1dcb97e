/*
 * Turns one glTF file into archive entries: pictures, meshes, clips and a template that refers to
 * them. The model is loaded whole, pictures and meshes are written under their index in the file,
 * and then the tree of parts is built. Clips come last, since they find their parts through the
 * paths noted while the tree was built. Points, moves and turns are mirrored in z on the way. A
 * model that breaks a rule checked here ends the packing with a ContentProblem.
 */
#include "Models.h"

#include <tiny_gltf.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <numbers>
#include <numeric>

#include "ContentProblem.h"
#include "SourceFiles.h"
#include "engine/graphics/Pixels.h"
#include "engine/values/Color.h"

namespace {
using Numbers = std::vector<double>;

// Rounds to five decimals, which keeps the JSON short: 0.123456789 becomes 0.12346.
Json ListOf(const Numbers& numbers) {
  Json list = Json::Array();
  for (double number : numbers) list.Add(std::round(number * 1e5) / 1e5);
  return list;
}

// In glTF z points at the viewer; here it points away.
Numbers Mirrored(const double* point) { return {point[0], point[1], -point[2]}; }

// Degrees about x, then y, then z. Of the many that mean this turn, those nearest to `before`, so
// that keys flow into each other.
Numbers DegreesOf(const double* quaternion, const Numbers& before) {
  // Mirroring z turns the sense of rotations about x and y and leaves those about z, so this must
  // change together with Mirrored.
  const double x = -quaternion[0], y = -quaternion[1], z = quaternion[2], w = quaternion[3];
  constexpr double kDegrees = 180 / std::numbers::pi;
  // Rounding can push the sine slightly past 1, where asin would give no number.
  const double sinY = std::clamp(2 * (w * y - x * z), -1.0, 1.0);
  Numbers one{std::atan2(2 * (w * x + y * z), 1 - 2 * (x * x + y * y)) * kDegrees,
              std::asin(sinY) * kDegrees,
              std::atan2(2 * (w * z + x * y), 1 - 2 * (y * y + z * z)) * kDegrees};
  // At a quarter turn about y the other two turn about the same axis.
  if (std::abs(sinY) > 0.999999) one = {2 * std::atan2(x, w) * kDegrees, one[1], 0};
  // The same turn written the other way round. A turn of 100 about y first comes out as 180, 80,
  // 180, since asin stays within 90; this makes it 360, 100, 360, and after a key at 0, 90, 0
  // approach brings that to 0, 100, 0, only 10 away.
  Numbers other{one[0] + 180, 180 - one[1], one[2] + 180};
  auto approach = [&before](Numbers& degrees) {
    double way = 0;
    for (size_t i = 0; i < 3; ++i) {
      // Shifts the angle by whole circles until it is at most 180 from the one before: 10 after
      // 350 becomes 370. This changes `one` and `other` themselves, so the one returned is already
      // shifted.
      degrees[i] = before[i] + std::remainder(degrees[i] - before[i], 360);
      way += std::abs(degrees[i] - before[i]);
    }
    return way;
  };
  return approach(one) <= approach(other) ? one : other;
}

// Takes the place of the reader's own image decoding: the bytes stay as they are in the file, and
// AddPicture decodes them.
bool KeepEncoded(tinygltf::Image* image, int, std::string*, std::string*, int, int,
                 const unsigned char* bytes, int size, void*) {
  image->image.assign(bytes, bytes + size);
  return true;
}

// Good for one call of Pack, which moves the entries out at its end.
class ModelPacker {
 public:
  ModelPacker(std::filesystem::path file, std::string package, std::string name)
      : file_(std::move(file)), package_(std::move(package)), name_(std::move(name)) {}

  std::vector<ArchiveEntry> Pack() {
    Load();
    for (size_t i = 0; i < model_.images.size(); ++i) AddPicture(i);
    for (size_t i = 0; i < model_.meshes.size(); ++i) AddMesh(i);
    Json root = Json::Object({{"name", name_}});
    // The reader gives -1 where the file names no default scene; the first one is used then.
    for (int node : At(model_.scenes, std::max(model_.defaultScene, 0), "scene").nodes) {
      root.Member("children").Add(Part(node, ""));
    }
    for (const tinygltf::Animation& animation : model_.animations) {
      AddClip(animation);
      // Done inside the loop so that a model without animations gets no ClipPlayer.
      Json& player = root.Member("ClipPlayer");
      player.Member("clips").Set(animation.name, PathOf(animation.name));
      player.Set("defaultClip", model_.animations.front().name);
    }
    entries_.push_back({"template/" + name_ + ".json", root.Write()});
    return std::move(entries_);
  }

 private:
  void Require(bool holds, const std::string& otherwise) const {
    if (!holds) throw ContentProblem(file_, otherwise);
  }
  template <typename T>
  const T& At(const std::vector<T>& list, int index, const std::string& what) const {
    // A negative index, which the reader uses for "none", becomes a huge number in the cast and is
    // refused as well.
    Require(static_cast<size_t>(index) < list.size(),
            "has no " + what + " " + std::to_string(index));
    return list[static_cast<size_t>(index)];
  }
  // Must match the names that Add gives. "models/dinghy-0" stands for "mesh/dinghy-0.json" or
  // "picture/dinghy-0.png", depending on the field that holds it.
  std::string PathOf(const std::string& piece) const {
    return package_ + "/" + name_ + "-" + piece;
  }
  void Add(const char* kind, const std::string& piece, const char* ending, std::string bytes) {
    entries_.push_back({kind + ("/" + name_) + "-" + piece + ending, std::move(bytes)});
  }

  void Load() {
    const std::string bytes = ReadSource(file_);
    tinygltf::TinyGLTF reader;
    reader.SetImageLoader(KeepEncoded, nullptr);
    std::string error, warning;
    const bool isRead = reader.LoadBinaryFromMemory(
        &model_, &error, &warning, reinterpret_cast<const unsigned char*>(bytes.data()),
        static_cast<unsigned>(bytes.size()));
    // Only the first line of the reader's error is kept, so that the problem stays one line.
    Require(isRead, "is no glTF 2.0 file: " + error.substr(0, error.find('\n')));
    Require(model_.skins.empty(), "has a skin; models are made of rigid parts");
  }

  // `width` numbers for each of an accessor's entries; those that it lacks are 1.
  Numbers Read(int index, size_t width) const {
    const tinygltf::Accessor& accessor = At(model_.accessors, index, "accessor");
    const tinygltf::BufferView& view = At(model_.bufferViews, accessor.bufferView, "buffer view");
    const std::vector<unsigned char>& data = At(model_.buffers, view.buffer, "buffer").data;
    const int size = tinygltf::GetComponentSizeInBytes(accessor.componentType);
    const int parts = tinygltf::GetNumComponentsInType(accessor.type);
    const int stride = accessor.ByteStride(view);
    const std::string name = "accessor " + std::to_string(index);
    // Four bytes at most shuts out doubles, which NumberAt has no case for. Sparse accessors keep
    // some values elsewhere, and this loop would miss them.
    Require(size > 0 && size <= 4 && parts > 0 && stride > 0 && !accessor.sparse.isSparse,
            name + " is of a kind that cannot be used");
    const size_t start = view.byteOffset + accessor.byteOffset;
    // The count and both offsets are compared with the buffer one by one first, so that the sum
    // after them cannot overflow. The last entry needs only its own bytes, not a full stride:
    // three points of 12 bytes at a stride of 32 need 2 * 32 + 12 = 76.
    Require(accessor.count > 0 &&
                std::max({accessor.count, view.byteOffset, accessor.byteOffset}) <= data.size() &&
                start + (accessor.count - 1) * stride + size * parts <= data.size(),
            name + " reaches beyond its buffer");
    // Starting from 1 gives a colour of three parts an alpha of 1. Parts beyond `width` are
    // dropped.
    Numbers numbers(accessor.count * width, 1);
    for (size_t i = 0; i < accessor.count; ++i) {
      for (size_t part = 0; part < std::min<size_t>(width, parts); ++part) {
        numbers[i * width + part] = NumberAt(&data[start + i * stride + part * size], accessor);
      }
    }
    return numbers;
  }

  double NumberAt(const unsigned char* bytes, const tinygltf::Accessor& accessor) const {
    // The argument only carries the type. The bytes are copied, since they need not be aligned for
    // it.
    auto read = [&]<typename T>(T number) -> double {
      std::memcpy(&number, bytes, sizeof number);
      Require(std::isfinite(static_cast<double>(number)), "holds a value that is no number");
      // Normalized integers stand for shares of their largest value: an unsigned byte of 255
      // becomes 1, and 51 becomes 0.2.
      const bool isShare = accessor.normalized && std::is_integral_v<T>;
      return isShare ? static_cast<double>(number) / std::numeric_limits<T>::max() : number;
    };
    switch (accessor.componentType) {
      case TINYGLTF_COMPONENT_TYPE_FLOAT:
        return read(float{});
      case TINYGLTF_COMPONENT_TYPE_BYTE:
        return read(int8_t{});
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
        return read(uint8_t{});
      case TINYGLTF_COMPONENT_TYPE_SHORT:
        return read(int16_t{});
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
        return read(uint16_t{});
      default:
        return read(uint32_t{});
    }
  }

  // Decoding finds a damaged picture now, and encoding anew makes each a PNG whatever format the
  // model held. MaterialOf refers to it by the same index.
  void AddPicture(size_t index) {
    const std::vector<unsigned char>& bytes = model_.images[index].image;
    const auto pixels = Pixels::Decode(std::string(bytes.begin(), bytes.end()));
    Require(pixels.has_value(), "picture " + std::to_string(index) + " is damaged");
    Add("picture", std::to_string(index), ".png", pixels->EncodePng());
  }

  // The primitives of a mesh share one list of points, uv and colours; each adds its own list of
  // corners to `pieces`.
  void AddMesh(size_t index) {
    const std::string name = "mesh " + std::to_string(index);
    Numbers points, uv, colors;
    Json pieces = Json::Array();
    for (const tinygltf::Primitive& piece : model_.meshes[index].primitives) {
      Require(piece.mode == TINYGLTF_MODE_TRIANGLES && piece.attributes.contains("POSITION"),
              name + " is not made of triangles");
      // Corners count from the primitive's own first point, so they are moved by the points
      // already there: after a piece with 4 points, corner 0 of the next becomes 4.
      const size_t first = points.size() / 3;
      const Numbers own = Read(piece.attributes.at("POSITION"), 3);
      const size_t count = own.size() / 3;
      for (size_t i = 0; i < count; ++i) {
        for (double number : Mirrored(&own[i * 3])) points.push_back(number);
      }
      auto append = [&](Numbers& all, const char* attribute, size_t width) {
        const auto found = piece.attributes.find(attribute);
        // A missing attribute is filled with 1, which makes colours white. Leaving it out would
        // shift the values of later pieces against their points.
        const Numbers more = found == piece.attributes.end() ? Numbers(count * width, 1)
                                                             : Read(found->second, width);
        Require(more.size() == count * width, name + " has no " + attribute + " for each point");
        all.insert(all.end(), more.begin(), more.end());
      };
      append(uv, "TEXCOORD_0", 2);
      append(colors, "COLOR_0", 4);

      // Without indices the points are taken in their order, three to a triangle.
      Numbers corners(count);
      std::iota(corners.begin(), corners.end(), 0);
      if (piece.indices >= 0) corners = Read(piece.indices, 1);
      Require(corners.size() % 3 == 0, name + " ends within a triangle");
      Json list = Json::Array();
      for (double corner : corners) {
        // Checked against this piece's own count, before the shift, so that it cannot reach into
        // the points of another piece.
        Require(corner >= 0 && corner < count, name + " names a point that it lacks");
        list.Add(static_cast<int64_t>(first + corner));
      }
      pieces.Add(std::move(list));
    }
    const Json mesh = Json::Object({{"points", ListOf(points)},
                                    {"uv", ListOf(uv)},
                                    {"colors", ListOf(colors)},
                                    {"pieces", pieces}});
    Add("mesh", std::to_string(index), ".json", mesh.Write());
  }

  Json MaterialOf(const tinygltf::Primitive& piece) const {
    Json material = Json::Object();
    // An empty material still takes its place in the list, which must stay in step with the mesh's
    // pieces.
    if (piece.material < 0) return material;
    const auto& paint = At(model_.materials, piece.material, "material").pbrMetallicRoughness;
    if (const Numbers& c = paint.baseColorFactor; c.size() == 4) {
      material.Set("color", Color{float(c[0]), float(c[1]), float(c[2]), float(c[3])}.ToHex());
    }
    if (paint.baseColorTexture.index < 0) return material;
    const int image = At(model_.textures, paint.baseColorTexture.index, "texture").source;
    // Called only for its check, so that the template names no picture that the model lacks.
    At(model_.images, image, "picture");
    material.Set("texture", PathOf(std::to_string(image)));
    return material;
  }

  // Builds a node and, by calling itself, all below it. `above` is empty at the root or ends in
  // "/": a nameless node 3 under "hull" gets the path "hull/part3".
  Json Part(int index, const std::string& above) {
    const tinygltf::Node& node = At(model_.nodes, index, "node");
    const std::string name = node.name.empty() ? "part" + std::to_string(index) : node.name;
    const std::string path = above + name;
    // Two things are refused: another node with the same path, as clips could not tell them apart,
    // and a node reached a second time. The latter also ends the descent where a node lies below
    // itself.
    const bool isTaken =
        std::ranges::any_of(paths_, [&](auto& other) { return other.second == path; });
    Require(!isTaken && paths_.emplace(index, path).second, "has \"" + path + "\" twice");
    Require(node.matrix.empty(), "\"" + path + "\" has a matrix in place of move, turn and scale");
    Json part = Json::Object({{"name", name}});
    if (node.translation.size() == 3) part.Set("at", ListOf(Mirrored(node.translation.data())));
    if (node.rotation.size() == 4) {
      part.Set("turn", ListOf(DegreesOf(node.rotation.data(), {0, 0, 0})));
    }
    // Scale has no direction, so it is not mirrored.
    if (node.scale.size() == 3) part.Set("scale", ListOf(node.scale));
    if (node.mesh >= 0) {
      Json& renderer = part.Member("MeshRenderer");
      renderer.Set("mesh", PathOf(std::to_string(node.mesh)));
      // One material for each primitive, in the order in which AddMesh writes the pieces.
      for (const tinygltf::Primitive& piece : At(model_.meshes, node.mesh, "mesh").primitives) {
        renderer.Member("materials").Add(MaterialOf(piece));
      }
    }
    for (int child : node.children) part.Member("children").Add(Part(child, path + "/"));
    return part;
  }

  // Needs the paths that Part has filled in. Keys are stored by path and then by property, as in
  // "hull/oar", "turn".
  void AddClip(const tinygltf::Animation& animation) {
    Require(!animation.name.empty(), "has an animation without a name");
    const tinygltf::Value& extras = animation.extras;
    Json clip = Json::Object({{"loop", extras.Has("loop") && extras.Get("loop").Get<bool>()}});
    static const std::map<std::string, std::string> kProperties = {
        {"translation", "at"}, {"rotation", "turn"}, {"scale", "scale"}};
    for (const tinygltf::AnimationChannel& channel : animation.channels) {
      // Also refuses nodes outside of the packed scene, and channels for morph weights, which have
      // no property here.
      Require(paths_.contains(channel.target_node) && kProperties.contains(channel.target_path),
              "\"" + animation.name + "\" moves something that is no part");
      const std::string& property = kProperties.at(channel.target_path);
      clip.Member("keys")
          .Member(paths_[channel.target_node])
          .Set(property, Keys(At(animation.samplers, channel.sampler, "sampler"), property));
    }
    Add("clip", animation.name, ".json", clip.Write());
  }

  Json Keys(const tinygltf::AnimationSampler& sampler, const std::string& property) const {
    // Four numbers suit each property: turns use them all, while moves and scales leave the
    // fourth, filled with 1, unread. Read refuses an empty accessor, so times.front() exists.
    const Numbers times = Read(sampler.input, 1), values = Read(sampler.output, 4);
    // The count also catches cubic splines, which hold three values for each time.
    Require(sampler.interpolation == "LINEAR" && values.size() == times.size() * 4 &&
                times.front() >= 0 && std::ranges::is_sorted(times),
            "has keys that are not linear, or not one for each time in order");
    Json keys = Json::Array();
    // Carries the last key into DegreesOf, so that turns run on: 170 followed by -170 about z
    // becomes 170 and 190, a step of 20 and not one of 340 backwards.
    Numbers value{0, 0, 0};
    for (size_t i = 0; i < times.size(); ++i) {
      const double* given = &values[i * 4];
      value = property == "turn" ? DegreesOf(given, value)
              : property == "at" ? Mirrored(given)
                                 : Numbers(given, given + 3);
      keys.Add(Json::List{times[i], ListOf(value)});
    }
    return keys;
  }

  std::filesystem::path file_;
  std::string package_, name_;
  tinygltf::Model model_;
  // Of the nodes, from the model's root.
  std::map<int, std::string> paths_;
  std::vector<ArchiveEntry> entries_;
};
}  // namespace

// A new packer for each call, so models can be packed side by side.
std::vector<ArchiveEntry> PackModel(const std::filesystem::path& file, const std::string& package,
                                    const std::string& name) {
  return ModelPacker(file, package, name).Pack();
}
