#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A piece of ground that acts on monsters.
class BackgroundEffectRegionDef : public base::Object
{
public:
    explicit BackgroundEffectRegionDef(const Json& = {});
    Symbol Effect; // "speed_multiplier", "walk_around", "action", "knockback", "stop_knockback"
    float Value = 0;
    float Duration = 0; // 0: until removed
    Rect Region; // relative
    bool PauseBackground = false;
};

class BackgroundEffectRegion : public base::Object
{
public:
    explicit BackgroundEffectRegion(Ref<BackgroundEffectRegionDef> = {});
    Ref<BackgroundEffectRegionDef> Def;
    Callback<void(Monster&)> EnterAction;
    bool TriggerOnce = false;
    bool StaticPosition = false;
    bool Active() const;
    void Entered(Monster&);
    Vector2 GetCenter() const;
    Rect GetRect() const;
    bool ContainsPoint(Vector2) const;
};

}
