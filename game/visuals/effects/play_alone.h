#pragma once

#include "game/battle/ostvars_game_controller.h"

namespace game
{

// Plays an effect that nobody else keeps; the party keeps it until it calls back. It gets what Go wants besides the
// callback.
template <class T, class... Arguments>
void PlayAlone(OstvarsGameController& controller, const Ref<T>& effect, Arguments&... arguments)
{
    controller.Lingering().Add(effect);
    effect->Go(arguments..., Bind(&controller, [&controller, effect = Weak<T>(effect)] {
        if (T* done = effect)
            controller.Lingering().Remove(Ref<base::Object>(done));
    }));
}

}
