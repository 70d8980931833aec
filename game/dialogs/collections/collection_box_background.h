#pragma once

#include "game/dialogs/collections/simple_square.h"
#include "game/names.h"

namespace game
{

// The background of boxes that can be clicked, with a coloured strip on the left.
class CollectionBoxBackground : public SimpleSquare
{
public:
    CollectionBoxBackground(Color main, Color highlight);
    // Colours the fill, which gets darker to one side, and the strip.
    void SetFillTints(Color main, Color highlight, float flagAlpha = 0.14f);
    void SetBorderTints(Color main, Color highlight);
    void ResetBorderTints();
    void SetHighlighted(bool to);
    void SetFlagVisible(bool to);
    float FlagWidthRatio = 0.22f; // of the box; before SetSize
    std::int32_t FlagWidth() const { return flagWidth; }
    static constexpr std::int32_t OutlineWidth = 2;

    void SetSize(std::int32_t width, std::int32_t height) override;

private:
    Ref<engine::Drawable> flag;
    std::int32_t flagWidth = 0;
    Color borderTint;
    Color borderHighlightTint;
    bool highlighted = false;
};

}
