/*
 * Puts four ornaments around a frame, in the order top left, top right, bottom left, bottom right.
 * SetPositions reads all four, so an Init has to come first.
 */
#include "game/dialogs/flair_container.h"

namespace game
{

void FlairContainer::Init()
{
    std::array<Ref<engine::Drawable>, 4> usual;
    for (std::size_t i = 0; i < usual.size(); ++i) {
        // Index 3 is bottom right: the lower picture, mirrored.
        const bool isTop = i < 2, isRight = i % 2 == 1;
        usual[i] = New<engine::Drawable>(isTop ? "BorderFlair_1" : "BorderFlair_2");
        usual[i]->SetScaleX(isRight ? -1.f : 1.f);
    }
    Init(usual);
}

void FlairContainer::Init(const std::array<Ref<engine::Drawable>, 4>& to)
{
    RemoveAllChildren();
    corners = to;
    for (const Ref<engine::Drawable>& corner : corners) {
        corner->SetMouseEnabled(false);
        addChild(corner);
    }
}

void FlairContainer::SetPositions(const engine::Drawable& background)
{
    constexpr float outside = 9, above = 10, fromBottom = 31;
    // A background of 400 by 300 gives x -9 and 409, and y -10 and 269.
    const float left = -outside, right = background.Width() + outside, bottom = background.Height() - fromBottom;
    TopLeft().SetPosition({left, -above});
    TopRight().SetPosition({right, -above});
    BottomLeft().SetPosition({left, bottom});
    BottomRight().SetPosition({right, bottom});
}

}
