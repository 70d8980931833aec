/*
 * A MessageBox that differs in the measures its constructor passes.
 */
#pragma once

#include "engine/ui/dialogs/message_box.h"

namespace engine
{

class MessageBoxLarge : public MessageBox
{
public:
    explicit MessageBoxLarge(Drawable* parentClip);
};

}
