/*
 * Shows several familiars along an arc, with graphics borrowed from the pool by id. Init collects
 * and sorts them for the arc, Layout scales and spreads them, and Clear gives them back. Init
 * calls Clear first, so a second Init doesn't keep the graphics of the first.
 */
#include "game/dialogs/shop3/graphics/familiar_arc_graphic_display.h"

#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/widgets/arc.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

std::int32_t FamiliarArcGraphicDisplay::GraphicOf(const ChestLootDetails& loot)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (loot.Type == LootType::FamiliarSkin) {
        const FamiliarSkinDef* const skin = definitions.GetFamiliarSkinDefByID(loot.AddFamiliarSkinID);
        return skin ? skin->XLGraphicID() : 0;
    }
    const FamiliarDef* const familiar = definitions.GetFamiliarDefByID(loot.AddFamiliarID);
    return familiar ? familiar->XLGraphicID() : 0;
}

std::int32_t FamiliarArcGraphicDisplay::FamiliarOf(const ChestLootDetails& loot)
{
    const FamiliarSkinDef* const skin = OstvarsGameDataSet::Instance().GetFamiliarSkinDefByID(loot.AddFamiliarSkinID);
    return skin ? skin->FamiliarID : 0;
}

FamiliarArcGraphicDisplay::FamiliarArcGraphicDisplay() : arc(New<Arc>())
{
    addChild(arc);
}

void FamiliarArcGraphicDisplay::Init(std::span<ChestLootDetails* const> familiars)
{
    Clear();
    // Loot whose graphic is unknown is skipped, so Count() can be lower than the number passed in.
    for (const ChestLootDetails* const loot : familiars)
        if (const std::int32_t graphic = GraphicOf(*loot); graphic > 0) {
            graphics.push_back(GetPoolDrawableByGraphicID(graphic));
            graphics.back()->gotoAndPlay(0);
        }
    // Tallest first, with equal heights in their given order: 80, 120, 80 becomes 120, 80, 80.
    std::ranges::stable_sort(graphics, std::greater(), [](const auto& graphic) { return graphic->Height(); });
    arc->Init(graphics);
}

void FamiliarArcGraphicDisplay::Layout(float scale)
{
    for (const Ref<engine::Drawable>& graphic : graphics)
        graphic->SetScale(1.2f * scale);
    arc->Layout(240 * scale, 30, true, false);
}

void FamiliarArcGraphicDisplay::Clear()
{
    if (graphics.empty())
        return;
    // The graphics leave the arc and their parent before they return to the pool, from where
    // another display may take them.
    arc->Clear();
    for (const Ref<engine::Drawable>& graphic : graphics) {
        graphic->RemoveFromParent();
        ReturnPoolDrawableByGraphicID(graphic);
    }
    graphics.clear();
}

}
