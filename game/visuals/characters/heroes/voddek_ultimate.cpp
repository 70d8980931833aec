/*
 * Starts a group of ghouls that outlives the figure's clip, and completes the attack when the clip
 * ends, without waiting for them. Update runs the group: it summons ghouls one by one, walks them
 * towards a shared target, counts down those that swell, and bursts them when their time is up. A
 * burst damages the monsters in range and leaves an acid pool, which is an aftermath of its own
 * and takes over the ghoul's node. The group ends when no ghoul is still to come and none is left
 * on the field.
 */
#include "game/visuals/characters/heroes/voddek_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationVoddekUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Taken before the targets are cleared below, since it gives the ghouls their first goal.
    const Ref<MonsterTarget> first = targets.empty() ? nullptr : targets.front()->Target;
    if (targetSource)
        targetSource->ClearTargets(); // only his ghouls hit monsters
    New<VoddekGhouls>(*attackInstance, first, dmg)->Begin(0, AftermathLimit::Adventure);
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

// --- The ghouls

namespace
{

constexpr std::int32_t ghoulGraphic = 6784, walking = 1, bursting = 4; // its sequences
constexpr float leftEdge = -200, rightEdge = 1820;
constexpr float burstTime = 0.3f; // seconds until the acid comes out

}

// At least one ghoul comes, even if the data gives a count of 0.
VoddekGhouls::VoddekGhouls(HeroAttackInstance& attack, MonsterTarget* first, Quad damage)
    : Aftermath(attack),
      data(attack.GetAttackDef()->AnimationInfo()->AllData),
      target(first),
      damage(damage),
      left(std::max(1, SafeRead::Count(data, "ghouls"_sym)))
{
}

void VoddekGhouls::Update(float elapsed)
{
    // The wait starts at 0, so the first ghoul comes in the first update. Summon sets a new wait,
    // so one update brings one ghoul at most, however long it was.
    if (left > 0 && (untilNext -= elapsed) <= 0)
        Summon();
    // Collected first and burst after the loop, because a burst erases from the list that the loop
    // walks through.
    std::vector<Ref<Ghoul>> burst;
    for (const Ref<Ghoul>& ghoul : ghouls)
        if (!ghoul->untilBurst)
            Walk(*ghoul, elapsed);
        else if ((*ghoul->untilBurst -= elapsed) <= 0)
            burst.push_back(ghoul);
    if (!target || !target->IsAlive()) {
        Monster* const next = Party().GetArea().GetNearestMonster(
            {.DestructibleOnly = true, .IncludePushBackMonsters = true, .CheckQueuedDamage = true, .ForDamage = true});
        target = next ? &next->TargetReference() : nullptr;
    }
    for (const Ref<Ghoul>& ghoul : burst) {
        if (!Running())
            return; // a death has ended the adventure, and all ghouls have gone
        Burst(*ghoul);
        // Erased only after the burst: if a death ends the adventure before the pool is made,
        // Ended still finds this ghoul and removes its node. Once the pool has the node, the ghoul
        // must be off the list.
        std::erase(ghouls, ghoul);
    }
    if (left == 0 && ghouls.empty())
        End();
}

void VoddekGhouls::Summon()
{
    --left;
    untilNext = 0.2f + 0.4f * engine::Utils::RandomFloat();
    const AreaDef& area = Party().GetArea().GetAreaLevel()->GetAreaDef();
    const auto ghoul = New<Ghoul>();
    ghoul->place = {leftEdge,
        static_cast<float>(Party().PlayAreaRect().GetRandomSpawnY(area.SpawnAreaStart(), area.SpawnAreaEnd()))};
    if (IsDrawn()) {
        ghoul->node = New<engine::Drawable>(ghoulGraphic);
        ghoul->node->SetMouseEnabled(false);
        ghoul->node->SetSequence(walking);
        ghoul->node->SetFramerate(60);
        ghoul->node->gotoAndPlay(0);
        Party().GetArea().MonsterLayer().addChild(ghoul->node);
    }
    ghouls.push_back(ghoul);
}

void VoddekGhouls::Walk(Ghoul& ghoul, float elapsed) const
{
    const float speed = 100 * SafeRead::Float(data, "ghoul_speed"_sym) * elapsed;
    // Without a target the ghoul walks straight to the right edge. The max keeps one that is
    // already beyond the edge where it is, instead of turning it back.
    const Vector2 goal = target ? target->Position() : Vector2{std::max(rightEdge, ghoul.place.x), ghoul.place.y};
    const Vector2 way = goal - ghoul.place;
    const float distance = way.Length();
    // The last step lands exactly on the goal. This also covers a distance of 0, which would
    // otherwise be a divisor.
    ghoul.place = distance <= speed ? goal : ghoul.place + way * (speed / distance);
    // Tests the distance that is left after this step. With a radius of 100 the limit is 60, so a
    // ghoul 65 away that steps 10 swells at 55. The rest of the radius gives the target room to
    // move during burstTime. Without a target the ghoul must reach the edge itself.
    if (distance - speed <= (target ? 0.6f * SafeRead::Float(data, "explode_radius"_sym) : 0))
        Swell(ghoul);
    if (ghoul.node) {
        ghoul.node->SetXYUnrounded(ghoul.place);
        ghoul.node->SetZ(ghoul.place.y);
    }
}

void VoddekGhouls::Swell(Ghoul& ghoul) const
{
    // From now on Update counts this down instead of calling Walk, so the ghoul stands still.
    ghoul.untilBurst = burstTime;
    if (!ghoul.node)
        return;
    ghoul.node->SetSequence(bursting);
    ghoul.node->SetFramerate(30);
    ghoul.node->SetStopAtEnd(true);
    ghoul.node->gotoAndPlay(0);
}

void VoddekGhouls::Burst(Ghoul& ghoul)
{
    for (Monster* const monster :
        Party().GetArea().GetMonstersInRange(ghoul.place, SafeRead::Float(data, "explode_radius"_sym)))
        if (Running() && monster->IsAlive() && monster->Active())
            monster->DamageMonster(damage, MonsterDamageCategory::DPS, Attack().Source(), {.PopDamage = true});
    // The damage above can end the adventure, and then no pool may be started.
    if (!Running())
        return;
    New<AcidGhoulPool>(Attack(), ghoul.place,
        AcidPool::Acid{damage * SafeRead::Double(data, "damage_per_second_modifier"_sym),
            SafeRead::Float(data, "pool_time"_sym), SafeRead::Float(data, "pool_interval"_sym)},
        Vector2{SafeRead::Float(data, "pool_width"_sym), SafeRead::Float(data, "pool_height"_sym)}, ghoul.node)
        ->Begin(0);
}

void VoddekGhouls::Ended()
{
    // These are the ghouls that have not burst; the nodes of the others belong to their pools.
    for (const Ref<Ghoul>& ghoul : ghouls)
        if (ghoul->node)
            ghoul->node->RemoveFromParent();
}

// --- Their pools

AcidGhoulPool::AcidGhoulPool(
    HeroAttackInstance& attack, Vector2 center, const Acid& acid, Vector2 size, engine::Drawable* ghoul)
    : AcidPool(attack, center, acid, {size}, "voddek"_sym)
{
    if (ghoul)
        ShowPicture(ghoul);
}

Vector2 AcidGhoulPool::PlaceOf(const Monster& monster) const
{
    return monster.TargetReference().Position();
}

void AcidGhoulPool::Bubble(float elapsed)
{
    if ((untilBubble -= elapsed) <= 0)
        AddBubble(center + Vector2{engine::LooksJitter(120), engine::LooksJitter(80)});
}

}
