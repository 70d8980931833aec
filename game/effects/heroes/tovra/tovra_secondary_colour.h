#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A colour that the hero may add to a painted monster. Does nothing by itself: TovraPaintThemRedHandlerV2 asks.
class TovraSecondaryColour : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    double PaintOdds() const; // 0 to 1
    Quad Multiplier() const; // of the effects
    const std::vector<Ref<EffectDef>>& PaintEffects() const { return effects; }
    const std::vector<Ref<EffectDef>>& BossPaintEffects() const { return bossEffects; } // for bosses besides
    // Reads the effects from the list "paint_effects".
    static void ReadPaintEffects(
        const Json& data, std::vector<Ref<EffectDef>>& forAll, std::vector<Ref<EffectDef>>& forBosses);

protected:
    void AddEffect() override { }
    std::optional<double> ShareOfKey(std::int32_t index) const; // the amount of that key on the hero, as a part of 100

private:
    std::vector<Ref<EffectDef>> effects;
    std::vector<Ref<EffectDef>> bossEffects;
};

}
