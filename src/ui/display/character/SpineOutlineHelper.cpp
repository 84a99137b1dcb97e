/*
 * Keeps the outline in the figure's single shader, so it takes the place of another look, while
 * closing clears nothing but an outline.
 */
#include "ui/display/character/SpineOutlineHelper.h"

#include "engine/figures/Figure.h"

void SpineOutlineHelper::CreateOutline(Figure& source, const Color& color, float width) {
  source.shader.look = Shader::Look::Outline;
  source.shader.color = color;
  source.shader.amount = width;
}

void SpineOutlineHelper::CloseOutLine(Figure& source) {
  if (source.shader.look == Shader::Look::Outline) source.shader = {};
}
