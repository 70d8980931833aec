/*
 * Declares the form for a new save, with its name field, stars and feats checkbox. Init must come
 * before anything is saved, and again for each new showing; EditName starts the typing and
 * RemoveTextField ends it. OnSaved is called after a successful answer to the present form, so the
 * owner has to set it beforehand.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class GamepadTextField;
}

namespace game
{

class FormationSaveDialogPreview;
class FormationSaveStar;

// Saves the party's formation under a new name, perhaps as a favourite.
class FormationSaveCreator : public engine::Drawable
{
public:
    static constexpr std::int32_t MaxNameLength = 24;

    explicit FormationSaveCreator(Vector2 size);
    Callback<void()> OnSaved; // the server has it
    void Init(OstvarsGameController* controller, std::int32_t defaultStar); // 0 … 2, below 0 for none
    void EditName();
    void RemoveTextField();
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick); // of its dialog
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void MakeNameField();
    void SaveClicked();
    void Answered(bool success);
    void StarClicked(std::int32_t number);
    void UpdateOccupiedSlots();
    void InitFeatsCheckbox();
    void Say(std::string_view problem);

    const Vector2 size;
    OstvarsGameController* controller = nullptr;
    Ref<FormationSaveDialogPreview> preview;
    Ref<engine::Drawable> message;
    // Replaced by each Init, so hold no pointer to it across showings.
    Ref<engine::GamepadTextField> nameField;
    Vector2 fieldPlace;
    Ref<engine::DrawableButton> saveButton;
    std::vector<Ref<FormationSaveStar>> stars;
    Ref<TitledCheckbox> withFeats;
    // 1 … 3 for a favourite and 0 for none, one more than the defaultStar given to Init.
    std::int32_t selectedStar = 0;
};

}
