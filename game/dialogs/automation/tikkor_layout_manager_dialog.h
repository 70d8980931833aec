#pragma once

#include "game/dialogs/framed_dialog.h"

namespace game
{

enum class TikkorLayoutManagerMode { SAVE, LOAD };

// The arrangements of pieces that the server keeps for a core: names and saves the present one, or hands back another.
class TikkorLayoutManagerDialog : public FramedDialog
{
public:
    explicit TikkorLayoutManagerDialog(engine::Drawable* parentClip);
    void Show(TikkorLayoutManagerMode mode, std::int32_t coreID);

    // Of the opener, who sets it after Show.
    Callback<void(const std::vector<std::vector<std::int32_t>>& grid)> OnLoadSave; // as TikkorCoreData::GridSave
};

}
