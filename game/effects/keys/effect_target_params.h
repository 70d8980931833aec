#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Whom a key acts on. Owned by the params or handler that was given it.
class EffectTargetParams : public base::Object
{
public:
    explicit EffectTargetParams(const Json& nameOrDictionary);
    void ReadData(const Json&); // the same on a live one; then call RetargetEffects
    Symbol TargetName() const; // "self" when nothing was given
    const Json& Data() const;
    bool IsSelf() const;
    bool IsNonPositional() const;
    bool IsFormationTarget() const;
    bool NeedsFormationBaseSlot() const;
    // Empty when it finds nobody.
    std::vector<IEffectOwner*> GetTargets(
        Effect*, OstvarsGameController*, FormationSlot* baseSlot = nullptr, EffectKeyHandler* = nullptr) const;
    static std::vector<IEffectOwner*> GetTargets(Symbol name, bool isFormationTarget, const Json& data, Effect*,
        OstvarsGameController*, FormationSlot* baseSlot = nullptr, EffectKeyHandler* = nullptr);
    // "NO DESCRIPTION" when there is none.
    std::string GetTargetDescription(std::string_view baseDesc, bool plural = false) const;
};

}
