#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

// Companions of Vorthane who stand by themselves on the battlefield.
namespace game::VorthaneCompanion
{

Vector2 PlaceInArea(const OstvarsGameController&, Vector2 fractions); // of its width and height, 0 to 1
void Place(FormationCharacter& companion, Vector2);
void Show(FormationCharacter& companion, Vector2, bool show);
void FadeByDistance(FormationCharacter& companion); // from where it belongs: it is dragged with its hero

}
