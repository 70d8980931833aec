#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/dialogs/dialog_manager.h"

namespace game
{

// Dialogs open on layers of this node, as they do on those of the game's screen.
inline void MakeDialogLayers(engine::Drawable& root)
{
    engine::DialogManager& manager = engine::DialogManager::Instance();
    for (const auto set : {&engine::DialogManager::SetUILayer, &engine::DialogManager::SetTooltipLayer,
             &engine::DialogManager::SetMidLayer, &engine::DialogManager::SetTutorialLayer,
             &engine::DialogManager::SetOverLayer}) {
        const auto layer = base::New<engine::Drawable>();
        root.addChild(layer);
        (manager.*set)(*layer);
    }
    manager.Enable();
}

}
