#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleFormationItem;

// The three favourite formations, for the gamepad. It stays open after one was loaded.
class ConsoleFormationDialog : public engine::Dialog
{
public:
    explicit ConsoleFormationDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller);

private:
    void Refresh();
    void Chosen(std::int32_t number);

    Ref<GenericDialogBackground> frame;
    std::vector<Ref<ConsoleFormationItem>> items;
    OstvarsGameController* controller = nullptr;
};

}
