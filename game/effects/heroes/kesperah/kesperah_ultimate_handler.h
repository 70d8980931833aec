#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/generic/ultimate_form_handler.h"

namespace game
{

// In flames she throws the monsters back, slows them and shoots at one after the other.
class KesperahUltimateHandler : public UltimateFormHandler
{
public:
    KesperahUltimateHandler() : UltimateFormHandler("flames"_sym, 4111) { }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Shoot();

    Quad part; // of the party's damage, as it was when she began
    engine::SimpleTimer timer;
};

}
