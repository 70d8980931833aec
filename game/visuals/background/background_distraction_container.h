#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/defs/battle/background_def.h"
#include "game/names.h"

namespace game
{

// A spot of the scenery where a distraction may sit. It offers itself each time it scrolls onto the screen. Its layer
// owns it.
class BackgroundDistractionContainer : public engine::Drawable
{
public:
    Callbacks<void(BackgroundDistractionContainer&)> OnScreenEnter;
    Callback<void()> OnScreenExit;
    const std::optional<BackgroundDistractionDef>& Entry() const { return entry; }

    void Init(const BackgroundDistractionDef&);
    void TearDown();
    void Update();

private:
    void Activate();

    std::optional<BackgroundDistractionDef> entry;
    engine::SimpleTimer delay; // what is on the screen already isn't offered
    bool watches = false;
    bool onScreen = false;
};

}
