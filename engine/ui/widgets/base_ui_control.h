/*
 * Lets a control hand itself to callbacks as its own type T, while layout and clearing are left to
 * the derived class.
 */
#pragma once

#include "engine/display/i_clearable_drawable.h"
#include "engine/display/i_layoutable_drawable.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// Base of controls that hold a value: class Slider : public BaseUIControl<Slider>.
template <class T>
class BaseUIControl : public Drawable, public ILayoutableDrawable, public IClearableDrawable
{
public:
    // Calls back at once. The cast holds only if T is the class that derives from
    // BaseUIControl<T>.
    virtual void Init(Callback<void(T&)> onInit) { onInit(static_cast<T&>(*this)); }
    void Layout(float width, float height) override = 0;
    void Clear() override = 0;
    Callbacks<void(T&)> OnValueChanged;
};

}
