#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows or hides the companions who stand beside the hero now.
class CompanionOverrideHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    Dictionary<Weak<FormationCharacter>, bool> wasVisible;
};

}
