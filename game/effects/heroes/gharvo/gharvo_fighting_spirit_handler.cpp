/*
 * Gives temporary hit points to a hero whose hit lands on a marked monster, then puts that hero on
 * cooldown. The mark is read through a static test on the monster, so this handler needs no link
 * to the one that sets it. ApplyTempHpTo can also be called from outside, and neither reads nor
 * starts the cooldown.
 */
#include "game/effects/heroes/gharvo/gharvo_fighting_spirit_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler_v2.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

void GharvoFightingSpiritHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackSingleHit, Bind<&GharvoFightingSpiritHandler::SingleHit>(this));
    cooldowns.Activate(engine::FrameTime::Game, Bind<&OstvarsGameController::ShouldGameTimersRun>(controller));
}

void GharvoFightingSpiritHandler::RemoveEffect()
{
    cooldowns.Deactivate();
}

void GharvoFightingSpiritHandler::SingleHit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& target)
{
    const Monster* const monster = target.GetMonster();
    Hero* const attacker = attack.Source()->AsHero();
    // Hits without a monster, or from a source that isn't a hero, earn nothing.
    if (!monster || !GharvoLizardfolkTacticsHandlerV2::IsMonsterMarked(*monster) || !attacker
        || cooldowns.IsOnCooldown(*attacker))
        return;
    ApplyTempHpTo(*attacker);
    cooldowns.SetCooldown(*attacker, SafeRead::Float(Data(), "cooldown_seconds"_sym));
}

void GharvoFightingSpiritHandler::ApplyTempHpTo(Hero& shielded)
{
    auto health = static_cast<double>(effectKey->GetDefaultComputedAmount());
    // With an amount of 1000 and a bonus of 50, a tank gets 1000 * (1 + 50 / 100) = 1500.
    if (shielded.HasTag("tanking"_sym))
        health *= 1 + SafeRead::Double(Data(), "tank_bonus_percent"_sym) / 100;
    shielded.ActivateTemporaryHP(health, effect->Source());
    UserEvents().FireSimpleEvent(*gameInstance, "GharvoFightingSpiritShieldGained"_sym);
}

}
