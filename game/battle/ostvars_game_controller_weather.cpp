// The weather of a party's battle, and effects over its whole screen.
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/weather_key.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/rules/game_rules.h"
#include "game/visuals/effects/bright_sun_effect.h"
#include "game/visuals/effects/fog_effect.h"
#include "game/visuals/effects/rain_effect.h"
#include "game/visuals/effects/rime_snow_effect.h"
#include "game/visuals/effects/snow_effect.h"
#include "game/visuals/effects/snowing_only_effect.h"
#include "game/visuals/effects/wind_effect.h"

namespace game
{

// The last key in weathers is the weather in force. Earlier keys wait beneath it and come back
// when it is removed.
WeatherType OstvarsGameController::GetWeatherType() const
{
    return weathers.empty() ? WeatherType::None : weathers.back()->Type;
}

// Puts the new request on top of the others. After Rain and then Fog, fog shows, and removing the
// Fog key brings the rain back. The caller needs the returned key to end its own request.
Ref<WeatherKey> OstvarsGameController::SetWeather(WeatherType type, const Json& details, WeatherChangeSource source)
{
    // Has to come before the push, because UnapplyWeather finds the effects to take back by the
    // type of the last key.
    UnapplyWeather();
    const Ref<WeatherKey> key = New<WeatherKey>();
    key->Type = type;
    key->Details = details;
    weathers.push_back(key);
    ApplyWeather();
    ActiveCampaign().EventDispatcher().FireAreaWeatherChanged(type, source);
    return key;
}

void OstvarsGameController::RemoveWeatherByKey(WeatherKey& key, WeatherChangeSource source)
{
    // Keeps the key alive while it leaves the list, which may hold the last other reference.
    const Ref<WeatherKey> removed = &key;
    // Only the key in force has anything to undo. With Rain beneath Fog, removing Rain just drops
    // it from the list and the fog goes on.
    if (!weathers.empty() && weathers.back() == removed) {
        UnapplyWeather();
        weathers.pop_back();
        ApplyWeather();
    } else
        std::erase(weathers, removed);
    // Fires in both cases, so listeners can be told of the same type again when a waiting key
    // goes.
    ActiveCampaign().EventDispatcher().FireAreaWeatherChanged(GetWeatherType(), source);
}

// Drops all requests at once. Unlike the removal of a key, it destroys the effects built so far
// and fires no event.
void OstvarsGameController::ClearWeather()
{
    weathers.clear();
    // The member is already empty while the effects are destroyed, so code that they call finds
    // none of them there.
    for (const auto& [type, effects] : std::exchange(weatherEffects, {}))
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    StopAllFullScreenEffects();
}

void OstvarsGameController::ApplyWeather()
{
    if (weathers.empty())
        return;
    // A reference of its own, so the key outlasts changes that an applied effect may make to
    // weathers.
    const Ref<WeatherKey> key = weathers.back();
    StopAllFullScreenEffects();
    switch (key->Type) {
    case WeatherType::Rain:
    case WeatherType::Thunderstorm:
        // Both types share one RainEffect, so the flag is set each time and a thunderstorm's
        // lightning does not linger in later rain.
        AddFullScreenEffect<RainEffect>(key->Details).SetLightning(key->Type == WeatherType::Thunderstorm);
        break;
    case WeatherType::Snow:
        AddFullScreenEffect<SnowEffect>(key->Details);
        break;
    case WeatherType::SnowingOnly:
        AddFullScreenEffect<SnowingOnlyEffect>(key->Details);
        break;
    case WeatherType::Fog:
        AddFullScreenEffect<FogEffect>(key->Details);
        break;
    case WeatherType::BrightSun:
        AddFullScreenEffect<BrightSunEffect>(key->Details);
        break;
    case WeatherType::Rime:
        AddFullScreenEffect<RimeSnowEffect>(key->Details);
        break;
    case WeatherType::Wind:
        AddFullScreenEffect<WindEffect>(key->Details);
        break;
    case WeatherType::None:
        break;
    }

    const GameRules* const rules = CurrentRules();
    const std::vector<Ref<EffectDef>>* const defs = rules ? rules->WeatherEffects.Find(key->Type) : nullptr;
    // Effects are built when a type first applies and kept for its next turn, until ClearWeather.
    // Without rules or definitions the weather is only a picture.
    if (defs && !weatherEffects.Contains(key->Type))
        for (EffectDef* def : *defs)
            weatherEffects[key->Type].push_back(New<Effect>(this, &ActiveCampaign(), def, &ActiveCampaign()));
    for (const Ref<Effect>& effect : weatherEffects.Get(key->Type))
        effect->CheckRequirementsAndApply();
}

// Takes back the weather in force but leaves its key and its built effects in place, ready for
// ApplyWeather.
void OstvarsGameController::UnapplyWeather()
{
    if (weathers.empty())
        return;
    StopAllFullScreenEffects();
    for (const Ref<Effect>& effect : weatherEffects.Get(GetWeatherType()))
        effect->UnApply();
}

// --- Effects over the whole screen

bool OstvarsGameController::StartFullScreenEffect(FullScreenEffect& effect, const Json& details)
{
    // A running effect is not restarted, and the new details are ignored.
    if (effect.Active())
        return false;
    effect.SetController(*this);
    // Removed first, so that an effect that is started again does not collect the same handler
    // twice.
    effect.OnDone.Remove(Bind<&OstvarsGameController::FullScreenEffectDone>(this));
    effect.OnDone.Add(Bind<&OstvarsGameController::FullScreenEffectDone>(this));
    ResizeFullScreenEffect(effect);
    effect.Start(details);
    if (!effect.HasParent())
        GameScreen().FullScreenEffectLayer().addChild(&effect);
    return true;
}

FullScreenEffect* OstvarsGameController::RunningFullScreenEffect(std::type_index type) const
{
    const auto found = fullScreenEffects.find(type);
    // Finished effects stay in the map, so finding one does not mean that it runs.
    return found != fullScreenEffects.end() && found->second->Active() ? found->second.Get() : nullptr;
}

void OstvarsGameController::StopFullScreenEffect(std::type_index type)
{
    if (FullScreenEffect* effect = RunningFullScreenEffect(type))
        effect->Stop();
}

void OstvarsGameController::StopAllFullScreenEffects()
{
    for (const auto& [type, effect] : fullScreenEffects)
        effect->Stop();
}

void OstvarsGameController::FullScreenEffectDone(FullScreenEffect& effect)
{
    // Only detaches the effect. The map keeps it, and the next start attaches it again.
    effect.RemoveFromParent();
}

void OstvarsGameController::ResizeFullScreenEffect(FullScreenEffect& effect) const
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    const float scale = GameScreen().PlayAreaScale();
    // The effect lies in the scaled world layer, so the size is divided by that scale: 960 x 540
    // at scale 0.5 gives 1920 x 1080. Rounding up leaves no gap at the edges.
    effect.Resize(std::int32_t(std::ceil(float(settings.ScreenWidth) / scale)),
        std::int32_t(std::ceil(float(settings.ScreenHeight) / scale)));
}

}
