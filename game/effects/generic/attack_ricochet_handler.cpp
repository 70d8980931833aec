/*
 * Sends a projectile from each monster hit to another one nearby, which it damages for the same
 * attack. AttackLanded takes the chain that was waiting for this hit, or starts one, picks the
 * next target and stores the chain again before the projectile flies. When the projectile arrives
 * it damages its target through the attack, and the landing of that hit carries the chain on. A
 * chain ends when its jumps are used up or no monster is suitable: it is then simply not stored
 * again.
 */
#include "game/effects/generic/attack_ricochet_handler.h"

#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/aftermath.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float reach = 400;
constexpr std::size_t mostCandidates = 3;

// The projectile that flies from monster to monster, and strikes for the attack.
class RicochetAttack : public Aftermath
{
public:
    RicochetAttack(HeroAttackInstance& attack, const MonsterTarget& from, MonsterTarget& to, Quad damage)
        : Aftermath(attack),
          start(from.Position()),
          target(&to),
          damage(damage)
    {
    }

    void Fly(std::int32_t graphic, float slowness)
    {
        const Vector2 way = target->Position() - start;
        // The time grows with the logarithm of the distance: at a slowness of 1, 400 units take
        // about 0.17 seconds, while 100 units would give 0.08 and are raised to 0.1. The lower
        // limit also covers a distance of zero, whose logarithm is minus infinity.
        seconds = std::max(0.1f, (0.15f * std::log10(way.Length()) - 0.22f) * slowness);
        if (IsDrawn()) {
            node = New<engine::Drawable>(graphic);
            node->SetMouseEnabled(false);
            node->SetPosition(start);
            node->SetSequence(DirectionOf(way));
            node->gotoAndPlay(0);
            Show(*node, Party().GameScreen().CharacterLayer());
        }
        Begin(0);
    }

private:
    // The graphic has eight sequences. The first looks to the right, the second up and to the right.
    static std::int32_t DirectionOf(Vector2 way)
    {
        constexpr std::int32_t directions = 8;
        // Half a sector is added so that each direction lies in the middle of its sector. The y
        // axis points down, hence the minus: a way of (1, -1) gives 0.0625 + 0.125 = 0.1875 turns,
        // times 8 is 1.5, so sequence 1. The limit above catches a fraction that rounds up to a
        // whole turn.
        const float turns = 0.5f / directions - std::atan2(way.y, way.x) / (2 * std::numbers::pi_v<float>);
        return std::min(directions - 1, static_cast<std::int32_t>((turns - std::floor(turns)) * directions));
    }

    void Update(float elapsed) override
    {
        passed += elapsed;
        // Time passes without a drawable too, so the damage also lands in headless parties. The
        // target's position is read anew at each step, so the projectile follows a monster that
        // moves.
        if (passed >= seconds) {
            Attack().DamageMonsterTarget(target.Get(), damage, 1);
            End();
        } else if (node)
            node->SetXYUnrounded(Lerp(start, target->Position(), passed / seconds));
    }

    const Vector2 start;
    const Ref<MonsterTarget> target;
    const Quad damage;
    float seconds = 0;
    float passed = 0;
    Ref<engine::Drawable> node; // none in headless parties
};

}

void AttackRicochetHandler::AddEffect()
{
    listen(hero->OnAttackLanded, Bind<&AttackRicochetHandler::AttackLanded>(this));
}

void AttackRicochetHandler::AttackLanded(
    HeroAttackInstance& attack, MonsterTarget& hit, const DamageResult& result, Quad damage)
{
    if (result.NumUniqueHits == 0)
        return;
    Chain chain = TakeChain(attack, hit);
    MonsterTarget* const next = chain.jumpsLeft > 0 ? ChooseNext(chain) : nullptr;
    if (!next)
        return;
    --chain.jumpsLeft;
    // The target is entered before it is struck, because TakeChain recognises the hit by the last
    // entry.
    chain.targets.push_back(next);
    chains.push_back(std::move(chain));
    // With an amount of 50, a hit of 1000 sends on 500, and the next jump starts from the damage
    // of that hit. The "speed" value is passed as slowness, so a larger one makes the flight
    // longer.
    New<RicochetAttack>(attack, hit, *next, damage * (effectKey->GetDefaultComputedAmount() / 100))
        ->Fly(SafeRead::Int(Data(), "graphic"_sym, 185), SafeRead::Float(Data(), "speed"_sym, 1));
}

// The chain whose projectile has just struck this target, or a new one.
AttackRicochetHandler::Chain AttackRicochetHandler::TakeChain(HeroAttackInstance& attack, MonsterTarget& hit)
{
    // Chains whose attack no longer exists can't be continued and are dropped here.
    std::erase_if(chains, [](const Chain& chain) { return !chain.attack; });
    const auto found = std::ranges::find_if(
        chains, [&](const Chain& chain) { return chain.attack == &attack && chain.targets.back() == &hit; });
    // The first target is part of the new chain, so the projectile can't come back to it.
    if (found == chains.end())
        return {&attack, {&hit}, SafeRead::Int(Data(), "count"_sym)};
    // The chain has to be moved out before the erase, which makes the iterator invalid.
    Chain taken = std::move(*found);
    chains.erase(found);
    return taken;
}

// Chooses the next monster, mostly the farthest of the three nearest ones.
MonsterTarget* AttackRicochetHandler::ChooseNext(const Chain& chain) const
{
    base::SlabVector<std::pair<float, MonsterTarget*>> near;
    for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters()) {
        MonsterTarget& target = monster->TargetReference();
        const float distance = (target.Position() - chain.targets.back()->Position()).Length();
        if (distance < reach && monster->IsAlive() && !monster->Transitioning() && !monster->NoMonsterActiveEffects()
            && !engine::Utils::Contains(chain.targets, &target))
            near.emplace_back(distance, &target);
    }
    if (near.empty())
        return nullptr;
    std::ranges::stable_sort(near, {}, &std::pair<float, MonsterTarget*>::first);
    const double count = static_cast<double>(std::min(near.size(), mostCandidates));
    // The power favours high results. With three candidates a random number of 0.5 gives a part of
    // about 0.81, times 3 is 2.43, rounded up 3, so index 2, the farthest. A random number of 0
    // would give index -1, which is raised to 0.
    const double part = 1 - std::pow(1 - engine::Utils::RandomDouble(), 2.4);
    return near[static_cast<std::size_t>(std::max(0., std::ceil(part * count) - 1))].second;
}

}
