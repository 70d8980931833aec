/*
 * Runs the hero's other form from start to end. The ultimate's event takes the form and starts a
 * timer; when that runs out an animation plays, and after it the normal figure returns and the
 * debuffs on the monsters are lifted together. Monsters hit meanwhile get theirs through the
 * debuff collection of the base class.
 */
#include "game/effects/heroes/voshkai/voshkai_starry_form_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"

namespace game
{

void VoshkaiStarryFormHandler::AddEffect()
{
    GenericDebuffHandler::AddEffect();
    listen(campaignEvents->VoshkaiUltTransform, Bind<&VoshkaiStarryFormHandler::Transform>(this));
    listen(campaignEvents->VoshkaiUltMonsterDebuffed, Bind<&VoshkaiStarryFormHandler::Weaken>(this));
}

void VoshkaiStarryFormHandler::RemoveEffect()
{
    GenericDebuffHandler::RemoveEffect();
    // Losing the effect in mid-form skips the animation. The flag keeps a hero in the normal form
    // from reporting another transformation.
    if (isStarry)
        BecomeHimself();
}

void VoshkaiStarryFormHandler::Transform()
{
    isStarry = true;
    TakeForm("starry_form_graphic_id"_sym, 21152);
    campaignEvents->FireThingsTransformed(1);
    StartTimer(
        transformed, SafeRead::Float(Data(), "duration"_sym, 15), Bind<&VoshkaiStarryFormHandler::TurnBack>(this));
}

void VoshkaiStarryFormHandler::TurnBack()
{
    constexpr std::int32_t turningBack = 7; // a sequence of her figure
    // The condition holds while the timer is idle. A new Transform during the animation starts the
    // timer again and makes it false.
    PlayAnimation(turningBack, Bind(this, [this] { return !transformed.Active(); }),
        Bind<&VoshkaiStarryFormHandler::BecomeHimself>(this));
}

void VoshkaiStarryFormHandler::BecomeHimself()
{
    isStarry = false;
    LeaveForm();
    campaignEvents->FireThingsTransformed(1);
    DebuffCollectionHandler().RemoveAllActiveEffects();
}

void VoshkaiStarryFormHandler::Weaken(ActiveCampaignData&, Monster& monster, std::int32_t stars)
{
    constexpr std::int32_t eachStarCounts = 13264; // an upgrade
    // With the upgrade three stars add three effects, without it one.
    const bool isUpgraded = hero && !hero->GetEffectsForUpgradeId(eachStarCounts).empty();
    if (monster.IsAlive() && !monster.Transitioning()) // further stars don't add to what it has
        DebuffCollectionHandler().AddEffectsToTarget(monster, isUpgraded ? stars : 1);
}

}
