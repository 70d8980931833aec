#pragma once

#include "game/names.h"

namespace game
{

// A tile that opens a dialog.
class InventoryDialogShortcutInfo : public base::Object
{
public:
    InventoryDialogShortcutInfo(
        std::string_view name, std::string_view message, std::int32_t graphicID, Callback<void()> open)
        : Name(name),
          OpenDialogMessage(message),
          GraphicID(graphicID),
          OpenDialog(std::move(open))
    {
    }
    const std::string Name;
    const std::string OpenDialogMessage; // what the player is asked first
    const std::int32_t GraphicID;
    const Callback<void()> OpenDialog;
};

}
