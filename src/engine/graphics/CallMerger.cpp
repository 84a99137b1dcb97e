/*
 * Replaces runs of loose draw calls by fewer ones, copying the vertices of calls that look alike
 * into meshes reused from frame to frame. Calls already taken are marked by a count of 0 and
 * dropped.
 */
#include "engine/graphics/CallMerger.h"

#include <algorithm>
#include <utility>

namespace {
bool LookAlike(const DrawCall& a, const DrawCall& b) {
  return b.count > 0 && a.texture == b.texture && a.glowing == b.glowing && a.tint == b.tint &&
         a.clipped == b.clipped && (!a.clipped || (a.clip == b.clip && a.core == b.core));
}

void MoveInto(Mesh& mesh, DrawCall& call) {
  for (Vertex vertex : std::span(call.mesh->vertices).subspan(call.first, call.count)) {
    const Vec3 at = call.place.Point({vertex.at.x, vertex.at.y, 0});
    vertex.at = {at.x, at.y};
    mesh.vertices.push_back(vertex);
  }
  call.count = 0;
}
}  // namespace

void CallMerger::Merge(std::vector<DrawCall>& calls) {
  auto kept = calls.begin();
  for (auto call = calls.begin(); call != calls.end(); ++call) {
    // Other calls end a run, so nothing is moved across them.
    if (!call->loose) {
      *kept++ = *call;
    } else if (call->count > 0) {
      *kept++ = Gather({call, std::ranges::find(call, calls.end(), false, &DrawCall::loose)});
    }
  }
  calls.erase(kept, calls.end());
}

DrawCall CallMerger::Gather(std::span<DrawCall> run) {
  DrawCall whole = run.front();
  auto belongs = [&whole](const DrawCall& call) { return LookAlike(whole, call); };
  // A call without a match keeps its own mesh, which saves the copying.
  if (std::ranges::none_of(run.subspan(1), belongs)) return whole;

  // Draw calls hold pointers to these meshes, which stay put when the list grows because each is
  // allocated by itself.
  if (used_ == meshes_.size()) meshes_.push_back(std::make_unique<Mesh>());
  Mesh& mesh = *meshes_[used_++];
  mesh.vertices.clear();
  for (DrawCall& call : run) {
    if (belongs(call)) MoveInto(mesh, call);
  }
  mesh.Changed(0, mesh.vertices.size());
  whole.mesh = &mesh;
  whole.first = 0;
  whole.count = static_cast<uint32_t>(mesh.vertices.size());
  // MoveInto has already applied each call's place to its vertices.
  whole.place = {};
  return whole;
}
