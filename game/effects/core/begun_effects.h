#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/i_ostvars_object.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Options for an effect that an ability or an attack puts on somebody.
struct EffectStart {
    std::optional<Quad> Amount; // of its first key; none: as defined
    float Seconds = 0; // 0: as defined
    Hero* Owner = nullptr; // named in the texts; the effect rests while he is dead or benched
    IEffectSource* Source = nullptr; // none: the object that begins the effect
    bool Strengthened = true; // by the keys of its source
    bool IsUserAction = false; // the player sees at once what it changes
};

// The effects that somebody has begun and must end. One that has a time or lies on a monster also ends with these.
class BegunEffects
{
public:
    // None without a definition.
    Ref<Effect> Begin(OstvarsGameController&, EffectDef*, IEffectSource*, IEffectOwner& on, const EffectStart& = {});
    void End();

private:
    std::vector<Weak<Effect>> effects; // a running one keeps itself
};

}
