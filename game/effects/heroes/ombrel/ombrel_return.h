#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Changes Ombrel back into her usual figure. Lives by itself, since the ability is over.
class OmbrelReturn : public base::Object
{
public:
    enum class Way { AtOnce, Playing }; // her transformation backwards
    OmbrelReturn(Hero&, Way, Callbacks<void()> then);
    void Begin(float delay);

private:
    void Update(float elapsed);
    bool IsBusy(const FormationCharacter&) const;
    void ShowUsualFigure();
    void End();

    Hero& hero;
    OstvarsGameController& party;
    const Way way;
    Callbacks<void()> then;
    float delay = 0; // seconds
    float played = 0; // of the backwards transformation: from 0 to 1 the other figure, to 2 her own
    bool hasStarted = false;
    base::Subscriptions listen;
};

}
