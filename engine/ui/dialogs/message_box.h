#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

class MessageBox : public Dialog
{
public:
    struct Options {
        std::optional<std::int32_t> width;
        std::optional<std::int32_t> height;
        bool overLayer = false;
        bool forceNoHide = false;
        bool instantHide = false;
    };
    // An empty text leaves its button out, without buttons the player can't close it.
    void Show(std::string_view message, std::string_view okText, std::string_view closeText, Callback<void(bool ok)>,
        const Options&);

    // --- Derived classes of these boxes count as them ("no_game_dialogs"): ask by dynamic_cast.
};

}
