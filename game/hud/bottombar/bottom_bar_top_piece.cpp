/*
 * Builds a plate with a flair at each upper corner and a chain on each side, and places them for a
 * given size. The right-hand pieces reuse the left-hand graphics, mirrored by a negative scale, so
 * their X is a right edge.
 */
#include "game/hud/bottombar/bottom_bar_top_piece.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace game
{

BottomBarTopPiece::BottomBarTopPiece()
    : chainMask(New<engine::Drawable>()),
      leftChain(engine::AddGraphic(*this, "BottomBar_AbilitiyBGChain")),
      rightChain(engine::AddGraphic(*this, "BottomBar_AbilitiyBGChain")),
      background(engine::AddPanel(*this, "BottomBar_AbilityBG")),
      topLeftFlair(engine::AddGraphic(*this, "BorderFlair_4")),
      topRightFlair(engine::AddGraphic(*this, "BorderFlair_4"))
{
    chainMask->SetName("BottomBarTopPieceChainMask");
    chainMask->SetMask(10);
    addChildAt(chainMask, 0);
    leftChain->SetMaskedBy(chainMask);
    rightChain->SetMaskedBy(chainMask);
    rightChain->SetScaleX(-1);
    topRightFlair->SetScaleX(-1);
    background->SetMouseEnabled(false);
    Layout(-1, -1);
}

void BottomBarTopPiece::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    topLeftFlair->SetPosition({-6, -7});
    topRightFlair->SetPosition({float(width + 4), -7});

    // The left chain ends 6 units inside the plate and the right one starts 9 inside.
    const float chainWidth = leftChain->Width(), y = float(height) - leftChain->Height() - 2;
    leftChain->SetPosition({6 - chainWidth, y});
    rightChain->SetPosition({float(width) + chainWidth - 9, y}); // mirrored: its right edge
    // The chains reach down to height - 2 but the mask stops at height - 8, which cuts off their
    // lowest 6 units. The clamps keep the box from going negative, as with the constructor's
    // height of -1.
    chainMask->SetPosition({leftChain->X(), 0});
    chainMask->Sprite().SetAsBox(
        std::max(0, std::int32_t(rightChain->X() - leftChain->X())), std::max(0, height - 8), Color::White);
}

}
