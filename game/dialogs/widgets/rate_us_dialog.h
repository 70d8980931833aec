/*
 * A dialog whose Show can be called repeatedly: it refreshes the texts and layout of parts that
 * were created once, in the constructor.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// Asks for a review in the store.
class RateUsDialog : public engine::Dialog
{
public:
    explicit RateUsDialog(engine::Drawable* parentClip);
    void Show();

private:
    void LeaveReview();
    void Close() { Hide(); }

    Ref<GenericDialogBackground> background;
    Ref<engine::Drawable> text;
    Ref<engine::DrawableButton> reviewButton;
    Ref<engine::DrawableButton> laterButton;
};

}
