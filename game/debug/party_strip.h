#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Gold, area and damage of the party on the screen, a button for each hero that levels him, one that ends the adventure
// and one that goes to the account's next party. It stands in for the interface of the battle until there is one; then
// it goes.
class PartyStrip : public engine::Drawable
{
public:
    PartyStrip();

    void Update();

private:
    struct HeroButton {
        Hero* hero;
        Ref<engine::DrawableButton> button;
        bool waits = false; // joins as soon as a place is free of enemies
    };

    void AddHeroes();
    void LevelUp(Hero&);
    void EndAdventure();
    void GoToNextParty();

    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> figures;
    Ref<engine::DrawableButton> ending, next;
    std::vector<HeroButton> heroes;
};

}
