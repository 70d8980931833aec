/*
 * Reads one tutorial step from its JSON record and computes where its dialog stands. ReadData
 * takes the fields of the table's record and passes its details to ReadFrom, which can also be
 * called alone with details only. ReadFrom sets the fields in an order that matters in places:
 * keys that stand for several settings, such as will_manually_complete, change what earlier lines
 * have read. On consoles some keys are replaced by their console versions, with the common one as
 * the fallback. Positions stay symbolic in PositionElement until GetPosition gets the real sizes.
 */
#include "game/tutorial/tutorial_state_def.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_arrow.h"

namespace game
{

using engine::GamepadAxis;
using engine::GamepadButton;

namespace
{

// --- Values

std::vector<NameAndParams> ReadList(const Json& details, Symbol key)
{
    std::vector<NameAndParams> list;
    for (const std::string& text : SafeRead::ListString(details, key))
        list.push_back(NameAndParams::Parse(text));
    return list;
}

std::optional<ConditionTree> ReadConditions(const Json& details, Symbol key)
{
    // Nothing is not the same as an empty tree: ReadFrom later joins its own conditions to a tree
    // or, without one, makes a new one.
    return details.Has(key) ? std::optional(ConditionTree::Parse(details[key])) : std::nullopt;
}

std::vector<BlockerMode> ReadBlockers(std::string_view words)
{
    // These are separate tests, not a chain, because "ui" stands for two: "ui,formation" gives
    // Top, Bottom and Formation. Unknown words add nothing.
    std::vector<BlockerMode> blockers;
    for (const std::string_view word : base::Split(words, ",")) {
        if (word == "all")
            blockers.push_back(BlockerMode::All);
        if (word == "top" || word == "ui")
            blockers.push_back(BlockerMode::Top);
        if (word == "bottom" || word == "ui")
            blockers.push_back(BlockerMode::Bottom);
        if (word == "formation")
            blockers.push_back(BlockerMode::Formation);
    }
    return blockers;
}

TutorialDirection ReadDirection(std::string_view word)
{
    // Up also stands for a missing or misspelled word.
    return word == "left" ? TutorialDirection::Left
        : word == "down"  ? TutorialDirection::Down
        : word == "right" ? TutorialDirection::Right
                          : TutorialDirection::Up;
}

// Consoles may have their own, since it names what to press.
std::string ReadText(const Json& details)
{
    std::string text = SafeRead::GetString(details, "dialog_text"_sym);
    if (engine::EngineSettings::Instance().IsConsole)
        text = SafeRead::GetString(details, "console_text"_sym, text);
    return Text(Symbol(text), text);
}

std::vector<std::pair<std::int32_t, std::int32_t>> ReadArrows(std::string_view numbers)
{
    std::vector<std::pair<std::int32_t, std::int32_t>> arrows;
    const std::vector<std::string_view> slots = base::Split(numbers, ",");
    // Goes by pairs: "1,4,2,5" gives 1 to 4 and 2 to 5. A last number without a partner is left
    // out, as is a pair with something unreadable.
    for (std::size_t i = 1; i < slots.size(); i += 2) {
        const auto from = base::ParseInteger(slots[i - 1]), to = base::ParseInteger(slots[i]);
        if (from && to)
            arrows.emplace_back(std::int32_t(*from), std::int32_t(*to));
    }
    return arrows;
}

constexpr std::pair<std::string_view, GamepadButton> buttons[] = {
    {"A", GamepadButton::A},
    {"B", GamepadButton::B},
    {"X", GamepadButton::X},
    {"Y", GamepadButton::Y},
    {"LB", GamepadButton::LeftBump},
    {"RB", GamepadButton::RightBump},
    {"LT", GamepadButton::LeftTrigger},
    {"RT", GamepadButton::RightTrigger},
    {"DPadUp", GamepadButton::DPadUp},
    {"DPadDown", GamepadButton::DPadDown},
    {"DPadLeft", GamepadButton::DPadLeft},
    {"DPadRight", GamepadButton::DPadRight},
    {"L3", GamepadButton::L3},
    {"R3", GamepadButton::R3},
    {"Select", GamepadButton::Select},
    {"Start", GamepadButton::Start},
};
constexpr std::pair<std::string_view, GamepadAxis> axes[]
    = {{"LeftStick", GamepadAxis::LeftStick}, {"RightStick", GamepadAxis::RightStick}};

// Without a list the result is empty and nothing is restricted; a list without entries is a
// restriction that lets nothing through. An unknown name stays in it as None: ["A", "Q"] gives A
// and None, so a misspelling doesn't lift the restriction.
template <class T>
std::optional<std::vector<T>> ReadAllowed(
    const Json& details, Symbol key, std::span<const std::pair<std::string_view, T>> known)
{
    if (!details[key].AsList())
        return {};
    std::vector<T> allowed;
    for (const std::string& name : SafeRead::ListString(details, key)) {
        const auto found = std::ranges::find(known, std::string_view(name), &std::pair<std::string_view, T>::first);
        allowed.push_back(found == known.end() ? T::None : found->second);
    }
    return allowed;
}

}

// --- Places on the screen

PositionElement PositionElement::Parse(std::string_view text, Axis axis)
{
    const auto number = [](std::string_view digits) { return base::ParseReal(digits).value_or(0); };
    // "center:-20" is parted here. Only the vertical axis has a bottom bar, so for X the prefix is
    // dropped and the rest read anew: "bottom_ui:-10" becomes -10 pixels.
    if (const std::vector<std::string_view> parts = base::Split(text, ":"); parts.size() == 2) {
        if (parts[0] == "center")
            return {number(parts[1]), Type::FromCenter};
        if (parts[0] == "bottom_ui")
            return axis == Axis::Y ? PositionElement{number(parts[1]), Type::FromBottomUI} : Parse(parts[1], axis);
    }
    if (text.ends_with('%'))
        return {number(text.substr(0, text.size() - 1)), Type::Percentage};
    return {number(text), Type::Pixels};
}

// Gives the near edge. On a screen of 1000 with a size of 200, "-20" gives 780, so the far edge is
// 20 from the end; "50%" gives 400, the middle; "center:-20" gives 280, with the far edge at 480.
double PositionElement::GetPosition(double screen, double least, double most, double size, UIController* ui) const
{
    const double ownEnd = Value < 0 ? size : 0; // negative values place the far edge
    double place = 0;
    switch (Kind) {
    case Type::FromBottomUI:
        if (ui)
            screen -= ui->GetBottomBar().BarHeight();
        // Leaves without the limits of least and most. With a bar of 100, a value of -10 gives 690
        // for a size of 200 on a screen of 1000: the thing ends 10 above the bar.
        return screen + Value - ownEnd;
    case Type::Pixels:
        place = Value < 0 ? screen - size + Value : Value;
        break;
    case Type::Percentage:
        place = (screen - size) * Value / 100;
        break;
    case Type::FromCenter:
        place = screen / 2 + Value - ownEnd;
        break;
    }
    // When the thing doesn't fit and most is below least, least wins; std::clamp wouldn't allow
    // such limits.
    return std::max(std::min(place, most), least);
}

// --- The record

void TutorialStateDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    // Set before ReadFrom, which keeps it when the details have no name of their own.
    Name = SafeRead::GetString(record, "name"_sym);
    Order = SafeRead::Int(record, "order"_sym);
    ReadFrom(record["details"_sym]);
}

void TutorialStateDef::ReadFrom(const Json& details)
{
    Name = SafeRead::GetString(details, "name"_sym, Name);

    PreSkipConditions = ReadConditions(details, "pre_skip_conditions"_sym);
    SkipConditions = ReadConditions(details, "skip_conditions"_sym);
    StartConditions = ReadConditions(details, "start_conditions"_sym);
    DoneConditions = ReadConditions(details, "done_conditions"_sym);
    BreakOffConditions = ReadConditions(details, "break_off_conditions"_sym);
    Interrupts = SafeRead::Bool(details, "interrupts"_sym);
    DoneConditionsSticky = SafeRead::Bool(details, "done_conditions_sticky"_sym);
    CompletedWhenDone = SafeRead::Bool(details, "completed_when_done"_sym, true);
    ProtipGotoStateWhenDone = SafeRead::GetString(details, "when_done"_sym);
    ProtipAlwaysGotoStateWhenDone = SafeRead::GetString(details, "always_when_done"_sym);

    DialogText = ReadText(details);
    // Only false when there was a common text but the one chosen for this platform is empty. A
    // step without any text is still offered.
    IsOffered = !DialogText.empty() || SafeRead::GetString(details, "dialog_text"_sym).empty();
    DialogHeroID = SafeRead::Int(details, "dialog_hero_id"_sym);
    PortraitID = SafeRead::Int(details, "portrait_id"_sym);
    SpeakerName = SafeRead::GetString(details, "speaker_name"_sym);
    // Without a place of two parts this default stays: 100% on both axes, which puts the dialog at
    // the far corner.
    DialogX = DialogY = {};
    std::string place = SafeRead::GetString(details, "dialog_loc"_sym);
    if (engine::EngineSettings::Instance().IsConsole) // dialogs are laid out otherwise
        place = SafeRead::GetString(details, "console_dialog_loc"_sym, place);
    if (const std::vector<std::string_view> parts = base::Split(place, ","); parts.size() == 2) {
        DialogX = PositionElement::Parse(parts[0], PositionElement::Axis::X);
        DialogY = PositionElement::Parse(parts[1], PositionElement::Axis::Y);
    }
    DialogSizeX = SafeRead::Int(details, "dialog_size_x"_sym);
    DialogSizeY = SafeRead::Int(details, "dialog_size_y"_sym);
    PopWizard = SafeRead::Bool(details, "pop_wizard"_sym, true);

    // A number is the seconds until the button comes.
    ShowCloseButton = false;
    CloseButtonWaitTimer = {};
    // Returns whether the key is there. A number always shows the button, even 0. Both keys write
    // to the same fields: 3 for the first and true for the second shows it after 3 seconds.
    const auto readCloseButton = [&](Symbol key) {
        if (!details.Has(key))
            return false;
        ShowCloseButton = !SafeRead::IsBool(details, key) || SafeRead::Bool(details, key);
        if (!SafeRead::IsBool(details, key))
            CloseButtonWaitTimer = SafeRead::Int(details, key);
        return true;
    };
    const bool isConsole = engine::EngineSettings::Instance().IsConsole;
    if (readCloseButton("show_close_button"_sym) && isConsole && ShowCloseButton
        && CloseButtonWaitTimer.value_or(0) == 0)
        CloseButtonWaitTimer = 2; // the player may still be pressing B
    if (readCloseButton("finish_on_close_button"_sym)) {
        const NameAndParams closed{"tutorial_closed"_sym, {}};
        // Or, so that closing is one more way to finish: a step that waits for gold ends at
        // either.
        if (DoneConditions)
            DoneConditions->Join(ConditionTree::Kind::Or, closed);
        else
            DoneConditions = ConditionTree{.Leaf = closed};
    }
    ContinueOnCloseButton = SafeRead::Bool(details, "continue_on_close_button"_sym, true);
    if (SafeRead::Bool(details, "will_manually_complete"_sym)) {
        // Overrides completed_when_done, so it must come after that is read. Name must be known as
        // well, since the condition carries it. And is used so that the step's own start
        // conditions still count.
        CompletedWhenDone = false;
        const NameAndParams isNew{"state_not_started_before"_sym, {Name}};
        if (StartConditions)
            StartConditions->Join(ConditionTree::Kind::And, isNew);
        else
            StartConditions = ConditionTree{.Leaf = isNew};
    }

    ArrowTarget = {};
    if (details.Has("arrow_target"_sym))
        ArrowTarget = NameAndParams::Parse(SafeRead::GetString(details, "arrow_target"_sym));
    std::string direction = SafeRead::GetString(details, "arrow_dir"_sym);
    if (isConsole) // what is at the top elsewhere may stand at the bottom
        direction = SafeRead::GetString(details, "console_arrow_dir"_sym, direction);
    ArrowDirection = ReadDirection(direction);
    TargetOffsetX = SafeRead::Float(details, "arrow_offset_x"_sym);
    TargetIsCircled = SafeRead::Bool(details, "circle_target"_sym);
    ArrowHighlight = SafeRead::Bool(details, "arrow_highlight"_sym) && !isConsole;
    FormationArrows = ReadArrows(SafeRead::GetString(details, "formation_arrows"_sym));

    PauseGame = SafeRead::Bool(details, "pause"_sym, true);
    Blockers = ReadBlockers(SafeRead::GetString(details, "blocker_mode"_sym));
    BlockerDelay = {};
    // A delay without a blocker is ignored.
    if (details.Has("blocker_mode"_sym) && details.Has("blocker_delay"_sym))
        BlockerDelay = SafeRead::Float(details, "blocker_delay"_sym);
    AllowedUI = ReadList(details, "allow_ui"_sym);
    AllowedGamepadButtons = ReadAllowed<GamepadButton>(details, "allow_gamepad_buttons"_sym, buttons);
    AllowedGamepadAxes = ReadAllowed<GamepadAxis>(details, "allow_gamepad_axises"_sym, axes);
    AddOptions = SafeRead::ListSymbol(details, "add_tutorial_options"_sym);
    RemoveOptions = SafeRead::ListSymbol(details, "remove_tutorial_options"_sym);
    RemoveAfterOptions = SafeRead::ListSymbol(details, "remove_tutorial_options_after"_sym);
    // These options last for the step only: each is added and also listed for removal after it.
    // The loop must follow the assignments above, which would otherwise overwrite its entries.
    for (const Symbol option : SafeRead::ListSymbol(details, "this_state_options"_sym)) {
        AddOptions.push_back(option);
        RemoveAfterOptions.push_back(option);
    }
    Actions = ReadList(details, "tutorial_actions"_sym);
    QuitEarlyActions = ReadList(details, "quit_early_actions"_sym);
}

}
