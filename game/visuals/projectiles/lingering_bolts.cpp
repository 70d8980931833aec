/*
 * Bolts whose graphics outlast their damage by 0.3 seconds. LingeringBolt::MoveComplete hurts the
 * target when the move ends and starts a timer that calls Finished. LightningBolt adds a flashing
 * line, Clap a pair of animations, and ShockingGrasp a stun to those. Show makes the graphics,
 * UpdateMove keeps them in place and Hide drops them; the moves also work if Show was never
 * called.
 */
#include "game/visuals/projectiles/lingering_bolts.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/segmented_line.h"

#include <numbers>

namespace game
{

namespace
{

Ref<engine::Drawable> Play(std::string_view graphic, engine::Drawable& layer, Vector2 at)
{
    const auto played = New<engine::Drawable>();
    played->LoadFromGraphicName(graphic);
    played->SetPosition(at);
    layer.addChild(played);
    played->gotoAndPlay(0);
    return played;
}

// Clears the caller's reference too, so a second call does nothing.
void Remove(Ref<engine::Drawable>& shown)
{
    if (shown)
        shown->RemoveFromParent();
    shown = nullptr;
}

}

void LingeringBolt::MoveComplete()
{
    if (showHitEffect)
        target->AddHitEffect();
    DealDamage(*target);
    EndIn(0.3f);
}

void LingeringBolt::EndIn(float seconds)
{
    // Set before Start, so the wait depends on the controller's game timers from its beginning.
    linger.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    linger.Start(seconds, Bind(this, [this] { Finished(); }));
}

// --- Lightning

LightningBolt::LightningBolt(LightningLook like) : look(std::move(like))
{
    speed = 1200;
    hasTrail = look.Trail;
    showHitEffect = !look.Hit.empty();
}

void LightningBolt::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    LingeringBolt::GoToTarget(curve);
    // Set anew for each flight. With extend_line the end lies √2 screen widths from the start,
    // towards the target: 1414 away for a width of 1000. This must follow the base call, as it
    // works on the targetPos of this flight.
    staticTargetPosition = SafeRead::Bool(details, "extend_line"_sym);
    if (staticTargetPosition) // beyond the target, in the same time
        targetPos = startPos
            + (targetPos - startPos).Normalized()
                * (std::numbers::sqrt2_v<float> * static_cast<float>(engine::EngineSettings::Instance().ScreenWidth));
}

void LightningBolt::Show()
{
    ShowLine();
    // The three parts add up to timeToTarget, so the flash is over when the damage comes: 0.1, 0.3
    // and 0.1 for a time of 0.5.
    line->Flash(0.2f * timeToTarget, 0.6f * timeToTarget, 0.2f * timeToTarget);
    if (!look.Hit.empty())
        ShowHit();
}

void LightningBolt::ShowLine()
{
    line = New<SegmentedLine>();
    line->MinDistanceKludge = look.MinSegment;
    line->Init(look.Segments);
    line->SetPosition(startPos - Vector2{0, 1});
    line->SetZ(parentClip->Z() + 1);
    parentClip->addChild(line);
}

void LightningBolt::ShowHit()
{
    hit = Play(look.Hit, *parentClip, HitPlace());
    hit->SetZ(target->Y() + 5);
}

// Asked when the hit is made and again in each UpdateMove, so an override changes both.
Vector2 LightningBolt::HitPlace() const
{
    return target->Position();
}

void LightningBolt::Hide()
{
    if (line)
        line->RemoveFromParent();
    line = nullptr;
    Remove(hit);
}

void LightningBolt::UpdateMove(float val)
{
    LingeringBolt::UpdateMove(val);
    if (line)
        line->SetLine(targetPos - startPos - Vector2{0, 60});
    if (hit) {
        hit->SetPosition(HitPlace());
        hit->SetZ(target->Y() + 5);
    }
}

// --- Touch and thunder

Clap::Clap(const ClapLook& look) : look(look)
{
    hasTrail = false;
    targetOffset = look.HitOffset.value_or(targetOffset);
}

Vector2 Clap::HitPlace() const
{
    return look.HitOffset ? targetPos : target->Position();
}

void Clap::Show()
{
    hit = Play(look.Hit, *parentClip, HitPlace());
    shoot = Play(look.Shoot, *parentClip, startPos + Vector2{0, 1});
    shoot->SetStopAtEnd(true);
}

void Clap::Hide()
{
    Remove(hit);
    Remove(shoot);
}

void Clap::UpdateMove(float val)
{
    LingeringBolt::UpdateMove(val);
    // Show makes hit and shoot together and Hide drops both, so one check is enough for the two.
    if (!hit)
        return;
    hit->SetPosition(HitPlace());
    hit->SetZ(target->Y() + 5);
    shoot->SetZ(target->Y() + 5);
}

ShockingGrasp::ShockingGrasp() : Clap({.Shoot = "Effect_ShockingGrasp", .Hit = "Effect_WitchBolt_Hit", .Time = 1}) { }

void ShockingGrasp::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    // The stun comes right after the start, while the damage waits for the Time of 1 second. It
    // must follow this call, since target is used below. Without shock_length in the details its
    // length is 1.
    Clap::Go(party, aim, parent, std::move(done));
    target->Stun(SafeRead::Float(details, "shock_length"_sym, 1), 0, Shot().Attack);
}

}
