#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

class ErrorBox : public Dialog
{
public:
    void Show(std::string_view message, float seconds);
};

}
