#pragma once

#include "game/effects/heroes/tressal/tressal_spell_handler.h"

namespace game
{

// Turns a monster into one of the hero's favored foes.
class TressalPolymorphHandler : public TressalSpellHandler
{
public:
    TressalPolymorphHandler() : TressalSpellHandler(3) { }
    void Cast() override;

private:
    std::int32_t FindForm() const; // a monster's id, 0 for none
    void Show(Monster&) const;
};

}
