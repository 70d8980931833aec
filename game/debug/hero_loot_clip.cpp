/*
 * Lays out a hero's epic loot in rows of three cards, first as defined and then as golden copies,
 * with the hero's feats after it and three large pictures of the hero below. The constructor does
 * all of it: AddCard gives out the next place in the grid, and Fill puts a definition on the card
 * and shows it. AddCard goes by the number of cards so far, so the order of the calls is the order
 * on the screen.
 */
#include "game/debug/hero_loot_clip.h"

#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

constexpr std::int32_t slots = 6;
constexpr std::size_t columns = 3;
constexpr float padding = 10, cardWidth = 200, cardHeight = 280, pictureHeight = 400;

}

HeroLootClip::HeroLootClip(OstvarsGameController& controller, std::int32_t heroID, float width)
    : controller(controller),
      left((width - columns * (cardWidth + padding) + cardWidth) / 2)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    for (const Shininess gild : {Shininess::Bronze, Shininess::Gold})
        for (std::int32_t slot = 1; slot <= slots; ++slot) {
            ChestCard& card = AddCard(); // keeps its place without an item
            for (LootDef* const item : definitions.GetLootDefsByHeroID(heroID)) {
                if (item->SlotID != slot || item->RarityValue() != Rarity::Epic)
                    continue;
                // The gold goes on a copy, so that the definition in the data set keeps its own
                // Gild; golden holds the copy for as long as the clip lives.
                if (gild == Shininess::Gold) {
                    golden.push_back(item->Copy());
                    golden.back()->Gild = gild;
                    Fill(card, *golden.back()->GetChestCardDef());
                    card.StopCardSheen();
                } else
                    Fill(card, *item->GetChestCardDef());
            }
        }
    for (const Ref<HeroFeatDef>& feat : definitions.HeroFeatDefines())
        if (feat->HeroID == heroID)
            Fill(AddCard(), *feat->GetChestCardDef());

    // Rows are rounded up: 12 slots and two feats are 14 cards, (14 + 2) / 3 = 5 rows, so bottom
    // is 10 + 5 * 290 = 1460. It stays there if the hero has no definition.
    bottom = padding + float((equipments.size() + columns - 1) / columns) * (cardHeight + padding);
    const HeroDef* const hero = definitions.GetHeroDefByID(heroID);
    if (!hero)
        return;
    bottom += pictureHeight;
    float x = left;
    for (const std::int32_t sequence : {0, 1, 3}) {
        const auto picture = New<engine::Drawable>();
        picture->LoadFromGraphicID(hero->GraphicLarge());
        picture->SetSequence(sequence);
        picture->play();
        picture->SetPosition({x, bottom - padding});
        addChild(picture);
        heroGraphics.push_back(picture);
        x += cardWidth + padding;
    }
}

ChestCard& HeroLootClip::AddCard()
{
    const std::size_t place = equipments.size();
    equipments.push_back(New<ChestCard>());
    // Place 4 is column 1 of row 1: left + 210 across and 10 + 140 + 290 = 440 down.
    equipments.back()->SetPosition({left + float(place % columns) * (cardWidth + padding),
        padding + cardHeight / 2 + float(place / columns) * (cardHeight + padding)});
    return *equipments.back();
}

void HeroLootClip::Fill(ChestCard& card, ChestCardDef& shown)
{
    card.Init(&controller, shown, true, 0);
    // A card without an item never gets here, so it takes up its place but isn't shown.
    addChild(&card);
}

}
