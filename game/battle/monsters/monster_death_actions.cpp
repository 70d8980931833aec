/*
 * Runs what a monster's death sets off: explosions, new monsters, further kills, effects on heroes
 * or the campaign, and gem drops. The area-bound actions do nothing once the area is inactive, and
 * effects that look at the killer need the recorded blow. Explosions and kills can bring about
 * other deaths that enter this code again, so lists are copied before they are walked. Chained
 * explosions share one counter, so that only the outermost reports the total.
 */
#include "base/scoped.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/visuals/drops/goober_manager.h"

// Actions that follow a monster's death.
namespace game
{

using engine::Utils::GetRandom;
using engine::Utils::RandomDouble;
using engine::Utils::RandomFloat;

namespace
{

using ExplosionPool = engine::SharedPool<engine::Drawable, struct MonsterExplosion>;

// One monster's explosion may set off others.
struct ExplosionChain : base::Object {
    // Number of explosions currently nested inside each other; 0 means the next one starts a new
    // chain.
    std::int32_t depth = 0;
    // Total over the whole chain, set back to 0 by the explosion that starts one.
    std::int32_t kills = 0;
};

void Apply(const Ref<Effect>& effect)
{
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
}

}

// Each key rolls on its own, so one death can explode more than once. The keys are copied first
// because the damage below can kill monsters and change effects during the walk.
void Monster::OnDeathChanceMonsterExplodes()
{
    if (!parentArea->Active())
        return;
    for (const EffectKey* key :
        effects.GetEffectsByKey("chance_monster_death_explodes"_sym, ParentMode::IncludeParents).ToList()) {
        const Json& data = key->Data();
        if (!data.Has("chance"_sym) || !data.Has("damage"_sym) || !data.Has("radius"_sym))
            continue;
        // Adds the modifier to the key's own percentage: a chance of 20 with a modifier of 5 gives
        // 25, so a roll of 0.3 is above 0.25 and the key is skipped.
        const auto percent = [this, &data](Symbol name, Symbol chain) {
            return SafeRead::Quad(data, name) + effects.GetEffectChainValue(chain, 0, Query());
        };
        if (RandomDouble() > percent("chance"_sym, "monster_explodes_chance_mod"_sym) / 100)
            continue;
        ExplosionChain& chain = controller.GetSimContext().Get<ExplosionChain>();
        if (chain.depth == 0)
            chain.kills = 0;
        // Measured by the full health of the default range, not by what was left: 10 percent of
        // 1000 is 100. A range without a maximum counts as 1.
        const Quad damage = def->DefaultHealthRange().MaxHealth.value_or(1)
            * percent("damage"_sym, "monster_explodes_damage_mod"_sym) / 100;
        {
            // Raises the depth until the block ends. An explosion set off inside the loop sees at
            // least 1 and so neither resets the count nor reports it.
            const base::Scoped exploding(chain.depth, chain.depth + 1);
            const float radius = SafeRead::Float(data, "radius"_sym) / 100 * PlayArea().width;
            for (Monster* monster : parentArea->GetMonstersInRange(Position(), radius)) {
                // Monsters without health are passed over, which keeps those already killed in
                // this chain from being hit and counted again.
                if (monster == this || !monster->HasHealth())
                    continue;
                monster->ShowExplosion(monster->Position(), 0.6f);
                const MonsterHit hit{.PopDamage = true};
                // The right side is evaluated before the counter is read, so kills added by nested
                // explosions are kept. If A kills B and B's explosion kills C and D, B's call adds
                // 2 and this line adds 1, which makes 3.
                chain.kills += monster->DamageMonster(damage, MonsterDamageCategory::Other, nullptr, hit).Killed;
            }
            ShowExplosion(Position(), 1);
        }
        // The depth is back to its old value here, so only the explosion that began the chain gets
        // past this test.
        if (chain.depth == 0 && chain.kills > 0)
            Events().FireMonsterExplosionKills(chain.kills);
    }
}

void Monster::ShowExplosion(Vector2 place, float size)
{
    if (IsHeadless())
        return;
    // The place is captured by value, so a delayed explosion appears where the monster stood when
    // it was hit, even if it has moved since.
    const auto show = [this, place, size] {
        const Ref<engine::Drawable> clip = ExplosionPool::Instance().GetNextObject();
        // A clip from the pool may already have its graphic from earlier use; only a new one has
        // to load it.
        if (!clip->Graphic())
            clip->LoadFromGraphicName("EffectExplosion");
        clip->SetPosition(place);
        clip->SetScale(size);
        clip->SetStopAtEnd(true);
        clip->SetZ(place.y + 1);
        clip->AnimationCompleted = Bind(clip, [](engine::Drawable& ended) {
            ended.RemoveFromParent();
            ExplosionPool::Instance().ReturnObject(&ended);
        });
        clip->gotoAndPlay(1);
        controller.GameScreen().CharacterLayer().addChild(clip);
    };
    // Full size marks the monster that explodes itself. Other sizes wait for a random time of up
    // to 0.2 seconds.
    if (size == 1)
        show();
    else // its neighbours follow a little later
        explosionDelayTimer.Start(RandomFloat() * 0.2f, Bind(this, show));
}

void Monster::OnDeathSpawnMonsters()
{
    const Json& rule = def->SpawnsOnDeath;
    const std::vector<std::int32_t> ids = SafeRead::ListInt(rule, "monster_ids"_sym, "monster_id"_sym);
    // The last test lets a rule stop a monster from spawning its own type, which could otherwise
    // go on with every death.
    if (!parentArea->Active() || ids.empty()
        || (SafeRead::Bool(rule, "monster_cant_spawn_spawned_types"_sym) && std::ranges::count(ids, def->ID) > 0))
        return;
    const auto number = static_cast<std::int32_t>(ids.size());
    std::int32_t count = SafeRead::Count(rule, "count"_sym, -1);
    if (rule.Has("min_count"_sym) && rule.Has("max_count"_sym)) {
        const std::int32_t least = SafeRead::Count(rule, "min_count"_sym);
        // The upper bound is exclusive, hence the 1 added: 2 and 4 give GetRandom(2, 5), so 2, 3
        // or 4. A maximum below the minimum is raised to it.
        count = GetRandom(least, std::max(least, SafeRead::Count(rule, "max_count"_sym)) + 1);
    }
    // Without a count, one monster is spawned for each listed ID. This must be settled before the
    // limit below compares the number.
    if (count == -1)
        count = number;
    // Active monsters of the listed types use up the limit: with a limit of 5 and 4 present, a
    // count of 3 becomes 1. If the limit is already exceeded the count turns negative and the loop
    // does not run.
    if (const auto most = SafeRead::NullableInt(rule, "max_on_screen"_sym)) {
        std::int32_t there = 0;
        for (const Monster* monster : parentArea->ActiveMonsters())
            there += static_cast<std::int32_t>(std::ranges::count(ids, monster->def->ID));
        count = std::min(count, *most - there);
    }
    const bool randomize = SafeRead::Bool(rule, "randomize_monster"_sym);
    const bool delayed = SafeRead::Bool(rule, "delay"_sym);
    for (std::int32_t i = 0; i < count; ++i) {
        // Without random choice the IDs are taken in turn: 7 and 9 with a count of 3 give 7, 9, 7.
        // The list is known not to be empty, so the remainder is defined.
        const std::int32_t id = ids[static_cast<std::size_t>(randomize ? GetRandom(0, number) : i % number)];
        const SpawnOrder order{id, rule["properties"_sym], i > 0, SafeRead::Bool(rule, "use_area_spawner"_sym),
            SafeRead::Float(rule, "area_spawner_stagger_time"_sym)};
        if (!delayed) {
            SpawnMonster(*parentArea, order, GetLegacy());
            continue;
        }
        // By then this object may be another monster.
        parentArea->SpawnLater(SafeRead::Float(rule, "delay_time"_sym, 0.5f),
            Bind(parentArea, [area = parentArea, order, legacy = GetLegacy()] { SpawnMonster(*area, order, legacy); }));
    }
}

void Monster::OnDeathChanceSpawnMonsters()
{
    if (!parentArea->Active())
        return;
    // Only the monster's own keys count, and each rolls separately: an amount of 25 fails on a
    // roll above 0.25.
    for (const EffectKey* key :
        effects.GetEffectsByKey("monster_on_death_chance_spawn_monsters"_sym, ParentMode::DontIncludeParents)
            .ToList()) {
        if (RandomDouble() > key->GetComputedAmount("amount"_sym, &Query(), this) / 100)
            continue;
        const Json& data = key->Data();
        const std::vector<std::int32_t> ids = SafeRead::ListInt(data, "monster_ids"_sym);
        const std::int32_t count = SafeRead::Count(data, "number"_sym);
        // The emptiness test protects the random pick. Each pick is independent, so the same ID
        // can come up several times.
        for (std::int32_t i = 0; i < count && !ids.empty(); ++i)
            SpawnMonster(engine::Utils::GetRandomElement(ids), {}, i > 0, SafeRead::Bool(data, "use_area_spawner"_sym),
                SafeRead::Float(data, "area_spawner_stagger_time"_sym));
    }
}

void Monster::OnDeathKills()
{
    const Json& rule = def->KillsOnDeath;
    if (!parentArea->Active() || !(rule.Has("monster_id"_sym) || rule.Has("monster_ids"_sym)))
        return;
    std::vector<std::int32_t> ids = SafeRead::ListInt(rule, "monster_ids"_sym);
    ids.push_back(SafeRead::Int(rule, "monster_id"_sym, -1));
    // With this option nothing happens while more than one active monster of this type is left, so
    // the last of the group triggers the kills.
    if (SafeRead::Bool(rule, "clear_all"_sym)
        && std::ranges::count(
               parentArea->ActiveMonsters(), def->ID, [](const Monster* monster) { return monster->def->ID; })
            > 1)
        return;
    // A separate list, because killing can change the area's own list during the walk. Forced
    // kills take all active monsters, not just those open to damage.
    MonsterList candidates;
    if (SafeRead::Bool(rule, "force_kill"_sym))
        candidates.assign(parentArea->ActiveMonsters().begin(), parentArea->ActiveMonsters().end());
    else
        candidates = parentArea->GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS);
    // The default of -1 moves further from 0 with each kill, so there is no limit; a count of 2
    // stops after the second.
    std::int32_t left = SafeRead::Int(rule, "count"_sym, -1);
    for (Monster* monster : candidates)
        if (std::ranges::count(ids, monster->def->ID) > 0) {
            monster->KillMonster();
            if (--left == 0)
                return;
        }
}

void Monster::OnDeathEffects()
{
    if (!parentArea->Active())
        return;
    for (const Json& data : def->EffectsOnDeath) {
        // The campaign is the default. A random hero is looked at last and so overrides the
        // killer, who is used again if no hero is found.
        IEffectOwner* target = &controller.ActiveCampaign();
        if (SafeRead::Bool(data, "target_killer"_sym))
            target = killingBlow->Hero;
        if (SafeRead::Bool(data, "target_random_hero"_sym)) {
            Hero* const hero = controller.GetFormation().GetRandomHeroInSlot(false);
            target = hero ? hero : killingBlow->Hero;
        }
        if (const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromString({}, data))
            Apply(New<Effect>(&controller, this, effectDef, target));
    }
}

void Monster::OnDeathDropCorruptedGem()
{
    if (!def->DropCorruptedGemOnDeath())
        return;
    const SpecialEventHandler* event = controller.GetUserData().SpecialEvents().GetActiveEmergenceEvent();
    if (!event || !event->EventGem)
        return;
    CorruptedGemInfo& gem = *event->EventGem;
    // Read once, so that the amount dropped and the amount confirmed are the same.
    const std::int32_t amount = gem.GetAmountForDrop();
    controller.GetGooberManager().DropCorruptedGemGoobers(gem, amount, *this);
    gem.ConfirmDroppedAmount(amount);
}

void Monster::ApplyRuleEffectsWhenKilled()
{
    const GameRules* rules = controller.CurrentRules();
    if (!rules)
        return;
    Hero* const killer = killingBlow->Hero;
    for (const EffectsWhenMonsterKilledInfo& info : rules->EffectsWhenMonsterKilled) {
        if ((info.NeedsHero && !killer) || info.Effects.empty()
            || (info.MonsterIds && std::ranges::count(*info.MonsterIds, def->ID) == 0))
            continue;
        // A copy, so that narrowing it to one random pick leaves the rule's list as it is. The
        // check above guarantees that there is something to pick from.
        std::vector<Ref<EffectDef>> chosen = info.Effects;
        if (info.Random)
            chosen = {engine::Utils::GetRandomElement(info.Effects)};
        for (EffectDef* effectDef : chosen) {
            IEffectOwner* target = &controller.ActiveCampaign();
            if (killer)
                target = killer;
            // The source carries only the monster's name, so the effect does not depend on an
            // object that may soon be reused.
            const auto effect = New<Effect>(&controller, New<SimpleEffectSource>(def->Name), effectDef, target);
            // The killer is certain to exist here, as rules that need a hero were skipped without
            // one. The owner is set before the effect is applied.
            if (info.NeedsHero)
                effect->SetOwner(killer);
            Apply(effect);
        }
    }
}

}
