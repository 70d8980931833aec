#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog.h"

namespace platform
{
class WebRequest;
}

namespace engine
{

class DownloadingBoxSubtle : public Dialog
{
public:
    void Show(std::string_view name, platform::WebRequest&, float delay);
    static inline std::string DownloadingText; // "Downloading:", set in the player's language
};

}
