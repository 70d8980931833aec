#pragma once

#include "game/effects/heroes/wizzik/wizzik_spirit_form.h"

namespace game
{

// The first version, which also deals more damage.
class WizzikSpiritHandler : public WizzikSpiritForm
{
protected:
    void AddEffect() override;
    Version GetVersion() const override { return {199, 5477, 10, {2263, 346}, {2261, 344}}; }
};

}
