/*
 * Crops a loaded picture to a square as wide as its shorter side and scales that to the wanted
 * size.
 */
#include "game/hud/topbar/cropped_event_buff_icon.h"

#include "engine/display/sprite/simple_sprite.h"

namespace game
{

CroppedEventBuffIcon::CroppedEventBuffIcon() : picture(New<engine::Drawable>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    picture->OnGraphicLoaded.Add(Bind<&CroppedEventBuffIcon::Crop>(this));
    addChild(picture);
}

void CroppedEventBuffIcon::SetGraphicByID(std::int32_t graphicID, float to)
{
    size = to;
    picture->LoadFromGraphicID(graphicID);
    Crop();
}

void CroppedEventBuffIcon::Crop()
{
    // A picture of 400 by 200 is cropped to 200 by 200; for a size of 50 its scale is 0.25.
    const float side = std::min(picture->OriginalWidth(), picture->OriginalHeight());
    if (!picture->Loaded() || side <= 0)
        return;
    picture->Sprite().SetCropBox(std::int32_t(side), std::int32_t(side));
    picture->SetScale(size / side);
}

}
