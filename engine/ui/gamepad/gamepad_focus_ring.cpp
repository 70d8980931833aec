/*
 * Draws a frame round an area of the screen, on the layer that DialogManager provides. Surround
 * places it anew at each call and takes it off when there is no layer or no area.
 */
#include "engine/ui/gamepad/gamepad_focus_ring.h"

#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"

namespace engine
{

GamepadFocusRing::GamepadFocusRing()
{
    SetName("Gamepad focus");
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void GamepadFocusRing::Surround(const Rect& area)
{
    constexpr float margin = 9; // of the picture, round what it surrounds
    Drawable* const layer = DialogManager::Instance().OverLayer();
    if (!layer || area.width <= 0 || area.height <= 0) {
        RemoveFromParent();
        return;
    }
    if (!ring) // its picture has come by now
        ring = AddPanel(*this, "UI_GamepadFocus");
    // Touches the children only when the ring isn't already the last one on this layer.
    if (Parent() != layer || layer->getChildIndex(this) + 1 < layer->NumChildren()) {
        layer->addChild(this);
        layer->setChildIndex(this, -1);
    }
    // Both corners are converted, so a scaled layer gets the right size. An area 100 wide there
    // makes a ring of 118.
    const Vector2 from = layer->GlobalToLocal(area.Position());
    const Vector2 to = layer->GlobalToLocal(area.Position() + area.Size());
    SetPosition(from - Vector2{margin, margin});
    ring->SetWidth(to.x - from.x + 2 * margin);
    ring->SetHeight(to.y - from.y + 2 * margin);
}

}
