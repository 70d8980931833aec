/*
 * Takes one attack of a hero from a pool, runs it through its animation and any chained attacks,
 * and gives it back. GetNewAttack fills the instance and Start must follow: it settles the stun, a
 * possible replacement and the damage, then begins the animation. When that ends, the next attack
 * of the chain starts in the same instance, or the caller is told and the use is given up. The
 * instance goes back to the pool when its count of uses reaches zero, and its pointers are null
 * from then on. The target source and the effect source are built from the current attack, so they
 * are made anew when it changes.
 */
#include "game/battle/heroes/hero_attack_instance.h"

#include "base/log.h"
#include "base/random.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/rules/game_rules.h"
#include "game/visuals/characters/attack_animation_table.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/return_to_formation.h"

namespace game
{

// From the start of an attack to its end. hero_attack_damage.cpp has its hits, hero_attack_effects.cpp what they put
// on monsters.

namespace
{

// Whether the hero has this effect already. One that is written inside a key is read anew for each attack, so what it
// does counts, not its id.
bool HasEffectFrom(const IEffectSource* source, const EffectDef& effectDef, Hero& hero)
{
    const EffectKeyParams& base = *effectDef.BaseEffectKeyParams;
    // The keys are narrowed by name first, then compared by source and by the text of the effect.
    for (const EffectKey* key :
        hero.EffectKeys().GetEffectsByKey(base.OriginalEffectKey, ParentMode::DontIncludeParents))
        if (key->Source() == source
            && key->ParentEffect().Def().BaseEffectKeyParams->OriginalEffectString == base.OriginalEffectString)
            return true;
    return false;
}

}

// A part of the party's context. It holds the attacks that run; Weak ones end when an attack comes back.
class HeroAttackInstance::Pool : public base::Object
{
public:
    engine::ObjectPool<HeroAttackInstance, OstvarsGameController&> Idle;
    Set<Ref<HeroAttackInstance>> Running;
};

HeroAttackInstance::HeroAttackInstance(OstvarsGameController& controller) : controller(controller) { }

// The reference doesn't own the instance; the pool's set of running attacks keeps it alive until
// its last use is finished.
HeroAttackInstance& HeroAttackInstance::GetNewAttack(OstvarsGameController& controller, FormationCharacter& character,
    Hero& hero, AttackDef& attack, bool isRegularHeroAttack, TargetsCallback chooseTargets)
{
    Pool& pool = controller.GetSimContext().Get<Pool>();
    const Ref<HeroAttackInstance> instance = pool.Idle.GetNextObject(controller);
    pool.Running.Add(instance);
    instance->Init(character, hero, attack, isRegularHeroAttack, std::move(chooseTargets));
    // This one use belongs to the attack itself. It is given up when the start fails, when the
    // animation ends without a next attack, or after the return to the formation.
    instance->uses = 1;
    return *instance;
}

void HeroAttackInstance::Init(
    FormationCharacter& ofCharacter, Hero& ofHero, AttackDef& attack, bool isRegular, TargetsCallback choose)
{
    character = &ofCharacter;
    hero = &ofHero;
    isRegularHeroAttack = isRegular;
    // The attack may decide this for itself; otherwise regular attacks count and others don't.
    countsForBUD = attack.ForceCountForBUD.value_or(isRegular);
    chooseTargets = std::move(choose);
    IsAsyncAttack = false;
    AttackDef* const own = hero->OwnAttack(attack.ID);
    // The hero's own definition goes before the one passed in. It has to be set before the loop
    // below, because a roll compares the key's list of attack IDs with it.
    attackDef = originalAttackDef = own ? own : &attack;
    // Runs over a copy, so the hero's set may change while keys are rolled. The first key that
    // acts ends the search, even if the hero doesn't have the attack it names.
    for (EffectKey* key : Set(hero->AttackAnimationChangers()))
        if (key->Data().Has("alternate_attack_def"_sym) && CheckShouldApplyEffect(*key) > 0) {
            if (AttackDef* other = hero->OwnAttack(SafeRead::Int(key->Data(), "alternate_attack_def"_sym)))
                attackDef = originalAttackDef = other;
            break;
        }
    // Release removes this again. Otherwise an idle instance would go on listening, and a reused
    // one would count its damage twice.
    controller.ActiveCampaign().EventDispatcher().InstrumentMonsterDamage.Add(
        Bind<&HeroAttackInstance::MonsterDamaged>(this));
    InitNextInChain(*attackDef, false);
}

// Makes "next" the current attack. The original attack, the remembered rolls and the effects
// already applied are left as they are, so they hold for the whole chain.
void HeroAttackInstance::InitNextInChain(AttackDef& next, bool chooseDifferentTargets)
{
    MonsterList except;
    // Read before the target source is replaced below, since the old one knows whom the last
    // attack was aimed at.
    if (chooseDifferentTargets && targets)
        except = targets->GetMonsters();
    attackDef = &next;
    randomMonsterEffectIndex.reset();
    MakeTargetSource(except);
    MakeSource();
    // The new source's identity marks this step of the chain. A replacement makes another source
    // but keeps the turn.
    turn = source->GetIdentity();
}

// An attack with the target CHAINSOURCE strikes the targets of the attack before it.
void HeroAttackInstance::MakeTargetSource(Monsters except)
{
    // If there was no attack before it, the targets stay null, which StartInternal treats as
    // having none.
    if (attackDef->Target == AttackTarget::CHAINSOURCE)
        return;
    targets = New<MonsterTargetSource>(*attackDef, controller.GetArea(), *this);
    // Has to come before the update, so that the caller's choice is in place when the list is
    // built. It is used up by the first target source, and later ones choose for themselves.
    if (chooseTargets)
        chooseTargets.CallOnce(*targets);
    targets->UpdateTargetList(except);
}

// Must run after a change of either definition, as the source is given both of them.
void HeroAttackInstance::MakeSource()
{
    source = New<AttackSource>(hero, originalAttackDef, attackDef, this);
}

// Returns false when the attack could not begin. By then the callback has run and the use is given
// up, so the caller must not touch the instance unless it holds a use of its own.
bool HeroAttackInstance::Start(AttackCallback done, std::optional<Quad> damage)
{
    callback = std::move(done);
    if (!character->EndsAnimation() && StartInternal(damage))
        return true;
    // Comes before the use is given up, because Release clears the hero that the callback's events
    // need.
    MakeCallback(false, false);
    FinishedUse();
    return false;
}

// Lets a query filter its keys by their roll; DecideStun binds it for that.
bool HeroAttackInstance::Acts(EffectKey& key)
{
    return CheckShouldApplyEffect(key) > 0;
}

bool HeroAttackInstance::StartInternal(std::optional<Quad> given)
{
    EffectKeyCollection& keys = hero->EffectKeys();
    const EffectKeyQueryParams& query = controller.ControllerQueryParams();
    // A copy with a filter for this attack's ID. The plain query stays in use for the keys that
    // aren't tied to one.
    EffectKeyQueryParams ofAttack = query;
    ofAttack.FilterFunc = AttackDef::GetOptionalAttackIdsFilterFunc(attackDef);
    damageMultByDistance = keys.GetEffectKeyValue(
        "increase_damage_by_distance"_sym, "amount"_sym, 1, EffectKeyCombineMode::Multiplicative, ofAttack);
    // Damage passed in replaces the hero's own. It is noted before modifiers, bonuses and
    // listeners change it, so OriginalBaseAttackDamage stays at this value.
    Quad damage = given ? *given : hero->AttackDamage(*attackDef);
    originalBaseAttackDamage = damage;
    if (!attackDef->IsUltimate())
        damage = keys.GetEffectChainValue("additional_attack_damage_mod"_sym, damage, query);

    ActiveCampaignEventDispatcher& events = controller.ActiveCampaign().EventDispatcher();
    const bool needsNobody = attackDef->Target == AttackTarget::GROUND || attackDef->Target == AttackTarget::NONE;
    // Checked before the start effects and the activation, so an attack without targets leaves
    // neither of them behind. Attacks on the ground or on nothing can start with an empty list.
    if (attackDef->RequireTargetsToStart && !needsNobody && (!targets || targets->AliveTargetCount() == 0)) {
        events.FireHeroAttackFailed(*hero, AttackFailReason::NoTargets);
        return false;
    }
    // Happens once for a whole chain, as the flag is cleared in Release and not between attacks.
    if (!std::exchange(appliedStartEffects, true))
        ApplyStartEffects();
    DecideStun();
    if (isRegularHeroAttack && !attackDef->IsUltimate())
        damage = ReplaceAttack(damage);
    // Taken after a replacement, so the bonus is that of the attack which really runs.
    damage += GetBonusDamage(&controller, hero, *attackDef, damage);
    // From here on each early return has to deactivate the attack again.
    attackDef->Activate();
    const AnimationMaker animation = FindAnimation();
    if (!animation) {
        attackDef->Deactivate();
        return false;
    }

    // Remembered so that a hero who was on the bench from the beginning can still attack. Just one
    // who is sent there during the events below is stopped.
    const bool isSeated = !hero->Benched();
    // Later attacks of a chain differ from the original and skip this, so the hero hears of a
    // chain once. The hero may change the damage through the parameters.
    if (attackDef == originalAttackDef && isRegularHeroAttack) {
        StartParams params{damage};
        hero->AttackStarted(*this, params);
        damage = params.Dmg;
    }
    const GameRules* rules = controller.CurrentRules();
    if (rules && rules->RandomAttackDamageMult) {
        // The draw is spread evenly between the two bounds: with 0.8 and 1.2, a draw of 0.5
        // multiplies by 1.0.
        const auto& [least, most] = *rules->RandomAttackDamageMult;
        damage *= least + base::SharedRandom().NextDouble() * (most - least);
    }
    // Stored before the event, so that listeners can read it from the attack.
    calculatedDamage = damage;
    events.FireHeroAttackDamageCalculated(*hero, *this);
    if (isSeated && hero->Benched()) { // by a listener
        attackDef->Deactivate();
        return false;
    }
    // The animation info can't be null here, since FindAnimation returns nothing without one. An
    // animation that plays its own sequences gets the character's frames, others get those the
    // attack may bring along.
    const bool ownPoses = AttackAnimationTable::PlaysOwnSequences(*attackDef->AnimationInfo());
    character->StartAttackAnimation(animation,
        {.Sequences = ownPoses ? &character->AniFrames() : &GetAnimationSequences(),
            .Attack = this,
            .Targets = targets,
            .Damage = damage,
            .Done = Bind<&HeroAttackInstance::AttackAnimationFinished>(this)});
    return true;
}

void HeroAttackInstance::ApplyStartEffects()
{
    for (EffectKey* key : hero->EffectKeys().GetEffectsByKey(
             "attack_start_effect"_sym, ParentMode::IncludeParents, &controller.ControllerQueryParams())) {
        const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromJSONObject(key->Data()["apply_effect"_sym]);
        if (!effectDef)
            continue;
        // Asked before the roll, so an effect that is there already uses up neither a roll nor a
        // random number.
        if (SafeRead::Bool(key->Data(), "only_one"_sym) && HasEffectFrom(key->Source(), *effectDef, *hero))
            continue;
        if (CheckShouldApplyEffect(*key) < 1)
            continue;
        const Ref<Effect> effect = New<Effect>(&controller, key->Source(), effectDef, hero);
        // Without this call the effect keeps the bonuses it was made with, which is the default.
        if (!SafeRead::Bool(key->Data(), "with_bonuses"_sym, true))
            effect->SetEffectBonuses(nullptr);
        SetupTargetEffect(*effect, hero);
    }
}

// Finishes an effect and applies it. The owner and the flags are set first, because the
// requirements are checked in the same call that applies it.
void HeroAttackInstance::SetupTargetEffect(Effect& effect, Hero* owner)
{
    effect.RequiresActiveOwner = false;
    if (owner)
        effect.SetOwner(owner);
    effect.RemoveOnFinish();
    effect.CheckRequirementsAndApply();
    // Done last, so for these effects the length of the stun replaces a time set earlier. Bonuses
    // to the stun are counted in.
    if (baseDoesStun && SafeRead::Bool(effect.BaseEffectKey().EffectData(), "for_stun_length"_sym))
        effect.BaseEffectKey().SetEffectKeyTime(GetBuffedStunLength(stunLength));
}

void HeroAttackInstance::DecideStun()
{
    // Cleared for each attack of a chain, so the stun of one does not carry over to the next.
    baseDoesStun = false;
    stunLength = 0;
    const AttackAnimationInfo* animation = attackDef->AnimationInfo();
    stunGraphicID = animation ? animation->StunGraphicID : 0; // also for animations that override the stun later
    // Without a chance of its own, an animation with a stun length stuns for certain.
    if (animation && animation->StunOnHit > 0) {
        baseDoesStun = true;
        if (animation->StunChance) {
            EffectKeyQueryParams rolled = controller.ControllerQueryParams();
            // The filter rolls each key, so just those that act add to the chance.
            rolled.FilterFunc = Bind<&HeroAttackInstance::Acts>(this);
            const Quad more = hero->EffectKeys().GetEffectChainValue("chance_attack_stun_mod"_sym, 0, rolled);
            // The values are added as percentages: 20 from the animation and 15 from keys give
            // 0.35.
            const double chance = (*animation->StunChance + static_cast<double>(more)) / 100;
            baseDoesStun = base::SharedRandom().NextDouble() <= chance;
        }
        if (baseDoesStun)
            stunLength = animation->StunOnHit;
    }
    for (EffectKey* key : hero->EffectKeys().GetEffectsByKey(
             "add_attack_stun"_sym, ParentMode::IncludeParents, &controller.ControllerQueryParams())) {
        // For these keys "amount" is the chance to act and not a strength.
        if (CheckShouldApplyEffect(*key, nullptr, "amount"_sym) < 1)
            continue;
        baseDoesStun = true;
        const float seconds = SafeRead::Float(key->Data(), "duration"_sym);
        // The longest stun wins and brings its graphic. With 2 seconds from the animation and keys
        // of 1 and 3, the result is 3 seconds with the second key's graphic.
        if (seconds > stunLength) {
            stunLength = seconds;
            stunGraphicID = SafeRead::Int(key->Data(), "graphic"_sym);
        }
    }
}

// --- Another attack in its place

AttackDef* HeroAttackInstance::FindReplacement(std::int32_t id) const
{
    // Just attacks the hero has can step in. With null the callers keep the current attack.
    AttackDef* const attack = hero->OwnAttack(id);
    if (!attack)
        base::Log::Error(base::Concat("there is no attack ", id, " to replace attack ", attackDef->ID));
    return attack;
}

// The new attack also becomes the original one, so it counts as the start of the chain and the
// hero is told of it. The monsters in "except" are kept from its targets.
void HeroAttackInstance::ReplaceAttackBy(AttackDef& other, Monsters except)
{
    attackDef->Activate(); // its cooldown begins all the same
    attackDef->Deactivate();
    attackDef = originalAttackDef = &other;
    MakeTargetSource(except);
    MakeSource();
}

// Goes through three kinds of replacement in turn. Each looks at the attack that the one before
// left behind, so several can follow one another. The damage changes in the last kind alone.
Quad HeroAttackInstance::ReplaceAttack(Quad damage)
{
    const EffectKeyQueryParams& query = controller.ControllerQueryParams();
    const auto keysOf
        = [&](Symbol name) { return hero->EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents, &query); };
    // With "wanted" true it finds the active monsters that match the tags, with false those that
    // don't.
    const auto monstersThatSuit = [this](std::string_view tags, bool wanted) {
        MonsterList found;
        for (const Ref<Monster>& monster : controller.GetArea().ActiveMonsters())
            if (monster->Def().ParseTagExpression(tags) == wanted)
                found.push_back(monster);
        return found;
    };
    std::vector<std::pair<EffectKey*, float>> chances;
    float sum = 0;
    // The roll comes after the check of the IDs, so keys for other attacks don't roll. A key whose
    // tags match no active monster is left out, as its attack would find nobody.
    for (EffectKey* key : keysOf("chance_to_change_base_attack"_sym)) {
        const std::string tags = SafeRead::GetString(key->Data(), "filter_attack_targets_by_tags"_sym);
        if (!key->Data().Has("new_attack_id"_sym)
            || (key->Data().Has("attack_ids"_sym) && !SafeRead::Lists(key->Data(), "attack_ids"_sym, attackDef->ID))
            || CheckShouldApplyEffect(*key) < 1 || (!tags.empty() && monstersThatSuit(tags, true).empty()))
            continue;
        const float chance = static_cast<float>(key->GetDefaultComputedAmount() / 100);
        chances.emplace_back(key, chance);
        sum += chance;
    }
    MonsterList unsuitable;
    // The chances are added up first: 0.3 and 0.2 change the attack in half of the cases, and the
    // weights then pick the first key three times out of five. From a sum of 1 on, no draw is
    // needed for the change.
    if (!chances.empty() && (sum >= 1 || engine::Utils::RandomFloat() > 1 - sum)) {
        const EffectKey* chosen = engine::Utils::WeightedRandomSelector(chances, chances.front().first);
        if (AttackDef* other = FindReplacement(SafeRead::Int(chosen->Data(), "new_attack_id"_sym))) {
            const std::string tags = SafeRead::GetString(chosen->Data(), "filter_attack_targets_by_tags"_sym);
            // The monsters that don't match the tags are barred as targets. The list is kept for
            // the next step, so a further change by the animation respects it too.
            if (!tags.empty())
                unsuitable = monstersThatSuit(tags, false);
            ReplaceAttackBy(*other, unsuitable);
        }
    }
    // Reads the attack as it is now, which may be the replacement chosen above.
    if (const AttackAnimationInfo* animation = attackDef->AnimationInfo();
        animation && animation->AllData.Has("change_attack"_sym)) {
        const Json& change = animation->AllData["change_attack"_sym];
        std::vector<std::int32_t> ids = SafeRead::ListInt(change, "attack_ids"_sym);
        // A single ID joins the list, so both ways of writing it can be used together.
        if (const auto id = SafeRead::NullableInt(change, "attack_id"_sym))
            ids.push_back(*id);
        AttackDef* const other = ids.empty() ? nullptr : FindReplacement(*engine::Utils::GetRandom(ids));
        if (other)
            ReplaceAttackBy(*other, unsuitable);
    }
    // Every key that acts replaces the attack again, so the last one stays. Their percentages
    // multiply: a damage of 100 with keys of 150 and 200 ends at 300.
    for (EffectKey* key : keysOf("change_base_attack_every"_sym)) {
        AttackDef* const other = CheckShouldApplyEffect(*key) > 0
            ? FindReplacement(SafeRead::Int(key->Data(), "new_attack_id"_sym))
            : nullptr;
        if (!other)
            continue;
        ReplaceAttackBy(*other, {});
        damage *= key->GetDefaultComputedAmount() / 100;
    }
    return damage;
}

// --- The animation

const AnimationSequencesDef& HeroAttackInstance::GetAnimationSequences() const
{
    // Falls back to the character's frames when there is no attack, no animation or no sequence of
    // its own.
    const AttackAnimationInfo* animation = attackDef ? attackDef->AnimationInfo() : nullptr;
    return animation && animation->CustomSequences ? *animation->CustomSequences : character->AniFrames();
}

// Returns nothing, after logging, if the attack has no animation or the table doesn't know it.
// StartInternal then gives up the attack.
AnimationMaker HeroAttackInstance::FindAnimation() const
{
    const AttackAnimationInfo* info = attackDef->AnimationInfo();
    const AnimationMaker maker = info ? AttackAnimationTable::Find(*info) : nullptr;
    if (!maker)
        base::Log::Error(base::Concat("attack ", attackDef->ID, " has no animation"));
    return maker;
}

void HeroAttackInstance::AnimationSequenceFinished(AttackFrameSequence& sequence)
{
    OnAnimationSequenceFinished(*this, sequence);
}

void HeroAttackInstance::AttackAnimationFinished(bool finished)
{
    // Release has cleared the definition, so an animation that ends late is ignored.
    if (!attackDef)
        return;
    attackDef->Deactivate();
    // An attack that was broken off doesn't chain. The next one must also be among the hero's own
    // attacks, or the chain ends here.
    const AttackDef* chained = finished ? attackDef->GetChainedAttackDef() : nullptr;
    AttackDef* const next = chained ? hero->OwnAttack(chained->ID) : nullptr;
    if (!next) {
        MakeCallback(true, finished);
        FinishedUse();
        return;
    }
    AttackDef* const before = attackDef;
    // The attack that just ended decides whether its targets may be struck again.
    InitNextInChain(*next, !before->AnimationInfo()->ChainAttackCanTargetSame);
    // No damage is handed on, so the next attack computes its own from the hero.
    if (StartInternal({}))
        return;
    // The return uses the sequences of the attack that was played, so it is made the current one
    // again.
    attackDef = before;
    MakeTargetSource({});
    ReturnToFormation();
}

// Called when the next attack of the chain has nobody to strike.
void HeroAttackInstance::ReturnToFormation()
{
    // The use is kept until the return has ended, which is why it isn't given up here.
    character->StartAttackAnimation(Make<FormationCharacterAnimationReturnToFormation>,
        {.Sequences = &GetAnimationSequences(),
            .Attack = this,
            .Done = Bind<&HeroAttackInstance::ReturnedToFormation>(this)});
}

// Reports the attack as started, because at least the first one of the chain was carried out.
void HeroAttackInstance::ReturnedToFormation(bool finished)
{
    MakeCallback(true, finished);
    FinishedUse();
}

void HeroAttackInstance::MakeCallback(bool started, bool finished)
{
    // The callback runs first and may end the attack. That is why the hero is checked after it,
    // and once more after AttackDone.
    callback.CallOnce(finished, *this);
    if (!hero)
        return;
    // The hero hears of the end of a regular attack even if it failed to start; the events below
    // are for started ones.
    if (isRegularHeroAttack)
        hero->AttackDone(this);
    if (!started || !hero)
        return;
    ActiveCampaignEventDispatcher& events = controller.ActiveCampaign().EventDispatcher();
    events.FireInstrumentHeroAttackEnded(*hero, *this);
    // One event per target, with the damage of its hits added up.
    for (const auto& [target, damage] : totalledMonsterDamage)
        events.FireHeroAttackSingleHit(*this, *target, damage);
}

// --- Uses

void HeroAttackInstance::KeepInUse()
{
    // Keeps the instance out of the pool beyond the end of the attack. Each call needs a
    // FinishedUse to match it.
    ++uses;
}

void HeroAttackInstance::FinishedUse(bool clearAllRefs)
{
    // A surplus call does nothing; otherwise the same object could enter the pool twice.
    if (uses < 1)
        return;
    // With clearAllRefs, an instance with three uses is released at once. The calls that the other
    // holders make later fall under the check above, as long as it hasn't been reused.
    uses = clearAllRefs ? 0 : uses - 1;
    if (uses == 0)
        Release();
}

bool HeroAttackInstance::HasRefs() const
{
    return uses > 0;
}

void HeroAttackInstance::Release()
{
    // The binding has to be the same as in Init for the listener to be found.
    controller.ActiveCampaign().EventDispatcher().InstrumentMonsterDamage.Remove(
        Bind<&HeroAttackInstance::MonsterDamaged>(this));
    // These nulls are what the other methods test to see that the attack has ended.
    hero = nullptr;
    character = nullptr;
    attackDef = originalAttackDef = nullptr;
    source = nullptr;
    targets = nullptr;
    chooseTargets = {};
    OnAnimationSequenceFinished.Clear();
    stunnedMonsters.Clear();
    critMonsters.Clear();
    hitMonsters.Clear();
    killedMonsters.Clear();
    totalledMonsterDamage.Clear();
    armorHitStatus.Clear();
    rolled.Clear();
    applied.Clear();
    strongestEffects.Clear();
    randomMonsterEffectIndex.reset();
    OverrideAttackDamage.reset();
    originalBaseAttackDamage = calculatedDamage = totalDamage = 0;
    // A factor, so its neutral value is 1 and not 0.
    damageMultByDistance = 1;
    totalHits = 0;
    Legacy_HadAnyCrits = HadAnyMisses = appliedStartEffects = baseDoesStun = false;

    Pool& pool = controller.GetSimContext().Get<Pool>();
    pool.Idle.ReturnObject(this);
    // Leaving the running set comes last, as the set holds a reference to this object and nothing
    // may use the object afterwards.
    pool.Running.Remove(this);
}

// The event reports damage from every attack, so just that of this instance is added. The
// attempted amount is what counts.
void HeroAttackInstance::MonsterDamaged(ActiveCampaignData&, Quad attempted, Quad, Hero*, HeroAttackInstance* attack)
{
    if (attack == this)
        totalDamage += attempted;
}

// --- Accessors

AttackDef* HeroAttackInstance::OriginalAttackDef() const
{
    return originalAttackDef;
}

// Carries both definitions but not the attack itself, so it doesn't lead back to an instance that
// may be reused.
Ref<AttackSource> HeroAttackInstance::GetSourcePostAttack() const
{
    return New<AttackSource>(hero, originalAttackDef, attackDef);
}

// Adds a second source next to the attack, such as that of the key behind an effect. The cast is
// needed because the source takes an attack that isn't const.
Ref<AttackSource> HeroAttackInstance::GetSourceWith(IEffectSource* additional) const
{
    return New<AttackSource>(hero, originalAttackDef, attackDef, const_cast<HeroAttackInstance*>(this), additional);
}

MonsterTargetSource* HeroAttackInstance::TargetSource() const
{
    return targets;
}

// False without a current attack, as is IsBaseAttack. After the end neither is true, so one can't
// be taken as the opposite of the other.
bool HeroAttackInstance::IsUltimate() const
{
    return attackDef && attackDef->IsUltimate();
}

bool HeroAttackInstance::IsBaseAttack() const
{
    return attackDef && !attackDef->IsUltimate();
}

Quad HeroAttackInstance::OriginalBaseAttackDamage() const
{
    return originalBaseAttackDamage;
}

Quad HeroAttackInstance::CalculatedDamage() const
{
    return calculatedDamage;
}

std::int32_t HeroAttackInstance::TotalHits() const
{
    return totalHits;
}

// Zero seconds or less switch the stun off. A graphic of zero or less keeps the one decided
// before.
void HeroAttackInstance::OverrideStun(float seconds, std::int32_t graphicID)
{
    baseDoesStun = seconds > 0;
    stunLength = seconds;
    if (graphicID > 0)
        stunGraphicID = graphicID;
}

const Dictionary<Ref<MonsterTarget>, HitType>& HeroAttackInstance::HitMonsters() const
{
    return hitMonsters;
}

// Targets whose monster is gone are left out, so the list can be shorter than HitMonsterCount.
MonsterList HeroAttackInstance::GetHitMonsters() const
{
    MonsterList monsters;
    for (const auto& [target, hit] : hitMonsters)
        if (Monster* monster = target->GetMonster())
            monsters.push_back(monster);
    return monsters;
}

const Set<Ref<MonsterTarget>>& HeroAttackInstance::CritMonsters() const
{
    return critMonsters;
}

const Set<Ref<MonsterTarget>>& HeroAttackInstance::StunnedMonsters() const
{
    return stunnedMonsters;
}

const Set<Ref<MonsterTarget>>& HeroAttackInstance::KilledMonsters() const
{
    return killedMonsters;
}

std::int32_t HeroAttackInstance::HitMonsterCount() const
{
    return static_cast<std::int32_t>(hitMonsters.Count());
}

std::int32_t HeroAttackInstance::CritMonsterCount() const
{
    return static_cast<std::int32_t>(critMonsters.Count());
}

std::int32_t HeroAttackInstance::KilledMonsterCount() const
{
    return static_cast<std::int32_t>(killedMonsters.Count());
}

bool HeroAttackInstance::HasAttackHit(const MonsterTarget& target) const
{
    return hitMonsters.Contains(&target);
}

// Empty when this attack hasn't hit the target.
std::optional<HitType> HeroAttackInstance::GetHitType(const MonsterTarget& target) const
{
    const HitType* hit = hitMonsters.Find(&target);
    return hit ? std::optional(*hit) : std::nullopt;
}

bool HeroAttackInstance::HasAnyCrits() const
{
    return !critMonsters.IsEmpty();
}

bool HeroAttackInstance::WasMonsterCrit(const Monster& monster) const
{
    // Crits are kept by target, so the monster is looked up through its target reference.
    return critMonsters.Contains(&monster.TargetReference());
}

void HeroAttackInstance::AddCritMonsterTarget(MonsterTarget& target)
{
    critMonsters.Add(&target);
}

ArmorHitStatus HeroAttackInstance::GetArmorHitStatus(const MonsterTarget& target) const
{
    const ArmorHitStatus* status = armorHitStatus.Find(&target);
    // A target without an entry counts as NA, the same value a hit starts with.
    return status ? *status : ArmorHitStatus::NA;
}

bool HeroAttackInstance::BrokeAtLeastOneArmor() const
{
    return std::ranges::any_of(
        armorHitStatus, [](const auto& entry) { return entry.value == ArmorHitStatus::BrokeArmor; });
}

bool HeroAttackInstance::FailedToBreakAtLeastOneArmor() const
{
    return std::ranges::any_of(
        armorHitStatus, [](const auto& entry) { return entry.value == ArmorHitStatus::FailedToBreakArmor; });
}

}
