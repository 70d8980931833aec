#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace game
{

// A fan of up to six loot cards. The sure shiny ones lie on the card that shows the chest.
// Nothing in the game makes one yet.
class PackageDealCardArc : public engine::Drawable
{
public:
    static constexpr std::int32_t MostCards = 6;
    void Init(std::vector<Ref<ChestCard>> cards, OstvarsGameController*, std::int32_t shinyAmount, std::int32_t valid);
    void Layout();
    void HideCardEffects();
    std::int32_t TotalCardWidth = 0; // from the first to the last card

private:
    void PutShinyCards(engine::Drawable& holder);

    std::vector<Ref<ChestCard>> chestCards;
    std::int32_t numCardsValid = 0;
    std::int32_t shinyAmount = 0;
    std::vector<Ref<engine::Drawable>> cardHolders; // reused
    std::vector<Ref<ChestCard>> shinyCards; // reused
};

}
