#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog.h"

namespace platform
{
class WebRequest;
}

namespace engine
{

class DownloadingBox : public Dialog
{
public:
    void Show(
        std::string_view name, platform::WebRequest&, float delay, bool initialTransparent, bool alwaysTransparent);
};

}
