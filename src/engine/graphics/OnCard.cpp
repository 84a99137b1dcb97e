/*
 * Creates and deletes OpenGL objects by kind, and ties each name to the context it was made in.
 * Make frees the old object and notes the present count of lives; once LoseAll has raised that,
 * the name reads 0.
 */
#include "engine/graphics/OnCard.h"

#include <GLES3/gl3.h>
#include <SDL_video.h>

unsigned OnCard::Make() {
  Free();
  life_ = lives_;
  switch (kind_) {
    case Kind::Texture:
      glGenTextures(1, &name_);
      break;
    case Kind::Buffer:
      glGenBuffers(1, &name_);
      break;
    case Kind::VertexArray:
      glGenVertexArrays(1, &name_);
      break;
    case Kind::Framebuffer:
      glGenFramebuffers(1, &name_);
      break;
    case Kind::Renderbuffer:
      glGenRenderbuffers(1, &name_);
      break;
    case Kind::Program:
      name_ = glCreateProgram();
      break;
  }
  return name_;
}

void OnCard::Free() {
  // Name() gives 0 for a lost object, whose number may belong to another one in the new context.
  const unsigned name = Name();
  name_ = 0;
  // At the end of the program the context may have gone first.
  if (!name || !SDL_GL_GetCurrentContext()) return;
  switch (kind_) {
    case Kind::Texture:
      return glDeleteTextures(1, &name);
    case Kind::Buffer:
      return glDeleteBuffers(1, &name);
    case Kind::VertexArray:
      return glDeleteVertexArrays(1, &name);
    case Kind::Framebuffer:
      return glDeleteFramebuffers(1, &name);
    case Kind::Renderbuffer:
      return glDeleteRenderbuffers(1, &name);
    case Kind::Program:
      return glDeleteProgram(name);
  }
}
