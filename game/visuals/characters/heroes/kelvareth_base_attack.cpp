/*
 * Teleports the hero to the right edge, lets him shoot a projectile at each target from there, and
 * teleports him home. The steps follow one another through Play, while the shots hang on a frame
 * of the shooting sequence. The counter in running joins the two: it holds one count for the trip
 * and one for each projectile in flight, and the attack completes when none is left. A Volley
 * shared by the projectiles carries damage and bonus, so hits still work after the run that fired
 * them.
 */
#include "game/visuals/characters/heroes/kelvareth_base_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/single_hits.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

namespace
{

// The projectiles of one run. They also hit when it has ended.
struct Volley : base::Object {
    // The amounts are copied, so a later run with other values doesn't change projectiles that are
    // still flying.
    Volley(HeroAttackInstance* attack, Quad damage, Quad bonus) : attack(attack), damage(damage), bonus(bonus) { }
    void Hit(MonsterTarget&, Projectile&);
    void ShowBonus(Vector2 place) const;

    HeldAttack attack;
    const Quad damage;
    const Quad bonus; // for those who were hit shortly before
    SingleHits hits;
};

void Volley::Hit(MonsterTarget& target, Projectile& shot)
{
    // Held weakly, because the damage below may remove the monster, which is checked again before
    // the bonus.
    const Weak<Monster> monster = target.GetMonster();
    if (!attack.Get() || !monster || !monster->IsAlive())
        return;
    // This has to be read before the damage, which would itself count as the last hit. With a
    // threshold of 1, a monster hit 0.4 seconds ago gets the bonus and one hit 1.5 seconds ago
    // doesn't.
    const bool again = monster->GetTimeSinceLastHit()
        <= SafeRead::Float(attack->GetAttackDef()->AnimationInfo()->AllData, "bonus_bud_threshold"_sym, 1);
    const DamageResult result
        = attack->DamageMonsterTarget(New<TargetInfo>(&target), damage, hits.Count(*attack, target), &shot);
    if (result.Killed || !again || !monster || !attack.Get())
        return;
    ShowBonus(monster->Position() - Vector2{0, 50});
    monster->DamageMonster(
        bonus, MonsterDamageCategory::Other, attack->Source(), {.PopDamage = true, .IgnoreDebuffs = true});
}

void Volley::ShowBonus(Vector2 place) const
{
    constexpr std::int32_t graphic = 20374;
    constexpr float rise = 100, seconds = 1;
    const OstvarsGameController& party = attack->Controller();
    if (party.GameInstance().IsHeadless())
        return;
    const auto sign = New<engine::DrawableAnimator>();
    sign->AppendActionLoadGraphic(graphic);
    sign->AppendActionSetPosition(place);
    sign->AppendActionSetZ(9999);
    sign->AppendActionSetParent(&party.GameScreen().CharacterLayer());
    // At half time the sign is 50 higher, half transparent and one and a half times its size.
    sign->AppendActionTween(Bind(sign,
                                [place](engine::Drawable& node, float part) {
                                    node.SetXYUnrounded(place - Vector2{0, rise * part});
                                    node.SetAlpha(1 - part);
                                    node.SetScale(1 + part);
                                }),
        seconds);
    sign->StartAnimation();
}

}

FormationCharacterAnimationKelvarethBaseAttack::FormationCharacterAnimationKelvarethBaseAttack(
    FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationKelvarethBaseAttack::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    const Json& data = attackDef->AnimationInfo()->AllData;
    // Computed once per run, so the projectiles of a run share one bonus.
    bonus = BonusDamage();
    Graphic().ClearFrameEvents();
    // Shooting is tied to a frame and not to the end of the sequence, so he fires in the middle of
    // the movement.
    Graphic().SetFrameEvent(sequencesDef->GetAnimation(SafeRead::GetSymbol(data, "shoot_sequence_name"_sym)),
        SafeRead::Int(data, "shoot_frame"_sym, 1), WhileRunning([this] { ShootAtAll(); }));
    running.Init(WhileRunning([this] { Complete(); }));
    // The count for the trip. With three targets there are four in all, and the last to finish
    // completes the attack, be it a projectile or his return.
    running.Wait();
    Play("teleport_sequence_name"_sym, Bind(this, [this] { GoThere(); }));
    // With sequences missing, the whole trip can be over within Start. The counter therefore waits
    // for this call before it may complete.
    running.Go();
}

void FormationCharacterAnimationKelvarethBaseAttack::Deactivate(bool finished)
{
    // Cleared before the rest, so that nothing still counted can complete a run that is being
    // taken down.
    running.Clear();
    Graphic().ClearFrameEvents();
    character->RestoreDefaultPosition();
    character->SetBaseScale(1, {});
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

void FormationCharacterAnimationKelvarethBaseAttack::Play(Symbol name, Callback<void()> then)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const std::int32_t sequence = sequencesDef->GetAnimation(SafeRead::GetSymbol(data, name));
    // A missing sequence is skipped and the next step follows at once, so bad data can't leave the
    // attack hanging.
    if (sequence < 0)
        then();
    else
        PlayWithManagedCallback(Graphic(), sequence, Bind(this, [then = std::move(then)](bool) { then(); }));
}

void FormationCharacterAnimationKelvarethBaseAttack::GoThere()
{
    constexpr float fromEdge = 30;
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    // He appears 30 inside the right edge at a random height, mirrored so that he faces his own
    // side.
    character->SetHeroPos(
        {field.x + field.width - fromEdge, engine::Utils::RandomFloatInRange(field.y, field.y + field.height)}, true);
    character->SetBaseScale(-1, {});
    Play("shoot_sequence_name"_sym, Bind(this, [this] { GoBack(); }));
}

void FormationCharacterAnimationKelvarethBaseAttack::GoBack()
{
    character->RestoreDefaultPosition();
    character->SetBaseScale(1, {});
    // The same sequence serves for leaving and for arriving. Its end gives back the count taken in
    // Start.
    Play("teleport_sequence_name"_sym, Bind(this, [this] { running.WaitDone(); }));
}

void FormationCharacterAnimationKelvarethBaseAttack::ShootAtAll()
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Vector2 offset = SafeRead::Vector2(data, "shoot_offset"_sym);
    if (!targets.empty() && data.Has("shoot_sound_id"_sym))
        PlaySound(SafeRead::Int(data, "shoot_sound_id"_sym));
    const auto volley = New<Volley>(attackInstance, dmg, bonus);
    // The loop runs over a copy, since the list may change while projectiles are fired.
    for (const Ref<TargetInfo>& at : TargetList(targets)) {
        if (!at->Target || !attackInstance)
            continue;
        // Counted before firing, so that the count is there even if the projectile completes at
        // once.
        running.Wait();
        // Bound to this run: a projectile that lands after it has ended still hits, but no longer
        // touches the counter.
        const Callback<void()> arrived = WhileRunning([this] { running.WaitDone(); });
        ProjectileManager::Instance().FireProjectile(character->GameController(), "pd_generic_projectile"_sym,
            character->Position() + Vector2{-offset.x, offset.y},
            character->GameController().GameScreen().CharacterLayer(), *at->Target,
            {.Details = data["projectile_details"_sym],
                .OnComplete = Bind(this, [volley, arrived, target = at->Target](Target*, Projectile& shot) {
                    // The hit comes first, because the arrival may complete the attack.
                    volley->Hit(*target, shot);
                    arrived();
                })});
    }
}

Quad FormationCharacterAnimationKelvarethBaseAttack::BonusDamage() const
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    Hero* const hero = attackInstance->GetHero();
    // An upgrade of the hero can replace the number of seconds from the data. Without a hero, a
    // handler or a key of his, the data counts, with 1 as default.
    const EffectKeyHandler* const ability
        = hero ? hero->GetUpgradeEffectKeyHandler(SafeRead::Int(data, "bud_override_upgrade_id"_sym, -1)) : nullptr;
    const EffectKey* const key = ability ? ability->GetEffectKeyByOwner(hero) : nullptr;
    const Quad seconds = key ? key->GetDefaultComputedAmount() : SafeRead::Quad(data, "bonus_seconds_of_bud"_sym, 1);
    // At 200 damage per second and 3 seconds the bonus is 600.
    return character->GameController().ActiveCampaign().UltimateDamageDPS() * seconds;
}

}
