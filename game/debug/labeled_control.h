#pragma once

#include "engine/ui/kit.h"
#include "engine/ui/widgets/base_ui_control.h"
#include "game/names.h"

namespace game
{

// A row of a developers' form: a caption, and a control of type T behind it.
template <class T>
class LabeledControl : public engine::Drawable, public engine::ILayoutableDrawable, public engine::IClearableDrawable
{
public:
    LabeledControl() : labelText(engine::AddLabel(*this, "", "Verdana12")), valueControl(New<T>())
    {
        addChild(valueControl);
    }

    // The owner hears of the first value at once.
    void Init(std::string_view label, Callback<void(T&)> onInitValueControl, Callback<void(T&)> onValueChanged)
    {
        engine::ChangeText(*labelText, label);
        valueControl->Init(std::move(onInitValueControl));
        valueControl->OnValueChanged = onValueChanged;
        onValueChanged(*valueControl);
    }
    T& InputField() const { return *valueControl; }

    void Layout(float width, float height) override
    {
        const float captionWidth = std::round(width / 3);
        labelText->SetTextAreaWidth(captionWidth);
        valueControl->SetXYUnrounded({captionWidth, 0});
        valueControl->Layout(width - captionWidth, height);
    }
    void Clear() override { valueControl->Clear(); }

private:
    Ref<engine::Drawable> labelText;
    Ref<T> valueControl;
};

}
