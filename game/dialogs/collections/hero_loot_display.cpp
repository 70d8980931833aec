/*
 * Builds the box for one hero: his portrait on the left, six item holders in two rows on the
 * right, and his name and item level on top. Init deals the hero's loot out to the holders by slot
 * and dresses the box by whether he is owned. SetItemLevelText and OutlineByGild overwrite what
 * Init has set, so they come after it. Layout follows them, as it measures the texts, and Height
 * is that of the background it has sized.
 */
#include "game/dialogs/collections/hero_loot_display.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/hero_rarity_box.h"
#include "game/dialogs/collections/locked_chains.h"
#include "game/dialogs/collections/loot_holder.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float edge = 14, gap = 8;
constexpr float nameHeight = 34; // at full size
constexpr float portraitShare = 0.15f; // of the width
constexpr std::size_t holdersInRow = 3;

}

HeroLootDisplay::HeroLootDisplay()
    : background(New<SimpleSquare>()),
      chains(New<LockedChains>()),
      portrait(New<HeroRarityBox>())
{
    addChild(background);
    name = engine::AddLabel(*this, "", "Zhavarr24", {.outlined = true});
    itemLevel = engine::AddLabel(*this, "", "Verdana14", {.color = CollectionColors::BoxItemHighlightBlue});
    addChild(portrait);
    for (Ref<LootHolder>& holder : holders) {
        holder = New<LootHolder>();
        addChild(holder);
    }
    // Added after the portrait and the holders, so that the chains lie over them.
    addChild(chains);
}

void HeroLootDisplay::Init(Hero& hero)
{
    std::array<std::vector<LootDef*>, 6> items;
    // SlotID counts from 1: slot 1 lands in items[0] and slot 6 in items[5]. Items with another
    // SlotID are left out, which keeps the index in range.
    for (LootDef* const item : OstvarsGameDataSet::Instance().GetLootDefsByHeroID(hero.Def().ID))
        if (item->SlotID >= 1 && item->SlotID <= std::ssize(items))
            items[std::size_t(item->SlotID - 1)].push_back(item);
    for (std::size_t i = 0; i < holders.size(); ++i)
        holders[i]->Init(std::move(items[i]));
    // Def() picks the overload for a HeroDef, so the border doesn't depend on what this hero
    // wears.
    portrait->Init(hero.Def());
    engine::ChangeText(*name, hero.Def().Name());
    engine::ChangeText(*itemLevel, DataSummaryUtils::AverageItemLevelText(hero.GetAverageILevels()));
    itemLevel->SetVisible(hero.Owned);
    chains->SetVisible(!hero.Owned);
    background->SetFillColour(
        hero.Owned ? CollectionColors::BoxFillTeal : CollectionColors::Locked, CollectionColors::Deep);
    SetGreyscale(!hero.Owned);
}

void HeroLootDisplay::NameSlots()
{
    for (std::size_t i = 0; i < slotNames.size(); ++i)
        slotNames[i] = engine::AddLabel(*this, base::Concat(game::Text("slot"_sym, "Slot"), " ", i + 1), "Verdana12");
}

void HeroLootDisplay::SetItemLevelText(std::string_view to)
{
    engine::ChangeText(*itemLevel, to);
}

// Holder 0 stands for slot 1. A slot with nothing worn, or with a Gild of Bronze or below, gets
// the dull grey.
void HeroLootDisplay::OutlineByGild(const Hero& hero)
{
    constexpr Color dull{0.2f, 0.2f, 0.2f, 1};
    for (std::size_t i = 0; i < holders.size(); ++i) {
        const LootDef* const worn = hero.GetLootBySlotID(std::int32_t(i) + 1);
        const bool shines = worn && worn->Gild > Shininess::Bronze;
        holders[i]->SetOutline(
            shines ? UIConstants::ShininessColors::GetBrightColorFromShininess(std::int32_t(worn->Gild)) : dull);
    }
}

void HeroLootDisplay::Layout(float width)
{
    const float top = edge + std::floor(nameHeight * DataSummaryUtils::ElementScale(1));
    DataSummaryUtils::ScaleFont(*itemLevel, "Verdana14");
    // The level is placed first, as the name gets what it leaves. At a width of 600, a level 50
    // wide starts at 536; the name may then be 514 wide and ends at 528, one gap before it.
    itemLevel->SetPosition({width - edge - std::ceil(itemLevel->TextWidth()), edge});
    name->SetTextAreaWidth(itemLevel->X() - gap - edge);
    name->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr24")));
    name->SetPosition({edge, edge - 4});

    const float portraitSide = std::floor(portraitShare * width);
    const float room = width - 2 * edge - portraitSide - 2 * gap;
    std::vector<engine::Arrangement> rows;
    // At a width of 600 the portrait takes 90 and room is 466. Each holder gets floor(474 / 3) - 8
    // = 150, and three of them with two gaps fill the 466 again.
    for (std::size_t i = 0; i < holders.size(); i += holdersInRow) {
        std::vector<engine::Arrangement> row;
        for (std::size_t j = i; j < i + holdersInRow; ++j) {
            holders[j]->Layout(std::floor((room + gap) / holdersInRow) - gap);
            row.push_back(engine::Column(2, {slotNames[j], holders[j]}));
        }
        rows.push_back(engine::Row(gap, std::move(row)));
    }
    const engine::Arrangement grid = engine::Column(gap, std::move(rows));
    grid.PlaceAt({width - edge - grid.Size().x, top});
    portrait->SetSize(std::int32_t(portraitSide));
    portrait->SetPosition({edge, top});

    // The taller of grid and portrait decides the height.
    const Vector2 size{width, top + std::max(grid.Size().y, portraitSide) + edge};
    background->SetSize(std::int32_t(size.x), std::int32_t(size.y));
    chains->Layout(size);
}

float HeroLootDisplay::Height() const
{
    return background->Height();
}

}
