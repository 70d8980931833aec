#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Gold, damage and area of the party on the screen, a card for each hero with a button that levels him, one that ends
// the adventure and one that goes to the account's next party. It stands in for the interface of the battle until there
// is one; then it goes.
class PartyStrip : public engine::Drawable
{
public:
    PartyStrip();

    void Update();

private:
    struct HeroCard {
        Hero* hero;
        Ref<engine::Drawable> card, name, placed; // the last is the frame of who stands on a place
        Ref<engine::DrawableButton> button;
        bool waits = false; // joins as soon as a place is free of enemies
    };

    void AddFigures();
    void AddHeroes();
    void Place(float width);
    void LevelUp(Hero&);
    void EndAdventure();
    void GoToNextParty();

    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> gold, damage, area;
    Ref<engine::DrawableButton> ending, next;
    std::vector<HeroCard> heroes;
};

}
