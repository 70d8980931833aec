/*
 * Passes on only a Start or Stop that changes active, so subclasses get them in turn.
 */
#include "game/visuals/effects/full_screen_effect.h"

namespace game
{

void FullScreenEffect::Start(const Json& details)
{
    if (active)
        return;
    active = true;
    StartEffect(details);
}

void FullScreenEffect::Stop()
{
    if (!active)
        return;
    active = false;
    StopEffect();
}

}
