/*
 * Gives each renderer a serial number and passes its joining and leaving to Painter.
 */
#include "engine/widgets/Renderer.h"

#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(Renderer);

Renderer::Renderer() : serial_(Painter::NextSerial()) {}
Renderer::~Renderer() { Painter::Remove(*this); }
void Renderer::JoinLists() { Painter::Add(*this); }
void Renderer::LeaveLists() { Painter::Remove(*this); }
