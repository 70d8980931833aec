/*
 * Shows an animation on the target and strikes at one of its frames. The projectile makes a
 * separate drawable for each flight, starts it once its graphic has loaded, and ends the flight
 * when the animation is over or a failsafe timer runs out. Then it lets go of the drawable, which
 * holds and fades by itself under the parent. The flight's number and the current effect tell late
 * callbacks from those that still count.
 */
#include "game/visuals/projectiles/target_effect_projectiles.h"

#include "base/subscriptions.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

// Outlives its projectile while it fades.
class TargetEffect : public engine::Drawable
{
public:
    TargetEffect(const TargetEffectLook& look, Target& on) : target(&on), offset(look.Offset), ahead(look.Ahead)
    {
        LoadFromGraphicID(look.Graphic);
        SetScale(look.Scale);
        Place();
        if (look.Follows)
            listen(engine::EnterFrameManager::Instance(), Bind<&TargetEffect::Place>(this));
    }

    void Flip()
    {
        offset.x = -offset.x;
        SetScaleX(-ScaleX());
        Place();
    }

    void Leave(float holdTime, float fadeTime)
    {
        stop();
        // A strike still waiting on a frame must not fire once the projectile has let go.
        // Following goes on until Gone.
        ClearFrameEvents();
        if (holdTime + fadeTime <= 0)
            return Gone();
        // The tween runs down the time that is left. With a hold of 1 and a fade of 0.5 it goes
        // from 1.5 to 0, and the alpha stays 1 until 0.5 is left. A fade of 0 never reaches the
        // division.
        fade.Init(Bind(this, [this, fadeTime](float left) { SetAlpha(left < fadeTime ? left / fadeTime : 1); }),
            engine::SimpleTween::EaseLinear, holdTime + fadeTime, 0, holdTime + fadeTime);
        fade.OnFinish = Bind<&TargetEffect::Gone>(this);
    }

private:
    void Place()
    {
        // Only x is taken from the estimate; y and the depth are those of the target now.
        SetPosition(Vector2{ahead ? target->EstimatePositionIn(1 / 3.f).x : target->X(), target->Y()} + offset);
        SetZ(target->Y() + 10);
    }

    void Gone()
    {
        listen.Clear();
        RemoveFromParent();
    }

    const Ref<Target> target;
    Vector2 offset;
    const bool ahead;
    engine::SimpleTween fade;
    base::Subscriptions listen;
};

TargetEffectProjectile::TargetEffectProjectile(const TargetEffectLook& look) : usual(look)
{
    hasTrail = false;
}

void TargetEffectProjectile::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    // Starts again from the usual look, so nothing from earlier details carries over.
    look = usual;
    look.HoldTime = SafeRead::Float(data, "hold_time"_sym, usual.HoldTime);
    look.FadeTime = SafeRead::Float(data, "fade_time"_sym, usual.FadeTime);
    look.Follows = SafeRead::Bool(data, "follow_target"_sym, usual.Follows);
    if (GraphicID() > 0) { // the skin's
        if (look.Skinned)
            look.Graphic = GraphicID();
        SetGraphicID(-1); // it would appear at the hero
    }
}

void TargetEffectProjectile::Go(
    OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    Projectile::Go(party, aim, parent, std::move(done));
    hasStruck = false;
    effect = New<TargetEffect>(look, aim);
    parent.addChild(effect);
    failsafe.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&party);
    // Ends the flight even if the graphic never loads or its animation never reports an end. End
    // then deals the damage as well.
    failsafe.Start(5, Bind<&TargetEffectProjectile::End>(this));
    if (effect->Loaded())
        Play(*effect);
    else
        effect->OnGraphicLoaded.Add(Bind<&TargetEffectProjectile::Play>(this));
}

void TargetEffectProjectile::FlipSide()
{
    if (effect)
        effect->Flip();
}

void TargetEffectProjectile::Play(engine::Drawable& loaded)
{
    if (&loaded != effect.Get())
        return; // an earlier effect has loaded late
    const std::int32_t frames = effect->GetSequenceLength(0);
    // With 20 frames, a DamageFrame of -1 means frame 19 and -3 means 17. An empty sequence clamps
    // to 0, which strikes at once.
    const std::int32_t wanted = look.DamageFrame < 0 ? frames + look.DamageFrame : look.DamageFrame;
    const std::int32_t frame = std::clamp(wanted, 0, std::max(0, frames - 1));
    if (frame == 0)
        Strike();
    else
        effect->SetFrameEvent(0, frame, Bind<&TargetEffectProjectile::Strike>(this));
    engine::PlayWithCallback::Play(*effect, 0, Bind(this, [this, flight = ProjectileID()] {
        // The callback may come after this flight is over or another has begun, and then it must
        // not end anything.
        if (effect && flight == ProjectileID())
            End();
    }));
}

void TargetEffectProjectile::Strike()
{
    if (std::exchange(hasStruck, true))
        return;
    if (look.ShowsImpact)
        return Impact();
    target->AddHitEffect();
    DealDamage(*target);
}

void TargetEffectProjectile::End()
{
    // Deals the hit if the animation ended or the failsafe ran out before the damage frame.
    Strike();
    failsafe.Stop();
    // The member is emptied before Finished, so the check in the animation's callback already
    // finds no effect. End needs one to be there when it is called.
    std::exchange(effect, nullptr)->Leave(look.HoldTime, look.FadeTime);
    Finished();
}

}
