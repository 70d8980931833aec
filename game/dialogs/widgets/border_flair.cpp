/*
 * Puts one graphic on each corner of a box; Init changes the pictures and Layout the places,
 * independently of each other.
 */
#include "game/dialogs/widgets/border_flair.h"

namespace game
{

BorderFlair::BorderFlair()
{
    for (Ref<engine::Drawable>& corner : corners) {
        corner = New<engine::Drawable>();
        addChild(corner);
    }
    Init("StarFlairTL", "StarFlairTR", "StarFlairBL", "StarFlairBR");
}

void BorderFlair::Init(
    std::string_view topLeft, std::string_view topRight, std::string_view bottomLeft, std::string_view bottomRight)
{
    corners[0]->LoadFromGraphicName(topLeft);
    corners[1]->LoadFromGraphicName(topRight);
    corners[2]->LoadFromGraphicName(bottomLeft);
    corners[3]->LoadFromGraphicName(bottomRight);
}

void BorderFlair::Layout(float width, float height)
{
    // The first corner stays at the origin, so only three have to move when the box changes its
    // size.
    corners[1]->SetPosition({width, 0});
    corners[2]->SetPosition({0, height});
    corners[3]->SetPosition({width, height});
}

}
