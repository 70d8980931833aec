#pragma once

#include "game/dialogs/collections/simple_square.h"
#include "game/names.h"

namespace game
{

// Of boxes that can be clicked, with a coloured strip on the left.
class CollectionBoxBackground : public SimpleSquare
{
public:
    CollectionBoxBackground(Color main, Color highlight);
    void SetFillTints(Color main, Color highlight);
    void SetBorderTints(Color main, Color highlight);
    void SetHighlighted(bool to);
    void SetFlagVisible(bool to);
    float FlagWidthRatio = 0.22f;
    std::int32_t FlagWidth() const;
    static constexpr std::int32_t OutlineWidth = 2;
};

}
