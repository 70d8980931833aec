#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

// Says that progress can't be saved, for how long, and lets the player try again. The owner adds and removes it.
class ConnectionFailedIndicator : public engine::Drawable
{
public:
    ConnectionFailedIndicator();
    void Show(QuellaneGameInstance*); // whose save failed; none: the account's
    void Hide();
};

}
