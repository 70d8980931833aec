/*
 * Declares a text node whose fill colour is the node's tint, while the outline keeps a colour and
 * size of its own.
 */
#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A text with an outline.
class OutlineText : public Drawable
{
public:
    // `transparency` is the outline's alpha, so 1 is opaque; it replaces the alpha of
    // `outlineColor`.
    explicit OutlineText(float outlineSize = 1, float transparency = 1,
        const base::Color& mainColor = base::Color::White, const base::Color& outlineColor = base::Color::Black);

    void SetOutlineSize(float size);
    void SetOutlineAlpha(float alpha);
    void SetTextColor(const base::Color& color) { SetTint(color); }
    void SetOutlineColor(const base::Color& color);

private:
    void ApplyOutline();

    base::Color outlineColor;
    float outlineSize;
};

}
