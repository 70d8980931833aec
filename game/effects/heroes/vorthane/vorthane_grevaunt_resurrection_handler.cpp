/*
 * Runs a companion's visits to the battlefield in stages. WalkOn starts a visit, Arrived puts the
 * buffs in force and starts the timer of his stay, WalkOff sends him out, and Leave clears up from
 * whatever stage he has reached. isHere covers the visit with both walks, hasArrived is set at the
 * end of the first walk, and walk points to the running animation. Campaign events begin a visit
 * or cut it short. The cast event counts only during a visit, and then strikes the monsters and
 * revives the fallen.
 */
#include "game/effects/heroes/vorthane/vorthane_grevaunt_resurrection_handler.h"

#include "base/number.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/utils_drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/heroes/vorthane/vorthane_companion.h"
#include "game/visuals/characters/drawable_circle.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/formation_character_vorthane_grevaunt_animations.h"
#include "game/visuals/effects/flash_effect.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

using engine::Drawable;
using engine::DrawableAnimator;
using engine::SimpleTween;

void VorthaneGrevauntResurrectionHandler::AddEffect()
{
    using H = VorthaneGrevauntResurrectionHandler;
    listen(campaignEvents->HeroKilled, Bind<&H::HeroKilled>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->FormationHeroSlotMoved, Bind<&H::SlotMoved>(this));
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&H::TransitionComplete>(this));
    listen(campaignEvents->VorthaneGrevauntResurrectionCasted, Bind<&H::Cast>(this));
    // Called directly because the damage and the companion's visibility would otherwise wait for
    // the end of the next area transition.
    TransitionComplete();
}

// Computes Grevaunt's damage while nobody has fallen, since it depends on the whole party.
void VorthaneGrevauntResurrectionHandler::TransitionComplete()
{
    AttackDef* const attack = OstvarsGameDataSet::Instance().GetAttackDefByID(
        SafeRead::Int(Data(), "grevaunt_resurrection_attack_id"_sym, 738));
    // Without the attack's definition the damage is 0, but the spell still pushes the monsters and
    // revives the heroes.
    damage = hero && attack ? hero->AttackDamage(*attack) : 0;
    Show(isHere);
}

FormationCharacter* VorthaneGrevauntResurrectionHandler::Grevaunt() const
{
    return GetCompanion(SafeRead::Int(Data(), "companion_index"_sym, 1));
}

Vector2 VorthaneGrevauntResurrectionHandler::Post() const
{
    return VorthaneCompanion::PlaceInArea(
        *controller, SafeRead::Vector2(Data(), "grevaunt_position_percent"_sym, {0.025f, 0.5f}));
}

Vector2 VorthaneGrevauntResurrectionHandler::Outside() const
{
    // Level with Post and 100 to the left of the play area, so both walks are horizontal.
    return {controller->PlayAreaRect().PlayArea().x - 100, Post().y};
}

// Sets his place as well as his visibility, so it has to be called again after hasArrived changes.
// During the walk on hasArrived is still false, and his place is Outside.
void VorthaneGrevauntResurrectionHandler::Show(bool show)
{
    if (FormationCharacter* const grevaunt = Grevaunt())
        VorthaneCompanion::Show(*grevaunt, hasArrived ? Post() : Outside(), show);
}

// --- His visit

void VorthaneGrevauntResurrectionHandler::WalkOn()
{
    FormationCharacter* const grevaunt = Grevaunt();
    if (!grevaunt)
        return;
    // Ends a visit that is still going on, so that its timer, walk and buffs don't run into the
    // new one. It has to come before the next lines, since it would clear isHere and enable the
    // ultimate again.
    Leave();
    SetUltimateEnabled(false);
    isHere = true;
    Show(true);
    auto* const animation = grevaunt->GetAnimation<FormationCharacterVorthaneGrevauntAnimations>();
    // Set before the walk starts, because Arrived does nothing when walk is null.
    walk = animation;
    animation->WalkOnStart(Outside(), Post(), Bind<&VorthaneGrevauntResurrectionHandler::Arrived>(this));
}

void VorthaneGrevauntResurrectionHandler::Arrived()
{
    // Leave clears walk before it stops the animation. A callback that comes from an interrupted
    // walk therefore ends here, and starts neither the buffs nor the timer.
    if (!std::exchange(walk, nullptr))
        return;
    hasArrived = true;
    Show(true);
    if (FormationCharacter* const grevaunt = Grevaunt())
        grevaunt->SetNormalCompanionState();
    ApplyBuffEffectKeys();
    StartTimer(stay, SafeRead::Float(Data(), "grevaunt_duration"_sym, 15),
        Bind<&VorthaneGrevauntResurrectionHandler::WalkOff>(this));
}

// The buffs go on counting while he walks off, since Leave, the callback at the end of the walk,
// is what takes them away. Without a figure there is nothing to animate, and the visit ends at
// once.
void VorthaneGrevauntResurrectionHandler::WalkOff()
{
    FormationCharacter* const grevaunt = Grevaunt();
    if (!grevaunt)
        return Leave();
    auto* const animation = grevaunt->GetAnimation<FormationCharacterVorthaneGrevauntAnimations>();
    walk = animation;
    animation->WalkOffStart(Post(), Outside(), Bind<&VorthaneGrevauntResurrectionHandler::Leave>(this));
}

void VorthaneGrevauntResurrectionHandler::Leave()
{
    // isHere is cleared before anything else, so that a second Leave returns here. That matters
    // when stopping a walk off calls back, because its callback is Leave itself. It also lets
    // WalkOn and RemoveEffect call this when there is no visit.
    if (!std::exchange(isHere, false))
        return;
    if (FormationCharacterAnimation* const running = std::exchange(walk, nullptr); running && running->Active())
        running->Stop();
    hasArrived = false;
    stay.Stop();
    UnapplyBuffEffectKeys();
    Show(false);
    SetUltimateEnabled(true);
}

// --- His spell

void VorthaneGrevauntResurrectionHandler::Cast()
{
    // The hero need not be alive. When his own fall has brought the companion, he is among those
    // to be revived.
    if (!isHere || !hero || hero->Benched())
        return;
    if (const FormationCharacter* const grevaunt = Grevaunt(); grevaunt && !gameInstance->IsHeadless())
        ShowWave(*grevaunt);
    StrikeMonsters();
    ReviveHeroes();
}

void VorthaneGrevauntResurrectionHandler::StrikeMonsters()
{
    constexpr float cleared = 0.6f; // part of the field, from the left
    const Rect field = controller->PlayAreaRect().PlayArea();
    const ActiveMonstersLoop loop(controller->GetArea());
    for (Monster* const monster : controller->GetArea().ActiveMonsters()) {
        // The push is 0.6 of the distance to the right edge. In a field from 0 to 1000, a monster
        // at 200 is pushed by 480, towards 680, and one at 0 by 600. Beyond the right edge the
        // distance would be negative, so it is held at 0.
        monster->PushBack(std::max(0.f, cleared * (field.x + field.width - monster->X())), true);
        // Monsters that can't be damaged now have still been pushed.
        if (!monster->AvailableForDamage(MonsterDamageCategory::Other))
            continue;
        monster->DoMonsterHitEffect(damage, true);
        monster->DamageMonster(
            damage, MonsterDamageCategory::Other, nullptr, {.PopDamage = true, .IgnoreDebuffs = true});
    }
}

void VorthaneGrevauntResurrectionHandler::ShowWave(const FormationCharacter& from)
{
    Drawable& layer = *CharacterLayer();
    const Vector2 center = engine::Utils::TransformPoint(from.HeroGraphic(), layer) + Vector2{40, -160};
    // Makes a ring whose animator places it, adds it to the layer and then calls step with the
    // progress of the tween. The callback is bound to the ring and uses a plain pointer to it
    // inside.
    const auto addRing = [&](float rotation, float seconds, SimpleTween::TweenFunction curve, auto step) {
        const auto ring = New<DrawableCircle>(22786);
        ring->SetMouseEnabled(false);
        ring->SetTint({0.75f, 0.85f, 1, 1});
        ring->TextureBaker().SetRotation(rotation);
        ring->TextureBaker().gotoAndPlay(0);
        const auto animator = New<DrawableAnimator>(ring);
        animator->AppendActionSetPosition(center, true);
        animator->AppendActionSetParent(&layer);
        animator->AppendActionTween(
            Bind(ring, [step, ring = ring.Get()](Drawable&, float t) { step(*ring, t); }), seconds, curve);
        animator->StartAnimation();
    };
    // The wide wave. At t = 0.5 its two sizes are 1000 and 500, always 500 apart. It is fully
    // opaque from t = 0.2, and the screen is shaken anew at each step.
    addRing(-90, 0.5f, nullptr, [screen = &controller->GameScreen()](DrawableCircle& wave, float t) {
        wave.SetCircle(32, 2000 * t, 2000 * t - 500);
        wave.SetAlpha(std::min(5 * t, 1.f));
        screen->ShakeScreen(5, 0.1f);
    });
    // The slower pulse. At t = 0.25 its sizes are 25 and 5, and it grows through its scale too,
    // while it fades out.
    addRing(90, 1, &SimpleTween::CircEaseOut, [](DrawableCircle& pulse, float t) {
        pulse.SetCircle(8, 100 * t, std::sqrt(100 * t));
        pulse.SetAlpha(1 - t);
        pulse.SetScale(5 * t);
    });
    // A black disc that lasts 2 seconds and so outlives both rings.
    const auto darkness = New<DrawableAnimator>();
    darkness->AppendActionLoadGraphic("Shop2BubbleBack");
    darkness->AppendActionSetPosition(center, true);
    darkness->AppendActionSetParent(&layer);
    darkness->GetDrawable().SetTint(Color::Black);
    darkness->AppendActionTween(Bind(darkness,
                                    [](Drawable& disc, float t) {
                                        disc.SetScale(3 * t);
                                        disc.SetAlpha(1 - t);
                                    }),
        2, &SimpleTween::CircEaseOut);
    darkness->StartAnimation();
}

void VorthaneGrevauntResurrectionHandler::ReviveHeroes()
{
    constexpr float seconds = 0.5f;
    for (FormationSlot* const slot : formation->Slots()) {
        Hero* const fallen = slot->GetHero();
        if (!fallen || fallen->Alive())
            continue;
        if (!gameInstance->IsHeadless())
            Flash(slot->HeroGraphic(), seconds);
        // The hero is held weakly and checked again, because within the half second he may be
        // destroyed, revived in another way or taken out of his slot. Leave stops the stay but not
        // these timers, so a revival that has begun goes on when the visit ends.
        StartTimer(seconds, Bind(this, [this, fallen = Weak<Hero>(fallen)] {
            if (!fallen || fallen->Alive() || !fallen->Slot())
                return;
            fallen->RestoreHealth(false);
            ShowSparks(fallen->Slot()->HeroGraphic());
        }));
    }
}

void VorthaneGrevauntResurrectionHandler::Flash(FormationCharacter& figure, float seconds)
{
    const auto flash = New<FlashEffect>();
    flash->SetColor({0.85f, 0.85f, 1, 1});
    flash->SetPercent(0);
    figure.HeroGraphic().AddLiveEffect(flash);
    const auto remove
        = Bind(&figure, [flash = flash.Get(), figure = &figure] { figure->HeroGraphic().RemoveLiveEffect(flash); });
    // Fades in and then out, each for the given time, and removes the effect only after both.
    // ReviveHeroes waits just as long as the first part, so the hero gets up when the flash is
    // brightest.
    flash->FadeIn(seconds, Bind(flash, [=, flash = flash.Get()] { flash->FadeOut(seconds, remove); }));
}

void VorthaneGrevauntResurrectionHandler::ShowSparks(const FormationCharacter& figure)
{
    constexpr float most = 30;
    Drawable* const layer = CharacterLayer();
    if (!layer || gameInstance->IsHeadless())
        return;
    const Vector2 feet = figure.Position();
    const auto sparks = New<ParticleSystem>();
    sparks->InitialVelocity = {0, -50};
    sparks->VelocityJitter = {10, 10};
    sparks->VelocityDamp = 0.01f;
    sparks->AlphaLerp.Add(0, 0);
    // Value first, then time: the sparks reach half opacity after a tenth of their life and fade
    // for the rest of it.
    sparks->AlphaLerp.Add(0.5f, 0.1f);
    sparks->AlphaLerp.Add(0, 1);
    sparks->TintLerp.Add({0.75f, 0.75f, 1, 1}, 0);
    sparks->SpawnShape = ParticleSystem::GetLineSpawnShape(feet, feet - Vector2{0, 100}, 50);
    sparks->ParticleLayer().SetZ(figure.Z() + 1);
    // The system and its particle layer are added to the character layer separately, so both have
    // to be removed.
    sparks->OnFinished = Bind(sparks, [](ParticleSystem& ended) {
        ended.ParticleLayer().RemoveFromParent();
        ended.RemoveFromParent();
    });
    layer->addChild(&sparks->ParticleLayer());
    layer->addChild(sparks);
    // The setting is a percentage of 30 sparks: 50 gives 15, and 75 gives 22.5, which rounds to
    // the even 22. At 1 it comes to 0.3, and no spark is emitted.
    const auto quality = static_cast<float>(GameSettings::Instance().PercentOfParticlesSpawned);
    sparks->BurstEmit(gameInstance, base::ToInt32(base::RoundEven(quality / 100 * most)));
}

// --- What happens to the hero

void VorthaneGrevauntResurrectionHandler::HeroAttackEnded(
    ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.GetAttackDef();
    if (&attacker == hero && def && def->ID == SafeRead::Int(Data(), "grevaunt_resurrection_attack_id"_sym, 738))
        WalkOn();
}

// A fall during a visit ends it. Otherwise the fall can start one, but only if the ultimate is off
// cooldown and enabled.
void VorthaneGrevauntResurrectionHandler::HeroKilled(ActiveCampaignData&, Hero& killed)
{
    if (&killed != hero)
        return;
    if (isHere)
        return Leave();
    AttackDef* const ultimate = hero->UltimateAttack();
    if (!ultimate || ultimate->CooldownTimer() > 0 || !hero->UltimateAttackEnabled)
        return;
    // Activated first, since WalkOn disables the ultimate.
    ultimate->Activate();
    WalkOn();
}

void VorthaneGrevauntResurrectionHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    // Tested whichever hero has moved, so a benched hero never keeps his companion. Only the
    // hero's own move places the companion again.
    if (hero && hero->Benched())
        Leave();
    else if (&moved == hero)
        Show(isHere);
}

void VorthaneGrevauntResurrectionHandler::SlotMoved()
{
    // Any slot's move leads here, and the distance is worked out again without asking whose it
    // was.
    FormationCharacter* const grevaunt = Grevaunt();
    if (isHere && grevaunt)
        VorthaneCompanion::FadeByDistance(*grevaunt);
}

}
