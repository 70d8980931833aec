#pragma once

#include "engine/display/node/drawable.h"

// The texts of a node and what stands below it, in the order of drawing. Hidden ones are left out.
inline std::string ShownTexts(const engine::Drawable& node)
{
    if (!node.Visible())
        return {};
    std::string texts = node.Text().empty() ? "" : "[" + node.Text() + "]";
    for (const engine::Drawable* const child : node.GetAllChildren())
        texts += ShownTexts(*child);
    return texts;
}
