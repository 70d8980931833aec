/*
 * Keeps a picture in the middle of its box by centring it at each layout and again when a graphic
 * has loaded, since its size may change then.
 */
#include "game/dialogs/shop3/decor/corner_display.h"

namespace game
{

CornerDisplay::CornerDisplay() : graphic(New<engine::Drawable>())
{
    Content().addChild(graphic);
    graphic->OnGraphicLoaded.Add(Bind<&CornerDisplay::Center>(this));
}

void CornerDisplay::Layout(float width, float height, float scale)
{
    Box::Layout(width, height, scale);
    graphic->SetScale(scale);
    Center();
}

void CornerDisplay::Center()
{
    graphic->SetPosition({(ContentWidth - graphic->Width()) / 2, (ContentHeight - graphic->Height()) / 2});
}

}
