#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Goes to the account's next party, until there is the dialog that shows them all; then it goes itself.
class NextPartyButton : public engine::Drawable
{
public:
    NextPartyButton();

private:
    void Update();
    void Clicked();

    Ref<engine::DrawableButton> button;
};

}
