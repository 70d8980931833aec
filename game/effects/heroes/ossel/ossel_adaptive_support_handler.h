#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Strengthens heroes by their place, more if they are elves or the only ones of their race.
class OsselAdaptiveSupportHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(FormationSlot* of, bool shortForm) const; // the slot may be none

protected:
    void AddEffect() override;

private:
    // End with the ability; none if their definitions are missing.
    Ref<Effect> position;
    Ref<Effect> elf;
    Ref<Effect> uniqueRace;
};

}
