#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Some keys of the campaign turn the targets of formation abilities round: all slots but the usual ones. Two of them
// cancel each other out. This one knows which keys count for which effect.
class FormationTargetInversionHandler : public base::Object
{
public:
    explicit FormationTargetInversionHandler(OstvarsGameController&);
    void Init();
    void ApplySourceEffectInversionSources(Effect*, Symbol target); // by the formation
    static std::string GetInvertedTargetingDescriptionPostfix(Effect*); // empty when not inverted

private:
    // Made anew after a change of the keys.
    struct Sources {
        std::vector<Weak<EffectKey>> keys; // the keys that invert
        Set<std::int32_t> blessingUpgrades; // upgrades whose keys invert blessings too
    };

    void KeysChanged(EffectKeyCollection&, EffectKey&);
    const Sources& GetSources();
    static bool CanBeInverted(const Effect&, Symbol target);

    OstvarsGameController& controller;
    bool hasListeners = false;
    std::optional<Sources> sources;
};

}
