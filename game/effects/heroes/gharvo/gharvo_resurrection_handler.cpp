/*
 * Saves Gharvo from death for one charge, then blocks damage to him until his ultimate has
 * answered. HeroDies restores health, spends the charge and has TryToStrikeBack called each frame,
 * until he is free and the strike starts. Calm ends the whole state, after the strike or once he
 * can no longer make one.
 */
#include "game/effects/heroes/gharvo/gharvo_resurrection_handler.h"

#include "base/scoped.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t priority = 500;

}

void GharvoResurrectionHandler::AddEffect()
{
    if (!hero)
        return;
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&GharvoResurrectionHandler::HeroDies>(this));
    // Spent charges are read back from the statistics, so adding the effect again doesn't refill
    // them.
    SetCharges(MaxCharges() - StatHandlerInstanced().GharvoResurrectionChargesUsed);
}

void GharvoResurrectionHandler::RemoveEffect()
{
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&GharvoResurrectionHandler::HeroDies>(this));
    Calm();
}

std::int32_t GharvoResurrectionHandler::MaxCharges() const
{
    return SafeRead::Int(Data(), "charges"_sym);
}

float GharvoResurrectionHandler::RechargeTime() const
{
    return SafeRead::Float(Data(), "charge_timer"_sym);
}

bool GharvoResurrectionHandler::Recharges() const
{
    return GharvoCharges::Recharges() && !hero->Benched();
}

void GharvoResurrectionHandler::HeroDies(ActiveCampaignData&, Hero& dying, IEffectSource* source, bool canRevive)
{
    if (!source || !controller->Inited())
        return;
    // Noted before the tests below, so another hero's death while Gharvo waits changes whom he
    // strikes first. A source that isn't a monster leaves none.
    killer = source->AsMonster();
    if (&dying != hero || !canRevive || Charges() <= 0)
        return;
    hero->SetHealth(1);
    SetCharges(Charges() - 1);
    if (!hero->UltimateAttack() || hero->Benched())
        return;
    // A second death while he waits keeps the block and the subscription that are already there.
    if (!block)
        block = Begin(EffectDef::GetEffectDefFromString("block_monster_damage"), *hero);
    if (untilStruck.IsEmpty())
        untilStruck(engine::EnterFrameManager::Instance(), Bind<&GharvoResurrectionHandler::TryToStrikeBack>(this));
}

void GharvoResurrectionHandler::TryToStrikeBack()
{
    if (!controller->Inited() || hero->Benched() || !hero->Slot() || !hero->Alive() || !hero->UltimateAttack())
        return Calm();
    if (hero->Attacking())
        return;
    // Unfinished while starting means that the attack never began, so block and subscription stay
    // for the next frame. Unfinished later means that it was broken off, and that ends the block
    // too.
    const auto struck = [this](bool finished, HeroAttackInstance&) {
        if (finished || !starting) // otherwise he couldn't start, and tries again
            Calm();
    };
    const base::Scoped trying(starting, true);
    if (StrikeBack(killer, Bind(this, struck))) {
        // The attempts stop here, but the block stays until the callback reports the end of the
        // attack.
        killer = nullptr;
        untilStruck.Clear();
    }
}

void GharvoResurrectionHandler::Calm()
{
    killer = nullptr;
    untilStruck.Clear();
    End(block);
}

}
