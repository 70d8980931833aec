#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Stacks of other keys of the effect count the levels of the heroes whom these reach. Levels far above a hero's last
// upgrade don't count.
class ZelkaCrewHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void UpdateStacks();
    std::int64_t CountLevels(const EffectKeyHandler*) const;
    std::int32_t CountedLevels(const Hero&) const;
    double ShareByDistance(const Hero&) const; // from Zelka

    std::vector<double> shares; // by distance; the older form, without a key for the specialization
};

}
