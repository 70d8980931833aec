#pragma once

#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class DamageOverTimeData : public base::Object
{
public:
    DamageOverTimeData(float percent, float time, float tickTime, Json graphic, bool extendsTime, bool popDamage);
    explicit DamageOverTimeData(const Json&);
    float PercentOfAttackDamage = 0; // 1 is all; of each tick if it is endless
    float Time = 0; // negative: endless
    float TickTime = 0;
    Json Graphic; // nothing: none
    bool ExtendsTime = false; // starts the running one of the same source anew
    bool PopDamage = false;
    bool DamageIsAdditional = false;
    bool Splash = false;
    double Falloff = 0; // of each tick's share
};

// A schedule of due amounts: the same for every type T.
class DamageTicks : public base::Object
{
public:
    Ref<DamageOverTimeData> DoTData;
    Ref<IEffectSource> Source;
    Quad Update(float seconds); // damage that falls due, all ticks
    void SetTimeRemaining(float);
    bool Complete() const { return timeRemaining <= 0; }

protected:
    DamageTicks(DamageOverTimeData&, IEffectSource*, Quad damage);

private:
    Quad damage;
    float timeRemaining;
    float timeSinceLastTick = 0;
    std::int32_t ticks = 0;
};

// Held by its target, which keeps what it needs in UserData.
template <class T>
class DamageOverTime : public DamageTicks
{
public:
    DamageOverTime(DamageOverTimeData& data, IEffectSource* source, Quad damage) : DamageTicks(data, source, damage) { }
    T UserData{};
};

}
