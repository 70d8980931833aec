/*
 * Darkens the battlefield, rolls fog over it and sends a swarm of souls across from right to left.
 * Showing the projectile shakes the screen and makes one object that runs the scene with two
 * tweens. One counts up the souls that are due, the other fades fog and darkness in and, after the
 * last soul has spawned, out again. Each soul flies on a tween of its own and removes itself, so
 * souls may still be in flight when the darkness has gone.
 */
#include "game/visuals/projectiles/the_damned.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/fog_effect.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

using engine::LooksPart;
using engine::SimpleTween;

constexpr float spawnTime = 1.5f; // seconds

float Between(float from, float to)
{
    return from + (to - from) * LooksPart();
}

class OzrathFog : public FogEffect
{
private:
    void SpawnCloud(float passedTime) override
    {
        const float y = 250 + 600 * LooksPart();
        DoCloud(controller->GameScreen().CharacterLayer(), 24 + 6 * LooksPart(), passedTime, 0.1f, 0.1f, 1, 4, 0, 0, y,
            y, {300, 0});
        // DoCloud may have left the list empty, and then there is no last cloud to adjust.
        if (clouds.empty())
            return;
        clouds.back()->SetFramerate(15);
        clouds.back()->gotoAndPlayByPercentOfSequence(LooksPart());
    }
};

// Waves up and down on its way to the left, and leaves.
class Soul : public engine::Drawable
{
public:
    Soul(const Rect& field, engine::Drawable& layer)
    {
        start = {field.Right() + Between(50, 150), Between(field.y, field.Bottom())};
        // Both ends lie outside the field: on one from 0 to 1920, a soul starts between 1970 and
        // 2070 and leaves between -50 and -150. The height is clamped, so the straight line
        // between them stays within the field.
        end = {field.x - Between(50, 150), std::clamp(start.y + Between(-50, 50), field.y, field.Bottom())};
        LoadFromGraphicID(15903);
        gotoAndPlay(0);
        SetXYUnrounded(start);
        layer.addChild(this);
        fly.Init(Bind<&Soul::Fly>(this), SimpleTween::EaseLinear, 0, 1, Between(1, 1.5f));
        fly.OnFinish = Bind(this, [this] { RemoveFromParent(); });
    }

private:
    void Fly(float part)
    {
        const Vector2 before = Position();
        // Three half waves of up to 50. The sine is 0 at both ends, so the soul still starts and
        // finishes on the planned points.
        SetXYUnrounded(Lerp(start, end, part) + Vector2{0, 50 * std::sin(3 * std::numbers::pi_v<float> * part)});
        const Vector2 way = Position() - before;
        // Turned along the step just made, wave included, so it tilts with the curve.
        SetRotation(std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float>);
    }

    Vector2 start;
    Vector2 end;
    SimpleTween fly;
};

// The fog, the darkness behind it and the souls. The frame manager keeps it until all is over.
class Damnation : public base::Object
{
public:
    Damnation(OstvarsGameController& party, engine::Drawable& layer)
        : party(party),
          layer(&layer),
          count(GameSettings::Instance().PercentOfParticlesSpawned / 2),
          dark(New<engine::Drawable>())
    {
        const OstvarsGameScreen& screen = party.GameScreen();
        // Undoes the scale of the play area to cover the whole screen: a width of 1920 at a scale
        // of 0.5 gives 3840, plus 50. The position of -25 splits that extra evenly between both
        // sides.
        const auto beyond = [&](std::int32_t size) {
            return static_cast<std::int32_t>(std::ceil(static_cast<float>(size) / screen.PlayAreaScale())) + 50;
        };
        dark->Sprite().SetAsBox(beyond(engine::EngineSettings::Instance().ScreenWidth),
            beyond(engine::EngineSettings::Instance().ScreenHeight), Color::FromHsv({230 / 360.f, 0.8f, 0.3f}),
            Color::FromHsv({1, 0.8f, 0.3f}));
        dark->SetPosition({-25, -25});
        screen.AreaBackgroundLayer().addChild(dark);
        Json look;
        look.Set("tint_strength"_sym, 0.25);
        party.AddFullScreenEffect<OzrathFog>(look);
        // Hides both before the first tween update. It comes after the fog is added because Fade
        // looks the fog up.
        Fade(0);
        spawn.Init(Bind<&Damnation::Spawn>(this), SimpleTween::EaseLinear, 0, static_cast<float>(count), spawnTime);
        fade.Init(Bind<&Damnation::Fade>(this), SimpleTween::EaseLinear, 0, 1, fadeTime);
        spawn.OnFinish = Bind(this, [this] {
            // The fade in takes 0.5 of the 1.5 seconds of spawning, so the tween is free to be
            // used again. The scene lasts 2 seconds in all.
            fade.Init(Bind<&Damnation::Fade>(this), SimpleTween::EaseLinear, 1, 0, fadeTime);
            fade.OnFinish = Bind<&Damnation::End>(this);
        });
    }

private:
    static constexpr float fadeTime = 0.5f;

    void Spawn(float due)
    {
        // Catches up with the tween after a long frame, and stops making souls if the layer is
        // gone.
        for (; static_cast<float>(spawned) < due && layer; ++spawned)
            New<Soul>(party.PlayAreaRect().PlayArea(), *layer);
    }
    void Fade(float part)
    {
        dark->SetAlpha(0.75f * part);
        // Looked up on each call, so a fog that has been removed in the meantime is skipped.
        if (OzrathFog* const fog = party.GetFullScreenEffect<OzrathFog>())
            fog->SetAlpha(part);
    }
    void End()
    {
        dark->RemoveFromParent();
        party.RemoveFullScreenEffect<OzrathFog>();
    }

    // A plain reference, so the controller must outlive the scene.
    OstvarsGameController& party;
    const Weak<engine::Drawable> layer;
    // Half the particle setting: 100 gives 50 souls, about one every 0.03 seconds. At 0 the fog
    // and darkness still come and go.
    const std::int32_t count;
    std::int32_t spawned = 0;
    const Ref<engine::Drawable> dark;
    SimpleTween spawn;
    SimpleTween fade;
};

}

void OzrathTheDamned::Show()
{
    HideGraphic(); // the one of the hero's skin
    ShakeScreen(5, 1);
    New<Damnation>(*controller, *parentClip);
}

}
