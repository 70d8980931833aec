#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

class GraphicFileList;
class GraphicPreviewBox;

// For developers: all graphics with their state, over the whole screen.
// Nothing in the game makes one yet.
class CorvelGameEngineStatsDialog : public Dialog
{
public:
    explicit CorvelGameEngineStatsDialog(Drawable* parentClip);
    void Show();
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

private:
    void Layout();
    void CloseClicked() { Hide(); }
    void ClearLocalCacheClicked();

    Ref<DrawableButton> closeButton;
    Ref<DrawableButton> clearButton;
    Ref<GraphicFileList> files;
    Ref<GraphicPreviewBox> preview;
};

}
