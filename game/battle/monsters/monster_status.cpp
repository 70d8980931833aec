/*
 * Keeps the state of a monster that is stunned, taunted or growing in power, and tells the rest of
 * the game through events and popups. A stun pauses the monster until its timer or EndStun ends
 * it. Taunts are a list of hero IDs, the latest last, from which a target is picked; reverse
 * taunts steer the choice away from certain slots. Power grows by a timer that IncreasePower
 * starts anew after each stack, and damage is worked out from the stack count.
 */
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"

#include <ranges>

// Stun, taunt and power.
namespace game
{

namespace
{

constexpr std::int32_t usualStunGraphic = 1509;

}

bool Monster::Stun(float seconds, std::optional<std::int32_t> stunGraphic, bool allowExtendStun, IEffectSource* source,
    bool fireStunnedChangedEvent)
{
    seconds *= static_cast<float>(effects.GetEffectChainValue("monster_stun_duration_mod"_sym, 1, Query()));
    // Recorded before the checks below, so even a stun that is then blocked or refused is added
    // and reported.
    stunTimes.push_back(seconds);
    Events().FireMonsterStunStacksChanged(*this, StunStacks());
    // Only a stun that comes from a hero's attack can be blocked this way, and only by a key that
    // names that hero.
    if (const Hero* hero = OstvarsObjects::GetThisAs<Hero>(source);
        hero && OstvarsObjects::IsThis<HeroAttackInstance>(source))
        for (const EffectKey* key :
            effects.GetEffectsByKey("block_stun_from_hero_attack"_sym, ParentMode::IncludeParents))
            if (SafeRead::Int(key->Data(), "hero_id"_sym) == hero->Def().ID)
                return false;
    if (!def->AllowStun)
        return false;
    const bool extends = stunned;
    if (extends) {
        // An extension replaces the time left and doesn't add to it: with 2 seconds left, a stun
        // of 3 makes it 3, and one of 1 is refused.
        if (!allowExtendStun || stunTimer.TimeLeft() >= seconds)
            return false;
        stunTimer.SetTime(seconds);
        // Taken off while stunnedOverlay still holds the old graphic, since ShowStunnedAnimation
        // overwrites it.
        RemoveOverlay(stunnedOverlay, false);
    } else
        stunned = true;
    ShowStunnedAnimation(stunGraphic.value_or(0));
    // An extended stun is already paused, and its timer keeps the callback it was started with.
    if (!extends) {
        Pause();
        stunTimer.Start(seconds, Bind<&Monster::StunDone>(this));
    }
    if (fireStunnedChangedEvent)
        Events().FireMonsterStunnedChanged(
            *this, source, extends ? MonsterStunState::Extended : MonsterStunState::Added);
    return true;
}

float Monster::StunTimeLeft() const
{
    return stunTimer.Active() ? stunTimer.TimeLeft() : 0;
}

void Monster::ShowStunnedAnimation(std::int32_t graphicID)
{
    if (IsHeadless())
        return;
    stunnedOverlay.OffsetY = -10;
    // Stun passes 0 when no graphic was asked for, which ends up here as the usual one.
    stunnedOverlay.GraphicID = graphicID < 1 ? usualStunGraphic : graphicID;
    if (!GetOverlay(stunnedOverlay, false))
        AddOverlay(stunnedOverlay);
}

void Monster::EndStun(bool resume)
{
    stunned = false;
    stunTimer.Stop();
    // Without resume the stun ends but the monster stays as it is, paused or not.
    if (resume && Paused())
        Resume();
    else if (resume && !graphic->isPlaying()) // the monster has been resumed meanwhile, and walks
        ResumeAnimation();
    RemoveOverlay(stunnedOverlay, false);
    Events().FireMonsterStunnedChanged(*this, nullptr, MonsterStunState::Finished);
}

// --- Taunt

void Monster::Taunt(std::int32_t heroID)
{
    const bool isKilled = !HasHealth() && IsInFinalHealthRange(); // the blow that taunts may be its last
    if (isKilled || (IsTaunted() && taunters.back() == heroID))
        return;
    // Each hero is listed once, at the place of the last taunt: with 3 and 7 listed, a new taunt
    // by 3 gives 7, 3.
    std::erase(taunters, heroID);
    taunters.push_back(heroID);
    PopMonsterText(PopTextInfo::DefaultTaunt());
    tauntWaits = InAttackingAnimation();
    UpdateAttackTarget();
}

FormationSlot* Monster::TauntTarget(AttackTarget target) const
{
    const Formation& formation = controller.GetFormation();
    // The latest taunter comes first. One who has no slot, or whose slot yields no target of this
    // kind, is passed over for the one before, and null means that no taunter can be attacked.
    for (const std::int32_t heroID : taunters | std::views::reverse)
        if (FormationSlot* slot = formation.GetSlotByHeroID(heroID))
            if (FormationSlot* found = formation.GetAttackTarget(target, {}, std::array{slot}))
                return found;
    return nullptr;
}

// Finds a target outside the slots whose heroes carry a reverse taunt. Null means either that
// there is no such hero or that nobody else can be attacked; the event is fired only if a target
// was found.
FormationSlot* Monster::ReverseTauntTarget(AttackTarget target)
{
    const Formation& formation = controller.GetFormation();
    std::vector<FormationSlot*> avoided;
    Set<std::int32_t> heroIDs;
    for (FormationSlot* slot : formation.Slots())
        if (Hero* hero = slot->GetHero())
            for (const EffectKey* key : hero->EffectKeys().GetEffectsForOutput(
                     "monster_reverse_taunt_mod"_sym, ParentMode::IncludeParents, &Query())) {
                // A hero may have several such keys. They are visited in a row, so comparing with
                // the last slot is enough to list it once.
                if (avoided.empty() || avoided.back() != slot)
                    avoided.push_back(slot);
                // The key may come from another hero than the one it protects; the event names the
                // sources.
                if (const Hero* source = OstvarsObjects::GetThisAs<Hero>(key->Source()))
                    heroIDs.Add(source->Def().ID);
            }
    FormationSlot* const found = avoided.empty() ? nullptr : formation.GetAttackTarget(target, avoided);
    if (found)
        Events().FireMonsterReverseTaunted(*this, heroIDs);
    return found;
}

// --- Power: monsters that are held up grow stronger

void Monster::StartPowerBoosting()
{
    if (isStatic)
        return;
    isPowerBoosting = true;
    SetPowerBoostTimer();
}

float Monster::PowerBoostDuration() const
{
    const GameRules* rules = controller.CurrentRules();
    const Quad usual = rules ? rules->MonsterBaseStats.PowerBoostTime : MonsterBaseStatsData().PowerBoostTime;
    const Quad speed = effects.GetEffectChainValue("monster_power_boost_timer_speed_mod"_sym, 1, Query());
    const Quad time = effects.GetEffectChainValue("monster_enrage_timer_mod"_sym, usual, Query());
    // A time of 10 at speed 2 gives 5 seconds. At speed 0 or below there is no division, and the
    // wait becomes so long that the next stack never comes in practice.
    return speed > Quad() ? static_cast<float>(time / speed) : std::numeric_limits<float>::max();
}

void Monster::SetPowerBoostTimer()
{
    // A running timer is left alone, so a repeated call doesn't put off the next stack.
    if (!powerBoostTimer.Active())
        powerBoostTimer.Start(PowerBoostDuration(), Bind<&Monster::IncreasePower>(this));
}

void Monster::IncreasePower()
{
    ++powerBoostStacks;
    Events().FirePowerBoostHappened();
    // The count has to be raised before this. Starting from the base damage keeps earlier stacks
    // from being multiplied in again.
    def->AttackDPS = GetPowerBoostMult() * def->BaseAttackDPS;
    PowerBoostScaleUp(1.01f, 0.2f);
    SetPowerBoostTimer();
    ShowPower(false);
}

double Monster::GetPowerBoostMult() const
{
    const GameRules* rules = controller.CurrentRules();
    if (!rules)
        return 1;
    const MonsterBaseStatsData& stats = rules->MonsterBaseStats;
    // With a rate of 1.5 and 2 stacks, the first way gives 1.5 * 1.5 = 2.25 and the second 1.5 * 2
    // + 1 = 4. Both give 1 without stacks.
    return stats.PowerBoostMultiplicative ? std::pow(stats.PowerBoostGrowthRate, powerBoostStacks)
                                          : stats.PowerBoostGrowthRate * powerBoostStacks + 1;
}

void Monster::PowerBoostScaleUp(float amount, float seconds)
{
    powerScale *= amount;
    CalculateMonsterScale();
    // Each half starts from the size shown at that moment, so a boost during an earlier one
    // doesn't jump. The first half goes 0.05 beyond the new scale, the second settles on it.
    const auto grow = [this, seconds](float to) {
        powerScaleTween.Init(
            Bind<&Monster::SetGraphicScale>(this), engine::SimpleTween::EaseLinear, graphic->ScaleY(), to, seconds / 2);
    };
    grow(scale + 0.05f);
    powerScaleTween.OnFinish = Bind(this, [this, grow] {
        grow(scale);
        powerScaleTween.OnFinish = Bind<&Monster::UpdateScale>(this);
    });
}

void Monster::PowerBoostSpeedChanged()
{
    if (!powerBoostTimer.Active())
        return;
    // The share of the wait that is left is kept: 4 of 10 seconds left becomes 2 of 5.
    const float left = powerBoostTimer.Duration() > 0 ? powerBoostTimer.TimeLeft() / powerBoostTimer.Duration() : 0;
    const float duration = PowerBoostDuration();
    powerBoostTimer.Start(duration, Bind<&Monster::IncreasePower>(this));
    // Has to follow Start, which begins a whole new wait.
    powerBoostTimer.SetTime(left * duration);
    if (powerBoostStacks > 0) // "1x" would say nothing
        ShowPower(true);
}

void Monster::ShowPower(bool reset)
{
    if (UIController* ui = controller.GameScreen().GetUIController())
        ui->ShowBossPowerupPopup(*this, GetPowerBoostMult(), reset);
}

void Monster::HidePower()
{
    if (UIController* ui = controller.GameScreen().GetUIController())
        ui->HideBossPowerupPopup(*this);
}

}
