/*
 * Spreads damage over time: Update is told how many seconds have passed and returns what fell due
 * in them. A limited effect pays its damage in shares of tick length by whole time, lessened by
 * the falloff, and an endless one pays a fixed part at each tick.
 */
#include "game/defs/heroes/damage_over_time.h"

#include "game/defs/field_reader.h"

namespace game
{

DamageOverTimeData::DamageOverTimeData(
    float percent, float time, float tickTime, Json graphic, bool extendsTime, bool popDamage)
    : PercentOfAttackDamage(percent),
      Time(time),
      TickTime(tickTime),
      Graphic(std::move(graphic)),
      ExtendsTime(extendsTime),
      PopDamage(popDamage)
{
}

DamageOverTimeData::DamageOverTimeData(const Json& record)
{
    const FieldReader read(record);
    read("percent"_sym, PercentOfAttackDamage);
    read("time"_sym, Time);
    read("tick_time"_sym, TickTime);
    read("graphic"_sym, Graphic);
    read("extends_time"_sym, ExtendsTime);
    read("pop_damage"_sym, PopDamage);
    read("damage_is_additional"_sym, DamageIsAdditional);
    read("falloff_per_tick"_sym, Falloff);
    read("splash"_sym, Splash);
}

DamageTicks::DamageTicks(DamageOverTimeData& data, IEffectSource* source, Quad damage)
    : DoTData(&data),
      Source(source),
      damage(damage),
      timeRemaining(data.Time < 0 ? std::numeric_limits<float>::max() : data.Time)
{
}

void DamageTicks::SetTimeRemaining(float to)
{
    // The time since the last tick is kept, so a tick under way goes on, but the falloff starts
    // over.
    timeRemaining = to < 0 ? std::numeric_limits<float>::max() : to; // endless
    ticks = 0;
}

Quad DamageTicks::Update(float seconds)
{
    const float tick = DoTData->TickTime, whole = DoTData->Time;
    if (tick <= 0) { // no ticks: it all falls due at once
        // An endless effect without ticks pays nothing and is over.
        const bool due = !Complete() && whole >= 0;
        timeRemaining = 0;
        return due ? damage : Quad();
    }
    Quad due;
    while (seconds > 0 && !Complete()) {
        // At most one tick falls into a pass, so a long frame pays its ticks one by one, each with
        // its own falloff.
        const float step = std::min(seconds, tick);
        seconds -= step;
        timeRemaining -= step;
        timeSinceLastTick += step;
        const bool ticked = timeSinceLastTick >= tick;
        if (ticked)
            timeSinceLastTick -= tick;
        const auto share = [this](float part) { return Quad(double(part) * (1 - DoTData->Falloff * ticks)); };
        Quad now;
        if (ticked) {
            now = damage * (whole < 0 ? Quad(DoTData->PercentOfAttackDamage) : share(tick / whole));
            ++ticks;
        }
        // This replaces the share of the tick just counted. 100 damage over 5 seconds with ticks
        // of 2 and no falloff, updated by 2 seconds, pays 40, 40 and then (-1 + 2 + 0) / 5 of it,
        // 20.
        if (timeRemaining < 0) { // what is left of the last tick
            now = damage * share((timeRemaining + (ticked ? tick : 0) + timeSinceLastTick) / whole);
            timeRemaining = 0;
        }
        due += now;
    }
    return due;
}

}
