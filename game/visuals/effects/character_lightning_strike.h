#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Three bolts, one after the other, on a character. Calls back once at its end.
class CharacterLightningStrike : public base::Object
{
public:
    explicit CharacterLightningStrike(OstvarsGameController&);
    void Go(FormationCharacter&, Callback<void()> done);
    bool Active() const { return activeStrikes > 0; }

private:
    void Strike(Ref<engine::Drawable> bolt);
    void StrikeDone(engine::Drawable& bolt);

    OstvarsGameController& controller;
    const Ref<engine::Drawable> holder;
    Callback<void()> onDone;
    std::int32_t activeStrikes = 0;
};

}
