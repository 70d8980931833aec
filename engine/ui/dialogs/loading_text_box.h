#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

class LoadingTextBox : public Dialog
{
public:
    void Show(std::string_view message, float delay, bool initialTransparent, bool alwaysTransparent);
};

}
