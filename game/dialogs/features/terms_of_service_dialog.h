/*
 * Declares a dialog that holds the terms in a scrolling box, a checkbox to confirm them and three
 * dropdowns of integers for day, month and year. Show takes the callback that receives whether the
 * player is old enough. The console state begins at reading the terms, and the gamepad overrides
 * belong to the same class, so they can depend on that state.
 */
#pragma once

#include "base/date.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class TitledCheckbox;

// Stands between loading and play: the player accepts the terms and enters a birthday. It closes only by that.
class TermsOfServiceDialog : public engine::Dialog
{
public:
    explicit TermsOfServiceDialog(engine::Drawable* parentClip);
    void Show(Callback<void(bool isOldEnough)> accepted);
    // Takes today as an argument and needs no dialog object.
    static bool CheckBirthday(const base::Date& birthday, const base::Date& today);

    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 value) override;

private:
    using Picker = engine::DropdownBox<std::int32_t>;
    // A gamepad first scrolls the terms, and chooses the birthday after they were accepted.
    enum class ConsoleState { ReadsTerms, EntersBirthday };

    // The text function is a plain pointer, so a lambda passed here can't capture anything.
    Ref<Picker> AddPicker(std::int32_t first, std::int32_t last, float width, std::string (*text)(const std::int32_t&));
    void ShowStep(ConsoleState step);
    void GoTo(ConsoleState step);
    void AcceptClicked();
    void ShowError(engine::Drawable& error, engine::SimpleTween& fade);

    Ref<GenericDialogBackground> frame;
    Ref<ScrollingTextBox> terms;
    Ref<TitledCheckbox> confirm;
    Ref<engine::Drawable> notConfirmed;
    Ref<engine::Drawable> enterBirthday;
    Ref<engine::Drawable> invalidDate;
    Ref<Picker> day;
    Ref<Picker> month;
    Ref<Picker> year;
    Ref<engine::DrawableButton> submit;
    // Each message has its own tween, so one can fade without disturbing the other.
    engine::SimpleTween confirmFade;
    engine::SimpleTween dateFade;
    ConsoleState consoleState = ConsoleState::ReadsTerms;
    Callback<void(bool)> accepted;
};

}
