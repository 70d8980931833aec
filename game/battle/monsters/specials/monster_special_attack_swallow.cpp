/*
 * Takes a hero out of the formation, holds him in the monster and puts him back. Both kinds of
 * activation come to ActivateSwallow, which either ends the attack on the spot or starts Swallow;
 * that sets up the state, the listeners and the frame callback. From then on Update counts the
 * timers down and MonsterDamaged adds up the damage. The ways out meet in Finish, which frees the
 * hero through the virtual Regurgitate before it lets go of source and target. The swallows of a
 * party share one list in the simulation context.
 */
#include "game/battle/monsters/specials/monster_special_attack_swallow.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/rules/game_rules.h"

namespace game
{

namespace
{

constexpr float barWidth = 200;

// Shared by the handlers of different monsters, so that one can see whether another holds a hero.
// The order of entries matters to RestoreSequences.
struct SwallowedHeroes : base::Object {
    std::vector<Weak<MonsterSpecialAttackSwallow>> HeldBy; // of the party, the oldest first
};

std::vector<Weak<MonsterSpecialAttackSwallow>>& SwallowsOf(OstvarsGameController& controller)
{
    return controller.GetSimContext().Get<SwallowedHeroes>().HeldBy;
}

}

// Runs at each activation and sets every option anew, because handlers come from a pool and may
// still carry the options of an earlier use.
void MonsterSpecialAttackSwallow::ReadDetails(const Json& details)
{
    blockInfo.GreyscaleBlocked = true;
    blockInfo.BlockedPortraitGraphic = SafeRead::Int(details, "block_portrait_id"_sym, 13093);
    progressBarOffsetY = SafeRead::Float(details, "progress_bar_offset_y"_sym);
    unswallowAfterTime = SafeRead::Bool(details, "unswallow_after_time"_sym, true);
    useOtherAttacks = SafeRead::Bool(details, "use_other_attacks"_sym, true);
    multipleSwallows = SafeRead::Bool(details, "multiple_swallows"_sym);
    damageOverTime = SafeRead::Bool(details, "damage_over_time"_sym);
    // Here this flag just turns on the health bar. The release on death comes from Digest, which
    // depends on damageOverTime.
    showsHealth = SafeRead::Bool(details, "release_when_hero_dies"_sym);
    releaseAfterDamage = SafeRead::Bool(details, "release_after_damage"_sym);
    // The sum of damage starts at 0 and so is not below the default of -1: without an amount, the
    // first counted hit releases the hero.
    releaseDamageAmount = SafeRead::Float(details, "release_damage_amount"_sym, -1);
    damageTimerMax = SafeRead::Float(details, "damage_timer"_sym, 1);
    prioritizeSwallow = SafeRead::Bool(details, "prioritize_swallow"_sym, true);
    overrideSequences = details.Has("sequence_overwrites"_sym);
    if (overrideSequences) {
        // Starts from a fresh definition, so that no pose of an earlier use stays where the
        // details name none.
        swallowedSequences = AnimationSequencesDef();
        swallowedSequences.ReadData(details["sequence_overwrites"_sym]);
    }
}

bool MonsterSpecialAttackSwallow::ActivateMelee(const Json& details)
{
    source->SetAnimation("attack"_sym);
    return !source || ActivateSwallow(details); // a fatal hit may end with the pose
}

bool MonsterSpecialAttackSwallow::ActivateSwallow(const Json& details)
{
    ReadDetails(details);
    attack = source->CurrentAttack();
    // Without multipleSwallows the limit holds for the whole party: while one monster has a hero
    // inside, the attack of a second one ends here without a hit.
    if (!target || (!multipleSwallows && !SwallowsOf(*controller).empty())) {
        CallOnDone();
        return true;
    }
    // Such a hero takes the ordinary hit instead. Finish then finds no swallowed hero, so
    // Regurgitate returns early and what remains is to enable the attack again.
    if (target->IsEscort() || TargetResists(details)) {
        HitTarget();
        PreferThisAttack();
        Finish();
        return true;
    }
    Swallow(details);
    return true;
}

// The override stands just while the attacks are evaluated and is taken back right after. Must
// come before Finish, which clears both attack and source.
void MonsterSpecialAttackSwallow::PreferThisAttack()
{
    if (!prioritizeSwallow || !attack)
        return;
    source->SetOverrideAttack(attack);
    source->EnableAttack(attack->ID, true);
    source->ReevaluateAttacks();
    source->SetOverrideAttack(nullptr);
}

void MonsterSpecialAttackSwallow::Swallow(const Json& details)
{
    SwallowsOf(*controller).emplace_back(this);
    swallowedHero = target;
    // Noted before the slot is emptied below, since Regurgitate needs it to put him back in the
    // same place.
    swallowedHeroSlotID = target->SlotID();
    // Digestion lowers this copy. The hero's own health stays as it is until he dies or comes out
    // through damage.
    heroesCurrentHealth = target->Health();
    damageTimer = damageTimerMax;
    damageTakenSinceSwallow = {};
    // Holds the monster still while it is full. Regurgitate takes both settings back.
    if (!useOtherAttacks) {
        source->SetPauseAttacks(true);
        source->SetManuallyMovingMonster("swallow"_sym, true);
    }
    // The poses now shown are saved before they are replaced. They may already be those of an
    // earlier swallow, which RestoreSequences takes into account.
    if (overrideSequences) {
        AnimationSequencesDef::CopyFromTo(source->AnimationFrames(), defaultSequences);
        AnimationSequencesDef::CopyFromTo(swallowedSequences, source->AnimationFrames());
    }
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    listen(events.AreaChanged, Bind<&MonsterSpecialAttackSwallow::Finish>(this));
    if (releaseAfterDamage)
        listen(events.MonsterDamaged, Bind<&MonsterSpecialAttackSwallow::MonsterDamaged>(this));
    engine::EnterFrameManager::Instance().Add(this, Bind<&MonsterSpecialAttackSwallow::Update>(this));

    QuellaneGameInstance& party = controller->GameInstance();
    target->UpdateBlocked(&party, "swallowed"_sym, true, &blockInfo, false);
    // The slot is cleared only when the party really counts him as blocked after the update;
    // otherwise he keeps his place.
    if (FormationSlot* const slot = target->Slot(); slot && target->IsBlocked(&party))
        slot->Init(nullptr);
    if (unswallowAfterTime) {
        timeRemaining = SwallowTime(details);
        timeBar.Show(*controller, *source, timeRemaining, barWidth);
    }
    if (showsHealth) {
        healthBar.Show(*controller, *source, target->MaxHealth(), barWidth);
        healthBar.SetValue(heroesCurrentHealth, false);
    }
}

// A time from the game rules wins over the one in the details and loses its fraction: 7.9 becomes
// 7. The time from the details is used as it is.
float MonsterSpecialAttackSwallow::SwallowTime(const Json& details) const
{
    const GameRules* const rules = controller->CurrentRules();
    if (const Json* const byRules
        = rules ? rules->GetSpecialAttackHandlerOverride("swallow"_sym, "swallow_time"_sym) : nullptr)
        return std::trunc(byRules->To<float>(10));
    return SafeRead::Float(details, "swallow_time"_sym, 10);
}

void MonsterSpecialAttackSwallow::Update(float elapsed)
{
    if (!source || !source->IsAlive())
        return Finish();
    // While the game timers stand still nothing counts down, but the bars still follow the
    // monster.
    if (!controller->ShouldGameTimersRun())
        elapsed = 0;
    // The timer starts again from its full length and drops the overshoot. With a length of 1 and
    // frames of 0.3 it goes 0.7, 0.4, 0.1, -0.2, so the hero is digested at every fourth frame.
    if (damageOverTime && (damageTimer -= elapsed) <= 0) {
        damageTimer = damageTimerMax;
        Digest();
        // Digest may have killed the hero and run Finish, after which source is null and must not
        // be used below.
        if (!swallowedHero)
            return;
    }
    if (unswallowAfterTime && (timeRemaining -= elapsed) <= 0) {
        PreferThisAttack();
        return Finish();
    }
    const Vector2 place = {0, progressBarOffsetY};
    timeBar.Update(timeRemaining, place, source->Z() + 1);
    healthBar.Update(heroesCurrentHealth, place, source->Z() + 1);
}

// A hero with 100 health and 30 damage a time goes to 70, 40, 10 and -20, and so dies at the
// fourth call.
void MonsterSpecialAttackSwallow::Digest()
{
    heroesCurrentHealth -= source->AttackDamageTo(swallowedHero);
    healthBar.SetValue(heroesCurrentHealth, true);
    if (heroesCurrentHealth > 0)
        return;
    swallowedHero->KillHero(true);
    Finish();
}

void MonsterSpecialAttackSwallow::MonsterDamaged(ActiveCampaignData&, Monster& monster, Quad, Quad taken)
{
    if (&monster != source)
        return;
    // The event comes for other monsters too, hence the check above. For armored ones the damage
    // is turned into segments: with 1000 health and 5 segments one is worth 200, so 400 damage
    // counts as 2. The conditions also keep the division away from zero.
    if (monster.CurrentHealthRange().HealthType == MonsterHealthType::ArmorBased && monster.ArmorTotal() != 0
        && monster.MaxHealth() > Quad())
        taken /= monster.MaxHealth() / double(monster.ArmorTotal()); // counted in segments
    damageTakenSinceSwallow += taken;
    if (damageTakenSinceSwallow < Quad(releaseDamageAmount))
        return;
    // Coming out through damage hands the digested health to the hero. When the time is up or the
    // monster dies, this step is left out and his own health stands.
    if (damageOverTime && swallowedHero)
        swallowedHero->SetHealth(heroesCurrentHealth);
    Finish();
}

// Listeners and frame callback go first, so that nothing calls back into the handler while the
// hero is being freed. Regurgitate has to run while source is still set.
void MonsterSpecialAttackSwallow::Finish()
{
    listen.Clear();
    engine::EnterFrameManager::Instance().Remove(this);
    Regurgitate();
    if (const Ref<AttackDef> used = std::exchange(attack, nullptr); source && used)
        source->EnableAttack(used->ID, true);
    timeBar.Hide();
    healthBar.Hide();
    source = nullptr;
    target = nullptr;
    CallOnDone();
}

// The exchange makes a repeated call harmless: the second one finds no hero and returns.
void MonsterSpecialAttackSwallow::Regurgitate()
{
    const Weak<Hero> hero = std::exchange(swallowedHero, nullptr);
    if (!hero)
        return;
    // Must come before the entry is erased, because the search for later swallows starts at this
    // handler's own place in the list.
    if (source && overrideSequences)
        RestoreSequences();
    std::erase(SwallowsOf(*controller), this);
    if (source) {
        source->SetManuallyMovingMonster("swallow"_sym, false);
        source->SetPauseAttacks(false);
        source->SetAnimation("idle"_sym);
    }
    hero->UpdateBlocked(&controller->GameInstance(), "swallowed"_sym, false, &blockInfo, false);
    const auto& slots = controller->GetFormation().Slots();
    // Another hero of the same seat may have joined in the meantime. Then the freed one is
    // unblocked but stays out of the formation.
    const bool seatTaken = std::ranges::any_of(slots, [&](const FormationSlot* slot) {
        return slot->GetHeroDef() && slot->GetHeroDef()->SeatID == hero->Def().SeatID;
    });
    if (!seatTaken && swallowedHeroSlotID >= 0 && std::size_t(swallowedHeroSlotID) < slots.size())
        slots[std::size_t(swallowedHeroSlotID)]->Init(hero);
}

// While a later swallow goes on, its poses stay. It then restores what this one had found.
void MonsterSpecialAttackSwallow::RestoreSequences()
{
    AnimationSequencesDef& shown = source->AnimationFrames();
    const auto& swallows = SwallowsOf(*controller);
    // Suppose A swallows and then B, on the same monster: A has saved the normal poses, B those of
    // A. If A ends first, B's saved poses become the normal ones and the monster keeps showing
    // B's. If B ends first, no later entry is found and A's poses are shown again.
    const auto next
        = std::find_if(std::find(swallows.begin(), swallows.end(), this), swallows.end(), [&](const auto& other) {
              return other != this && other && other->overrideSequences && other->source
                  && &other->source->AnimationFrames() == &shown;
          });
    AnimationSequencesDef::CopyFromTo(defaultSequences, next == swallows.end() ? shown : (*next)->defaultSequences);
}

// A hero with 80 health loses 40. This has to precede the base method, which clears the swallowed
// hero; with no hero inside nothing is taken.
void MonsterSpecialAttackDruzeldaSwallow::Regurgitate()
{
    if (Hero* const hero = SwallowedHero())
        hero->ChangeHealthBy(-0.5 * hero->Health(), true, nullptr, false);
    MonsterSpecialAttackSwallow::Regurgitate();
}

}
