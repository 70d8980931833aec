/*
 * Darkens the scenery, lays a half-transparent sky over it and adds fog, then takes it back. Fall
 * and Lift both go through Fade, which tweens the shared darkness from wherever it stands, and
 * Darken applies each value to sky, scenery and fog. Whether the sky has a parent tells if the
 * night is on, and hasFog tells if the fog is this object's to fade and remove.
 */
#include "game/visuals/characters/heroes/nightfall.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/effects/fog_effect.h"

namespace game
{

using engine::LooksPart;

namespace
{

class NightFog : public FogEffect
{
private:
    void StartEffect(const Json& details) override
    {
        // Read before the base starts, so that the choice is made should the base already ask for
        // graphics or clouds.
        smokes = SafeRead::Bool(details, "smoke"_sym);
        FogEffect::StartEffect(details);
    }
    std::span<const std::string> CloudGraphics() const override
    {
        // Static, because the returned span only points to the array and must outlive the call.
        static const std::array<std::string, 1> smoke{"Effect_Firebolt_Smoke"};
        return smokes ? smoke : FogEffect::CloudGraphics();
    }
    void SpawnCloud(float passedTime) override
    {
        const float alpha = smokes ? 0.1f + 0.4f * LooksPart() : 0.05f + 0.15f * LooksPart();
        const float size = smokes ? 4 : 3, y = 250 + 600 * LooksPart();
        DoCloud(controller->GameScreen().CharacterLayer(), 24 + 6 * LooksPart(), passedTime, 0.1f, alpha,
            1 + LooksPart(), size * (1 + LooksPart()), 0, 0, y, y, {300, 0});
        if (clouds.empty())
            return;
        // Begins somewhere within the sequence, so that the clouds do not move in step.
        clouds.back()->SetFramerate(15);
        clouds.back()->gotoAndPlayByPercentOfSequence(LooksPart());
    }

    bool smokes = false;
};

}

Nightfall::Nightfall(OstvarsGameController& party, float topHue, float bottomHue, float saturation, Clouds clouds)
    : party(party),
      clouds(clouds),
      top(Color::FromHsv({topHue, saturation, 0.3f})),
      bottom(Color::FromHsv({bottomHue, saturation, 0.3f})),
      sky(New<engine::Drawable>())
{
    sky->SetMouseEnabled(false);
    // Half of the 50 that CoverScreen adds, so the sky reaches 25 beyond the edge on both sides.
    sky->SetPosition({-25, -25});
}

void Nightfall::CoverScreen()
{
    // Divides by the scale that the layer is shown with: 1920 at a scale of 1.5 becomes 1280, and
    // 1330 with the margin.
    const auto beyond = [&](std::int32_t size) { // the screen may shake
        return static_cast<std::int32_t>(std::ceil(static_cast<float>(size) / party.GameScreen().PlayAreaScale())) + 50;
    };
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    sky->Sprite().SetAsBox(beyond(settings.ScreenWidth), beyond(settings.ScreenHeight), top, bottom);
}

void Nightfall::Fall()
{
    // Read only while the sky is off. During a night Darken has already changed this value, and
    // saving it again would lose the scenery's own.
    if (!sky->HasParent())
        night = party.GetArea().GetParalaxBackground().GetNightPercent();
    CoverScreen();
    party.GameScreen().AreaBackgroundLayer().addChild(sky);
    Json look;
    look.Set("tint_strength"_sym, 1 / 3.);
    look.Set("smoke"_sym, clouds == Clouds::Smoke);
    bool isThere = false;
    party.AddFullScreenEffect<NightFog>(look, &isThere);
    // Only ever raised here, so a second Fall that meets this object's own fog does not disown it.
    hasFog |= !isThere;
    Fade(1, {});
}

void Nightfall::Lift()
{
    if (!sky->HasParent())
        return;
    Fade(0, Bind(this, [this] {
        sky->RemoveFromParent();
        if (std::exchange(hasFog, false))
            party.RemoveFullScreenEffect<NightFog>();
    }));
}

void Nightfall::Fade(float to, Callback<void()> then)
{
    constexpr float seconds = 0.5f;
    fade.Init(Bind<&Nightfall::Darken>(this), engine::SimpleTween::EaseLinear, darkness, to, seconds);
    fade.ForceUpdateCall();
    // Replaces the former callback: a Fall during Lift thereby cancels the removal of the sky and
    // the fog.
    fade.OnFinish = std::move(then);
}

void Nightfall::Darken(float part)
{
    darkness = part;
    sky->SetAlpha(part / 2);
    // With night at 0.2, a part of 0.5 gives 0.6 here and a sky alpha of 0.25.
    party.GetArea().GetParalaxBackground().SetNightPercent(std::lerp(night, 1.f, part));
    if (NightFog* const fog = hasFog ? party.GetFullScreenEffect<NightFog>() : nullptr)
        fog->SetAlpha(part);
}

}
