#pragma once

#include "game/names.h"

namespace game
{

// The coloured sticker on a card of the shop. Nothing in the game makes one yet.
class StickerData
{
public:
    std::string TextKey;
    std::string Color;
    std::string Style;
    std::string Text() const; // in the player's language
    explicit StickerData(const Json&);
};

}
