/*
 * Turns the hero's ultimate into a game of timing. The first use begins it and starts to fill a
 * ring; each further use must come once the filled part reaches the target, and then shoots, gains
 * ki points and starts a new filling with a smaller target. The last allowed use releases a wave
 * on all monsters that can be damaged, while a use too early or a filling that runs out breaks the
 * ring. Every way out leads to EndGame, which undoes what BeginGame has set up.
 */
#include "game/effects/heroes/pazzu/pazzu_ultimate_attack_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/pazzu/pazzu_ki_points.h"
#include "game/effects/heroes/pazzu/pazzu_ring.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/shockwave.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

using engine::SimpleTween;

namespace
{

const Symbol& noPopText = "pazzu_ultimate_active"_sym;
// Both the spreading of the wave and the wait until EndGame removes it.
constexpr float waveTime = 2; // seconds

}

PazzuUltimateAttackHandler::PazzuUltimateAttackHandler()
{
    filling.UseRealTime = true; // the player must be as quick at any speed of the game
}

void PazzuUltimateAttackHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // Done before the checks, so the party's points are cleared without a hero or a display too.
    PazzuKiPoints::Of(*controller).Reset();
    if (!hero || gameInstance->IsHeadless())
        return;
    engine::GraphicFactory& graphics = engine::GraphicFactory::Instance();
    // Six of these are the pictures of PazzuRing and must change along with them.
    for (const std::int32_t graphic : {21095, 21092, 21093, 21097, 21096, 21094, 2744})
        graphics.LoadGraphicByID(graphic);
    for (const HeroSkinDef* const skin : OstvarsGameDataSet::Instance().GetHeroSkinDefsByHeroID(hero->Def().ID))
        if (const std::int32_t charged = SafeRead::Int(skin->Properties, "pazzu_charged"_sym); charged > 0)
            graphics.LoadGraphicByID(charged);
}

void PazzuUltimateAttackHandler::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->AreaChangedTransitionStart, Bind<&PazzuUltimateAttackHandler::EndGame>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&PazzuUltimateAttackHandler::HeroSlotChanged>(this));
    listen(hero->OnAttackStarted, Bind<&PazzuUltimateAttackHandler::AttackStarted>(this));
}

void PazzuUltimateAttackHandler::RemoveEffect()
{
    // EndGame uses the hero without a check of its own.
    if (hero)
        EndGame();
}

void PazzuUltimateAttackHandler::AttackStarted(HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.GetAttackDef();
    if (!def || def->ID != hero->Def().UltimateAttackID || hero->Benched())
        return;
    // No game offline: one use gives the points of one shot and is reported at once.
    if (gameInstance->InOfflineMode()) {
        GainPoints();
        return TellUsed();
    }
    if (!filling.Active())
        EndGame(); // the last one may still fade, if something has made the ultimate ready
    // EndGame has set this to 0 before a new game, so the opening use is number 1. With
    // max_attacks at 5, four well-timed uses follow, and the last of them brings the wave.
    ++uses;
    if (!filling.Active())
        BeginGame();
    else if (target < 1 - filled)
        return TooEarlyOrLate();
    else if (uses >= SafeRead::Int(Data(), "max_attacks"_sym)) {
        // Stopped first, or the end of the filling would count this success as too late.
        filling.Stop();
        CoolUltimate();
        Gesture(&PazzuUltimateAttackHandler::ReleaseWave);
        TellUsed();
        if (ring)
            ring->FadeOut();
        return GainPoints();
    } else
        SetTarget(target * (1 - SafeRead::Float(Data(), "reduce_target_by_percent"_sym)));
    Gesture(&PazzuUltimateAttackHandler::Shoot);
    FillRing();
    // Must come after BeginGame, which clears the sum and makes the ring that shows it.
    GainPoints();
    // Without any cooldown the player can use the ultimate again while the ring fills.
    CoolUltimate(0);
}

// --- The game

void PazzuUltimateAttackHandler::BeginGame()
{
    form = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["change_graphic_effect"_sym]), *hero, {.Source = hero});
    PauseAttacks(AttacksPausedFlags::Base);
    hero->DisablePopText(noPopText);
    gained = 0;
    // Without a display there is no ring, which is why each use of it is checked.
    if (!gameInstance->IsHeadless()) {
        ring = New<PazzuRing>();
        ring->SetPosition({0, -112});
        Character()->addChild(ring);
    }
    SetTarget(SafeRead::Float(Data(), "starting_target_arc_percent"_sym));
}

void PazzuUltimateAttackHandler::FillRing()
{
    const auto [least, most] = SafeRead::PairFloat(Data(), "tming_range"_sym); // spelled so
    // Drawn anew for each filling, so its speed differs from use to use.
    const float seconds = engine::Utils::RandomFloatInRange(least, most);
    const float end = seconds + SafeRead::Float(Data(), "additional_hold_time"_sym);
    SetFilled(0);
    // The tween runs from 0 to end in as many seconds, so its value is the time passed. With 1.5
    // seconds drawn and 0.25 to hold, the ring is full from 1.5 to 1.75, and then it is too late.
    filling.Init(Bind(this, [this, seconds](float passed) { SetFilled(passed < seconds ? passed / seconds : 1); }),
        SimpleTween::EaseLinear, 0, end, end);
    filling.OnFinish = Bind<&PazzuUltimateAttackHandler::TooEarlyOrLate>(this);
}

void PazzuUltimateAttackHandler::SetFilled(float to)
{
    // The handler keeps its own copy, as it judges the uses even when no ring exists.
    filled = to;
    if (ring)
        ring->SetFilled(to);
}

void PazzuUltimateAttackHandler::SetTarget(float to)
{
    target = to;
    if (ring)
        ring->SetTarget(to);
}

// Reached from a use before the target and from the end of the filling. Points already gained
// stay; the form and the pause of the attacks last until EndGame.
void PazzuUltimateAttackHandler::TooEarlyOrLate()
{
    filling.Stop();
    if (ring)
        ring->Break();
    CoolUltimate();
    TellUsed();
    // As long as the ring fades, at any speed of the game.
    ending.Start(1.3f, Bind<&PazzuUltimateAttackHandler::EndGame>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

// A shot or wave whose gesture has begun still comes: his ultimate has been spent on it.
void PazzuUltimateAttackHandler::EndGame()
{
    // A game cut off while the ring fills has left the ultimate without a cooldown, so it gets one
    // now. The wave and the broken ring have already set theirs.
    if (filling.Active())
        CoolUltimate();
    filling.Stop();
    ending.Stop();
    // EndGame also runs when no game was played, as on a change of area; then the figure is left
    // alone. The count is cleared even if there is no figure.
    if (std::exchange(uses, 0) > 0 && Character())
        Character()->SetNormalGraphicState();
    End(form);
    ResumeAttacks();
    hero->EnablePopText(noPopText);
    if (const Ref<PazzuRing> shown = std::exchange(ring, nullptr))
        shown->RemoveFromParent();
    if (const Ref<Shockwave> shown = std::exchange(wave, nullptr))
        shown->RemoveFromParent();
}

void PazzuUltimateAttackHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed)
{
    // The event comes for other heroes too.
    if (&changed == hero)
        EndGame();
}

// --- What each use does

void PazzuUltimateAttackHandler::GainPoints()
{
    const std::int32_t more = SafeRead::Int(Data(), "ki_points_per_attack"_sym);
    // The ring shows what was granted, not what fitted: at 58 points a gain of 5 still reads +5,
    // though the count stops at 60.
    gained += more;
    PazzuKiPoints::Of(*controller).Add(more);
    if (ring)
        ring->SetPoints(gained);
    UserEvents().FireSimpleEvent(*gameInstance, "PazzuKiBlastGainedKiPoints"_sym, more);
}

void PazzuUltimateAttackHandler::TellUsed()
{
    UserEvents().FireSimpleEvent(*gameInstance, "PazzuUltimateAttackUsed"_sym);
}

void PazzuUltimateAttackHandler::CoolUltimate(float part)
{
    // The part is a share of the whole cooldown, and 0 makes the ultimate ready at once. Listeners
    // are told afterwards, so that they see the new timer.
    if (AttackDef* const ultimate = hero->UltimateAttack())
        ultimate->SetCooldownTimer(part * ultimate->CooldownTime());
    campaignEvents->FireHeroAttacksEnabledChanged(*hero);
}

void PazzuUltimateAttackHandler::Gesture(void (PazzuUltimateAttackHandler::*then)())
{
    PlayAnimation(Character()->AniFrames().Attack(), Bind(this, [] { return true; }), Bind(this, [this] {
        // The figure may be gone by the time the animation ends.
        if (Character())
            Character()->SetNormalGraphicState();
    }));
    // The shot or wave follows 0.05 seconds after the gesture starts, so whatever is passed here
    // must check again that the figure exists.
    StartTimer(gesture, 0.05f, Bind(this, [this, then] { (this->*then)(); }));
}

Quad PazzuUltimateAttackHandler::Damage(Symbol multiplier) const
{
    return hero->UltimateAttack() ? hero->AttackDamage(*hero->UltimateAttack()) * SafeRead::Double(Data(), multiplier)
                                  : Quad::Zero;
}

void PazzuUltimateAttackHandler::Shoot()
{
    const FormationCharacter* const figure = Character();
    if (!figure)
        return;
    Monster* const monster = controller->GetArea().GetRandomActiveMonster();
    // With no active monster the shot still flies, only at a point instead.
    Ref<Target> at = monster ? &monster->TargetReference() : nullptr;
    if (!at) // somewhere behind the right edge
        at = New<Target>(Vector2{GameSettings::DefaultScreenWidth + 50,
            GameSettings::DefaultScreenHeight / 2 - 100 + 400 * engine::LooksPart()});
    ProjectileManager::Instance().FireProjectile(*controller, "pd_generic_projectile"_sym,
        figure->Position() + SafeRead::Vector2(Data(), "shoot_offset"_sym), *CharacterLayer(), *at,
        {.Details = Data()["projectile_details"_sym],
            .DamageCallback = Bind(this, [this](Target& hit, float, Projectile& shot, bool, ProjectileDamageType type) {
                // The damage is worked out on the hit, not at the shot, so changes to the hero
                // during the flight count. Other types of hit do no damage here.
                if (type == ProjectileDamageType::Real)
                    hit.Damage(Damage("projectile_dps_mult"_sym), 1, hero, &shot, true);
            })});
}

void PazzuUltimateAttackHandler::ReleaseWave()
{
    if (!Character())
        return;
    // Only the looks depend on a display; the timer and the damage below come in any case.
    if (!gameInstance->IsHeadless()) {
        controller->GameScreen().ShakeScreen(10, 0.5f);
        wave
            = New<Shockwave>(Shockwave::Look{1500, 0.85f, 0.5f, waveTime, SimpleTween::StrongEaseOut, {1, 1, 0.5f, 1}});
        wave->SetPosition(Character()->Position());
        wave->SetZ(Character()->Y() + 1);
        CharacterLayer()->addChild(wave);
        wave->Spread(Bind<&OstvarsGameController::ShouldGameTimersRun>(controller));
    }
    StartTimer(ending, waveTime, Bind<&PazzuUltimateAttackHandler::EndGame>(this));
    // Worked out once, so that every monster takes the same, even if a death in the loop changes
    // the hero's damage.
    const Quad damage = Damage("energy_wave_dps_mult"_sym);
    for (Monster* const monster :
        controller->GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, 0.f))
        monster->DamageMonster(damage, MonsterDamageCategory::DPS, hero, {.PopDamage = true});
}

}
