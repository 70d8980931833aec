#pragma once

#include "game/dialogs/permissions_dialog.h"

namespace game
{

// Warns somebody who doesn't want to give a permission of what won't work without it.
// Nothing in the game makes one yet.
class PermissionsRisksDialog : public PermissionsDialog
{
public:
    explicit PermissionsRisksDialog(engine::Drawable* parentClip);
};

}
