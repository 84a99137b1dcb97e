/*
 * Flattens the sceneries into a list of version numbers and compares both with what was taken
 * last.
 */
#include "engine/graphics/ShownPicture.h"

#include "engine/graphics/Mesh.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Texture.h"

bool ShownPicture::Take(const std::vector<Scenery>& sceneries) {
  nextContents_.clear();
  for (const Scenery& scenery : sceneries) {
    nextContents_.push_back(scenery.target ? scenery.target->Version() : 0);
    for (const DrawCall& call : scenery.calls) {
      nextContents_.push_back(call.mesh->Fingerprint());
      nextContents_.push_back(call.texture->Version());
      nextContents_.push_back(call.mask ? call.mask->Version() : 0);
    }
  }
  // A texture can change behind the same pointer, which only its version shows.
  if (contents_ == nextContents_ && sceneries_ == sceneries) return false;
  // Swapping keeps the memory of both lists for the next call.
  contents_.swap(nextContents_);
  sceneries_ = sceneries;
  return true;
}
