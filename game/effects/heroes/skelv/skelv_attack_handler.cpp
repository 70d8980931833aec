/*
 * Switches Skelv between two base attacks by counting the normal attacks he ends; the sword effect
 * being set or empty tells which weapon he holds.
 */
#include "game/effects/heroes/skelv/skelv_attack_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

namespace
{

constexpr std::int32_t swordFigure = 12748;
constexpr std::int32_t strikes = 3;
constexpr std::int32_t onlyPistols = 7169; // upgrade

}

void SkelvAttackHandler::AddEffect()
{
    if (hero)
        listen(campaignEvents->HeroAttackEnded, Bind<&SkelvAttackHandler::AttackEnded>(this));
}

void SkelvAttackHandler::AttackEnded(ActiveCampaignData&, Hero& by, HeroAttackInstance& attack)
{
    if (&by != hero || attack.IsUltimate())
        return;
    if (hero->IsUpgradePurchased(onlyPistols))
        DrawPistols();
    else if (!sword)
        DrawSword();
    else if (--strikesLeft == 0)
        DrawPistols();
}

void SkelvAttackHandler::DrawSword()
{
    sword = Begin(EffectDef::GetEffectDefFromString("change_base_attack,486"), *hero);
    // The attack that led here is not counted: the next three bring this to 2, 1 and 0, and the
    // last draws the pistols.
    strikesLeft = strikes;
    TakeForm("skelv_sword_graphic_id"_sym, swordFigure);
}

void SkelvAttackHandler::DrawPistols()
{
    // This may run with the pistols already drawn, after each attack with the upgrade or on
    // removal.
    End(sword);
    LeaveForm();
}

}
