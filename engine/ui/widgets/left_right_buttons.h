#pragma once

#include "engine/display/drawable_button.h"
#include "engine/names.h"

namespace engine
{

// Two buttons with arrows for turning pages, one at each side.
class LeftRightButtons : public Drawable
{
public:
    LeftRightButtons();

    Callback<void(bool right)> OnButtonClicked;
    void SetSize(float buttonWidth, float buttonHeight);
    void Layout(float width); // the right one stands as far from its side as the left one
    float Height() const override { return left->Height(); }
    void SetLeftButtonEnabled(bool to) { Enable(*left, *leftIcon, to); }
    void SetRightButtonEnabled(bool to) { Enable(*right, *rightIcon, to); }
    DrawableButton& LeftButton() { return *left; }
    DrawableButton& RightButton() { return *right; }

private:
    static void Enable(DrawableButton& button, Drawable& icon, bool to);

    Ref<DrawableButton> left;
    Ref<DrawableButton> right;
    Ref<Drawable> leftIcon;
    Ref<Drawable> rightIcon;
};

}
