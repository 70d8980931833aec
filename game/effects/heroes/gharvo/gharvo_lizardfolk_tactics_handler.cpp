/*
 * Marks monsters that Gharvo hits with attacks other than his ultimate, and rewards the heroes who
 * hit them. MonsterHit marks first and rewards afterwards, so his marking hit earns the rewards
 * too: a shorter wait for the next attack and, with the right upgrades, a place in the count of
 * recent attackers and a shield. A kill of a marked monster may also bring on the killer's next
 * attack. A mark lasts until the monster is deactivated or this effect is removed, while counted
 * heroes run out in Update.
 */
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler_v2.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

// IDs of upgrades, used both to look up their definitions and to find their active effects.
constexpr std::int32_t calculatedUpgrade = 2324, fightingSpiritUpgrade = 2325, rapidStrikeUpgrade = 2326;

// Reads the first effect of the upgrade's definition, so no active effect is needed. An unknown
// upgrade, or one without effects, gives 0.
float Seconds(std::int32_t upgrade, Symbol name)
{
    const UpgradeDef* const def = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgrade);
    const EffectDef* const first = def && def->HasEffects() ? def->EffectDefs.front().Get() : nullptr;
    return first ? SafeRead::Float(first->BaseEffectKeyParams->Data(), name) : 0;
}

}

void GharvoLizardfolkTacticsHandler::AddEffect()
{
    using H = GharvoLizardfolkTacticsHandler;
    if (!hero)
        return;
    overlay.GraphicID = SafeRead::Int(Data(), "overlay_graphic_id"_sym);
    overlay.OffsetY = -70;
    Json data;
    data.Set("remove_pre_attack"_sym, true);
    // The amount in this string is the plain one from the data; HurryNextAttack passes the
    // attacker's own when it begins the effect.
    faster = EffectDef::GetEffectDefFromString(
        base::Concat("next_attack_reduce_cooldown,", SafeRead::Double(Data(), "cooldown_buff"_sym)), data);
    listen(campaignEvents->AttemptingMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->HeroBenched, Bind<&H::HeroBenched>(this));
    // Listens before deactivation, because MonsterDeactivated drops the mark that MonsterKilled
    // tests.
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    shielded.Activate(engine::FrameTime::Game, Bind<&OstvarsGameController::ShouldGameTimersRun>(controller));
}

void GharvoLizardfolkTacticsHandler::RemoveEffect()
{
    shielded.Deactivate();
    // The set is emptied before the first overlay goes, so IsMarked is already false for all of
    // them during the loop.
    for (const Weak<Monster>& monster : std::exchange(marked, {}))
        if (monster)
            monster->RemoveOverlay(overlay, false);
    // Must come before the update, which writes the size of this dictionary and so brings the
    // stacks to 0.
    counted.Clear();
    UpdateCalculated();
}

bool GharvoLizardfolkTacticsHandler::IsMarked(Monster& monster) const
{
    return marked.Contains(&monster);
}

void GharvoLizardfolkTacticsHandler::MonsterHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    if (!monster.IsAlive() || !monster.Active() || !controller->Inited())
        return;
    // Only an unmarked monster gets an overlay, so further hits by him don't add a second one.
    if (&attacker == hero && !IsMarked(monster) && attack.GetAttackDef() && !attack.IsUltimate()) {
        marked.Add(&monster);
        monster.AddOverlay(overlay);
        GharvoLizardfolkTacticsHandlerV2::EndProtection(monster, controller->ControllerQueryParams());
    }
    if (!IsMarked(monster))
        return;
    HurryNextAttack(attacker);
    if (hero->IsUpgradePurchased(calculatedUpgrade)) {
        // A new hit renews the time and doesn't count the hero twice: with 2 of 10 seconds left he
        // goes back to 10.
        counted[&attacker] = Seconds(calculatedUpgrade, "calculated_stack_time"_sym);
        UpdateCalculated();
    }
    if (hero->IsUpgradePurchased(fightingSpiritUpgrade) && !shielded.IsOnCooldown(attacker))
        Shield(attacker);
}

void GharvoLizardfolkTacticsHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    if (marked.Remove(&monster))
        monster.RemoveOverlay(overlay, false);
}

// --- Rewards

void GharvoLizardfolkTacticsHandler::HurryNextAttack(Hero& attacker)
{
    const Symbol hurry = "next_attack_reduce_cooldown"_sym;
    // Starts from the value in the data, to which the attacker's own keys add.
    const Quad seconds = attacker.EffectKeys().GetEffectKeyValue("lizardfolk_tactics_additional_cooldown_reduction"_sym,
        {}, SafeRead::Double(Data(), "cooldown_buff"_sym), EffectKeyCombineMode::Additive,
        controller->ControllerQueryParams());
    // A buff from this source that still waits on the attacker is raised instead of joined by a
    // second. With 1 second pending, 1.5 replaces it and 0.5 changes nothing; either way no new
    // effect begins.
    for (EffectKey* const key : attacker.EffectKeys().GetEffectsByKey(hurry, ParentMode::DontIncludeParents))
        if (key->Source() == EffectSource()) {
            if (seconds > key->GetDefaultComputedAmount())
                key->ParentEffectKeyHandler().SetAmount(seconds);
            return;
        }
    if (const Ref<Effect> buff = Begin(faster, attacker, {.Amount = seconds}))
        buff->RemoveOnFinish();
}

void GharvoLizardfolkTacticsHandler::Shield(Hero& attacker)
{
    if (const EffectKeyHandler* const spirit
        = gameInstance->HeroHandler().GetActiveUpgradeEffectHandler(fightingSpiritUpgrade))
        attacker.ActivateTemporaryHP(static_cast<double>(spirit->GetSampleEffectAmount()), EffectSource());
    // The shield's size comes from the active upgrade effect, but the cooldown from the upgrade's
    // definition.
    shielded.SetCooldown(attacker, Seconds(fightingSpiritUpgrade, "fighting_spirit_cooldown"_sym));
}

void GharvoLizardfolkTacticsHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& last)
{
    Hero* const killer = last.Hero;
    const EffectKeyHandler* const strike
        = gameInstance->HeroHandler().GetActiveUpgradeEffectHandler(rapidStrikeUpgrade);
    if (!killer || !IsMarked(monster) || !hero->IsUpgradePurchased(rapidStrikeUpgrade) || !strike
        || strike->AllEffectKeys().empty())
        return;
    const Ref<EffectKey> first = strike->AllEffectKeys().front();
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    const Symbol chance = "chance"_sym;
    // The chance of the upgrade's first effect key is the base, and buffs on the killer, who may
    // be any hero, add to it.
    const Quad percent = killer->EffectKeys().GetEffectKeyValue("rapid_strike_chance_buff"_sym, chance,
        first->GetEffectKeyValue(0, &query, EffectKeyCombineMode::Additive, nullptr, chance),
        EffectKeyCombineMode::Additive, query);
    // With a chance of 25, a draw of 0.2 makes 20 and goes on, while 0.25 makes 25 and ends here.
    if (engine::Utils::RandomDouble() * 100 >= static_cast<double>(percent))
        return;
    if (AttackDef* const base = killer->BaseAttack())
        base->SetCooldownTimer(0);
    killer->ForceAttackNext = true;
    campaignEvents->FireGharvoRapidStrikeTriggered(*killer);
    // The ultimate is brought nearer, not made ready: with 20 seconds left and a reduction of 5,
    // 15 remain.
    if (AttackDef* const ultimate = killer->UltimateAttack())
        ultimate->SetCooldownTimer(
            ultimate->CooldownTimer() - SafeRead::Float(first->Data(), "ult_reduce_seconds"_sym));
}

// --- Heroes who count for Calculated

void GharvoLizardfolkTacticsHandler::HeroBenched(ActiveCampaignData&, Hero& benched)
{
    if (counted.Remove(&benched))
        UpdateCalculated();
}

// Time left is counted down only while game timers run, so a halt in them doesn't cost a hero his
// place.
void GharvoLizardfolkTacticsHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    // Stacks are written once after the loop, and only if somebody ran out in this frame.
    bool fewer = false;
    for (auto& [attacker, left] : counted)
        if ((left -= elapsed) <= 0)
            fewer |= counted.Remove(Weak<Hero>(attacker));
    if (fewer)
        UpdateCalculated();
}

// One stack for each counted hero, however many marked monsters he has hit. Without an active
// upgrade effect there is nothing to write to.
void GharvoLizardfolkTacticsHandler::UpdateCalculated()
{
    if (EffectStacks* const stacks = gameInstance->HeroHandler().GetActiveUpgradeEffectStacks(calculatedUpgrade))
        stacks->SetStackCount(static_cast<double>(counted.Count()));
}

}
