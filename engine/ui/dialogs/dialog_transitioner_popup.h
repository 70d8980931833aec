#pragma once

#include "engine/ui/dialogs/dialog_transitioner.h"

namespace engine
{

// From below into the middle of the screen's lower half, and back.
// Nothing in the game makes one yet.
class DialogTransitionerPopup : public DialogTransitioner
{
public:
    using DialogTransitioner::DialogTransitioner;

    void TransitionIn(Callback<void()> done) override;
    void TransitionOut(Callback<void()> done) override;
    Vector2 GetTargetPosition() const override { return Place(shown); }

private:
    void Slide(bool up, Callback<void()> done);
    Vector2 Place(bool onScreen) const;

    bool shown = false;
};

}
