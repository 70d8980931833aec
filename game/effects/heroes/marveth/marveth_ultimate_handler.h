#pragma once

#include "game/effects/generic/ultimate_form_handler.h"

namespace game
{

// Marveth's ultimate also puts another effect on him.
class MarvethUltimateHandler : public UltimateFormHandler
{
public:
    MarvethUltimateHandler() : UltimateFormHandler("ultimate_graphic_id"_sym, 5275) { }

protected:
    void AddEffect() override;
};

}
