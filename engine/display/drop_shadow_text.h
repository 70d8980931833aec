/*
 * Stores the shadow's colour and offset with the text node, so that changing one applies it
 * together with the other.
 */
#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A text with a shadow.
class DropShadowText : public Drawable
{
public:
    explicit DropShadowText(float size = 1, const base::Color& mainColor = base::Color::White,
        const base::Color& dropColor = base::Color::Black);

    // Leaving out dropColor turns the shadow black instead of keeping its present colour.
    void SetColors(const base::Color& mainColor, const base::Color& dropColor = base::Color::Black);
    void SetShadowSize(float xOffset, float yOffset);
    void SetShadowAlpha(float alpha);

private:
    void ApplyShadow();

    base::Color dropColor;
    base::Vector2 offset;
};

}
