/*
 * Places a companion's figure in the play area and sets how visible it is. Positions become
 * offsets from the default position of the slot's figure, and a companion without a slot isn't
 * moved.
 */
#include "game/effects/heroes/vorthane/vorthane_companion.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

void SetAlpha(FormationCharacter& companion, float alpha)
{
    companion.HeroGraphic().SetAlpha(alpha);
    companion.HeroGraphic().SetFlattenedAlpha(alpha < 1);
}

}

Vector2 VorthaneCompanion::PlaceInArea(const OstvarsGameController& party, Vector2 fractions)
{
    const Rect field = party.PlayAreaRect().PlayArea();
    // Fractions outside 0 to 1 end at the border: with x 100 and width 800, 0.5 gives 500 and 1.4
    // gives 900.
    return {field.x + field.width * std::clamp(fractions.x, 0.f, 1.f),
        field.y + field.height * std::clamp(fractions.y, 0.f, 1.f)};
}

void VorthaneCompanion::Place(FormationCharacter& companion, Vector2 to)
{
    if (FormationSlot* const slot = companion.ParentSlot())
        slot->OverrideClipOffset(companion, to - slot->HeroGraphic().DefaultPosition);
}

void VorthaneCompanion::Show(FormationCharacter& companion, Vector2 at, bool show)
{
    Place(companion, at);
    companion.DefaultVisible = show;
    companion.SetShouldBeVisible(show);
    SetAlpha(companion, 1);
}

void VorthaneCompanion::FadeByDistance(FormationCharacter& companion)
{
    constexpr float invisible = 500;
    const float distance = (companion.Position() - companion.DefaultPosition).Length();
    // A distance of 125 gives alpha 0.75, and from 500 on it is 0.
    SetAlpha(companion, std::clamp(1 - distance / invisible, 0.f, 1.f));
}

}
