#pragma once

#include "game/effects/heroes/tressal/tressal_spell_handler.h"

namespace game
{

// Gives the heroes of the front column temporary health, also whenever the area changes.
class TressalStoneskinHandler : public TressalSpellHandler
{
public:
    TressalStoneskinHandler() : TressalSpellHandler(8) { }
    void Cast() override;

protected:
    void AddEffect() override;
};

}
