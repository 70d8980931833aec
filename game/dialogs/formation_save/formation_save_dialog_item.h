#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class DrawableButton;
class TextField;
class UniformScaledGraphic;
}

namespace game
{

class FormationFavouriteMenu;
class FormationSavePreviewPortrait;

enum class FormationSaveMode { Save, Load, Select };

// A saved formation in the list: what it holds, and all that can be done with it. Init sets everything anew. A gamepad
// selects the whole item; each of its buttons has a gamepad button of its own.
class FormationSaveDialogItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr std::int32_t FullWidth = 280, FullHeight = 156;

    FormationSaveDialogItem();
    base::Object& AsObject() override { return *this; }
    Callback<void(FormationSaveV2Def&, bool withFeats)> OnSelected; // overwrite it, load it, take it
    Callback<void(FormationSaveV2Def&)> OnRemove;
    Callback<void(FormationSaveV2Def&)> OnFavorite; // the server knows
    Callback<void()> OnRename;
    Callback<void(FormationSaveV2Def&)> OnGamepadSelected;

    // `formation` has the places to show; null means those of the adventure.
    void Init(OstvarsGameController* controller, const Ref<FormationSaveV2Def>& save, FormationSaveMode mode,
        FormationDef* formation);
    void Clear(); // before it goes back to its pool
    FormationSaveV2Def* Def() const { return save; }
    float Width() const override { return FullWidth; }
    float Height() const override { return FullHeight; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowName(std::string_view name);
    void ShowCounts();
    void MainClicked();
    void DeleteClicked();
    void FavouriteClicked();
    void ChoicesEntered();
    void ChoicesLeft();
    void EditClicked();
    void RenameClicked();
    void Rename();
    void SubmitName();
    void EndRename();

    Ref<engine::DrawableButton> starButton;
    Ref<engine::Drawable> digit;
    Ref<engine::Drawable> name;
    Ref<engine::DrawableButton> renameButton;
    Ref<engine::DrawableButton> submitButton; // in its place while the player types
    Ref<FormationSavePreviewPortrait> preview;
    Ref<engine::DrawableButton> choicesButton;
    Ref<engine::UniformScaledGraphic> editIcon; // in it, brighter under the pointer; none on consoles
    Ref<engine::Drawable> specCount;
    Ref<engine::Drawable> featCount;
    Ref<engine::UniformScaledGraphic> familiarIcon;
    Ref<engine::Drawable> familiarCount;
    Ref<engine::DrawableButton> mainButton;
    Ref<engine::DrawableButton> deleteButton;
    Ref<engine::TextField> nameField; // while it is being renamed
    Ref<FormationFavouriteMenu> favouriteMenu; // made for the first use

    OstvarsGameController* controller = nullptr;
    Ref<FormationSaveV2Def> save;
    FormationSaveMode mode = FormationSaveMode::Load;
    bool withFeats = false; // of the question whether to overwrite it
};

}
