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
    Symbol TargetName() const { return name; } // "self" when nothing was given
    const Json& Data() const { return data; } // what the target reads besides its name
    bool IsSelf() const;
    bool IsNonPositional() const;
    bool IsFormationTarget() const; // a place in the formation, seen from a slot or not
    bool NeedsFormationBaseSlot() const;
    // Empty when it finds nobody.
    std::vector<IEffectOwner*> GetTargets(
        Effect*, OstvarsGameController*, FormationSlot* baseSlot = nullptr, EffectKeyHandler* = nullptr) const;
    static std::vector<IEffectOwner*> GetTargets(Symbol name, bool isFormationTarget, const Json& data, Effect*,
        OstvarsGameController*, FormationSlot* baseSlot = nullptr, EffectKeyHandler* = nullptr);
    // Describes the targets, in the plural if the description is, unless told. "NO DESCRIPTION" without a target.
    std::string GetTargetDescription(const EffectDescription&, std::optional<bool> plural = {}) const;
    // Makes the expression that Hero::ParseTagExpression takes from a list of tags or from a text.
    static std::string TagExpression(const Json& tags);

private:
    Symbol name = "self"_sym;
    Json data;
};

}
