#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Effects that a key brings about write "$amount" and names of the key's "copy_keys" into their effect string, as
// "$name" or "$(name)". What the string doesn't name is copied beside it; "from:to" gives it another name.
class EffectTemplate
{
public:
    // A definition of its own: keep the Ref.
    static Ref<EffectDef> Fill(Json effect, const EffectKey&, Quad amount);
    // The key's, or a plain one if it has "override_from": then call Effect::OverrideOwnerName with that name too.
    static Ref<IEffectSource> SourceOf(const EffectKey&, Ref<IEffectSource> usual);
};

}
