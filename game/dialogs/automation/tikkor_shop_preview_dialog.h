/*
 * Declares the preview dialog, which owns one grid and one view and uses them again for each core
 * shown.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace engine
{
class PanZoomContainer;
}

namespace game
{

class TikkorGrid;

// The grid that a core begins with, to look round in.
class TikkorShopPreviewDialog : public FramedDialog
{
public:
    explicit TikkorShopPreviewDialog(engine::Drawable* parentClip);
    void Show(TikkorCoreDef& core);
    void FinishHide() override;
    void Update(float elapsed) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    Ref<TikkorGrid> grid;
    Ref<engine::PanZoomContainer> view;
    // Space below the title bar and within the edges, set once in the constructor and used by Show
    // to find the zoom.
    Vector2 viewSize;
};

}
