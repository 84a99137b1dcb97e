#include "engine/widgets/Renderer.h"

#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(Renderer);

Renderer::Renderer() : serial_(Painter::NextSerial()) {}
Renderer::~Renderer() { Painter::Remove(*this); }
void Renderer::enabled() { Painter::Add(*this); }
void Renderer::disabled() { Painter::Remove(*this); }
