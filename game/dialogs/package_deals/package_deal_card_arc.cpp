/*
 * Lays out a hand of cards as a fan, each in a holder that carries its tilt and offset. Init only
 * stores the cards and limits their number; Layout builds the children anew from that, so it has
 * to follow each Init. It can be repeated, since holders and shiny cards are reused.
 */
#include "game/dialogs/package_deals/package_deal_card_arc.h"

#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/rarity.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

constexpr float cardScale = 0.7f;

struct Slot {
    float degrees;
    float down;
};
// Both tables are written for their largest hand, and smaller hands take the middle slots. Four
// cards start at (6 - 4) / 2 = 1 and get 5, 2, -2 and -5 degrees; three start at (5 - 3) / 2 = 1
// and get 5, 0 and -5.
constexpr std::array evenSlots{Slot{15, 35}, Slot{5, 10}, Slot{2, 0}, Slot{-2, 0}, Slot{-5, 10}, Slot{-15, 35}};
constexpr std::array oddSlots{Slot{10, 30}, Slot{5, 10}, Slot{0, 0}, Slot{-5, 10}, Slot{-10, 30}};
constexpr std::array gaps{0, 55, 55, 55, 10, 0}; // by number of cards

Slot SlotOf(std::int32_t card, std::int32_t of)
{
    return of % 2 ? oddSlots[std::size_t((5 - of) / 2 + card)] : evenSlots[std::size_t((6 - of) / 2 + card)];
}

}

void PackageDealCardArc::Init(
    std::vector<Ref<ChestCard>> cards, OstvarsGameController* controller, std::int32_t shinies, std::int32_t valid)
{
    chestCards = std::move(cards);
    // SlotOf and gaps have no bounds check of their own; this clamp to 0..6 keeps their indices
    // valid.
    numCardsValid = std::clamp(valid, 0, std::min(MostCards, std::int32_t(chestCards.size())));
    shinyAmount = std::max(shinies, 0);
    for (const Ref<ChestCard>& card : shinyCards)
        card->RemoveFromParent();
    while (std::int32_t(shinyCards.size()) < shinyAmount) {
        const auto look = New<ChestCardDef>();
        look->CardShininess = Shininess::Shiny;
        look->CardRarity = Rarity::Epic;
        const auto card = New<ChestCard>();
        card->Init(controller, *look, false);
        card->SetMouseEnabled(false);
        card->SetMouseChildren(false);
        shinyCards.push_back(card);
    }
}

void PackageDealCardArc::Layout()
{
    RemoveAllChildren();
    TotalCardWidth = 0;
    float x = 0;
    for (std::int32_t i = 0; i < numCardsValid; ++i) {
        ChestCard& card = *chestCards[std::size_t(i)];
        if (i == std::int32_t(cardHolders.size()))
            cardHolders.push_back(New<Drawable>());
        Drawable& holder = *cardHolders[std::size_t(i)];
        holder.RemoveAllChildren();
        const Slot slot = SlotOf(i, numCardsValid);
        holder.SetPosition({x, slot.down});
        holder.SetRotation(slot.degrees);
        addChildAt(&holder, 0); // the first card lies on top
        holder.addChild(&card);
        card.SetScale(cardScale);
        card.ShowShopGlow(0.5f);
        holder.setChildIndex(&card, -1);
        if (card.GetLootDef() && card.GetLootDef()->ChestCardType == CardType::Chest)
            PutShinyCards(holder);
        // Each step is half a card plus the gap for this hand: four cards 140 wide lie 55 + 70 =
        // 125 apart.
        x += float(gaps[std::size_t(numCardsValid - 1)] + card.CardWidth() / 2);
    }
    if (numCardsValid > 0)
        TotalCardWidth = cardHolders[std::size_t(numCardsValid - 1)]->ScreenX() - cardHolders.front()->ScreenX();
}

void PackageDealCardArc::PutShinyCards(Drawable& holder)
{
    // Card 0 sits at -15 and card 2 at -45, so each card further back shows 15 above the one
    // before it.
    for (std::int32_t i = shinyAmount - 1; i >= 0; --i) { // the first one on top
        ChestCard& card = *shinyCards[std::size_t(i)];
        holder.addChild(&card);
        card.SetScale(cardScale);
        card.SetPosition({0, -15.f - 15 * float(i)});
    }
}

void PackageDealCardArc::HideCardEffects()
{
    // This covers cards beyond numCardsValid too. The next Layout turns the glow on again for
    // those it shows.
    for (const Ref<ChestCard>& card : chestCards)
        card->HideShopGlow();
}

}
