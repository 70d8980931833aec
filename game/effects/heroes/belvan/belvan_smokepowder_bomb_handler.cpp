/*
 * A bomb placed on a monster waits out a fuse and then damages the monsters in range of where that
 * monster stands. AddEffect takes the attack and the target from the effect and starts the fuse.
 * From there either Explode runs or MonsterGone ends the wait, and both finish by destroying the
 * effect. The subclasses supply the charge and the damage, so the timing and the blast are the
 * same for each of them.
 */
#include "game/effects/heroes/belvan/belvan_smokepowder_bomb_handler.h"

#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void BelvanBomb::AddEffect()
{
    listen(campaignEvents->MonsterKilled, Bind<&BelvanBomb::MonsterGone>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&BelvanBomb::MonsterGone>(this));
    attack = HeldAttack(EffectSource() ? EffectSource()->AsHeroAttackInstance() : nullptr);
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(effectKey->Target());
    target = monster ? &monster->TargetReference() : nullptr;
    fuse.Start(GetCharge().Seconds, Bind<&BelvanBomb::Explode>(this)); // burns on while the battle is paused
}

void BelvanBomb::RemoveEffect()
{
    fuse.Stop();
    attack.LetGo();
}

void BelvanBomb::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    // Without a target there is nothing to wait for, so then the end of whichever monster comes
    // first also removes the bomb.
    if (!target || !target->GetMonster() || target->GetMonster() == &monster)
        effect->UnApplyDestroy();
}

void BelvanBomb::Explode()
{
    if (target && target->IsAlive()) {
        // The position is refreshed first, since it is the centre of both the graphic and the
        // blast.
        target->UpdatePosition();
        const Vector2 place = target->Position();
        Show(place);
        // Worked out once, so each monster in range takes the same amount.
        const Quad damage = Damage();
        for (Monster* const monster : controller->GetArea().GetMonstersInRange(place, GetCharge().Radius))
            if (monster->IsAlive() && monster->Active())
                monster->DamageMonster(
                    damage, MonsterDamageCategory::Other, EffectSource(), {.PopDamage = true, .IgnoreDebuffs = true});
    }
    // Reached with a dead target too: the effect goes even if nothing was hurt.
    effect->UnApplyDestroy();
}

void BelvanBomb::Show(Vector2 place) const
{
    if (gameInstance->IsHeadless())
        return;
    const Charge charge = GetCharge();
    const auto explosion = New<engine::DrawableAnimator>();
    explosion->AppendActionLoadGraphic(charge.Graphic);
    explosion->AppendActionSetPosition(place + Vector2{0, charge.OffsetY});
    explosion->AppendActionSetZ(place.y + 1);
    explosion->AppendActionSetParent(&controller->GameScreen().CharacterLayer());
    explosion->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    explosion->StartAnimation();
}

// --- The first version

void BelvanSmokepowderBombHandler::AddEffect()
{
    // Must come first, as it sets the attack that the damage below is taken from.
    BelvanBomb::AddEffect();
    const double percent = SafeRead::Double(effect->Def().DescriptionData, "damage_percent"_sym);
    // Fixed when the bomb is placed: an attack of 200 at 50 percent gives 100. Without an attack
    // the bomb still goes off, for zero.
    damage = attack.Get() ? attack->TotalDamage() * percent / 100 : Quad::Zero;
}

BelvanBomb::Charge BelvanSmokepowderBombHandler::GetCharge() const
{
    const Json& data = effect->Def().DescriptionData;
    return {SafeRead::Float(data, "wait_time"_sym), SafeRead::Float(data, "aoe_radius"_sym),
        SafeRead::Int(data, "graphic_id"_sym), SafeRead::Float(data, "y_offset"_sym)};
}

}
