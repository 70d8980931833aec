/*
 * Keeps the colour and offset of a text's shadow and hands both to the TMPText whenever either
 * changes. The text's own colour is the tint of the node. Mouse input is switched off for the node
 * and its children.
 */
#include "engine/display/drop_shadow_text.h"

#include "engine/display/text/tmp_text.h"

namespace engine
{

DropShadowText::DropShadowText(float size, const base::Color& mainColor, const base::Color& dropColor)
    : offset(size, size)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    SetColors(mainColor, dropColor);
}

void DropShadowText::SetColors(const base::Color& mainColor, const base::Color& shadow)
{
    SetTint(mainColor);
    dropColor = shadow;
    ApplyShadow();
}

void DropShadowText::SetShadowSize(float xOffset, float yOffset)
{
    offset = {xOffset, yOffset};
    ApplyShadow();
}

void DropShadowText::SetShadowAlpha(float alpha)
{
    // Lasts until the next SetColors, which replaces the whole colour including its alpha.
    dropColor.a = alpha;
    ApplyShadow();
}

void DropShadowText::ApplyShadow()
{
    tmpText().SetDropShadow(
        dropColor, {TMPText::ConvertToTMPDropShadowOffset(offset.x), TMPText::ConvertToTMPDropShadowOffset(offset.y)});
}

}
