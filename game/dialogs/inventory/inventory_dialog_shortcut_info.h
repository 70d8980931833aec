#pragma once

#include "game/names.h"

namespace game
{

// A tile that opens a dialog.
class InventoryDialogShortcutInfo : public base::Object
{
public:
    InventoryDialogShortcutInfo(
        std::string_view name, std::string_view message, std::string_view graphic, Callback<void()> open)
        : Name(name),
          OpenDialogMessage(message),
          Graphic(graphic),
          OpenDialog(std::move(open))
    {
    }
    const std::string Name;
    const std::string OpenDialogMessage; // what the player is asked first
    const std::string Graphic;
    const Callback<void()> OpenDialog;
};

}
