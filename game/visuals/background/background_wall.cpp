/*
 * Keeps a row of pooled drawables covering the screen while the layer scrolls to the left. Each
 * Update returns pieces that have left on the left side to the pool and appends new ones on the
 * right. Init must come first, since it supplies the source that pieces copy.
 */
#include "game/visuals/background/background_wall.h"

#include "engine/core/util/looks_random.h"
#include "game/visuals/background/scrolling_background_layer.h"

namespace game
{

namespace
{

constexpr float Overlap = 1;
constexpr float BeyondScreen = 50;
constexpr std::size_t MostPieces = 200;

}

void BackgroundWall::Init(engine::Drawable& from, std::int32_t screenWidth)
{
    // Existing pieces show the former source.
    Clear();
    source = &from;
    width = screenWidth;
    Update();
}

void BackgroundWall::Clear()
{
    for (const Ref<engine::Drawable>& piece : std::exchange(pieces, {})) {
        piece->RemoveFromParent();
        engine::Drawable::ReturnPoolDrawable(piece);
    }
}

void BackgroundWall::Update()
{
    std::erase_if(pieces, [&](const Ref<engine::Drawable>& piece) {
        if (layer.GetRelativePosition(*piece).x + piece->Width() >= 0)
            return false;
        piece->RemoveFromParent();
        engine::Drawable::ReturnPoolDrawable(piece);
        return true;
    });
    if (pieces.empty())
        AddPiece(0);
    const auto end = [&] { return layer.GetRelativePosition(*pieces.back()).x + pieces.back()->Width() - Overlap; };
    float next = end();
    // Pieces 100 wide advance by 99 because of the overlap, so a screen of 1920 takes 20 of them
    // to pass 1970.
    while (next < float(width) + BeyondScreen && pieces.size() < MostPieces) {
        AddPiece(std::trunc(next));
        const float grown = end();
        // Without progress the loop would otherwise pile up pieces to the limit.
        if (grown < next + 1) // a piece without width
            break;
        next = grown;
    }
}

void BackgroundWall::AddPiece(float x)
{
    const Ref<engine::Drawable> piece = engine::Drawable::GetPoolDrawable();
    piece->SetMouseEnabled(false);
    piece->SetMouseChildren(false);
    piece->SetGraphicDef(source->Graphic());
    // The maximum keeps the range from being empty for a graphic without sequences.
    piece->SetSequence(engine::LooksRandom().Next(0, std::max(1, piece->NumSequences())));
    piece->gotoAndPlay(0);
    layer.AddToBackground({x, source->Y()}, *piece);
    pieces.push_back(piece);
}

}
