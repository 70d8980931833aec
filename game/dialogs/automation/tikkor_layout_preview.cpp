/*
 * Draws a core's grid cell by cell: the fixed cells come from the core's definition, the others
 * from the layout's own grid. Init builds the cells unscaled under one child and notes how far
 * they reach; Layout then only scales and centres that child, so it has to follow Init and can be
 * repeated for a new box. The minimal style stacks tinted frames of one graphic in each cell, the
 * detailed one places a whole piece graphic there.
 */
#include "game/dialogs/automation/tikkor_layout_preview.h"

#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/user/features/tikkor_layout_save_def.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Frames of the signs: the first sixteen are pipes, by the bits of their ports.
enum Sign { Purple = 16, Yellow, Red, Green, Blue, Circle, Square, Filled };
constexpr float signSize = 32;
constexpr Color blocked = UIConstants::Rgb(77, 77, 77), copper = UIConstants::Rgb(146, 108, 66),
                darkCopper = UIConstants::Rgb(74, 53, 34), ground = UIConstants::Rgb(36, 26, 56);

std::int32_t SignOf(Symbol effectType)
{
    static const Dictionary<Symbol, std::int32_t> signs{{"wis"_sym, Purple}, {"cha"_sym, Purple}, {"gold"_sym, Yellow},
        {"global"_sym, Red}, {"str"_sym, Red}, {"meleedps"_sym, Red}, {"con"_sym, Red}, {"health"_sym, Green},
        {"dex"_sym, Green}, {"monsternerf"_sym, Green}, {"levelnerf"_sym, Blue}, {"int"_sym, Blue}};
    return signs.Get(effectType);
}

std::int32_t At(const std::vector<std::vector<std::int32_t>>& grid, std::size_t row, std::size_t column)
{
    // Rows may be short or missing. The 0 given for them counts as an open cell in the levels and
    // as piece 0 in a layout.
    return row < grid.size() && column < grid[row].size() ? grid[row][column] : 0;
}

}

void TikkorLayoutPreview::Init(PreviewStyle style, const TikkorLayoutSaveDef& layout)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const TikkorCoreDef* const core = definitions.GetTikkorCoreDefByID(layout.CoreId);
    // With an unknown core the former picture and its size stay as they were.
    if (!core)
        return;
    if (cells)
        cells->RemoveFromParent();
    cells = New<engine::Drawable>();
    addChild(cells);
    const float step = style == PreviewStyle::Detailed ? TikkorPieceGraphic::FixedSize : signSize;
    size = {};
    for (std::size_t row = 0; row < core->GridBase.size(); ++row)
        for (std::size_t column = 0; column < core->GridBase[row].size(); ++column) {
            const std::int32_t fixed = core->GridBase[row][column];
            // Only a base of 0 with a level that is not negative is open. A base of 12 shows piece
            // 12 on blocked ground, whatever the layout has there.
            const bool isOpen = fixed == 0 && At(core->GridLevels, row, column) >= 0;
            TikkorPieceDef* const piece
                = definitions.GetTikkorPieceDefByID(fixed >= 1 ? fixed : At(layout.Grid, row, column));
            const Vector2 at = Vector2{float(column), float(row)} * step;
            // Grows cell by cell, as rows may differ in length: three rows, the longest of five
            // cells, give 160 by 96 with a step of 32.
            size = {std::max(size.x, at.x + step), std::max(size.y, at.y + step)};
            if (style == PreviewStyle::Minimal) {
                AddSigns(piece, isOpen, at);
                continue;
            }
            const auto picture = New<TikkorPieceGraphic>();
            picture->Init(piece);
            // Has to follow the piece's Init, which loads a tile of its own.
            if (!isOpen)
                picture->OverrideGraphic("TikkorAuto_Tile_Blocked");
            picture->SetPosition(at);
            cells->addChild(picture);
        }
}

void TikkorLayoutPreview::AddSigns(const TikkorPieceDef* piece, bool isOpen, Vector2 at)
{
    AddSign(Filled, isOpen ? ground : blocked, at);
    if (!piece)
        return;
    std::int32_t ports = 0;
    // Each port sets the bit of its side: sides 0 and 2 give 1 + 4 = 5, all four give 15, just
    // below Purple.
    for (std::size_t side = 0; side < piece->Ports.size(); ++side)
        ports |= piece->Ports[side] << side;
    AddSign(
        ports, isOpen ? UIConstants::RarityColors::GetRarityColor(std::int32_t(piece->RarityValue)) : darkCopper, at);
    if (piece->IsAutomationPiece())
        AddSign(Square, copper, at);
    else if (piece->HasEffects())
        AddSign(SignOf(piece->EffectType), Color::White, at);
}

void TikkorLayoutPreview::AddSign(std::int32_t frame, const Color& tint, Vector2 at)
{
    // A piece without ports comes here with 0 and gets no pipe.
    if (frame == 0)
        return;
    const Ref<engine::Drawable> sign = engine::AddGraphic(*cells, "Tikkor_Preview_Piece", at);
    sign->gotoAndStop(frame);
    sign->SetTint(tint);
}

void TikkorLayoutPreview::Layout(float width, float height)
{
    if (!cells || size.x <= 0)
        return;
    // The tighter direction decides: 160 by 96 in a box of 80 by 80 is halved to 80 by 48, with 16
    // left free above and below.
    const float scale = std::min(width / size.x, height / size.y);
    cells->SetScale(scale);
    cells->SetPosition({(width - size.x * scale) / 2, (height - size.y * scale) / 2});
}

}
