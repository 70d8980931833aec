/*
 * Swaps the hero for a partner who strikes in his stead. Start queues the damage and waits for the
 * partner to load; ChangePlaces then sends the hero off to the left while the partner appears
 * between the party and the right of the field. PartnerStrikes deals the damage, adds an effect to
 * the survivors and fires a blast to either side. Deactivate brings the hero back into view.
 */
#include "game/visuals/characters/heroes/weffel_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float leapSpeed = 2000;
constexpr std::int32_t flightSequence = 2; // after the ultimate's

}

FormationCharacterAnimationWeffelUltimate::FormationCharacterAnimationWeffelUltimate(FormationCharacter& character)
    : FormationCharacterAnimationPartnerUltimate(character, 0)
{
}

void FormationCharacterAnimationWeffelUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationPartnerUltimate::Start(run);
    // Queues for each target the same damage that PartnerStrikes deals later, and keeps it with
    // the target.
    for (const Ref<TargetInfo>& target : targets)
        target->QueuedDamage = attackInstance->QueueDamage(*target, dmg, 1, characterTarget);
    // The partner may take a while to load, and the run may be over by then.
    WhenPartnerLoaded(WhileRunning([this] { ChangePlaces(); }));
}

void FormationCharacterAnimationWeffelUltimate::ChangePlaces()
{
    // The flight sequence follows once the ultimate's has ended. The jump below doesn't wait for
    // either.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(),
        Bind(this, [this](bool) { PlayWithManagedCallback(Graphic(), flightSequence); }));
    // Beyond the left edge of the field, where he is hidden on arrival. Deactivate must undo that.
    JumpTo({-200, character->Y()}, leapSpeed, 50,
        {.OnArrived = WhileRunning([this] { character->SetShouldBeVisible(false); }), .PlaySound = false});

    const OstvarsGameController& party = character->GameController();
    const float left = party.GetFormation().FormationBounds().Right();
    // Halfway between the front of the formation and the width of the field: with 600 and 1800 the
    // partner stands at x 1200, level with the middle of the formation.
    ShowPartner({(left + party.PlayAreaRect().PlayArea().width) / 2, party.GetFormation().FormationCenter().y});
    PartnerAttacks(leapSpeed);
}

void FormationCharacterAnimationWeffelUltimate::PartnerStrikes()
{
    OstvarsGameController& party = character->GameController();
    const Ref<EffectDef> hitEffect
        = EffectDef::GetEffectDefFromJSONObject(attackDef->AnimationInfo()->AllData["hit_effect"_sym]);
    // Goes through a copy, as a hit may change the list of targets.
    for (const Ref<TargetInfo>& struck : TargetList(targets)) {
        if (!attackInstance) // what a hit brings about may end the attack
            return;
        // Held by a reference of its own, so the target can still be asked after the hit whether
        // it lives.
        const Ref<MonsterTarget> target = struck->Target;
        if (!target)
            continue;
        attackInstance->DamageMonsterTarget(target.Get(), dmg, 1);
        // Looks again at everything the hit may have changed. Without an effect in the data, or
        // with the monster dead or gone, there is only the damage.
        if (!hitEffect || !attackInstance || !target->IsAlive() || !target->GetMonster())
            continue;
        const auto effect = New<Effect>(&party, attackInstance->Source(), hitEffect, target->GetMonster(), true);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
    if (!party.GameInstance().IsHeadless())
        for (const bool goRight : {false, true})
            FireBlast(goRight);
}

void FormationCharacterAnimationWeffelUltimate::FireBlast(bool goRight)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Vector2 offset{SafeRead::Float(data, goRight ? "right_blast_offset_x"_sym : "left_blast_offset_x"_sym),
        SafeRead::Float(data, "blast_offset_y"_sym)};
    const auto blast = New<ArcaneBlast>(data["arcane_blast"_sym], partner->Position() + offset, goRight);
    // Added to the layer before it sets off, since the end of its flight takes it out of its
    // parent.
    character->GameController().GameScreen().CharacterLayer().addChild(blast);
    blast->Go();
}

void FormationCharacterAnimationWeffelUltimate::Deactivate(bool finished)
{
    // Done however the run ends, or a hero hidden by ChangePlaces would stay invisible.
    character->SetShouldBeVisible(true);
    FormationCharacterAnimationPartnerUltimate::Deactivate(finished);
}

// --- The blasts

ArcaneBlast::ArcaneBlast(const Json& data, Vector2 from, bool goRight)
    : Drawable(SafeRead::Int(data, "graphic_id"_sym)),
      from(from),
      way(SafeRead::Float(data, "min_scale_distance"_sym) * (goRight ? 1.f : -1.f)),
      speed(SafeRead::Float(data, "move_speed"_sym)),
      maxScale(SafeRead::Float(data, "max_scale"_sym)),
      minScale(SafeRead::Float(data, "min_scale"_sym))
{
    SetMouseEnabled(false);
    SetPosition(from);
    // Sorted by its height on the field, as it only moves sideways.
    SetZ(from.y);
}

void ArcaneBlast::Go()
{
    // Fast at first and slower towards the end. Move is called along the way, and at the end the
    // blast leaves the scene.
    mover.Start(from, from + Vector2{way, 0}, speed, engine::SimpleTween::QuadEaseOut,
        Bind(this, [this] { RemoveFromParent(); }), Bind<&ArcaneBlast::Move>(this));
}

// The scale follows the distance covered, not the time. With way -400, 100 units to the left give
// part -100 / -400 = 0.25, so from a scale of 2 down to 1 it is 1.75, and -1.75 across to mirror
// it. A way of 0 counts as arrived, which avoids dividing by it.
void ArcaneBlast::Move()
{
    const float part = way != 0 ? (mover.X() - from.x) / way : 1;
    const float scale = maxScale + part * (minScale - maxScale);
    SetX(mover.X());
    SetScaleX(way < 0 ? -scale : scale);
    SetScaleY(scale);
}

}
