#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The party's automation core learns more from each completed area. The party keeps what isn't a whole point yet.
class TekvarTikkorCoreToolboxHandler : public BaseActiveEffectKeyHandler
{
public:
    // None when the hero lacks the ability.
    static std::optional<std::int32_t> GetAwardedEXP(Hero*);
    static std::optional<float> GetPendingEXP(Hero*);

protected:
    void AddEffect() override;

private:
    void AreaCompleted();
    void AwardWholePoints();
};

}
