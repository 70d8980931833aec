/*
 * Draws one hero with a card behind him and, if one is given, a chest picture. The card is set up
 * once in the constructor and scaled through its holder afterwards. Init chooses the pictures,
 * Layout also starts the card's glow and float, and Clear ends them, so that the item can be used
 * for another hero.
 */
#include "game/dialogs/shop3/season_valdrun_display_item.h"

#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

Ref<engine::Drawable> AddNode(engine::Drawable& to)
{
    const auto node = New<engine::Drawable>();
    to.addChild(node);
    return node;
}

}

SeasonValdrunDisplayItem::SeasonValdrunDisplayItem()
    : cardHolder(AddNode(*this)),
      featCard(New<ChestCard>()),
      hero(AddNode(*this)),
      chest(AddNode(*this))
{
    hero->UseRealTime = true;
    // Keeps the mouse from the card, which is just a backdrop.
    cardHolder->SetMouseChildren(false);
    cardHolder->addChild(featCard);
    const auto feat = New<ChestCardDef>();
    feat->CardRarity = Rarity::Epic;
    feat->ChestCardType = CardType::Feat;
    featCard->Init(Game::Instance().ActiveValdrunsInstance()->Controller(), *feat, false);
    featCard->Layout();
}

void SeasonValdrunDisplayItem::Init(std::int32_t heroID, std::int32_t skinGraphicID, std::int32_t chestGraphicID)
{
    const HeroDef* const def = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID);
    // An item whose hero is unknown hides itself.
    SetVisible(def != nullptr);
    if (!def)
        return;
    // The given skin if there is one, else the hero's own picture.
    hero->LoadFromGraphicID(skinGraphicID > 0 ? skinGraphicID : def->GraphicLarge());
    hero->SetSequence(def->AnimationFrames.Idle());
    hero->gotoAndPlay(0);
    chest->SetVisible(chestGraphicID > 0);
    if (chestGraphicID > 0)
        chest->LoadFromGraphicID(chestGraphicID);
}

void SeasonValdrunDisplayItem::Layout(float scale)
{
    chest->SetScale(0.6f * scale);
    hero->SetScale(1.4f * scale);
    // Layout may run many times between two Clears; the flag lets the glow start once.
    if (!std::exchange(glows, true))
        featCard->ShowShopGlow(0.5f);
    featCard->StartFloat(1);
    cardHolder->SetScale(0.5f * scale); // with its glow
    cardHolder->SetPosition({-50 * scale, -150 * scale});
}

void SeasonValdrunDisplayItem::Clear()
{
    if (std::exchange(glows, false))
        featCard->HideShopGlow();
    featCard->EndFloat();
    hero->stop();
}

}
