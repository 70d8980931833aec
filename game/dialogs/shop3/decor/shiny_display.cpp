/*
 * Spreads a row of tilted cards that it creates on demand and keeps for later. Only the first
 * `shown` entries of cards are in use; the rest stay hidden. Init picks the count, Layout then
 * gives the cards scale and place, and Width relies on those places.
 */
#include "game/dialogs/shop3/decor/shiny_display.h"

#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/chest_card_def.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

constexpr Vector2 places[]{{0, 0}, {25, -15}, {50, -30}, {75, -15}, {100, 0}, {125, 15}};
constexpr float degreesBetween = 10;

}

void ShinyDisplay::Init(std::int32_t count)
{
    Clear();
    // The table of places sets the limit: a count of 9 gives 6 cards, a negative one none.
    shown = std::size_t(std::clamp(count, 0, std::int32_t(std::size(places))));
    while (cards.size() < shown) {
        cards.push_back(New<ChestCard>());
        addChild(cards.back());
        cards.back()->Init(Game::Instance().ActiveValdrunsInstance()->Controller(), ChestCardDef::ShinyDef(), false);
    }
    for (std::size_t i = 0; i < shown; ++i) {
        // The tilt is even around the middle of the fan: three cards get 10, 0 and -10 degrees,
        // two get 5 and -5.
        cards[i]->SetRotation(degreesBetween * (float(shown - 1) / 2 - float(i)));
        cards[i]->SetVisible(true);
        cards[i]->StartFloat(1);
    }
    if (shown > 0)
        cards[shown - 1]->ShowShinyText();
}

void ShinyDisplay::Layout(float scale)
{
    for (std::size_t i = 0; i < shown; ++i) {
        cards[i]->SetCardScale(scale);
        cards[i]->Layout();
        cards[i]->SetPosition(places[i] * scale);
    }
}

void ShinyDisplay::Clear()
{
    // Goes over all cards, not just the shown ones, and keeps them for the next Init.
    for (const Ref<ChestCard>& card : cards) {
        card->EndFloat();
        card->HideShinyText();
        card->SetVisible(false);
    }
    shown = 0;
}

float ShinyDisplay::CardWidth() const
{
    return shown > 0 ? float(cards.front()->CardWidth()) : 0;
}

float ShinyDisplay::Width() const
{
    // The right edge of the last card as if it weren't tilted; X comes from the latest Layout.
    return shown > 0 ? cards[shown - 1]->X() + CardWidth() : 0;
}

float ShinyDisplay::Height() const
{
    return shown > 0 ? float(cards.front()->CardHeight()) : 0;
}

}
