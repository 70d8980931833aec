/*
 * Shows heroes in a fan, each with a chest and its share of that chest's amount. The fan's Init
 * borrows one HeroChestGraphic for each hero from a shared pool, fills and measures it, and passes
 * them to the arc by height. Layout then sets the real sizes and angles, so it has to follow Init.
 * Clear sends the graphics back to their pools, and Init begins with it, so a fan can be filled
 * again.
 */
#include "game/dialogs/shop3/graphics/hero_chest_arc_graphic_display.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/scaling_text.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/widgets/arc.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

constexpr std::string_view countFont = "Zhavarr20";

// The reference is emptied before the graphic goes back, so clearing twice returns it once.
void GiveBack(Ref<engine::Drawable>& graphic)
{
    if (const Ref<engine::Drawable> returned = std::exchange(graphic, nullptr)) {
        returned->RemoveFromParent();
        engine::Drawable::ReturnPoolDrawableByGraphicID(returned);
    }
}

// A hero ID wins over a skin ID. A missing definition gives 0, which HeroChestGraphic::Init takes
// as no picture.
std::int32_t GraphicOf(const ChestLootDetails& loot)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (loot.AddHeroID >= 1) {
        const HeroDef* const hero = definitions.GetHeroDefByID(loot.AddHeroID);
        return hero ? hero->GraphicLarge() : 0;
    }
    const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(loot.AddSkinID);
    return skin ? skin->LargeGraphicID() : 0;
}

}

// --- One hero

HeroChestGraphic::HeroChestGraphic() : count(New<engine::ScalingText>()) { }

void HeroChestGraphic::Init(std::int32_t heroGraphic, std::int32_t chestGraphic, std::int32_t amount)
{
    Clear();
    if (heroGraphic > 0) {
        hero = GetPoolDrawableByGraphicID(heroGraphic);
        hero->UseRealTime = true;
        // Starts the animation from its beginning, wherever the last user of the pooled graphic
        // left it.
        hero->gotoAndPlay(0);
        addChild(hero);
    }
    if (chestGraphic > 0) {
        chest = GetPoolDrawableByGraphicID(chestGraphic);
        addChild(chest);
    }
    if (amount >= 1) {
        count->SetOutline();
        count->SetText(base::Concat("x", amount), countFont);
        addChild(count);
    }
}

void HeroChestGraphic::Layout(float scale)
{
    if (hero) {
        hero->SetScale(scale);
        hero->SetPosition({}); // its pool keeps the last one
    }
    if (chest) {
        chest->SetScale(0.6f * scale);
        // The shift is 8 pixels of the chest at its own scale, so 4.8 at scale 1.
        chest->SetPosition({0, 8 * 0.6f * scale});
    }
    count->LayoutLine(0, scale, 1);
    // The font alone only grows to its base size; on tall cards heroes and chests are larger.
    count->SetScale(scale * float(engine::Utils::GetFontLineHeight(countFont))
        / float(engine::Utils::GetFontLineHeight(count->Font())));
    // Subtracting the width makes numbers of different length end at the same place, 40 * scale
    // right of the origin.
    count->SetPosition({40 * scale - count->TextWidth(), 8 * scale});
}

void HeroChestGraphic::Clear()
{
    GiveBack(hero);
    GiveBack(chest);
    count->RemoveFromParent();
    count->Clear();
}

// --- The fan

HeroChestArcGraphicDisplay::HeroChestArcGraphicDisplay() : arc(New<Arc>())
{
    addChild(arc);
}

// Sharers are entries that point to the same loot, not loots with equal contents. The remainder
// goes to the first ones: 7 chests for three heroes become 3, 2 and 2. `hero` must be a valid
// index into `chests`.
std::int32_t HeroChestArcGraphicDisplay::ShareOf(std::size_t hero, std::span<ChestLootDetails* const> chests)
{
    const ChestLootDetails* const chest = chests[hero];
    if (!chest)
        return 0;
    const auto sharers = std::int32_t(std::ranges::count(chests, chest));
    const auto before = std::int32_t(std::ranges::count(chests.first(hero), chest));
    return chest->AddChestAmount / sharers + (before < chest->AddChestAmount % sharers ? 1 : 0);
}

void HeroChestArcGraphicDisplay::Init(
    std::span<ChestLootDetails* const> heroes, std::span<ChestLootDetails* const> chests)
{
    Clear();
    // Lists of different length leave the fan empty, since the old content is already gone.
    if (heroes.size() != chests.size())
        return;
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        // A loot without a chest ID above 0 counts as a gold chest; no loot means no chest.
        const std::int32_t chest = !chests[i] ? 0
            : chests[i]->AddChestID > 0       ? chests[i]->AddChestID
                                              : ChestTypeDef::GOLD_CHEST_ID;
        const ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(chest);
        graphics.push_back(engine::SharedPool<HeroChestGraphic>::Instance().GetNextObject());
        graphics.back()->Init(GraphicOf(*heroes[i]), type ? type->StoreGraphicID : 0, ShareOf(i, chests));
        // Pooled graphics may still have the scale of their last use; one common scale makes the
        // heights below comparable.
        graphics.back()->Layout(1);
    }
    // Tallest first; equal heights keep the order of the pack.
    std::ranges::stable_sort(graphics, std::greater(), [](const auto& graphic) { return graphic->GetBounds().height; });
    const std::vector<Ref<engine::Drawable>> nodes(graphics.begin(), graphics.end());
    arc->Init(nodes);
}

void HeroChestArcGraphicDisplay::Layout(float scale)
{
    // More heroes get smaller and stand closer: three use 0.9 and 26 degrees, four 0.81 and 26,
    // five 0.81 and 18.
    const std::int32_t count = Count();
    for (const Ref<HeroChestGraphic>& graphic : graphics)
        graphic->Layout(scale * (count < 4 ? 0.9f : 0.81f));
    arc->Layout(240 * scale, count <= 2 ? 34 : count <= 4 ? 26 : 18, true, false);
}

void HeroChestArcGraphicDisplay::Clear()
{
    if (graphics.empty())
        return;
    arc->Clear();
    for (const Ref<HeroChestGraphic>& graphic : std::exchange(graphics, {})) {
        // Its hero and chest go back to their own pool before the emptied graphic goes back to its
        // own.
        graphic->Clear();
        graphic->RemoveFromParent();
        engine::SharedPool<HeroChestGraphic>::Instance().ReturnObject(graphic);
    }
}

}
