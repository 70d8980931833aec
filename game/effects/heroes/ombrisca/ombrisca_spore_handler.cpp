/*
 * Grows spores for a hero, sends them to monsters and turns them into damage. One list holds the
 * spores; a Target tells one on a monster, or on its way there, from one in reserve. Update moves
 * the pictures, counts down the flights, then grows and shoots. Separately, placed counts the
 * spores sent to each monster, and MonsterDamaged reads it to add damage over time, so that goes
 * on after Infest has used the spores up. Code that changes the number of spores on monsters has
 * to call UpdateUltimate afterwards, directly or through RemoveSpores.
 */
#include "game/effects/heroes/ombrisca/ombrisca_spore_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

const Symbol& moreSpores = "increase_ombrisca_reserve_spore_max"_sym;
const Symbol& otherMaximum = "ombrisca_reserve_max_spores_override"_sym;
// burstTime is both how long the picture shrinks and how long the damage waits, so the two end
// together.
constexpr float shotInterval = 1, burstTime = 0.25f; // seconds

// The source of the spores' damage. The handler knows it by that, and lets it cause no further damage over time.
class SporeSource : public AttackSource
{
public:
    using AttackSource::AttackSource;
    std::string Name() const override { return "Ombrisca Spore"; }
};

}

void OmbriscaSporeHandler::AddEffect()
{
    using H = OmbriscaSporeHandler;
    if (!hero)
        return;
    // Shared by all the damage over time that MonsterDamaged adds; the amount is given there with
    // each hit.
    overTime = New<DamageOverTimeData>(0.f, SafeRead::Float(Data(), "dot_time"_sym, 5),
        SafeRead::Float(Data(), "dot_tick"_sym, 1), Json(), false, true);
    untilGrowth = GrowthInterval();
    untilShot = shotInterval;
    usedInArea = 0;
    UpdateUltimate();
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::KeyChanged>(this));
    listen(hero->EffectKeys().EffectKeyRemoved, Bind<&H::KeyChanged>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::KeyChanged>(this));
    listen(hero->OnHeroAliveStatusChanged, Bind<&H::AliveChanged>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterLeaves>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterLeaves>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->MonsterDamaged, Bind<&H::MonsterDamaged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::HeroSkinChanged>(this));
}

void OmbriscaSporeHandler::RemoveEffect()
{
    if (!hero)
        return;
    RemoveSpores(Leaving::AtOnce, [](const Spore&) { return true; });
    placed.Clear();
    // Must come after RemoveSpores, whose UpdateUltimate turns the ultimate off once no spore is
    // left on a monster.
    hero->UltimateAttackEnabled = true;
    campaignEvents->FireHeroAttacksEnabledChanged(*hero);
}

// --- Number of spores

std::int32_t OmbriscaSporeHandler::SumOf(Symbol name) const
{
    std::int32_t sum = 0;
    for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents))
        sum += static_cast<std::int32_t>(key->GetDefaultComputedAmount());
    return sum;
}

// The newest of several such keys counts.
std::int32_t OmbriscaSporeHandler::Overridden(Symbol name, std::int32_t usual) const
{
    for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents))
        usual = static_cast<std::int32_t>(key->GetDefaultComputedAmount());
    return usual;
}

float OmbriscaSporeHandler::GrowthInterval() const
{
    return static_cast<float>(Overridden("ombrisca_spore_spawn_cooldown_override"_sym, 4));
}

std::int32_t OmbriscaSporeHandler::MaxSpores() const
{
    // An override replaces the 20 and the increases are added on top: an override of 30 and two
    // increases of 5 give 40.
    return Overridden(otherMaximum, 20) + SumOf(moreSpores);
}

std::int32_t OmbriscaSporeHandler::NumReserveSpores() const
{
    // A spore still in flight already has its target, so it no longer counts for the reserve.
    return static_cast<std::int32_t>(spores.size()) - NumMonsterSpores();
}

std::int32_t OmbriscaSporeHandler::NumMonsterSpores() const
{
    return static_cast<std::int32_t>(
        std::ranges::count_if(spores, [](const Ref<Spore>& spore) { return spore->Target != nullptr; }));
}

bool OmbriscaSporeHandler::ReserveAtMaxSpores() const
{
    // Spores on monsters take up no room here, so growth goes on while they are out.
    return NumReserveSpores() >= MaxSpores();
}

void OmbriscaSporeHandler::KeyChanged(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key() != moreSpores && key.Key() != otherMaximum)
        return;
    const std::int32_t most = MaxSpores();
    if (usedInArea > most)
        SetUsed(most);
    std::int32_t excess = static_cast<std::int32_t>(spores.size()) - most;
    // The test counts the excess down as it goes: 12 spores with a maximum of 10 give 2, so the
    // first two tested leave, and at 0 or below none does. The capture is by reference because
    // algorithms may copy the test, and the copies must share the count.
    RemoveSpores(Leaving::AtOnce, [&](const Spore&) { return excess-- > 0; });
}

void OmbriscaSporeHandler::ReserveChanged() const
{
    campaignEvents->FireOmbriscaReserveSporesChanged();
    effect->FireDescriptionUpdated();
}

void OmbriscaSporeHandler::SetUsed(std::int32_t to)
{
    usedInArea = to;
    campaignEvents->FireOmbriscaSporesUsedChanged();
    effect->FireDescriptionUpdated();
}

// Ombrisca has an ultimate only while there are spores on monsters.
void OmbriscaSporeHandler::UpdateUltimate() const
{
    const bool enabled = NumMonsterSpores() > 0;
    // The exchange returns the old value, so the event is fired only when the state changes.
    if (std::exchange(hero->UltimateAttackEnabled, enabled) != enabled)
        campaignEvents->FireHeroAttacksEnabledChanged(*hero);
}

std::string OmbriscaSporeHandler::GetEffectDescription(bool shortForm) const
{
    std::string text = base::Concat(Text("current_spores"_sym, "Current Spores"), ": ", NumReserveSpores());
    if (!shortForm)
        text += base::Concat("\n", Text("max_spores"_sym, "Max Spores"), ": ", MaxSpores());
    return text;
}

std::string OmbriscaSporeHandler::GetSporesUsedDescription(bool shortForm) const
{
    std::string text = base::Concat(Text("spores_used_this_area"_sym, "Spores Used This Area"), ": ", usedInArea);
    if (!shortForm)
        text += base::Concat("\n", Text("max_spores"_sym, "Max Spores"), ": ", MaxSpores());
    return text;
}

// --- Flight

void OmbriscaSporeHandler::Update(float elapsed)
{
    // Ahead of the timer check, so the pictures keep following her while the game timers stand
    // still.
    for (const Ref<Spore>& spore : spores)
        if (spore->Node)
            spore->Node->Follow(Character());
    if (!controller->ShouldGameTimersRun())
        return;
    // Goes over a copy, because Arrive removes effects and what that sets off could change the
    // list. Flight is above 0 only on the way, so a spore arrives once.
    for (const Ref<Spore>& spore : std::vector(spores))
        if (spore->Flight > 0 && (spore->Flight -= elapsed) <= 0)
            Arrive(*spore);
    // Flights still end when she is dead or has no slot; only growth and shots wait.
    if (!hero->Slot() || !hero->Alive())
        return;
    if ((untilGrowth -= elapsed) <= 0) {
        // The overshoot isn't carried over: one long pass gives one spore, not several.
        untilGrowth = GrowthInterval();
        Grow();
    }
    if ((untilShot -= elapsed) <= 0) {
        untilShot = shotInterval;
        Shoot();
    }
}

std::int32_t OmbriscaSporeHandler::Graphic() const
{
    return hero->SkinGraphic("spore_graphic"_sym, 7218);
}

void OmbriscaSporeHandler::Grow()
{
    if (ReserveAtMaxSpores())
        return;
    const auto spore = New<Spore>();
    if (CharacterLayer()) { // also in headless parties: it waits above her
        spore->Node = New<OmbriscaSpore>(Graphic());
        CharacterLayer()->addChild(spore->Node);
        spore->Node->Follow(Character());
    }
    spores.push_back(spore);
    ReserveChanged();
}

void OmbriscaSporeHandler::Shoot()
{
    // The first spore without a target is the oldest in the reserve. If there is none, no monster
    // is looked for.
    const auto next = std::ranges::find(spores, nullptr, &Spore::Target);
    Monster* const monster = next != spores.end() ? FindTarget() : nullptr;
    if (!monster)
        return;
    Spore& spore = **next;
    spore.Target = &monster->TargetReference();
    spore.Target->UpdatePosition();
    const Vector2 start = hero->Slot()->SlotBasePosition() + OmbriscaSpore::AboveHer;
    // Reckoned from the distance and not from the picture, so it works without one: 500 units take
    // 0.5 seconds. The least time keeps Flight above 0, which Update needs to let the spore
    // arrive.
    spore.Flight = std::max(0.01f, (spore.Target->Position() - start).Length() / OmbriscaSpore::FlightSpeed);
    if (spore.Node)
        spore.Node->FlyTo(*spore.Target);
    // Counts from the shot on, so a hit during the flight already causes damage over time.
    ++placed[spore.Target];
    ReserveChanged();
    if (usedInArea < MaxSpores())
        SetUsed(usedInArea + 1);
    UserEvents().FireSimpleEvent(*gameInstance, "OmbriscaEnemyInfestedWithSpore"_sym);
    UpdateUltimate();
}

Monster* OmbriscaSporeHandler::FindTarget() const
{
    // The amounts are hundredths: keys of 10 and 15 widen the range from 0.5 to 0.75.
    double range = 0.5;
    for (const EffectKey* const farther :
        hero->EffectKeys().GetEffectsByKey("ombrisca_spore_range_add"_sym, ParentMode::DontIncludeParents))
        range += static_cast<double>(farther->GetDefaultComputedAmount()) / 100;
    const std::int32_t most = SafeRead::Int(Data(), "max_monster_spores"_sym, 1),
                       mostOnBoss = SafeRead::Int(Data(), "max_boss_spores"_sym, 4);
    // Takes the first monster with room in the area's order, not the nearest; distance only rules
    // monsters out.
    for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters()) {
        if (!monster->AvailableForHeroEffect() || monster->PercentDistanceFromFormationEdge() >= range)
            continue;
        // Counted from the list and not from placed, which keeps the spent ones: after an ultimate
        // that uses them up, the monster has room again.
        const auto carried = std::ranges::count_if(spores,
            [&](const Ref<Spore>& spore) { return spore->Target && spore->Target->GetMonster() == monster.Get(); });
        if (carried < (monster->Def().Boss ? mostOnBoss : most))
            return monster;
    }
    return nullptr;
}

// The spore removes the monster's strengthening effects.
void OmbriscaSporeHandler::Arrive(Spore& spore) const
{
    Monster* const monster = spore.Target->GetMonster();
    if (!monster)
        return;
    // Removing an effect can change the collection being read, so the keys are copied into a list
    // first, and the Ref holds each key while its effect goes.
    for (const Symbol name : {"monster_increase_attack_damage_ombrisca_spore_remove"_sym,
             "monster_increase_speed_ombrisca_spore_remove"_sym})
        for (const Ref<EffectKey> key :
            engine::Utils::ToList(monster->EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents)))
            key->ParentEffect().UnApplyDestroy();
}

template <class Test>
void OmbriscaSporeHandler::RemoveSpores(Leaving how, const Test& leaves)
{
    // Taken before the erasing, so that only a change in the reserve is announced, not the loss of
    // spores on monsters.
    const std::int32_t before = NumReserveSpores();
    std::erase_if(spores, [&](const Ref<Spore>& spore) {
        if (!leaves(*spore))
            return false;
        // The spore leaves the list at once in both cases; a fading picture goes on moving by
        // itself.
        if (spore->Node && how == Leaving::AtOnce)
            spore->Node->Leave();
        else if (spore->Node)
            spore->Node->Fade();
        return true;
    });
    if (NumReserveSpores() != before)
        ReserveChanged();
    UpdateUltimate();
}

// --- Hits and bursts

void OmbriscaSporeHandler::MonsterDamaged(
    ActiveCampaignData&, Monster& monster, Quad damage, Quad, IEffectSource* source, MonsterDamageCategory category)
{
    const std::int32_t count = placed.IsEmpty() ? 0 : placed.Get(&monster.TargetReference());
    AttackSource* const attack = OstvarsObjects::GetThisAs<AttackSource>(source);
    // Only hits that lead back to a hero count. Burst deals its damage as Other, and the damage
    // over time has a SporeSource, so neither can start more of it and feed itself.
    if (count == 0 || category == MonsterDamageCategory::Other || !attack || !attack->AsHero()
        || dynamic_cast<SporeSource*>(attack))
        return;
    const auto spore = New<SporeSource>(
        attack->AsHero(), attack->AsAttackDef(), attack->AsChainedAttackDef(), attack->AsHeroAttackInstance());
    monster.AddDot(*overTime, spore, damage * DamagePart(count));
}

Quad OmbriscaSporeHandler::DamagePart(std::int32_t count) const
{
    const Quad each = effectKey->GetDefaultComputedAmount() / 100;
    // With an amount of 10 and 3 spores the plain sum is 0.3 of the hit.
    if (!SafeRead::Bool(Data(), "damage_is_multiplicative"_sym))
        return each * count;
    const EffectKey* const factor = effect->BaseEffectKey().GetEffectKeyByOwner(hero);
    // Here the same 10 and 3 give 1.1 * 1.1 * 1.1 = 1.331, and a factor key of 50 halves that to
    // about 0.67.
    return Quad::Pow(1 + each, count) * (factor ? factor->GetDefaultComputedAmount() / 100 : 1);
}

void OmbriscaSporeHandler::InfestSoon(HeroAttackInstance& attack)
{
    constexpr float delay = 0.8f;
    // The attack is held over the delay and asked for again at the end; if there is none, nothing
    // bursts.
    StartTimer(delay, Bind(this, [this, held = HeldAttack(&attack)] {
        if (held.Get())
            Infest(*held);
    }));
}

void OmbriscaSporeHandler::Infest(HeroAttackInstance& attack)
{
    constexpr float forEach = 0.2f;
    // Taken before any spore is used up, since each burst gets the same damage. With a base
    // multiplier of 1, 5 spores give 1 + 0.2 * 5 = 2, so there are 5 bursts of twice the attack's
    // base damage.
    const std::int32_t count = NumMonsterSpores();
    StatHandler().SetStatMax("OmbriscaSupremeSpores"_sym, count);
    const float factor = SafeRead::Float(Data(), "ult_base_multiplier"_sym) + forEach * static_cast<float>(count);
    const Quad damage = attack.OriginalBaseAttackDamage() * static_cast<double>(factor);
    const Ref<AttackSource> source = attack.GetSourcePostAttack();
    const bool consumes = SafeRead::Bool(Data(), "remove_spores_on_ult"_sym, true);
    // A copy, as the loop erases from the list; its references also keep an erased spore alive for
    // the lines that follow.
    for (const Ref<Spore>& spore : std::vector(spores)) {
        if (!spore->Target)
            continue;
        // Spores that stay deal their damage now and are there for the next ultimate.
        if (!consumes) {
            Burst(*spore->Target, damage, source);
            continue;
        }
        std::erase(spores, spore);
        if (spore->Node)
            spore->Node->Burst(burstTime);
        // Holds the target and the source itself, because the spore may be gone by then.
        StartTimer(
            burstTime, Bind(this, [this, target = spore->Target, damage, source] { Burst(*target, damage, source); }));
    }
    UpdateUltimate();
}

void OmbriscaSporeHandler::Burst(MonsterTarget& target, Quad damage, IEffectSource* source) const
{
    if (Monster* const monster = target.GetMonster())
        monster->DamageMonster(damage, MonsterDamageCategory::Other, source, {.PopDamage = true});
}

// --- Monsters and heroes that leave

void OmbriscaSporeHandler::MonsterLeaves(ActiveCampaignData&, Monster& monster)
{
    // Also true for targets that have lost their monster already, so leftovers of an earlier
    // departure go too.
    const auto isGone
        = [&](const MonsterTarget& target) { return !target.GetMonster() || target.GetMonster() == &monster; };
    for (const auto& [target, count] : placed)
        if (isGone(*target))
            placed.Remove(Ref<MonsterTarget>(target));
    RemoveSpores(Leaving::Fading, [&](const Spore& spore) { return spore.Target && isGone(*spore.Target); });
}

void OmbriscaSporeHandler::AliveChanged()
{
    // Runs for either change of her state; spores on monsters stay.
    RemoveSpores(Leaving::Fading, [](const Spore& spore) { return !spore.Target; });
}

void OmbriscaSporeHandler::SlotChanged(ActiveCampaignData&, Hero& moved, FormationSlot*, FormationSlot* to)
{
    // A move between slots keeps the spores; only without a new slot has she left.
    if (&moved != hero || to)
        return;
    placed.Clear();
    RemoveSpores(Leaving::AtOnce, [](const Spore&) { return true; });
}

void OmbriscaSporeHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero)
        return;
    for (const Ref<Spore>& spore : spores)
        if (spore->Node)
            spore->Node->LoadFromGraphicID(Graphic());
}

}
