/*
 * Gives the hero a buff for a limited number of her attacks after a hero in a slot that her
 * healing targets has been attacked. The attack on that hero only fills a counter; the start of
 * each of her own attacks uses it up and begins, keeps or ends the buff.
 */
#include "game/effects/heroes/gelvanna/gelvanna_even_temper_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void GelvannaEvenTemperHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    const std::string text = SafeRead::GetString(Data(), "buff_effect_string"_sym);
    buffDef = text.empty() ? nullptr : EffectDef::GetEffectDefFromString(text);
}

void GelvannaEvenTemperHandler::AddEffect()
{
    attacksLeft = 0;
    buff = nullptr;
    listen(campaignEvents->HeroAttacked, Bind<&GelvannaEvenTemperHandler::HeroAttacked>(this));
    listen(campaignEvents->HeroAttackStarted, Bind<&GelvannaEvenTemperHandler::HeroAttackStarted>(this));
}

void GelvannaEvenTemperHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked)
{
    // Looked up at each attack, so an upgrade gained later counts without a new start of the
    // effect.
    const EffectKeyHandler* const healing = hero
        ? hero->GetUpgradeEffectKeyHandler(SafeRead::Int(Data(), "healing_word_upg_id"_sym, 10686),
              SafeRead::Int(Data(), "healing_word_heal_handler_index"_sym))
        : nullptr;
    // The counter is refilled, not increased: with 1 left and a setting of 2 it becomes 2, not 3.
    if (healing && attacked.Slot() && healing->DoesTarget(*attacked.Slot()))
        attacksLeft = SafeRead::Int(Data(), "buff_attack_count"_sym, 2);
}

void GelvannaEvenTemperHandler::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker != hero)
        return;
    // The buff ends only when the next attack starts, so it covers the whole of the last one. With
    // a count of 2, her first two attacks have it and the start of the third ends it.
    if (attacksLeft < 1) {
        End(buff);
        return;
    }
    --attacksLeft;
    if (buff && buff->EffectActive())
        return;
    End(buff); // its time was up
    buff = Begin(buffDef, *hero);
}

}
