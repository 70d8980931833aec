#pragma once

#include "game/effects/heroes/tovra/tovra_painter.h"

namespace game
{

// The hero grows stronger with each stroke on the field. Three upgrades add a second colour; the latest counts.
class TovraPaintThemRedHandler : public TovraPainter
{
protected:
    void AddEffect() override;
    const Look& GetLook() const override;
    void Paint(Monster&) override;
    void StrokesChanged(Monster&, std::int32_t change) override;

private:
    void ReadEffects();
    void EffectDataChanged(ActiveCampaignData&, Effect&);
    std::optional<PaintColor> SecondColour() const;

    std::int32_t strokes = 0; // on all monsters
    std::vector<Ref<EffectDef>> effects; // of the second colour
    std::vector<Ref<EffectDef>> bossEffects; // for bosses besides
};

}
