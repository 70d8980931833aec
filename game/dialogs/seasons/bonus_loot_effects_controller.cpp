#include "game/dialogs/seasons/bonus_loot_effects_controller.h"

#include "engine/core/simple_tween.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/effect_glow_box_flash.h"
#include "engine/foundation/engine_settings.h"
#include "game/dialogs/seasons/season_reward_preview_box.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float flightTime = 1.2f, flashTime = 0.5f;

Ref<ParticleSystem> MakeSparks()
{
    const auto sparks = New<ParticleSystem>();
    sparks->UseRealTime = true;
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    sparks->SetParticleGraphic("Effect_DivinityStar");
    sparks->SpawnRate = 250;
    sparks->SetTimeToLive(0.5f);
    sparks->RotationJitter = 360;
    sparks->EmitterAngleRange = {.MinAngle = 0, .MaxAngle = 360, .Velocity = 100, .VelocityJitter = 20};
    sparks->ParticleLayer().SetAdditive(true);
    for (const auto& [alpha, at] : {std::pair(0.f, 0.f), std::pair(1.f, 0.1f), std::pair(0.f, 1.f)})
        sparks->AlphaLerp.Add(alpha, at);
    sparks->ScaleJitter = 1;
    sparks->ScaleLerp.Add({1, 1});
    sparks->ScaleLerp.Add({0, 0});
    sparks->ParticleSpawned = [](Particle& particle) {
        using engine::Utils::RandomFloatInRange;
        engine::ColorLerpSet tint;
        tint.Add(Color::FromHsv({RandomFloatInRange(30, 40) / 360, 1, RandomFloatInRange(0.8f, 1)}));
        particle.SetTintLerp(tint);
        engine::FloatLerpSet turn;
        turn.Add(0);
        turn.Add(RandomFloatInRange(-360, 360));
        particle.SetRotationLerp(turn);
    };
    return sparks;
}

}

struct BonusLootEffectsController::Flight : base::Object {
    explicit Flight(Stream sent) : stream(std::move(sent)), sparks(MakeSparks()) { }
    void End() const
    {
        sparks->Deactivate();
        sparks->RemoveFromParent();
        sparks->ParticleLayer().RemoveFromParent();
        sparks->RemoveAllParticles();
    }

    const Stream stream;
    const Ref<ParticleSystem> sparks;
    engine::SimpleTween tween;
};

void BonusLootEffectsController::Enqueue(Vector2 start, SeasonRewardPreviewBox& card, const SeasonRewardDef* reward)
{
    waiting.push_back({start, &card, reward});
}

void BonusLootEffectsController::Go(Callback<void()> finished)
{
    onFinished = std::move(finished);
    total = waiting.size();
    if (waiting.empty())
        onFinished();
    else
        SendNext();
}

// Each follows the last one faster.
void BonusLootEffectsController::SendNext()
{
    const auto flight = New<Flight>(std::move(waiting.front()));
    waiting.pop_front();
    flying.push_back(flight);
    parent.addChild(flight->sparks);
    parent.addChild(&flight->sparks->ParticleLayer());
    const Vector2 start = flight->stream.start;
    const Vector2 end = flight->stream.card->Position() + flight->stream.card->Size() / 2;
    const Vector2 above = (start + end) / 2 - Vector2{0, float(engine::EngineSettings::Instance().ScreenHeight)};
    flight->sparks->SetPosition(start);
    flight->sparks->Activate(nullptr);
    flight->tween.UseRealTime = true;
    flight->tween.Init(Bind(this,
                           [sparks = flight->sparks, start, above, end](
                               float part) { sparks->SetXYUnrounded(engine::Utils::Bezier(start, above, end, part)); }),
        engine::SimpleTween::QuadEaseOut, 0, 1, flightTime);
    flight->tween.OnFinish = Bind(this, [this, flight = Weak<Flight>(flight)] {
        if (flight)
            Landed(*flight);
    });
    if (!waiting.empty())
        timer.Start(0.45f / std::exp2(float(total - waiting.size())) + 0.05f,
            Bind<&BonusLootEffectsController::SendNext>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void BonusLootEffectsController::Landed(Flight& flight)
{
    flight.End();
    const Stream stream = flight.stream;
    std::erase(flying, &flight);
    if (UserOptions::Instance().DisableFlashingEffects) {
        Uncover(stream);
    } else {
        const auto flash = New<engine::EffectGlowBoxFlash>();
        parent.addChild(flash);
        flash->SetPosition(stream.card->Position());
        flash->Init(flashTime, std::int32_t(stream.card->Width()), std::int32_t(stream.card->Height()));
        flash->OnMidpoint = Bind(this, [this, stream, of = run] {
            if (of == run)
                Uncover(stream);
        });
        flash->OnFinish = Bind(flash.Get(), [flash = flash.Get()] { flash->RemoveFromParent(); });
        flash->Go();
    }
    if (waiting.empty() && flying.empty())
        onFinished();
}

void BonusLootEffectsController::Uncover(const Stream& stream)
{
    stream.card->Init(stream.reward, {.ShowName = true, .Compact = true});
    stream.card->Layout(stream.card->Width(), stream.card->Height());
}

void BonusLootEffectsController::Cancel()
{
    ++run;
    timer.Stop();
    waiting.clear();
    for (const Ref<Flight>& flight : std::exchange(flying, {})) {
        flight->tween.Stop();
        flight->End();
    }
}

}
