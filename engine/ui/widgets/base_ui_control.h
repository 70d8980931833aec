#pragma once

#include "engine/display/i_clearable_drawable.h"
#include "engine/display/i_layoutable_drawable.h"
#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

// BaseUIControl<T>, T being the control itself.
template <class T>
class BaseUIControl : public Drawable, public ILayoutableDrawable, public IClearableDrawable
{
public:
    virtual void Init(Callback<void(T&)> onInit); // calls it with itself
    void Layout(float width, float height) override = 0;
    void Clear() override = 0;
    Callbacks<void(T&)> OnValueChanged; // for IUIControlEvents with its Set, Add and Remove handler
};

}
