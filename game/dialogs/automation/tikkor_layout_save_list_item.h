#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TikkorLayoutPreview;
class TikkorLayoutSaveDef;
enum class TikkorLayoutManagerMode;

// A saved layout of a core: a square with its name and a small picture. To be chosen, or to be written over and
// deleted.
class TikkorLayoutSaveListItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    TikkorLayoutSaveListItem();
    base::Object& AsObject() override { return *this; }
    void Init(Ref<TikkorLayoutSaveDef> shown, TikkorLayoutManagerMode mode);
    void Layout(float side);
    void SetEnableHighlight(bool on);
    const TikkorLayoutSaveDef* Shown() const { return layout; }

    Callback<void(const Ref<TikkorLayoutSaveDef>&)> OnSelectClicked;
    Callback<void(const Ref<TikkorLayoutSaveDef>&)> OnUpdateClicked;
    Callback<void(const Ref<TikkorLayoutSaveDef>&)> OnDeleteClicked;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool CanBeSelected() const override; // if it has no buttons: else they are selected instead

private:
    void Clicked();

    Ref<TikkorLayoutSaveDef> layout;
    Ref<engine::Drawable> background;
    Ref<TikkorLayoutPreview> preview;
    Ref<engine::Drawable> name;
    Ref<engine::DrawableButton> overwriteButton;
    Ref<engine::DrawableButton> deleteButton;
};

}
