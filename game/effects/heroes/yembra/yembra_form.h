#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// The look of the party's Yembra: human or tiger, and with the mask of her ultimate or without.
class YembraForm : public base::Object
{
public:
    static YembraForm& Of(OstvarsGameController&);
    bool IsMasked() const { return masked; }
    void SetTiger(Hero&, bool);
    void SetMasked(Hero&, bool);
    void Show(Hero&) const; // again, after a change of her skin

private:
    bool tiger = false;
    bool masked = false;
};

}
