/*
 * Runs a text node that ignores the mouse. Outline size and colour are kept as fields, and each
 * outline setter sends both to the text object again through ApplyOutline.
 */
#include "engine/display/outline_text.h"

#include "engine/display/text/tmp_text.h"

namespace engine
{

OutlineText::OutlineText(
    float outlineSize, float transparency, const base::Color& mainColor, const base::Color& outlineColor)
    : outlineColor(outlineColor.WithAlpha(transparency)),
      outlineSize(outlineSize)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    SetTint(mainColor);
    ApplyOutline();
}

void OutlineText::SetOutlineSize(float size)
{
    outlineSize = size;
    ApplyOutline();
}

void OutlineText::SetOutlineAlpha(float alpha)
{
    outlineColor.a = alpha;
    ApplyOutline();
}

void OutlineText::SetOutlineColor(const base::Color& color)
{
    // This replaces the alpha too, so a separate alpha has to be set afterwards.
    outlineColor = color;
    ApplyOutline();
}

void OutlineText::ApplyOutline()
{
    tmpText().SetOutline(outlineColor, TMPText::ConvertToTMPOutlineThickness(outlineSize));
}

}
