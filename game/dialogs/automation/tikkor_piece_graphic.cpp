#include "game/dialogs/automation/tikkor_piece_graphic.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/items/rarity.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float capDistance = 29, arrowDistance = 25;

// Parts are drawn for the upper side.
float TurnOf(std::size_t side)
{
    return 90 - 90.f * float(side);
}

std::string_view TileOf(const TikkorPieceDef& piece)
{
    constexpr std::array<std::string_view, 6> tiles{"TikkorAuto_Tile_Empty", "TikkorAuto_Tile_Common",
        "TikkorAuto_Tile_Uncommon", "TikkorAuto_Tile_Rare", "TikkorAuto_Tile_Epic", "TikkorAuto_Tile_Legendary"};
    const std::int32_t rarity = piece.ID > 0 ? std::int32_t(piece.RarityValue) : 0;
    return tiles[std::size_t(std::clamp(rarity, 0, 5))];
}

}

TikkorPieceGraphic::TikkorPieceGraphic() : tile(New<Drawable>())
{
    SetMouseChildren(false);
    addChild(tile);
    tile->SetPosition({FixedSize / 2, FixedSize / 2});
}

void TikkorPieceGraphic::Init(TikkorPieceDef& piece, std::int32_t rotation)
{
    tile->RemoveAllChildren();
    tile->SetRotation(-90 * float(rotation));
    tile->LoadFromGraphicName(TileOf(piece));
    AddPipes(piece);
    if (piece.Modifier != 0)
        AddModifier(piece.Modifier);
    for (std::size_t side = 0; side < piece.Ports.size(); ++side) {
        if (!piece.Ports[side])
            continue;
        AddPart("TikkorAuto_Cap", TurnOf(side), capDistance);
        if (piece.IsOneWay() && piece.PortCount != 2)
            AddPart("TikkorAuto_FlowArrows", TurnOf(side), arrowDistance);
    }
    if (!piece.GraphicOverlay.empty())
        AddPart(piece.GraphicOverlay, 0);
}

void TikkorPieceGraphic::AddPart(std::string_view graphic, float degrees, float distance)
{
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const Ref<Drawable> part
        = engine::AddGraphic(*tile, graphic, {-std::sin(angle) * distance, -std::cos(angle) * distance});
    part->SetRotation(degrees);
}

void TikkorPieceGraphic::AddPipes(const TikkorPieceDef& piece)
{
    for (std::size_t side = 0; side < piece.Ports.size(); ++side)
        if (piece.Ports[side])
            AddPart("TikkorAuto_Pipe_QuarterNoFlow", TurnOf(side));
    if (piece.IsAutomationPiece())
        AddPart("TikkorAuto_Pipe_Automation", 0);
}

void TikkorPieceGraphic::AddModifier(float modifier)
{
    AddPart("TikkorAuto_BuffCircle", 0);
    const std::string text = base::Concat(modifier < 0 ? "" : "+", std::int32_t(std::lround(modifier * 100)), "%");
    engine::AddLabel(*tile, text, "Verdana9",
        {.at = {-FixedSize / 2, -8}, .width = FixedSize, .align = "center", .color = {0, 1, 0, 1}});
}

}
