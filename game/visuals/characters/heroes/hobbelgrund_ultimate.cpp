/*
 * Leads the hero through a leap onto the field, a shrinking spiral, a slam and a leap home, each
 * stage started by the end of the one before. The frame clock calls Drive from Start until the
 * slam, and it pushes monsters near his path towards the middle of the spiral. Drive only reads
 * his position, so it works alike for the leap and the laps. Deactivate stops the clock and the
 * tween and puts back position and scale, since a stop can come at any stage.
 */
#include "game/visuals/characters/heroes/hobbelgrund_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_geometry.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float pi = std::numbers::pi_v<float>;

}

void FormationCharacterAnimationHobbelgrundUltimate::Start(const AttackRun& run)
{
    using H = FormationCharacterAnimationHobbelgrundUltimate;
    FormationCharacterAnimationAttack::Start(run);
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    const float left = character->GameController().GetFormation().FormationBounds().Right();
    // The ellipse fills the space right of the formation. If that runs from x 300 to 1500, the
    // radius is 600 and the middle lies at 900.
    radius = {(field.Right() - left) / 2, field.height / 2};
    middle = {left + radius.x, field.y + radius.y};
    passed = 0;
    before = character->Position();
    driven.Clear();
    // The sequence repeats and has no callback, as the movement and not the animation decides when
    // the attack goes on.
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(), {}, true);
    // This is the point where MoveOnCircle begins, so the laps join on without a jerk.
    JumpTo(middle + Vector2{0, radius.y}, 0, 0,
        {.OnArrived = WhileRunning([this] { Circle(); }), .ShowDust = false, .Seconds = 0.4f, .PlaySound = false});
    whileDriving(engine::EnterFrameManager::Instance(), Bind<&H::Drive>(this));
}

void FormationCharacterAnimationHobbelgrundUltimate::Circle()
{
    laps.Init(Bind<&FormationCharacterAnimationHobbelgrundUltimate::MoveOnCircle>(this),
        engine::SimpleTween::EaseLinear, 0, 1, 3);
    laps.OnFinish = WhileRunning([this] { Slam(); });
}

void FormationCharacterAnimationHobbelgrundUltimate::MoveOnCircle(float part)
{
    constexpr float smallest = 0.2f; // of the first
    // Two and a half turns. Halfway the angle is 3 pi and the radius 0.6 of the first, which puts
    // him at the right of the middle.
    const float angle = pi / 2 + 5 * pi * part;
    const Vector2 now = radius * std::lerp(1.f, smallest, part);
    character->SetHeroPos(middle + Vector2{-std::cos(angle) * now.x, std::sin(angle) * now.y}, true);
    // While the angle is between 0 and pi he moves right, in the other half of a turn left, and
    // the sign of the scale turns him that way.
    character->SetBaseScale(std::fmod(angle, 2 * pi) >= pi ? -1.f : 1.f, {});
}

// Towards the middle, all who are near the line that he runs along.
void FormationCharacterAnimationHobbelgrundUltimate::Drive(float elapsed)
{
    constexpr float reach = 200, strength = 0.6f, rest = 0.5f;
    passed += elapsed;
    const Vector2 last = std::exchange(before, character->Position());
    if (!targetSource)
        return;
    targetSource->UpdateTargetList();
    for (Monster* const monster : targetSource->GetMonsters()) {
        const float* const when = driven.Find(monster);
        // A monster is left alone for half a second after a push, so that it isn't pushed anew in
        // each frame that he is near.
        if ((when && passed <= *when + rest) || monster->IsStaticMonster() || monster->InPushBack()
            || engine::Utils::DistanceToLine(last, before, monster->Position()) > reach)
            continue;
        // A monster 500 from the middle is pushed 300 towards it, so the push falls short of the
        // middle and can't throw it out on the other side.
        const Vector2 way = (middle - monster->Position()) * strength;
        monster->PushBack(way.x, true, way.y);
        driven[monster] = passed;
    }
}

void FormationCharacterAnimationHobbelgrundUltimate::Slam()
{
    constexpr float reach = 300;
    whileDriving.Clear();
    ShakeScreen(10, 0.2f);
    if (targetSource && attackInstance) {
        targetSource->UpdateTargetList();
        const auto all = targetSource->Targets();
        for (const Ref<TargetInfo>& target : all) {
            if (!attackInstance)
                break; // what a hit brings about may end the attack
            Monster* const monster = target->Target ? target->Target->GetMonster() : nullptr;
            // The distance counts from where he stands, which after the laps is a little off the
            // middle.
            if (!monster || (monster->Position() - character->Position()).Length() > reach)
                continue;
            if (attackInstance->DamageMonsterTarget(target, dmg, 1).Killed && attackInstance
                && !attackInstance->StunnedMonsters().Contains(target->Target))
                character->GameController().ActiveCampaign().EventDispatcher().FireMonsterStunnedChanged(
                    *monster, attackInstance->Source(), MonsterStunState::AddedKilled);
        }
    }
    // The hits may have ended the attack, and then Deactivate has already brought him home.
    if (!Active())
        return;
    JumpTo(character->DefaultPosition, 0, 0,
        {.OnArrived = WhileRunning([this] { Complete(); }), .ShowDust = false, .Seconds = 0.5f, .PlaySound = false});
}

void FormationCharacterAnimationHobbelgrundUltimate::Deactivate(bool finished)
{
    whileDriving.Clear();
    laps.Stop();
    character->RestoreDefaultPosition();
    // The laps end with a scale of -1, which would otherwise outlast the attack.
    character->SetBaseScale(1, {});
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
