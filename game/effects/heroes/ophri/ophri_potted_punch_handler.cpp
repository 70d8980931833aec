/*
 * Begins and Ends each play a pot sequence and hand over two functions: a test of isPlant, and the
 * change that goes with the sequence. BecomePlant holds the state and the poses together, so both
 * directions and the removal go through it.
 */
#include "game/effects/heroes/ophri/ophri_potted_punch_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t intoPot = 7, outOfPot = 8, plant = 9; // sequences

}

void OphriPottedPunchHandler::AddEffect()
{
    // Without a hero nothing is subscribed, so BecomePlant can use hero unchecked.
    if (hero)
        OphriWildMagic::AddEffect();
}

void OphriPottedPunchHandler::RemoveEffect()
{
    // On removal the poses go back at once, with no animation and no event.
    if (isPlant)
        BecomePlant(false);
}

void OphriPottedPunchHandler::Begins(Vector2, float)
{
    PlayAnimation(intoPot, Bind(this, [this] { return !isPlant; }), Bind(this, [this] {
        PauseAttacks(AttacksPausedFlags::Ultimate);
        BecomePlant(true);
        campaignEvents->FireThingsTransformed(1);
    }));
}

void OphriPottedPunchHandler::Ends()
{
    PlayAnimation(outOfPot, Bind(this, [this] { return isPlant; }), Bind(this, [this] {
        ResumeAttacks();
        BecomePlant(false);
        campaignEvents->FireThingsTransformed(1);
    }));
}

void OphriPottedPunchHandler::BecomePlant(bool to)
{
    isPlant = to;
    AnimationSequencesDef& poses = hero->AnimationFrames();
    // Idle, walk and hit all show the plant; nullopt gives the hero's own sequences back.
    poses.OverrideIdle = poses.OverrideWalk = poses.OverrideGetHit = to ? std::optional(plant) : std::nullopt;
    if (FormationCharacter* const figure = Character())
        figure->SetNormalGraphicState();
}

}
