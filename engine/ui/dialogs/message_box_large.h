#pragma once

#include "engine/display/forward.h"
#include "engine/names.h"
#include "engine/ui/dialogs/message_box.h"

namespace engine
{

class MessageBoxLarge : public MessageBox
{
public:
    explicit MessageBoxLarge(Drawable* parentClip);
};

}
