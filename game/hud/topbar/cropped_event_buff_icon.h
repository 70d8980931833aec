#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The middle of an event's wide picture, as a square.
class CroppedEventBuffIcon : public engine::Drawable
{
public:
    CroppedEventBuffIcon();
    void SetGraphicByID(std::int32_t graphicID, float size);

private:
    void Crop();

    Ref<engine::Drawable> picture;
    float size = 0;
};

}
