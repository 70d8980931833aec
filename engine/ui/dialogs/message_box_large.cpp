/*
 * Passes larger measures to MessageBox, whose code does the rest.
 */
#include "engine/ui/dialogs/message_box_large.h"

namespace engine
{

MessageBoxLarge::MessageBoxLarge(Drawable* parentClip)
    : MessageBox(parentClip,
          {.width = 435, .height = 255, .font = "Verdana24", .buttonSize = {150, 50}, .buttonFont = "Zhavarr18"})
{
}

}
