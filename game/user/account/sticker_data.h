#pragma once

#include "game/names.h"

namespace game
{

class StickerData
{
public:
    std::string TextKey;
    std::string Color;
    std::string Style;
    std::string Text() const;
    explicit StickerData(const Json&);
};

}
