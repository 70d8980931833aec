/*
 * A dialog that holds a play history panel in a frame, fills it when shown and passes each update
 * on to it.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class JournalDialog : public engine::Dialog
{
public:
    explicit JournalDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller);
    void Update(float elapsed) override;

private:
    Ref<GenericDialogBackground> frame;
    Ref<PlayHistoryPanel> history;
};

}
