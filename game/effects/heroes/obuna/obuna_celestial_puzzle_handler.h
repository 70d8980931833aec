#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class ObunaCelestialPuzzleHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string LockedSlotExprEasy() const;
    std::string LockedSlotExprMedium() const;
    std::string LockedSlotExprHard() const;
    std::string GetTagExpressionDisplayString(std::string_view) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
