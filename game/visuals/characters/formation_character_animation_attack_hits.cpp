/*
 * Carries out what a frame of an attack does: it strikes or damages the targets of a list, gathers
 * further ones around a struck target, applies the effects bound to frames and shows their
 * visuals. Numbers come from attackDef and dmg, while the damage itself goes through
 * attackInstance, a weak reference that can become empty in the middle of a list, so the loops
 * test it before each target. effectFramesPlayed links the effects of frames with those of a
 * cancelled sequence, so that neither repeats the other. DoDamage and DoDamageFinished enclose the
 * dealing of damage and release the callbacks waiting for it.
 */
#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/drawable_animator_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/effects/character_lightning_strike.h"
#include "game/visuals/effects/electrify_floor.h"
#include "game/visuals/effects/formation_heal_glow.h"
#include "game/visuals/effects/play_alone.h"
#include "game/visuals/effects/thunder_wave.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

using engine::Drawable;

namespace
{

using Clips = engine::SharedPool<Drawable, FormationCharacterAnimationAttack>;

class BloodPool : public engine::DrawableAnimatorPool, public base::Singleton<BloodPool>
{
};

}

// --- Damage

void FormationCharacterAnimationAttack::DoDamage(TargetList&)
{
    // The member is emptied before the call, so each callback runs once, and one that binds to
    // OnMeleeHit again while running waits for the next hit instead of being lost or called at
    // once.
    const auto hit = std::exchange(OnMeleeHit, {});
    hit();
}

void FormationCharacterAnimationAttack::DoDamageFinished()
{
    // Emptied first for the same reason as in DoDamage. Call it after the damage: what is bound
    // here counts on the hit being over.
    const auto finished = std::exchange(OnMeleeHitFinished, {});
    finished();
}

void FormationCharacterAnimationAttack::ShakeOnHit()
{
    // Zero or less means no shake.
    if (attackDef->AnimationInfo()->ShakeOnHit > 0)
        ShakeScreen(10, attackDef->AnimationInfo()->ShakeOnHit);
}

void FormationCharacterAnimationAttack::DoHits(TargetList& struck)
{
    ShakeOnHit();
    // By index and with the size read anew, so the loop survives a list that grows while a hit is
    // handled.
    for (std::size_t i = 0; i < struck.size() && attackInstance; ++i)
        HitOne(*struck[i]);
}

void FormationCharacterAnimationAttack::DoHit(TargetInfo& struck)
{
    ShakeOnHit();
    HitOne(struck);
}

// Needs a running attackInstance. It passes no damage amount, only the multiplier of a unique hit,
// or 0.
void FormationCharacterAnimationAttack::HitOne(TargetInfo& struck)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // The order matters: ShouldDoTargetUniqueHit counts the hit when asked, so it comes last,
    // after all the reasons to say no. The damage frame is excluded because DealDamage asks for
    // itself, and the target would otherwise be counted twice.
    const bool unique = Graphic().CurrentFrame() != info.DamageFrame() && !info.UniqueHitOnDamageOnly && struck.Target
        && ShouldDoTargetUniqueHit(*struck.Target);
    if (struck.Target)
        struck.Target->AddHitEffect();
    attackInstance->DamageMonsterTarget(&struck, std::nullopt, unique ? info.UniqueHitMultiplier : 0);
}

void FormationCharacterAnimationAttack::AnnounceDamage(TargetInfo& struck)
{
    // The multiplier is passed without asking ShouldDoTargetUniqueHit, so announcing does not use
    // up a unique hit that DealDamage is to count later. The result stays with the target info.
    struck.QueuedDamage
        = attackInstance->QueueDamage(struck, dmg, attackDef->AnimationInfo()->UniqueHitMultiplier, characterTarget);
}

void FormationCharacterAnimationAttack::DealDamage(TargetInfo& struck)
{
    if (struck.Target)
        struck.Target->AddHitEffect(); // before the damage: it may kill the target
    // Ask once per hit, as the question counts it. Without a Target the damage call is still made,
    // with multiplier 0.
    const bool unique = struck.Target && ShouldDoTargetUniqueHit(*struck.Target);
    attackInstance->DamageMonsterTarget(&struck, dmg, unique ? attackDef->AnimationInfo()->UniqueHitMultiplier : 0);
}

void FormationCharacterAnimationAttack::DealDamageToAll(TargetList& struck)
{
    // The Ref holds the target info while DealDamage runs, even if the list drops it meanwhile.
    for (std::size_t i = 0; i < struck.size() && attackInstance; ++i)
        DealDamage(*Ref<TargetInfo>(struck[i]));
}

bool FormationCharacterAnimationAttack::ShouldDoTargetUniqueHit(MonsterTarget& struck)
{
    // The clock is the formation's played seconds, and uniqueHits holds the earlier hits of this
    // run.
    return uniqueHits.IsUnique(
        *attackDef->AnimationInfo(), character->GameController().GetFormation().PlayedSeconds(), struck);
}

// --- Targets around a target

void FormationCharacterAnimationAttack::UpdateAOETargets(TargetList& fill, TargetInfo& from)
{
    // `fill` is added to, not cleared. The struck target lies at the centre of its own circle, so
    // a caller that doesn't want it found again puts it into `fill` first.
    if (!from.Target || !targetSource)
        return;
    const Vector2 centre = from.Target->Position();
    // The attack's own radius goes first, and the first entry for a target wins: one that lies in
    // this circle and in that of an effect with amount 50 keeps modifier 1, not 0.5.
    if (attackDef->AOERadius > 0)
        AddAOETargetInfo(fill, *targetSource, centre, static_cast<float>(attackDef->AOERadius), 1);
    Hero* hero = attackInstance->GetHero();
    if (!hero || !attackInstance->IsRegularHeroAttack())
        return;
    const EffectKeyQueryParams& query = attackInstance->Controller().ControllerQueryParams();
    // Each key brings its own radius, and its amount is a percentage: 50 becomes the damage
    // modifier 0.5. ShouldApplyEffect lets a derived attack refuse a key that attackInstance has
    // accepted.
    for (EffectKey* key :
        hero->EffectKeys().GetEffectsByKey("add_aoe_targets_mod"_sym, ParentMode::IncludeParents, &query))
        if (attackInstance->CheckShouldApplyEffect(*key, from.Target->GetMonster()) > 0 && ShouldApplyEffect(*key))
            AddAOETargetInfo(fill, *targetSource, centre, SafeRead::Float(key->Data(), "radius"_sym),
                static_cast<double>(key->GetDefaultComputedAmount() / 100));
}

float FormationCharacterAnimationAttack::GetAOERadius(float radius) const
{
    // Attacks without a hero, or other than his regular ones, keep the radius as given.
    Hero* hero = attackInstance->GetHero();
    if (!hero || !attackInstance->IsRegularHeroAttack())
        return radius;
    // A copy, because the filter for this attack must not stay in the controller's parameters.
    EffectKeyQueryParams query = attackInstance->Controller().ControllerQueryParams();
    query.FilterFunc = AttackDef::GetOptionalAttackIdsFilterFunc(attackDef);
    // The sum is added, not multiplied: radius 100 with effects of 10 and 15 gives 125.
    return radius
        + static_cast<float>(hero->EffectKeys().GetEffectKeyValue(
            "increase_aoe_radius"_sym, {}, 0, EffectKeyCombineMode::Additive, query));
}

void FormationCharacterAnimationAttack::AddAOETargetInfo(
    TargetList& fill, MonsterTargetSource& source, Vector2 centre, float radius, double damageModifier)
{
    // Widened here, so callers pass the plain radius; one that already went through GetAOERadius
    // would get the increase twice.
    radius = GetAOERadius(radius);
    source.GetAOETargets(centre, radius, [&](MonsterTarget& found, float distance) {
        // Targets already listed are turned down, which keeps overlapping circles from striking
        // one twice.
        if (std::ranges::any_of(fill, [&](const Ref<TargetInfo>& known) { return known->Target == &found; }))
            return false;
        // The distance is measured against the widened radius, the same one that was used for the
        // search.
        fill.push_back(New<TargetInfo>(&found, damageModifier, std::nullopt, HitType::AOE,
            engine::Utils::NormalizeAndInvertByLimit(distance, radius)));
        return true;
    });
}

// --- Effects of frames

void FormationCharacterAnimationAttack::ApplyAnimationEffect(std::string_view frame, EffectDef& effectDef)
{
    // Noted under the full name, prefix included, since ApplyEffectsOnCancel looks it up in that
    // form.
    effectFramesPlayed.Add(std::string(frame));
    OstvarsGameController& controller = character->GameController();
    Hero* hero = attackInstance ? attackInstance->GetHero() : nullptr;
    const Json& parameters = effectDef.BaseEffectKeyParams->Data();
    // A receiver counts only if the description data has its key and the parameters set it to
    // true.
    const auto wants
        = [&](Symbol who) { return effectDef.DescriptionData.Has(who) && SafeRead::Bool(parameters, who); };

    const auto apply = [&](IEffectOwner& owner) {
        const auto effect
            = New<Effect>(&controller, attackInstance ? attackInstance->Source() : nullptr, &effectDef, &owner);
        effect->SetOwner(hero);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    };
    // The first match decides: with both flags the hero alone gets the effect. If the hero is
    // missing, nothing is applied; it does not pass to the campaign.
    if (wants("apply_to_hero"_sym)) {
        if (hero)
            apply(*hero);
    } else if (wants("apply_to_hit_monsters"_sym)) {
        if (attackInstance)
            for (Monster* monster : attackInstance->GetHitMonsters())
                if (monster->IsAlive())
                    apply(*monster);
    } else {
        apply(controller.ActiveCampaign());
    }
}

void FormationCharacterAnimationAttack::ApplyEffectsOnCancel(const AttackFrameSequence* frames, std::string_view prefix)
{
    if (!frames)
        return;
    // Catches up on marked effects whose frame was not reached. ApplyAnimationEffect notes each
    // one, so a second call does not apply it again.
    for (const auto& [key, effect] : frames->EffectFrames) {
        const std::string frame = base::Concat(prefix, key.Text());
        if (SafeRead::Bool(effect->BaseEffectKeyParams->Data(), "activate_on_animation_cancelled"_sym)
            && !effectFramesPlayed.Contains(frame))
            ApplyAnimationEffect(frame, *effect);
    }
}

void FormationCharacterAnimationAttack::ApplyVisualEffect(std::string_view, const Json& details, Monster* struck)
{
    // Details without "effect" do nothing.
    if (details.Has("effect"_sym))
        ApplyVisualEffectInternal(SafeRead::GetSymbol(details, "effect"_sym), details, struck);
}

void FormationCharacterAnimationAttack::ApplyVisualEffectInternal(Symbol effect, const Json& details, Monster* struck)
{
    OstvarsGameController& controller = character->GameController();
    // Everything below is only for the eye, so a headless game skips it.
    if (controller.GameInstance().IsHeadless())
        return;
    if (effect == "projectile"_sym) {
        FireVisualProjectile(details);
    } else if (effect == "formation_heal_glow"_sym) {
        PlayAlone(controller, New<FormationHealGlow>(controller));
    } else if (effect == "electrify_floor"_sym) {
        PlayAlone(controller, New<ElectrifyFloor>(controller));
    } else if (effect == "character_lightning_stikes"_sym) {
        // The symbol tested above must match the details letter for letter, as an unknown one is
        // passed over silently.
        PlayAlone(controller, New<CharacterLightningStrike>(controller), *character);
    } else if (effect == "thunder_wave"_sym) {
        const auto wave = New<ThunderWave>(controller);
        // Read before the wave is played, so that it starts with its details.
        wave->ReadDetails(details);
        PlayAlone(controller, wave, *character);
    } else if (effect == "animated_clip"_sym) {
        ShowAnimatedClip(details, struck);
    }
}

void FormationCharacterAnimationAttack::FireVisualProjectile(const Json& details)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    const Vector2 place = character->Position();
    // Cut to whole units, then shifted. A figure at (100.7, 200.2) with a shoot offset of (5, 0)
    // fires from (105, 200), or from (135, 140) once the default offset is added.
    Vector2 from = Vector2{std::trunc(place.x), std::trunc(place.y)}
        + Vector2{static_cast<float>(info.ShootOffsetX()), static_cast<float>(info.ShootOffsetY())};
    if (!info.IgnoreDefaultShootOffset())
        from += DefaultShootOffset;

    // A fixed coordinate wins over an offset, and an offset replaces the usual one. For a figure
    // at x 100: no keys give 600, offset_x 200 gives 300, target_x 50 gives 50.
    const auto coordinate = [&](Symbol fixed, Symbol offset, float own, float usual) {
        if (details.Has(fixed))
            return SafeRead::Float(details, fixed);
        return own + (details.Has(offset) ? SafeRead::Float(details, offset) : usual);
    };
    // Made only as a point to fly to; it isn't one of the attack's targets.
    const auto target = New<MonsterTarget>();
    target->SetPosition({coordinate("target_x"_sym, "offset_x"_sym, place.x, 500),
        coordinate("target_y"_sym, "offset_y"_sym, place.y, 0)});
    ProjectileManager::Instance().FireProjectile(character->GameController(),
        SafeRead::GetSymbol(details, "projectile"_sym), from, *character->CharacterLayer(), *target,
        {.Details = details["property_details"_sym]});
}

void FormationCharacterAnimationAttack::ShowAnimatedClip(const Json& details, Monster* struck)
{
    // A following clip becomes a child of the figure, so its place and Z start from 0, even when a
    // monster was struck. Otherwise it lies in the character layer and starts from the monster, or
    // from the figure if there is none.
    const bool follows = SafeRead::Bool(details, "follow_character"_sym);
    const Drawable& base = struck ? static_cast<const Drawable&>(*struck) : *character;
    // Clips are reused, so each property is set again, with a default where the details are
    // silent; a skipped one would keep the value of the last use.
    const Ref<Drawable> clip = Clips::Instance().GetNextObject();
    clip->SetPosition((follows ? Vector2() : base.Position())
        + Vector2{SafeRead::Float(details, "offset_x"_sym), SafeRead::Float(details, "offset_y"_sym)});
    clip->SetZ((follows ? 0 : base.Z()) + SafeRead::Float(details, "sort_offset"_sym, 1));
    clip->SetScale(SafeRead::Float(details, "scale"_sym, 1));
    clip->SetTint(SafeRead::Color(details, "tint"_sym, Color::White));

    std::int32_t graphic = SafeRead::Int(details, "graphic_id"_sym);
    const Hero* hero = attackInstance ? attackInstance->GetHero() : nullptr;
    // A graphic that the hero's skin has for this attack replaces the one in the details; -1 means
    // it has none.
    if (const HeroSkinDef* skin = hero ? hero->SkinDef() : nullptr)
        if (const std::int32_t ofSkin = skin->GetVisualEffectGraphicID(attackDef->ID); ofSkin != -1)
            graphic = ofSkin;
    clip->LoadFromGraphicID(graphic);
    clip->SetSequence(SafeRead::Int(details, "sequence"_sym));
    clip->SetStopAtEnd(true);
    // Bound before playing, so that even a very short clip reports its end. It leaves its parent
    // before it goes back to the pool, as the next user adds it elsewhere.
    clip->AnimationCompleted = Bind(clip, [](Drawable& ended) {
        ended.stop();
        ended.RemoveFromParent();
        Clips::Instance().ReturnObject(&ended);
    });
    clip->gotoAndPlay(SafeRead::Int(details, "start_frame"_sym));
    if (follows)
        character->addChild(clip);
    else
        character->CharacterLayer()->addChild(clip);
}

void FormationCharacterAnimationAttack::CreateCarnage(
    OstvarsGameController& controller, Drawable& parent, Vector2 position, std::optional<float> rotation)
{
    if (UserOptions::Instance().DisableBlood || !controller.GameInstance().IsForgroundInstance()
        || controller.GameInstance().IsHeadless())
        return;
    const Ref<engine::DrawableAnimator> splat = BloodPool::Instance().GetNextObject();
    // A random part of 0.5 gives scale 2.
    const float scale = 1 + 2 * engine::LooksPart();
    // Mirrored only when the rotation is random too; a rotation from the caller keeps its look.
    const bool flip = !rotation && engine::LooksPart() < 0.5f;
    splat->AppendActionLoadGraphic(435);
    splat->AppendActionSetPosition(position);
    splat->AppendActionSetRotation(rotation ? *rotation : 360 * engine::LooksPart());
    splat->AppendActionSetScale({flip ? -scale : scale, scale});
    // Sorted by its height on the screen: y 200 gives Z 250.
    splat->AppendActionSetZ(position.y + 50);
    splat->AppendActionSetParent(&parent);
    splat->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    // Bound to the controller, not to a figure: the function is static, and the splat can outlast
    // the attack that caused it.
    const engine::DrawableAnimator::Condition runs = Bind<&OstvarsGameController::ShouldGameTimersRun>(&controller);
    splat->StartAnimation(runs, runs);
}

}
