/*
 * Keeps a fractional number of stacks, shows it rounded on the effect's base key and shrinks it by
 * a percentage with a looping timer. Ended attacks of the hero put their targets into a set that
 * serves twice: the death of such a monster adds a stack, and hitting one again gives a chance of
 * an additional base attack on a monster outside the set. Each frame also measures how long the
 * shown stacks have stayed at their maximum and raises a user stat when that time is a new record.
 */
#include "game/effects/heroes/hobbelgrund/hobbelgrunds_spikey_handler.h"

#include "base/number.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/description_keywords.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

HobbelgrundsSpikeyHandler::HobbelgrundsSpikeyHandler()
{
    reduction.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void HobbelgrundsSpikeyHandler::AddEffect()
{
    using H = HobbelgrundsSpikeyHandler;
    shownStacks = effect->BaseEffectKey().Stacks();
    // Without stacks to show nothing is registered, so Update can use shownStacks without testing
    // it.
    if (!hero || !shownStacks)
        return;
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    // Taken before the deactivation, because MonsterDeactivated removes the monster from the set
    // that MonsterKilled still has to search.
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    SetStacks(0);
    StartTimer(
        reduction, SafeRead::Float(Data(), "stack_reduction_time"_sym), Bind<&H::Dwindle>(this), engine::Repeat::Loop);
}

void HobbelgrundsSpikeyHandler::RemoveEffect()
{
    known.Clear();
    SetStacks(0);
}

std::string HobbelgrundsSpikeyHandler::GetCooldownDesc() const
{
    return DescriptionKeywords::Count(base::ToInt32(base::RoundEven(reduction.TimeLeft())),
        {"1_second_until_next_reduction"_sym, "1 second until next reduction", "seconds_until_next_reduction"_sym,
            "$timeLeft seconds until next reduction", "$timeLeft"});
}

// --- The stacks

std::int32_t HobbelgrundsSpikeyHandler::MaxStacks() const
{
    return SafeRead::Int(Data(), "max_stacks"_sym);
}

void HobbelgrundsSpikeyHandler::SetStacks(double to)
{
    // Only the shown count is rounded. With a reduction of 10 percent, 4 stacks become 3.6, shown
    // as 4, and then 3.24, shown as 3. If the rounded value were kept, they would stay at 4
    // forever.
    stacks = to;
    if (shownStacks)
        shownStacks->SetStackCount(base::RoundEven(to));
}

void HobbelgrundsSpikeyHandler::Dwindle()
{
    SetStacks(stacks * (1 - SafeRead::Double(Data(), "stack_reduction_amount"_sym) / 100));
}

void HobbelgrundsSpikeyHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    // The shown count decides: with a maximum of 10, an exact value of 9.6 is shown as 10 and
    // still counts. Falling below starts the time anew.
    secondsAtMaximum = shownStacks->StackCount() < MaxStacks() ? 0 : secondsAtMaximum + elapsed;
    const std::int32_t seconds = base::ToInt32(base::RoundEven(secondsAtMaximum));
    UserStatHandler& stats = StatHandler();
    if (seconds <= stats.HobbelgrundMaxedStacksTime)
        return;
    stats.HobbelgrundMaxedStacksTime = seconds;
    stats.StatChanged("HobbelgrundMaxedStacksTime"_sym);
}

void HobbelgrundsSpikeyHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    // The set is filled only when an attack ends, so a monster that dies from his first hit may
    // not be in it yet. The test of the last blow covers that case.
    if (blow.Hero == hero || known.Contains(&monster))
        SetStacks(std::min<double>(MaxStacks(), stacks + 1));
}

void HobbelgrundsSpikeyHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    known.Remove(&monster);
}

// --- Another attack

void HobbelgrundsSpikeyHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.TargetSource())
        return;
    // The flag is cleared by whichever attack of his ends next, so an additional attack brings no
    // other, but the usual one after it can.
    const bool mayStrikeAgain = !std::exchange(isAdditional, false) && attack.IsBaseAttack();
    bool strikes = false;
    for (Monster* const monster : attack.TargetSource()->GetMonsters())
        if (!known.Add(monster) && !strikes && mayStrikeAgain)
            strikes = StrikesAgain();
    if (!strikes || !Character())
        return;
    isAdditional = true; // its end may come within the call
    // If the attack doesn't start, no end follows that would clear the flag, and the next usual
    // attack would lose its chance.
    if (!Character()->Attack(
            *hero, *hero->BaseAttack(), true, {}, {}, Bind<&HobbelgrundsSpikeyHandler::ChooseUnknown>(this)))
        isAdditional = false;
}

bool HobbelgrundsSpikeyHandler::StrikesAgain() const
{
    const Quad chance = hero->EffectKeys().GetEffectKeyValue("spikey_bonus_attacks"_sym, "amount"_sym, 0,
        EffectKeyCombineMode::Additive, controller->ControllerQueryParams());
    return chance > 0 && engine::Utils::RandomDouble() < static_cast<double>(chance) / 100;
}

void HobbelgrundsSpikeyHandler::ChooseUnknown(MonsterTargetSource& targets) const
{
    std::vector<Monster*> except;
    for (const Weak<Monster>& monster : known)
        if (monster)
            except.push_back(monster);
    const MonsterList unknown = controller->GetArea().GetAllMonstersAvailableForDamage(
        MonsterDamageCategory::DPS, hero->Slot()->SlotBasePosition().x, except);
    // When all available monsters are known already, no target is added here.
    if (const auto chosen = engine::Utils::GetRandom(unknown))
        targets.AddManualBaseTarget(**chosen, 1);
}

}
