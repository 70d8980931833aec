#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/display/graphic_def.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Loads all graphics, one after the other, so that those of the server lie in the cache. The party stands still
// meanwhile.
class AdminCacheGraphicsDisplay : public engine::Drawable
{
public:
    static void Show(OstvarsGameController&); // does nothing while it is open

    explicit AdminCacheGraphicsDisplay(OstvarsGameController&);

private:
    void GraphicAnswered();
    void LoadNextGraphic();
    void FitGraphic();
    void ShowProgress(engine::GraphicDef&);
    void Close();

    Weak<OstvarsGameController> controller; // a restart for the gamepad may end it meanwhile
    Ref<engine::Drawable> graphic;
    Ref<engine::ProgressBar> progressBar;
    Ref<engine::Drawable> loadingText;
    Ref<engine::Drawable> typeCounts;
    Ref<engine::DrawableButton> closeButton;
    std::size_t next = 0;
    Set<std::int32_t> loaded; // ids
    std::array<std::int32_t, 7> counts{}; // by export type
    engine::SimpleTimer waitTimer;
    engine::SimpleTimer timeoutTimer;
};

}
