/*
 * Strikes the monsters around the first target together, timed by two frames of the ultimate's
 * sequence. Start widens the target list, prepares the beams and sets the frame events. At the
 * first frame Hold stuns the targets and shows the beams; at the last one Strike deals the damage,
 * stuns the survivors again and adds debuffs. From Hold on, Shoot follows the animation frame by
 * frame, drawing the beams out and later fading them. Deactivate takes back the events, the paused
 * background and the beams however the run ends.
 */
#include "game/visuals/characters/heroes/rosmerina_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/spline_path.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

#include <numbers>

namespace game
{

using engine::LooksPart;

namespace
{

constexpr std::int32_t stunGraphic = 15242;

// One point for each 250 units. The farther from both ends the more it may lie aside.
class Beam : public SplineLine
{
public:
    // Puts one random point into each equal section of the line, moved aside by a sine that
    // vanishes at both ends. A line of 1000 units has 4 points, which may lie up to 250 aside in
    // the middle; one of 100 units has a single point, up to 25 aside.
    Beam(Vector2 start, Vector2 end) : SplineLine(15240), way(10)
    {
        constexpr float stretch = 250;
        const Vector2 line = end - start;
        const float length = line.Length(), width = std::min(length / 4, stretch),
                    points = std::max(1.f, std::floor(length / stretch));
        way.Add(start);
        for (float point = 0; point < points; ++point) {
            const float part = (point + LooksPart()) / points;
            const float aside = std::sin(std::numbers::pi_v<float> * part) * width * (2 * LooksPart() - 1);
            way.Add(start + line * part + engine::Utils::Perpendicular(line.Normalized()) * aside);
        }
        way.Add(end);
        StartAtRandomFrame = StartWithYRandomlyFlipped = true;
        OverrideSegementLength = 100;
        SetFramerate(60);
        SetPath(way);
        // Starts with no length; Shoot draws the beam out.
        SetEndOffsetPercent(0);
    }

private:
    engine::SplinePath way;
};

}

void FormationCharacterAnimationRosmerinaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    TargetAllAround();
    // Beams aim at groups of monsters rather than at single ones, but the damage goes by the
    // target list. With no monster left to strike the run completes at once.
    const std::vector<Vector2> groups
        = character->GetArea()->GetMonsterSpatialHash().GetGroupedMonsterPositionByMonsterSubset(Struck());
    if (groups.empty())
        return Complete();
    const Json& data = attackDef->AnimationInfo()->AllData;
    firstFrame = SafeRead::Int(data, "start_shoot_frame"_sym, 13);
    lastFrame = SafeRead::Int(data, "end_shoot_frame"_sym, 35);
    // Beams are only for show. Without them the frame events still hold and strike the monsters,
    // and loops over the empty list do nothing.
    if (!character->GameController().GameInstance().IsHeadless())
        MakeBeams(groups);
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), firstFrame, WhileRunning([this] { Hold(); }));
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), lastFrame, WhileRunning([this] { Strike(); }));
    // Deactivate resumes the background under the same name, so the two must stay alike.
    character->GetArea()->GetParalaxBackground().Pause("Rosmerina_Ultimate"_sym);
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationRosmerinaUltimate::Deactivate(bool finished)
{
    Graphic().ClearFrameEvents();
    character->GetArea()->GetParalaxBackground().Resume("Rosmerina_Ultimate"_sym);
    // Shoot must not be called again once the beams are being taken away.
    whileShooting.Clear();
    for (const Ref<SplineLine>& beam : std::exchange(beams, {})) {
        beam->Clear();
        beam->RemoveFromParent();
    }
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The targets

std::vector<Monster*> FormationCharacterAnimationRosmerinaUltimate::Struck() const
{
    // Gathered anew at each call, so targets that have lost their monster in the meantime drop
    // out.
    std::vector<Monster*> monsters;
    for (const Ref<TargetInfo>& target : targets)
        if (Monster* const monster = target->Target ? target->Target->GetMonster() : nullptr)
            monsters.push_back(monster);
    return monsters;
}

void FormationCharacterAnimationRosmerinaUltimate::TargetAllAround()
{
    const std::vector<Monster*> first = Struck();
    // Keeps the original targets if there is no monster to centre the area on, the attack has no
    // radius, or there is no source to collect new ones.
    if (first.empty() || attackDef->AOERadius <= 0 || !targetSource)
        return;
    targetSource->ClearTargets();
    const FormationSlot* const slot = character->ParentSlot();
    for (Monster* const monster : character->GetArea()->GetActiveMonstersInArea(
             first.front()->Position(), static_cast<float>(attackDef->AOERadius), {1, 1}))
        if (monster->AvailableForDamage(
                MonsterDamageCategory::Other, slot ? std::optional(slot->SlotBasePosition().x) : std::nullopt))
            targetSource->AddSpecificTarget(monster, 1);
    targetSource->UpdateTargetList();
    // The run works on its own list, which has to be filled again after the source has updated its
    // list.
    targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
}

// Monsters are held until they are struck, and a second more.
void FormationCharacterAnimationRosmerinaUltimate::Hold()
{
    // With frames 13 and 35 at 30 frames a second this gives 22 / 30 + 1, about 1.73 seconds. If
    // the frames are in the wrong order the difference counts as 0 and one second remains.
    const float seconds = static_cast<float>(std::max(0, lastFrame - firstFrame)) / Graphic().Framerate() + 1;
    for (Monster* const monster : Struck())
        monster->Stun(seconds, stunGraphic, true, attackInstance ? attackInstance->Source() : nullptr, false);
    // The beams exist since Start but join the layer only now, so none shows before the shooting
    // begins.
    for (const Ref<SplineLine>& beam : beams)
        character->CharacterLayer()->addChild(beam);
    whileShooting(
        engine::EnterFrameManager::Instance(), Bind<&FormationCharacterAnimationRosmerinaUltimate::Shoot>(this));
}

void FormationCharacterAnimationRosmerinaUltimate::Strike()
{
    if (!attackInstance)
        return;
    const Json& data = attackDef->AnimationInfo()->AllData;
    const auto [shortest, longest] = SafeRead::FloatRange(data, "debuff_duration"_sym);
    // Read once before the loop, so the monsters share the definitions; entries that yield none
    // are left out.
    std::vector<Ref<EffectDef>> debuffs;
    for (const Json& debuff : data["debuff_effects"_sym].Items())
        if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(debuff))
            debuffs.push_back(def);
    // Walks a copy, because a hit may end the attack and change the list.
    for (const Ref<TargetInfo>& target : std::vector(targets.begin(), targets.end())) {
        Monster* const monster = target->Target ? target->Target->GetMonster() : nullptr;
        if (!monster)
            continue;
        DealDamage(*target);
        if (!attackInstance)
            return; // what a hit brings about may end the attack
        if (!monster->IsAlive())
            continue;
        // Rolled for each monster, and the same time serves its stun and its debuffs. At 0 or less
        // there is no second stun, and the debuffs are added without a time from here.
        const float seconds = engine::Utils::RandomFloatInRange(shortest, longest);
        IEffectSource* const source = attackInstance->Source();
        if (seconds > 0)
            monster->Stun(seconds, stunGraphic, true, source, true);
        for (const Ref<EffectDef>& debuff : debuffs)
            HeroAttackInstance::AddAttackBasedEffectToTarget(character->GameController(), *debuff, monster, source,
                *monster,
                {.Attack = attackInstance,
                    .SetOwner = attackInstance->GetHero(),
                    .Seconds = seconds > 0 ? std::optional<double>(seconds) : std::nullopt});
    }
}

// --- The beams

void FormationCharacterAnimationRosmerinaUltimate::MakeBeams(std::vector<Vector2> ends)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const auto point = [](const Json& from, Symbol x, Symbol y) {
        return Vector2{static_cast<float>(SafeRead::Int(from, x)), static_cast<float>(SafeRead::Int(from, y))};
    };
    std::vector<Vector2> starts;
    for (const Json& offset : data["shoot_offsets"_sym].Items())
        starts.push_back(character->Position() + point(offset, "x"_sym, "y"_sym));
    if (starts.empty())
        return;
    // Gives each start at least one beam by sending the surplus to the first group: 2 groups and 3
    // starts make 3 beams, the third aimed at group 0. Needs at least one group, which Start has
    // checked.
    ends.resize(std::max(ends.size(), starts.size()), Vector2(ends.front()));
    for (std::size_t i = 0; i < ends.size(); ++i) {
        // Starts are taken in turn from the second one on and wrap around: with 3 of them, beams
        // 0, 1 and 2 leave from starts 1, 2 and 0.
        beams.push_back(New<Beam>(
            starts[(i + 1) % starts.size()], ends[i] + point(data, "target_offset_x"_sym, "target_offset_y"_sym)));
        beams.back()->SetZ(character->Y());
    }
}

void FormationCharacterAnimationRosmerinaUltimate::Shoot()
{
    const std::int32_t frame = Graphic().CurrentFrame();
    // Several updates can fall within one animation frame. Passing just once for each frame keeps
    // the chance of a hit pose below from depending on the update rate.
    if (std::exchange(shownFrame, frame) == frame)
        return;
    const auto part = [frame](std::int32_t from, std::int32_t to) {
        // The divisor is at least 1, so equal frames don't divide by zero.
        return std::clamp(static_cast<float>(frame - from) / static_cast<float>(std::max(1, to - from)), 0.f, 1.f);
    };
    // Beams reach full length after a fifth of the shooting: with frames 13 to 35, frame 17 shows
    // about 0.91 and frame 18 all of it. From the last frame on they fade; in a sequence of 60
    // frames, frame 45 leaves an alpha of 0.6.
    for (const Ref<SplineLine>& beam : beams)
        if (frame < lastFrame)
            beam->SetEndOffsetPercent(std::min(1.f, 5 * part(firstFrame, lastFrame)));
        else
            beam->SetAlpha(1 - part(lastFrame, Graphic().TotalFrames()));
    // Happens without beams too, as it acts on the monsters. Each has an even chance at every new
    // frame until the strike.
    if (frame < lastFrame)
        for (Monster* const monster : Struck())
            if (engine::Utils::RandomFloat() > 0.5f) // the pose of a hit keeps it from its next deed
                monster->DoFakeHitEffect(true, true);
}

}
