#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class ButtonPressCircle : public Drawable
{
public:
    void Start(float buttonWidth, Callback<void()> full); // fills in a second; nothing while it runs or is full
    void Stop(); // empties one that isn't full
    void Reset(); // any
    bool IsFinished = false;
    bool IsActive() const;
};

}
