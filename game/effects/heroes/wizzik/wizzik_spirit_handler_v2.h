#pragma once

#include "game/effects/heroes/wizzik/wizzik_spirit_form.h"

namespace game
{

// The second version, whose Centipede Net has a stack for each second of the ultimate's cooldown.
class WizzikSpiritHandlerV2 : public WizzikSpiritForm
{
protected:
    Version GetVersion() const override;
    void GoOn() override;
};

}
