#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

class UniformScaledGraphic;

// A disc that fills behind a button's icon while the button is held. Its middle is at the node's place.
class ButtonPressCircle : public Drawable
{
public:
    ButtonPressCircle();

    void Start(float buttonWidth, Callback<void()> full); // takes a second; nothing while it runs or is full
    void Stop(); // empties one that isn't full; a ring swells once, as an answer to a press that was too short
    void Reset(); // any
    void ShowRing(float buttonWidth); // tells that the button has to be held; 0: none
    bool IsFinished = false;
    bool IsActive() const { return pressTween.Active(); }

private:
    void Show(float part);
    void Swell(float phase);

    Ref<Drawable> pressCircle;
    Ref<UniformScaledGraphic> ring; // round the icon; null: the button needn't be held
    SimpleTween pressTween, ringTween;
    float radius = 1;
};

}
