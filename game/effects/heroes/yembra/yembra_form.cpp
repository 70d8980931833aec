/*
 * Keeps two independent flags, tiger and masked, in one object per party context, and picks the
 * hero's graphic from their combination. The graphic changes only when a flag really does.
 */
#include "game/effects/heroes/yembra/yembra_form.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"

namespace game
{

YembraForm& YembraForm::Of(OstvarsGameController& party)
{
    return party.GetSimContext().Get<YembraForm>();
}

void YembraForm::SetTiger(Hero& hero, bool to)
{
    if (std::exchange(tiger, to) != to)
        Show(hero);
}

void YembraForm::SetMasked(Hero& hero, bool to)
{
    if (std::exchange(masked, to) != to)
        Show(hero);
}

void YembraForm::Show(Hero& hero) const
{
    // With neither flag set the override is cleared, which brings back her usual graphic.
    if (!tiger && !masked)
        return hero.SetOverrideHeroGraphic({});
    const auto [property, usual] = tiger && masked ? std::pair("tiger_mask_graphic_id"_sym, 3621)
        : tiger                                    ? std::pair("tiger_graphic_id"_sym, 3620)
                                                   : std::pair("mask_graphic_id"_sym, 3619);
    hero.SetOverrideHeroGraphic(hero.SkinGraphic(property, usual));
}

}
