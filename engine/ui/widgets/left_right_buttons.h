#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class LeftRightButtons : public Drawable
{
public:
    Callback<void(bool right)> OnButtonClicked;
    void SetSize(float buttonWidth, float buttonHeight);
    void Layout(float width);
    void SetLeftButtonEnabled(bool);
    void SetRightButtonEnabled(bool);
    DrawableButton& LeftButton();
    DrawableButton& RightButton();
};

}
