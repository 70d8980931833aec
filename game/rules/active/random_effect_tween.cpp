/*
 * Lets the amount of one campaign-wide effect glide between random values, with a rest after each
 * glide if one is set. ApplyEffects creates the effect and enters the cycle through GlideEnded,
 * which sets the amount and then leads, at once or by the rest timer, to Glide; the end of the
 * tween calls GlideEnded again. HandleAreaChanged starts the cycle afresh.
 */
#include "game/rules/active/random_effect_tween.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

// Each change of an amount computes the party's values anew.
constexpr std::int64_t updateEvery = 600; // milliseconds

engine::SimpleTween::TweenFunction CurveOf(Symbol name)
{
    if (name == "quad_ease_in"_sym)
        return engine::SimpleTween::QuadEaseIn;
    if (name == "quad_ease_out"_sym)
        return engine::SimpleTween::QuadEaseOut;
    if (name == "quad_ease_in_out"_sym)
        return engine::SimpleTween::QuadEaseInOut;
    // A missing or unknown name gives an even glide.
    return engine::SimpleTween::EaseLinear;
}

float AnyOf(std::pair<double, double> range)
{
    return engine::Utils::RandomFloatInRange(float(range.first), float(range.second));
}

}

RandomEffectTween::RandomEffectTween(const Json& details)
    : values(SafeRead::DoubleRange(details, "tween"_sym)),
      glideTime(SafeRead::DoubleRange(details, "tween_time"_sym, 5)),
      restTime(SafeRead::DoubleRange(details, "tween_hold"_sym)),
      effectString(SafeRead::GetString(details, "effect_string"_sym)),
      curve(CurveOf(SafeRead::GetSymbol(details, "tween_func"_sym)))
{
    if (details.Has("tween_start_value"_sym))
        startValue = SafeRead::Double(details, "tween_start_value"_sym);
}

void RandomEffectTween::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    restTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    // Drawn once and used both for the effect's text and for lastValue, so that the two agree even
    // when the start is random.
    const float value = GetStartValue();
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromString(engine::Utils::Replace(effectString, "$(amount)", value));
    // Without a definition the effect stays empty and the cycle never starts; HandleAreaChanged
    // checks for this.
    if (!def)
        return base::Log::Warning(base::Concat("An effect that glides is missing: ", effectString));
    effect = New<Effect>(&to, this, def, &to.ActiveCampaign());
    effect->CheckRequirementsAndApply();
    lastValue = value;
    GlideEnded();
}

void RandomEffectTween::RemoveEffects()
{
    // Tween and timer must stop before the effect goes, as their callbacks use it without a check.
    tween.Stop();
    restTimer.Stop();
    if (const Ref<Effect> ended = std::exchange(effect, nullptr))
        ended->UnApplyDestroy();
}

void RandomEffectTween::HandleAreaChanged(std::int32_t)
{
    if (!effect)
        return;
    tween.Stop();
    restTimer.Stop();
    lastValue = GetStartValue();
    GlideEnded();
}

float RandomEffectTween::GetStartValue() const
{
    return startValue ? static_cast<float>(*startValue) : AnyOf(values);
}

void RandomEffectTween::Glide()
{
    // Starts from the amount the effect has now, so there is no jump after a rest. Goal and
    // duration are drawn anew for each glide.
    tween.Init(Bind<&RandomEffectTween::UpdateAmount>(this), curve, static_cast<float>(effect->GetSampleEffectAmount()),
        AnyOf(values), AnyOf(glideTime));
    tween.OnFinish = Bind<&RandomEffectTween::GlideEnded>(this);
}

void RandomEffectTween::UpdateAmount(float value)
{
    // Kept even when the update below is skipped, so that GlideEnded can set the last value
    // reached.
    lastValue = value;
    // The pause must be exceeded: after an update at 1000, a call at 1600 is skipped and one at
    // 1601 goes through.
    if (lastUpdate + updateEvery < engine::Utils::GetTimer())
        SetAmount(value);
}

void RandomEffectTween::SetAmount(float value)
{
    lastUpdate = engine::Utils::GetTimer();
    effect->BaseEffectKey().SetEffectAmount(value);
    controller->ActiveCampaign().DisplayValuesUpdated();
}

void RandomEffectTween::GlideEnded()
{
    // Goes past the limit on updates, so the glide's final value isn't lost.
    SetAmount(lastValue);
    const float rest = AnyOf(restTime);
    // Without a rest the next glide begins at once, with no use of the timer.
    if (rest > 0)
        restTimer.Start(rest, Bind<&RandomEffectTween::Glide>(this));
    else
        Glide();
}

}
