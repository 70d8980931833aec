#pragma once

#include "engine/core/simple_tween.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

// Moves its dialog onto the screen and off it, in real time. A new movement ends the one before, whose callback is
// never called. Owned by it.
class DialogTransitioner : public base::Object
{
public:
    explicit DialogTransitioner(Dialog& dialog) : dialog(dialog) { }

    virtual void TransitionIn(Callback<void()> done) = 0;
    virtual void TransitionOut(Callback<void()> done) = 0;
    void Stop(); // keeps the present position; the callback isn't called
    bool Active() const { return active; }
    virtual Vector2 GetTargetPosition() const = 0; // where the last movement ends

    std::optional<float> OverrideTime; // seconds; only slides obey it
    bool Dismisses = false; // the game hides the dialog, since it ends or reads the account anew; no player answered it

protected:
    void MeasureDialog(); // unless its size is set
    Vector2 Centered() const; // its place in the middle of the screen
    void Move(Vector2 from, Vector2 to, float seconds, Callback<void()> done);
    void Moved();
    virtual void StopTweens();

    Dialog& dialog; // owns this
    bool active = false;
    SimpleTween x;
    SimpleTween y;
    Callback<void()> whenMoved;
};

}
