/*
 * Turns the number of painted monsters into a layer by means of a table of thresholds, and the
 * layer into a damage bonus. Layer, BonusOfLastLayer and Bonus derive everything anew from the
 * data and the count, so no layer is stored here. Just the highest layer reached goes into the
 * user's statistics, and it is checked at the start and after each addition. The static questions
 * serve the texts and answer 0 or an empty text for a hero without the ability.
 */
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler.h"

#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/effects/amounts/arithmetic.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void TovraWayOfTheBrushHandler::AddEffect()
{
    TovraBrush::AddEffect();
    // The count may already reach a layer at the start, before any new monster is painted.
    RememberLayer();
}

void TovraWayOfTheBrushHandler::AddPaintedMonsters(std::int32_t more)
{
    TovraBrush::AddPaintedMonsters(more);
    // The base class must add first, since Layer reads the new count.
    RememberLayer();
}

void TovraWayOfTheBrushHandler::RememberLayer()
{
    // A reference into the statistics, so the assignment below changes the stored value itself. It
    // only rises here: a lower or equal layer neither writes nor announces anything.
    std::int32_t& highest = StatHandler().TovraPaintTheTown;
    if (Layer() <= highest)
        return;
    highest = Layer();
    StatHandler().StatChanged("TovraPaintTheTown"_sym);
}

std::vector<std::int32_t> TovraWayOfTheBrushHandler::Layers() const
{
    return SafeRead::ListInt(Data(), "paint_layer_table"_sym);
}

std::int32_t TovraWayOfTheBrushHandler::Layer() const
{
    const std::vector<std::int32_t> layers = Layers();
    // Finds the first threshold above the count, so the table must ascend. With 0, 10, 50 and 10
    // painted monsters that is 50 at index 2, which makes layer 1; a threshold reached exactly
    // counts.
    const auto next
        = std::ranges::find_if(layers, [painted = PaintedMonsters()](std::int32_t from) { return from > painted; });
    // Without the max, an empty table or a count below the first threshold would give -1.
    return std::max(0, static_cast<std::int32_t>(next - layers.begin()) - 1);
}

Quad TovraWayOfTheBrushHandler::BonusOfLastLayer() const
{
    const std::vector<std::int32_t> layers = Layers();
    // Pays only in the last layer. With 0, 10, 50 and 60 monsters the layer is 2, the size 3, and
    // 10 monsters count. An empty table gives layer 0 and stops here, before back() is called.
    if (static_cast<std::int32_t>(layers.size()) != Layer() + 1)
        return 0;
    return SafeRead::Double(Data(), "buff_per_monster"_sym) * (double(PaintedMonsters()) - layers.back());
}

Quad TovraWayOfTheBrushHandler::Bonus() const
{
    // Layer 0 counts as the first, so layer 2 passes a count of 3.
    return Amounts::Compound(SafeRead::Double(Data(), "buff_per_layer"_sym), Layer() + 1) + BonusOfLastLayer();
}

// --- For texts

std::string TovraWayOfTheBrushHandler::GetPaintLayerTable(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandler>(of);
    std::string table;
    std::int32_t layer = 0;
    for (const std::int32_t from : handler ? handler->Layers() : std::vector<std::int32_t>()) {
        const std::string line
            = base::Concat("Layer ", layer, " at ", engine::Utils::FormatNumber(from), " Enemies Painted");
        // Layers not yet reached are greyed.
        table += base::Concat(layer > handler->Layer() ? engine::Drawable::WithColor("9f9f9f", line) : line, "\n");
        ++layer;
    }
    return table;
}

Quad TovraWayOfTheBrushHandler::GetAdditionalDamageBonus(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandler>(of);
    return handler ? handler->BonusOfLastLayer() : 0;
}

Quad TovraWayOfTheBrushHandler::GetCurrentDamageBonus(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandler>(of);
    return handler ? handler->Bonus() : 0;
}

std::int32_t TovraWayOfTheBrushHandler::GetCurrentPaintLayer(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandler>(of);
    return handler ? handler->Layer() : 0;
}

std::int64_t TovraWayOfTheBrushHandler::GetEnemiesForNextPaintLayer(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandler>(of);
    const std::vector<std::int32_t> layers = handler ? handler->Layers() : std::vector<std::int32_t>();
    const auto next = static_cast<std::size_t>(handler ? handler->Layer() + 1 : 0);
    // This is the threshold itself, not how many are missing: with 0, 10, 50 and 12 painted
    // monsters it is 50.
    return next < layers.size() ? layers[next] : 0;
}

std::int64_t TovraWayOfTheBrushHandler::GetNumOfLifetimePaintedMonsters(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandler>(of);
    return handler ? handler->PaintedMonsters() : 0;
}

}
