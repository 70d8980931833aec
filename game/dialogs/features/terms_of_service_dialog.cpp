/*
 * Shows the terms of service and stays open until the player has confirmed reading them and
 * entered a valid birth date. The constructor builds and arranges the contents once, and Show
 * resets them for each use. AcceptClicked checks both entries, then closes the dialog and tells
 * the caller whether the player is old enough. On consoles the same contents are passed in two
 * steps, first reading and then entering the date; consoleState holds the step and decides what
 * the buttons and the stick do.
 */
#include "game/dialogs/features/terms_of_service_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/dropdown_box.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/widgets/scrolling_text_box.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float width = 875, margin = 30, top = 50, gap = 10, gapWithArrows = 22;
constexpr float termsHeight = 250, inset = 10;
constexpr float pickerHeight = 34;
constexpr std::int32_t firstYear = 1900;
constexpr std::int64_t leastAge = 16 * 365; // in days
constexpr Color red{1, 0.35f, 0.3f, 1};

base::Date Today()
{
    return engine::Utils::GetDateTimeFromEpochTime(engine::Utils::NowTimeUnix());
}

std::string Number(const std::int32_t& value)
{
    return base::Concat(value);
}

std::string MonthName(const std::int32_t& month)
{
    // Only the month is printed; the year just completes the date. The lower bound of 1 keeps a
    // month of 0 from making an impossible date.
    return base::Date{.year = 2000, .month = std::max(1, month)}.Format("MMMM");
}

}

TermsOfServiceDialog::TermsOfServiceDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>("Terms of Service", std::int32_t(width), 0, nullptr,
          GenericDialogBackground::Lamp::None, GenericDialogBackground::CloseCross::None)),
      terms(New<ScrollingTextBox>()),
      confirm(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right))
{
    // Together with the missing close cross, this leaves submitting as the way out.
    AllowClose = false;
    DialogWidth = std::int32_t(width);
    addChild(frame);
    const float contentWidth = width - 2 * margin;
    const auto termsBox = engine::AddPanel(*this, "ContainerBox4", {0, 0, contentWidth, termsHeight});
    addChild(terms);
    addChild(confirm);
    confirm->Init("I have read and understand the Terms of Service and Privacy Policy", "Verdana18");
    confirm->Layout();
    notConfirmed = engine::AddLabel(*this,
        game::Text("TERMSOFSERVICEDIALOG_CONFIRM_YOU_TEXT"_sym,
            "Confirm you have read and understand the Terms of Service and Privacy Policy"),
        "Verdana14", {.width = contentWidth, .align = "center", .color = red});
    enterBirthday = engine::AddLabel(*this,
        game::Text("TERMSOFSERVICEDIALOG_ENTER_YOUR_TEXT"_sym, "Enter your birth date to continue"), "Verdana18");
    day = AddPicker(1, 31, 80, Number);
    month = AddPicker(1, 12, 160, MonthName);
    // The list runs one year past the present one. That extra entry is what Show selects at first,
    // and AcceptClicked refuses it, so the player has to pick a year himself.
    year = AddPicker(firstYear, Today().year + 1, 110, Number);
    invalidDate = engine::AddLabel(*this,
        game::Text("TERMSOFSERVICEDIALOG_PLEASE_ENTER_TEXT"_sym, "Please enter a valid birth date"), "Verdana14",
        {.color = red});
    submit = engine::AddButton(*this, "Button_SimpleGreen", game::Text("SUBMIT_TEXT"_sym, "Submit"), {140, 40});
    submit->OnClick = Bind<&TermsOfServiceDialog::AcceptClicked>(this);
    if (engine::IsConsole()) {
        // Days and months go round from the last to the first, while years stop at both ends.
        day->TurnByStick(engine::DropdownFace::Ends::Join);
        month->TurnByStick(engine::DropdownFace::Ends::Join);
        year->TurnByStick(engine::DropdownFace::Ends::Stop);
        submit->SetConsoleButton(engine::GamepadButton::A);
        // The checkbox and the console step must agree, so a click on it also moves to the
        // matching step.
        confirm->OnClick = Bind(
            this, [this] { GoTo(confirm->Selected() ? ConsoleState::EntersBirthday : ConsoleState::ReadsTerms); });
    }

    const float between = engine::IsConsole() ? gapWithArrows : gap;
    // The two error labels have their places in the column although they are transparent at first,
    // so nothing moves when they appear.
    const Vector2 contents = engine::Column(between,
        {termsBox, notConfirmed, confirm, enterBirthday, engine::Row(gap, {day, month, year}), invalidDate, submit},
        engine::Across::Middle)
                                 .PlaceAt({margin, top});
    // The height follows from the contents: 500 of them give 50 + 500 + 30 = 580. That is why the
    // frame was created with a height of 0.
    DialogHeight = std::int32_t(top + contents.y + margin);
    frame->Layout(DialogWidth, DialogHeight);
    // The text is no part of the column; it is laid into its box once the box has a position.
    terms->SetPosition(termsBox->Position() + Vector2{inset, inset});
}

// Offers every value from first to last, both included, and shows each through the given function.
// The position is left to the constructor's layout.
Ref<TermsOfServiceDialog::Picker> TermsOfServiceDialog::AddPicker(
    std::int32_t first, std::int32_t last, float pickerWidth, std::string (*text)(const std::int32_t&))
{
    std::vector<std::int32_t> values;
    for (std::int32_t value = first; value <= last; ++value)
        values.push_back(value);
    const auto picker = New<Picker>();
    picker->Init({std::move(values), text}, std::int32_t(pickerWidth), std::int32_t(pickerHeight));
    addChild(picker);
    return picker;
}

void TermsOfServiceDialog::Show(Callback<void(bool)> whenAccepted)
{
    accepted = std::move(whenAccepted);
    // The text gets the box less the inset on both sides: 875 - 60 - 20 = 795 wide and 250 - 20 =
    // 230 high.
    terms->Init(game::Text("terms_of_use"_sym, "Text Not Found"), std::int32_t(width - 2 * margin - 2 * inset),
        std::int32_t(termsHeight - 2 * inset), "Verdana16");
    // Also clears the checkbox, so a confirmation from an earlier showing doesn't count.
    ShowStep(ConsoleState::ReadsTerms);
    day->SetSelectedItem(1);
    month->SetSelectedItem(1);
    year->SetSelectedItem(Today().year + 1); // stands for none
    notConfirmed->SetAlpha(0);
    invalidDate->SetAlpha(0);
    ShowDialog();
}

// --- Accepting

bool TermsOfServiceDialog::CheckBirthday(const base::Date& birthday, const base::Date& today)
{
    // The age must exceed 16 * 365 = 5840 days: 5840 gives false and 5841 true.
    return (today.ToSeconds() - birthday.ToSeconds()) / engine::Utils::OneDayInSeconds > leastAge;
}

void TermsOfServiceDialog::AcceptClicked()
{
    // The fades stop first, since one still running would make its label visible again after the
    // alpha is set to 0.
    confirmFade.Stop();
    dateFade.Stop();
    notConfirmed->SetAlpha(0);
    invalidDate->SetAlpha(0);
    const base::Date today = Today();
    const base::Date birthday{.year = year->SelectedItem(), .month = month->SelectedItem(), .day = day->SelectedItem()};
    // The day picker offers 31 for each month, so a date such as 31 February can be entered and is
    // turned away here. The comparison of years refuses the entry that stands for none.
    const bool isDate = birthday.IsValid() && birthday.year <= today.year;
    // Both checks run before the return, so a player who missed both sees both errors at once.
    if (!confirm->Selected())
        ShowError(*notConfirmed, confirmFade);
    if (!isDate)
        ShowError(*invalidDate, dateFade);
    if (!isDate || !confirm->Selected())
        return;
    Hide();
    // The callback is taken out of the member before it runs, so it can't be called twice, and one
    // that shows the dialog again can store a new callback. A player who is too young also gets
    // here, and the caller receives false.
    std::exchange(accepted, {})(CheckBirthday(birthday, today));
}

void TermsOfServiceDialog::ShowError(engine::Drawable& error, engine::SimpleTween& fade)
{
    constexpr float fadeTime = 0.1f;
    // Fades in from 0 each time, so a repeated mistake is noticeable again.
    fade.Init(Bind<&engine::Drawable::SetAlpha>(&error), engine::SimpleTween::EaseLinear, 0, 1, fadeTime);
}

// --- Gamepad

// The button stands beside what it does next.
void TermsOfServiceDialog::ShowStep(ConsoleState step)
{
    consoleState = step;
    const bool isRead = step == ConsoleState::EntersBirthday;
    // The checkbox mirrors the step: on consoles, reaching the birthday is the confirmation that
    // AcceptClicked asks for. Elsewhere only Show calls this, to clear the box, and the submit
    // button stays visible.
    confirm->SetSelected(isRead);
    if (engine::IsConsole()) {
        confirm->OnGamepadSelectionChanged(!isRead);
        submit->SetVisible(isRead);
    }
}

void TermsOfServiceDialog::GoTo(ConsoleState step)
{
    ShowStep(step);
    // The set of selectable elements differs between the steps, so the manager has to look at the
    // dialog again.
    engine::GamepadManager::Instance().RefreshOwner();
}

// Empty while the terms are read, as the stick then scrolls the text and A confirms it; the
// pickers can be selected only in the second step.
engine::GamepadElements TermsOfServiceDialog::GetAllGamepadElements() const
{
    engine::GamepadElements pickers;
    if (consoleState == ConsoleState::EntersBirthday)
        for (const Ref<Picker>& picker : {day, month, year})
            std::ranges::copy(
                engine::GamepadManager::Instance().GetAllChildrenElements(*picker), std::back_inserter(pickers));
    return pickers;
}

// On a press, A goes from reading to the birthday and from there submits, and B goes back from the
// birthday to reading. B while reading does nothing but is still reported as handled, so it
// doesn't reach the base class. Other buttons and modes do.
bool TermsOfServiceDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return Dialog::OnGamepadOwnerButton(button, mode);
    if (button == engine::GamepadButton::A && consoleState == ConsoleState::ReadsTerms)
        GoTo(ConsoleState::EntersBirthday);
    else if (button == engine::GamepadButton::A)
        AcceptClicked();
    else if (button == engine::GamepadButton::B && consoleState == ConsoleState::EntersBirthday)
        GoTo(ConsoleState::ReadsTerms);
    else if (button != engine::GamepadButton::B)
        return Dialog::OnGamepadOwnerButton(button, mode);
    return true;
}

bool TermsOfServiceDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 value)
{
    // The stick scrolls only while it is held during reading; in the birthday step its movement
    // goes to the base class.
    if (consoleState != ConsoleState::ReadsTerms || mode != engine::GamepadAxisMode::Sustain)
        return Dialog::OnGamepadOwnerAxis(axis, mode, value);
    terms->ScrollByGamepad(value);
    return true;
}

}
