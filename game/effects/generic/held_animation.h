#pragma once

#include "engine/display/play_with_callback.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Lets a hero play a sequence and do nothing else meanwhile: he doesn't attack, and no pose interrupts it.
class HeldAnimation : public base::Object
{
public:
    // Calls back at the end; at once if he has no figure.
    void Play(Hero&, std::int32_t sequence, Callback<void()> then = {}, std::int32_t startFrame = 0);
    void Cancel(); // without calling back
    bool Running() const { return pause.has_value(); }

private:
    void Release();

    engine::ManagedAnimationCallbackSet plays;
    Weak<Hero> hero;
    Weak<FormationCharacter> figure;
    std::optional<std::uint32_t> pause; // of his attacks
    std::int32_t attacking = 0;
};

}
