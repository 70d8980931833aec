#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class DamageOverTimeData : public base::Object
{
public:
    DamageOverTimeData(float percent, float time, float tickTime, Json graphic, bool extendsTime, bool popDamage);
    explicit DamageOverTimeData(const Json&);
    float PercentOfAttackDamage = 0; // 1 is all
    float Time = 0; // negative: endless
    float TickTime = 0;
    Json Graphic;
    bool ExtendsTime = false;
    bool PopDamage = false;
    bool DamageIsAdditional = false;
    bool Splash = false;
    double Falloff = 0;
};

template <class T>
class DamageOverTime : public base::Object
{
public:
    DamageOverTime(DamageOverTimeData&, IEffectSource*, Quad damage); // held by its target
    Ref<DamageOverTimeData> DoTData;
    Ref<IEffectSource> Source;
    T UserData;
    Quad Update(float seconds); // damage that falls due, all ticks
    void SetTimeRemaining(float);
    bool Complete() const;
};

}
