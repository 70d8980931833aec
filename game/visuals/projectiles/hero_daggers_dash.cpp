/*
 * Holds four thrown weapons that do more than fly and hit: one drops in and dashes through its
 * target, one jumps on to others, one leaves a dagger in the monster, and one can be followed by a
 * second shot. Each decides for itself when damage is dealt and when the flight counts as
 * finished. What they remember of a flight is reset as the next one is set up.
 */
#include "game/visuals/projectiles/hero_daggers_dash.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target_info.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/dakkel/dakkel_daggers_handler.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/projectile_manager.h"

#include <numbers>

namespace game
{

// --- Dash

DobrekUnchained::DobrekUnchained()
{
    speed = 2000;
    hasTrail = false;
    defaultProjectileID = 848;
}

void DobrekUnchained::GoToTarget(engine::SimpleTween::TweenFunction)
{
    hasStruck = false;
    // Both ends are read from the current position, so this has to precede ForceUpdateCall, which
    // already moves the projectile.
    startPos = Position() - Vector2{100, 0};
    targetPos = {X() + 1200, target->Y() + targetOffset.y};
    projectileGraphic->SetSequence(3);
    projectileGraphic->gotoAndPlay(1);
    moveTween.Init(Bind<&DobrekUnchained::Descend>(this), engine::SimpleTween::QuadEaseIn, 0, 1, 0.5f);
    moveTween.ForceUpdateCall();
    moveTween.OnFinish = Bind<&DobrekUnchained::StartDash>(this);
}

void DobrekUnchained::Descend(float val)
{
    // Runs from the parent's origin to startPos: for {600, 400}, val 0.5 gives {300, 200}.
    SetXYUnrounded(startPos * val);
}

void DobrekUnchained::StartDash()
{
    // The way is 1300 long, from 100 behind the firing point to 1200 ahead of it. At speed 2000
    // that takes 0.65 seconds.
    moveTween.Init(
        Bind<&DobrekUnchained::Dash>(this), engine::SimpleTween::QuadEaseOut, 0, 1, (targetPos.x - startPos.x) / speed);
    moveTween.OnFinish = Bind(this, [this] {
        Strike(); // its way may end before the target
        Finished();
    });
}

void DobrekUnchained::Dash(float val)
{
    const float before = X();
    SetXYUnrounded({std::lerp(startPos.x, targetPos.x, val), startPos.y});
    // Refreshed before the comparison, so that the dash is checked against where the target is
    // now.
    target->UpdatePosition();
    // Looks for the step that crosses the target, since a frame can skip its exact place: from 590
    // to 640 with the target at 600 strikes. A target already behind at the start is never
    // crossed, and is struck when the dash ends.
    if (before < target->X() && X() >= target->X())
        Strike();
}

void DobrekUnchained::Strike()
{
    if (std::exchange(hasStruck, true))
        return;
    target->AddHitEffect();
    DealDamage(*target);
}

// --- Jumping dagger

DakkelDagger::DakkelDagger()
    : SimpleProjectile({.Graphic = 1034, .BlurLine = true, .Trail = false, .ImpactGraphic = 755})
{
}

void DakkelDagger::SetDetails(const Json& data)
{
    SimpleProjectile::SetDetails(data);
    // Set after the base has read the details, so this speed wins over theirs.
    speed = 2200;
    jumps = 0;
    next = nullptr;
    announced = nullptr;
}

// Starts another leg with the same projectile, so Finished waits until the last leg is over.
void DakkelDagger::FlyTo(Target& to, float atSpeed)
{
    target = &to;
    speed = atSpeed;
    GoToTarget(engine::SimpleTween::EaseLinear);
}

// Ends one leg. A detour leads back to the monster without a hit. Otherwise the damage announced
// for this leg is withdrawn before Impact, and the dagger finishes only if Jump starts no further
// leg.
void DakkelDagger::MoveComplete()
{
    if (const Ref<Target> back = std::exchange(next, nullptr))
        return FlyTo(*back, 2200);
    if (const Ref<QueuedDamageToken> token = std::exchange(announced, nullptr))
        target->UnqueueDamage(token);
    Impact();
    if (Jump())
        return;
    HideGraphic();
    Finished();
}

// Returns true if a new leg has begun. The dice are rolled last, so a dagger at its limit uses up
// no random number. With a chance of 25, a roll below 25 jumps.
bool DakkelDagger::Jump()
{
    auto* const ability
        = ActiveEffectKeyHandler::GetHandler<DakkelDaggersHandler>(OstvarsObjects::GetThisAs<Hero>(Source()));
    HeroAttackInstance* const attack = Shot().Attack;
    if (!ability || !attack || !attack->TargetSource() || jumps >= ability->Limit()
        || engine::Utils::RandomFloatInRange(0, 100) >= ability->RicochetChance())
        return false;
    attack->TargetSource()->Reset();
    const auto found = attack->TargetSource()->GetNewTargets();
    if (found.empty() || !found.front()->Target)
        return false;
    const Ref<MonsterTarget> struck = found.front()->Target;
    // Announced before the flight. MoveComplete takes it back by this token.
    announced = attack->QueueDamage(struck.Get(), attack->CalculatedDamage(), 1, nullptr);
    ++jumps;
    ability->DidRicochet();
    if (struck.Get() != target.Get()) {
        FlyTo(*struck, 2200);
        return true;
    }
    // The same monster again: a straight flight would have no length, so the dagger first goes to
    // a point above. Angle 0 points straight up, and 30 degrees at distance 100 leads 50 right and
    // 87 up.
    const float angle = engine::Utils::RandomFloatInRange(-30, 30) * std::numbers::pi_v<float> / 180;
    next = struck;
    FlyTo(*New<Target>(
              Position() + Vector2{std::sin(angle), -std::cos(angle)} * engine::Utils::RandomFloatInRange(80, 110)),
        700);
    return true;
}

// --- Dagger that stays

namespace
{

class StuckDagger : public Aftermath
{
public:
    StuckDagger(HeroAttackInstance& attack, MonsterTarget& in) : Aftermath(attack), victim(&in) { }

    void Begin()
    {
        constexpr std::int32_t weakness = 713;
        Aftermath::Begin(time);
        // The effect comes before the check for drawing, so that headless parties weaken the
        // monster too.
        Monster& monster = *victim->GetMonster();
        Apply(OstvarsGameDataSet::Instance().GetEffectDefByID(weakness), monster,
            {.Source = Attack().GetHero(), .IsUserAction = true}); // whose own effects strengthen it
        if (!IsDrawn())
            return;
        const auto dagger = New<engine::Drawable>();
        dagger->LoadFromGraphicID(8845);
        dagger->SetPosition({-10, -30});
        glow = New<engine::Drawable>();
        glow->LoadFromGraphicID(8844);
        glow->SetX(10);
        glow->SetScale(0);
        dagger->addChild(glow);
        Show(*dagger, monster);
    }

private:
    void Update(float elapsed) override
    {
        // The glow grows evenly, to 0.4 after 4 of the 10 seconds, and the dagger ends early if
        // its monster dies.
        passed += elapsed;
        if (!victim->IsAlive())
            End();
        else if (glow)
            glow->SetScale(std::min(1.f, passed / time));
    }

    static constexpr float time = 10; // seconds
    const Ref<MonsterTarget> victim;
    Ref<engine::Drawable> glow; // none in headless parties
    float passed = 0;
};

}

VassiloraDagger::VassiloraDagger() : SimpleProjectile({.Graphic = 8846, .BlurLine = true}) { }

void VassiloraDagger::MoveComplete()
{
    // Damage comes first, so that a monster killed by the hit gets no dagger.
    DealDamage(*target);
    auto* const struck = dynamic_cast<MonsterTarget*>(target.Get());
    if (HeroAttackInstance* const attack = Shot().Attack; attack && struck && struck->IsAlive())
        New<StuckDagger>(*attack, *struck)->Begin();
    HideGraphic();
    Finished();
}

// --- Double arrow

ShirvainArrow::ShirvainArrow() : SimpleProjectile({.Graphic = 7089, .BlurLine = true}) { }

// Null for a hero who is benched or has no slot, and for a source that is neither monster nor
// hero. Then no second arrow is fired.
const engine::Drawable* ShirvainArrow::Archer() const
{
    if (const Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source()))
        return &monster->MonsterGraphic();
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source());
    return hero && !hero->Benched() && hero->Slot() ? &hero->Slot()->HeroGraphic().HeroGraphic() : nullptr;
}

// With a follower, the caller's callback is held back until both arrows have ended, and the base
// gets ArrowEnded instead. The delay is given in frames of the archer's animation: 12 frames at 24
// per second are 0.5 seconds, with 3 seconds as the upper limit.
void ShirvainArrow::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    const engine::Drawable* const archer = Archer();
    firesAnother = archer && details.Has("delay_frames"_sym);
    hasFired = false;
    next = nullptr;
    OnFiredNextArrow = {};
    if (!firesAnother)
        return SimpleProjectile::Go(party, aim, parent, std::move(done));
    complete = std::move(done);
    arrowsLeft = 2;
    // The second arrow starts from here, as this one will have moved by then.
    firedFrom = Position();
    // By time, not by the frames of a figure that may do something else by then.
    const float seconds = static_cast<float>(SafeRead::Int(details, "delay_frames"_sym)) / archer->Framerate();
    delay.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&party);
    delay.Start(std::clamp(seconds, 0.f, 3.f), Bind<&ShirvainArrow::FireNextArrow>(this));
    SimpleProjectile::Go(party, aim, parent, Bind<&ShirvainArrow::ArrowEnded>(this));
}

void ShirvainArrow::FireNextArrow()
{
    if (!parentClip)
        return; // the party has ended
    // The copy drops the details, and with them the delay_frames that would call for yet another
    // arrow. It also drops the damage token, which belongs to the first shot.
    ProjectileShot second = Shot();
    second.Details = {};
    second.DamageToken = nullptr;
    // Nothing else keeps this one once it has landed.
    second.OnComplete = Bind(this, [self = Ref<ShirvainArrow>(this)] { self->ArrowEnded(); });
    auto& arrow = static_cast<ShirvainArrow&>(ProjectileManager::Instance().FireProjectile(
        *controller, "shirvain_arrow"_sym, firedFrom, *parentClip, *target, second));
    // Set before the callbacks run, so that they can already ask for the next arrow.
    next = &arrow;
    hasFired = true;
    std::exchange(OnFiredNextArrow, {})(arrow);
}

void ShirvainArrow::ArrowEnded()
{
    // The arrows may end in either order, and the first may even land before the second is fired.
    if (--arrowsLeft == 0)
        std::exchange(complete, {})();
}

}
