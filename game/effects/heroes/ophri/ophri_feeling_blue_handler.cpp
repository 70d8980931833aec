/*
 * Surge events set the wanted form in shouldBeBlue, and Change brings isBlue, the form shown, in
 * line with it. During an attack the wish just waits, and the end of the hero's attack calls
 * Change again.
 */
#include "game/effects/heroes/ophri/ophri_feeling_blue_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void OphriFeelingBlueHandler::AddEffect()
{
    shouldBeBlue = isBlue = false;
    if (!hero)
        return;
    OphriWildMagic::AddEffect();
    listen(campaignEvents->HeroAttackEnded, Bind<&OphriFeelingBlueHandler::AttackEnded>(this));
}

void OphriFeelingBlueHandler::Begins(Vector2, float)
{
    shouldBeBlue = true;
    Change();
}

void OphriFeelingBlueHandler::Ends()
{
    shouldBeBlue = false;
    Change();
}

void OphriFeelingBlueHandler::AttackEnded(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker == hero)
        Change();
}

void OphriFeelingBlueHandler::Change()
{
    // The attack test must come first, so that isBlue isn't altered without the form. A surge that
    // begins and ends within one attack thus changes nothing.
    if (hero->Attacking() || std::exchange(isBlue, shouldBeBlue) == shouldBeBlue)
        return;
    if (isBlue)
        TakeForm("blue_graphic_id"_sym, hero->GraphicID());
    else
        LeaveForm();
    if (const FormationCharacter* const figure = Character())
        ShowSmoke(figure->Position(), figure->Y() + 5);
    campaignEvents->FireThingsTransformed(1);
}

}
