/*
 * Keeps a damaging timed action on a formation slot while the area has one of the weathers named
 * in the key's data. CheckWeather runs when the effect begins and at each change of area, and
 * starts or stops the action to fit. The action asks HurtsNow whether it may hurt at that moment.
 */
#include "game/effects/generic/monsters/weather_based_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/effects/generic/slot_heal_or_damage_handler.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void WeatherBasedHandler::Init(EffectKey& effectKey)
{
    key = &effectKey;
    weathers.Clear();
    const auto add = [this](const Json& name) {
        if (const auto text = name.AsText())
            weathers.Add(AreaDef::GetWeatherFromString(Symbol(*text)));
    };
    // A single name is taken by the first call, a list by the loop; add passes over what isn't
    // text.
    const Json& weather = key->Data()["weather"_sym]; // one or several
    add(weather);
    for (const Json& one : weather.Items())
        add(one);
}

void WeatherBasedHandler::AddEffect()
{
    // Needed at once, as the event comes only with the next change of area.
    CheckWeather();
    listen(campaignEvents->AreaChanged, Bind<&WeatherBasedHandler::CheckWeather>(this));
}

void WeatherBasedHandler::RemoveEffect()
{
    Stop();
}

void WeatherBasedHandler::CheckWeather()
{
    const AreaLevel* const level = controller->GetArea().GetAreaLevel();
    if (!level)
        return;
    // A set damage means that the action is running, so going from one matching area to another
    // doesn't add a second.
    if (!weathers.Contains(level->GetAreaDef().Weather))
        Stop();
    else if (!damage)
        Start();
}

void WeatherBasedHandler::Start()
{
    FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(key->Target());
    // Without a slot damage stays empty, and the next change of area tries again.
    if (!slot)
        return;
    damage = New<SlotHealOrDamageHandler>(*key, *slot,
        SlotHealthChange{.Hurts = true,
            .IsPercent = true,
            .Unblockable = true,
            .Condition = Bind<&WeatherBasedHandler::HurtsNow>(this)});
    key->AddTimerAction(1, damage);
}

// The formation drops what isn't active.
void WeatherBasedHandler::Stop()
{
    if (const Ref<EffectKeyTimedAction> ended = std::exchange(damage, nullptr))
        ended->Active = false;
}

bool WeatherBasedHandler::HurtsNow() const
{
    // Only holds the damage back; the action itself goes on and hurts again when these conditions
    // have passed.
    const Area& area = controller->GetArea();
    return area.GetAreaLevel() && !controller->Transitioning() && !area.InCinematic()
        && !area.GetAreaLevel()->IsBossArea();
}

}
