/*
 * Plays the attack sequence with frame events laid over it: the first shooting frame slows the
 * figure and shows beams, the frames up to the last one stun the targets again and again, and the
 * last one deals the damage. Beams and impacts are kept in one list, so that the strike or an
 * early end can take them all down. The settings for frames, speed and offsets come from the
 * animation's raw data. A headless game shows no beams, but stuns and damages as usual.
 */
#include "game/visuals/characters/heroes/zulemi_base_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr float usualFramerate = 30;
constexpr std::int32_t impactGraphic = 10108;

}

const Json& FormationCharacterAnimationZulemiBaseAttack::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

void FormationCharacterAnimationZulemiBaseAttack::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const std::int32_t sequence
        = GetAnimationDrawableSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front());
    // With a start of 5 and an end of 8, the targets are held on frames 5, 6 and 7 and struck on
    // 8. If the end isn't after the start, no frame holds them, but the strike is still set.
    const std::int32_t first = std::max(0, SafeRead::Int(Data(), "start_shoot_frame"_sym, 1));
    const std::int32_t last = SafeRead::Count(Data(), "end_shoot_frame"_sym, 1);
    // At least 1, because the length of a hold is 1 / framerate. At 10 frames a second each hold
    // stuns for 0.1 seconds, which is as long as one slowed frame lasts.
    const auto framerate = static_cast<float>(std::max(1, SafeRead::Int(Data(), "fps_adjust"_sym, 10)));
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequence, first, WhileRunning([this, framerate] {
        Graphic().SetFramerate(framerate);
        ShowBeams();
    }));
    for (std::int32_t frame = first; frame < last; ++frame)
        Graphic().SetFrameEvent(sequence, frame, WhileRunning([this, framerate] { Hold(1 / framerate); }), true);
    Graphic().SetFrameEvent(sequence, last, WhileRunning([this] { Strike(); }));
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationZulemiBaseAttack::ShowBeams()
{
    OstvarsGameController& party = character->GameController();
    if (party.GameInstance().IsHeadless())
        return;
    MonsterList monsters;
    for (const Ref<TargetInfo>& one : targets)
        if (Monster* const monster = one->Target ? one->Target->GetMonster() : nullptr)
            monsters.push_back(monster);
    auto ends = party.GetArea().GetMonsterSpatialHash().GetGroupedMonsterPositionByMonsterSubset(monsters);
    // A single group is entered twice, so that both hands send a beam to it. No groups give no
    // beams, and with three the hands take turns: top, bottom, top.
    if (ends.size() == 1)
        ends.push_back(ends.front());

    const auto show = [this](const Ref<Drawable>& node, Vector2 at, float depth) {
        node->SetPosition(at);
        node->SetZ(depth);
        character->CharacterLayer()->addChild(node);
        shown.push_back(node);
    };
    const Vector2 offset{
        SafeRead::Float(Data(), "target_offset_x"_sym), SafeRead::Float(Data(), "target_offset_y"_sym)};
    bool top = true;
    for (const Vector2 group : ends) {
        const Json& hand = Data()[top ? "shoot_offset_top"_sym : "shoot_offset_btm"_sym];
        const Vector2 from
            = character->Position() + Vector2{SafeRead::Float(hand, "x"_sym), SafeRead::Float(hand, "y"_sym)};
        const auto beam = New<BeamLine>(std::vector{10109, 10110, 10111}, -5.f, true);
        show(beam, from, character->Y() + (top ? 5 : 10));
        // The line is relative to the beam's own position, which is already the hand, so the hand
        // is subtracted from the end point.
        beam->SetLine(group + offset - from);
        const auto impact = New<Drawable>();
        impact->LoadFromGraphicID(impactGraphic);
        show(impact, group + offset, group.y + 50);
        impact->gotoAndPlay(0);
        top = !top;
    }
}

void FormationCharacterAnimationZulemiBaseAttack::HideBeams()
{
    // The list is emptied before the nodes are removed, so calling this again in Deactivate after
    // Strike finds nothing left to do.
    for (const Ref<Drawable>& node : std::exchange(shown, {}))
        node->RemoveFromParent();
}

void FormationCharacterAnimationZulemiBaseAttack::Hold(float seconds)
{
    if (!attackInstance)
        return;
    // Loops over a copy, so the loop stays valid if stunning a monster changes the targets.
    for (const Ref<TargetInfo>& one : TargetList(targets)) {
        Monster* const monster = one->Target ? one->Target->GetMonster() : nullptr;
        if (!monster)
            continue;
        if (engine::Utils::RandomFloat() > 0.5f) // the pose of a hit keeps it from its next deed
            monster->DoFakeHitEffect(true, true);
        monster->Stun(seconds, impactGraphic, true, attackInstance->Source(), true);
    }
}

void FormationCharacterAnimationZulemiBaseAttack::Strike()
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    for (const Ref<TargetInfo>& one : TargetList(targets)) {
        // Looked at before each target, since a hit may end the attack instance. It breaks instead
        // of returning, so the framerate and the beams are still reset below.
        if (!attackInstance)
            break;
        // The chance is in percent and is rolled anew for each target; a failed roll sets the stun
        // to 0. Without a chance the stun isn't overridden.
        if (info.StunChance)
            attackInstance->OverrideStun(
                engine::Utils::RandomDouble() <= *info.StunChance / 100 ? info.StunOnHit : 0, 0);
        DealDamage(*one);
    }
    Graphic().SetFramerate(usualFramerate);
    HideBeams();
}

void FormationCharacterAnimationZulemiBaseAttack::Deactivate(bool finished)
{
    // The run can end before the strike frame, so the slowed framerate and the beams are reset
    // here too, before the base class closes the run.
    Graphic().ClearFrameEvents();
    Graphic().SetFramerate(usualFramerate);
    HideBeams();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
