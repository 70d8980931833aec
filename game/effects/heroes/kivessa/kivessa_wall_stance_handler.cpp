/*
 * Begins a buff on the hero when she is attacked, and ends it when a timer, started anew by each
 * attack, runs out.
 */
#include "game/effects/heroes/kivessa/kivessa_wall_stance_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/simple_effect_source.h"

namespace game
{

void KivessaWallStanceHandler::AddEffect()
{
    // A reference left from an earlier run would keep the next attack from beginning a buff.
    buff = nullptr;
    listen(campaignEvents->HeroAttacked, Bind<&KivessaWallStanceHandler::HeroAttacked>(this));
}

void KivessaWallStanceHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked)
{
    if (&attacked != hero)
        return;
    // While a buff is held, a further attack only starts the timer again.
    if (!buff)
        buff = Begin(EffectDef::GetEffectDefFromString(SafeRead::GetString(Data(), "buff_effect_string"_sym)), *hero,
            {.Source = New<SimpleEffectSource>("Divine Sense (Wall)")});
    StartTimer(calm, SafeRead::Float(Data(), "seconds_since_attacked"_sym), Bind(this, [this] { End(buff); }));
}

}
