/*
 * Sends streams of sparks one after another along a curve to reward cards and shows each reward on
 * arrival. Enqueue fills the waiting list and Go starts the run; SendNext moves one stream from
 * waiting to flying and sets the timer for the next. Landed takes it out of flying and uncovers
 * the card, at once or at the midpoint of a flash. onFinished runs when both lists are empty,
 * which can be before the last flash has uncovered its card. Cancel empties both lists without
 * calling onFinished.
 */
#include "game/dialogs/seasons/bonus_loot_effects_controller.h"

#include "engine/core/simple_tween.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/effect_glow_box_flash.h"
#include "engine/foundation/engine_settings.h"
#include "game/dialogs/seasons/season_reward_preview_box.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/flying_sparks.h"

namespace game
{

namespace
{

constexpr float flightTime = 1.2f, flashTime = 0.5f;

}

struct BonusLootEffectsController::Flight : base::Object {
    explicit Flight(Stream sent) : stream(std::move(sent)), sparks(FlyingSparks::MakeStars(250)) { }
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
    for (const Stream& stream : waiting) { // loads the graphics, so that no card is uncovered without them
        Uncover(stream);
        stream.card->Init(nullptr);
    }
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
    // The control point of the curve lies one screen height above the middle of the path. From (0,
    // 0) to (200, 100) on a screen 800 high it is (100, -700).
    const Vector2 above = (start + end) / 2 - Vector2{0, float(engine::EngineSettings::Instance().ScreenHeight)};
    flight->sparks->SetPosition(start);
    flight->sparks->Activate(nullptr);
    flight->tween.UseRealTime = true;
    flight->tween.Init(Bind(this,
                           [sparks = flight->sparks, start, above, end](
                               float part) { sparks->SetXYUnrounded(engine::Utils::Bezier(start, above, end, part)); }),
        engine::SimpleTween::QuadEaseOut, 0, 1, flightTime);
    // The flight owns the tween, so the callback holds it weakly; a strong reference would make
    // the two keep each other alive.
    flight->tween.OnFinish = Bind(this, [this, flight = Weak<Flight>(flight)] {
        if (flight)
            Landed(*flight);
    });
    // The pause halves with each stream sent but stays above 0.05. Of five streams, the first is
    // followed after 0.45 / 2 + 0.05 = 0.275, the second after 0.1625, and the last sets no timer.
    if (!waiting.empty())
        timer.Start(0.45f / std::exp2(float(total - waiting.size())) + 0.05f,
            Bind<&BonusLootEffectsController::SendNext>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void BonusLootEffectsController::Landed(Flight& flight)
{
    flight.End();
    // Copied, because the erase below may drop the last reference to the flight and its stream
    // with it.
    const Stream stream = flight.stream;
    std::erase(flying, &flight);
    if (UserOptions::Instance().DisableFlashingEffects) {
        Uncover(stream);
    } else {
        const auto flash = New<engine::EffectGlowBoxFlash>();
        parent.addChild(flash);
        flash->SetPosition(stream.card->Position());
        flash->Init(flashTime, std::int32_t(stream.card->Width()), std::int32_t(stream.card->Height()));
        // No list holds the flash, so Cancel can't stop it. Cancel raises run instead, and the
        // number captured here then no longer matches.
        flash->OnMidpoint = Bind(this, [this, stream, of = run] {
            if (of == run)
                Uncover(stream);
        });
        // A plain pointer, since a Ref inside the flash's own callback would keep the flash alive
        // for good.
        flash->OnFinish = Bind(flash.Get(), [flash = flash.Get()] { flash->RemoveFromParent(); });
        flash->Go();
    }
    // Both tests are needed: waiting runs empty when the last stream starts, while that one is
    // still in the air.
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
