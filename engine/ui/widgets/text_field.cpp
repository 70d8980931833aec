/*
 * Shows a line of text and, while it is edited, puts the platform's input field over it. Activate
 * adds the listeners and hides the label; the first GUI event after that takes the keyboard focus,
 * so a field can be active without being in focus yet. Each GUI event draws the input field anew
 * and takes over what was typed, after Enter and Tab have been dealt with. Deactivate undoes all
 * this and is the common end, whether by key, click, gamepad or loss of focus.
 */
#include "engine/ui/widgets/text_field.h"

#include "base/text.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/gui_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/ortho_camera.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "platform/input/gui.h"

namespace engine
{

namespace
{

constexpr float fieldY = 3; // inside the holder
constexpr float textOffset = 9; // between its edge and the text
constexpr float smallestOffset = 3; // of a centred text: some fields have only room for two digits
constexpr std::int32_t centred = 4;
constexpr float fontSize = 12;
enum Rim { Still, Hovered, Edited }; // frames of the holder
const Color pale = Color::FromHex(0x8f82a6);

}

TextField::TextField(std::int32_t maxCharacters, std::string_view placeholder, std::int32_t textAnchor)
    : maxCharacters(maxCharacters),
      holder(AddPanel(*this, "UI_TextField")),
      shownText(AddLabel(*this, "", "Verdana12", {.align = textAnchor == centred ? "center" : "left"})),
      placeholder(placeholder),
      textAnchor(textAnchor)
{
    // The focus is recognised by this name, so two fields must not share one.
    SetName(base::Concat("Textfield", std::uint64_t(GetIdentity())));
    holder->gotoAndStop(Still);
    holder->Events().MouseClick.Add(Bind<&TextField::Activate>(this));
    holder->Events().MouseEnter.Add(Bind<&TextField::PointerCame>(this));
    holder->Events().MouseExit.Add(Bind<&TextField::PointerLeft>(this));
    SetText(placeholder);
}

void TextField::SetText(std::string_view to)
{
    value = std::string(to);
    ShowText();
}

void TextField::ShowText()
{
    // Decided by comparison alone: a text that equals the placeholder is also shown pale, and
    // without stars in a password field.
    const bool isHint = value == placeholder;
    shownText->SetTint(isHint ? pale : Color::White);
    const std::string line = Password && !isHint ? std::string(base::CountUnits(value), '*') : value;
    if (isHint)
        ChangeText(*shownText, WithoutMarkup(line));
    else
        ChangeLine(*shownText, line);
    PlaceText();
}

float TextField::LeastOffset() const
{
    const float width = holder->Width() - roomAtLeft;
    // A centred text keeps a tenth of the width free, within limits: 5 for a width of 50, 3 below
    // 30 and 9 above 90.
    return textAnchor == centred ? std::clamp(width / 10, smallestOffset, textOffset) : textOffset;
}

void TextField::PlaceText()
{
    const float offset = LeastOffset(), room = holder->Width() - roomAtLeft - 2 * offset;
    // The free space before a centred text, and so the furthest it can move. It is 0 for one that
    // begins at the left, which therefore never moves.
    const float left = textAnchor == centred ? (room - shownText->TextWidth()) / 2 : 0;
    const float end = room + offset - textOffset - roomAtRight; // of a text that has to move aside
    // In a holder 200 wide with a centred text of 100, left is (182 - 100) / 2 = 41. With 60 kept
    // free at the right, end is 122 and the text moves by 41 + 100 - 122 = 19.
    const float reachesBy = roomAtRight > 0 ? left + shownText->TextWidth() - end : 0;
    shownText->SetPosition({roomAtLeft + offset - std::clamp(reachesBy, 0.f, std::max(left, 0.f)),
        (holder->Height() - shownText->TextHeight()) / 2});
}

void TextField::SetRoomAtRight(float to)
{
    roomAtRight = to;
    PlaceText();
}

void TextField::Layout(float width, float height)
{
    holder->SetWidth(width);
    holder->SetHeight(height);
    // Comes before ShowText, which measures the text to place it.
    shownText->SetTextAreaWidth(width - roomAtLeft - 2 * LeastOffset());
    ShowText();
}

void TextField::PointerCame()
{
    if (!active)
        holder->gotoAndStop(Hovered);
}

void TextField::PointerLeft()
{
    if (!active)
        holder->gotoAndStop(Still);
}

// --- Editing

void TextField::Activate()
{
    // A second call must not add the listeners again.
    if (std::exchange(active, true))
        return;
    GUIManager::Instance().Add(this, Bind<&TextField::HandleGuiEvent>(this));
    MouseUpdater::Instance().MouseClick.Add(Bind<&TextField::ClickedAnywhere>(this));
    GamepadEventDispatcher& gamepads = GamepadManager::Instance().EventDispatcher;
    gamepads.ChangeFocus.Add(Bind<&TextField::FocusChanged>(this));
    gamepads.OnSelectedElementChanged.Add(Bind<&TextField::SelectionChanged>(this));
    shownText->SetVisible(false);
    holder->gotoAndStop(Edited);
}

void TextField::Deactivate()
{
    // Cleared before anything else, so a call that comes back here from a callback returns at
    // once.
    if (!std::exchange(active, false))
        return;
    GUIManager::Instance().Remove(this);
    MouseUpdater::Instance().MouseClick.Remove(Bind<&TextField::ClickedAnywhere>(this));
    GamepadEventDispatcher& gamepads = GamepadManager::Instance().EventDispatcher;
    gamepads.ChangeFocus.Remove(Bind<&TextField::FocusChanged>(this));
    gamepads.OnSelectedElementChanged.Remove(Bind<&TextField::SelectionChanged>(this));
    shownText->SetVisible(true);
    holder->gotoAndStop(Still);
    if (inFocus) {
        platform::Gui::FocusControl({});
        // Stays the last step, because OnExit may activate the field again.
        StopFocus();
    }
}

void TextField::SelectWithGamepad()
{
    GamepadManager& gamepads = GamepadManager::Instance();
    // This class is no IGamepadElement itself, so this has an effect just for derived classes that
    // are one.
    if (auto* const element = dynamic_cast<IGamepadElement*>(this)) {
        gamepads.AddElement(element);
        gamepads.SelectElement(element);
    }
}

void TextField::ClickedAnywhere(Vector2 position)
{
    if (!inFocus)
        return; // this click has activated it, by a button beside it
    const Rect box = holder->ScreenBounds();
    if (position.x < box.x || position.x >= box.Right() || position.y < box.y || position.y >= box.Bottom())
        Deactivate();
}

bool TextField::IsPartOf(base::Object* whole) const
{
    // Climbs from this field through its parents, so the field counts as part of itself. Something
    // that isn't a Drawable casts to null, which no node equals, and the answer is false.
    const Drawable* node = this;
    while (node && node != dynamic_cast<Drawable*>(whole))
        node = node->Parent();
    return node;
}

// A dialog that has just opened may have activated it before it gets the focus.
void TextField::FocusChanged(IGamepadElementOwner* owner)
{
    if (inFocus && !(owner && IsPartOf(&owner->AsObject())))
        Deactivate();
}

void TextField::SelectionChanged(IGamepadElementOwner*, IGamepadElement* from, IGamepadElement* to)
{
    // A first selection, or the loss of one without a successor, doesn't end the typing.
    if (from && to && from != to && !IsPartOf(&to->AsObject()))
        Deactivate();
}

// The field that the player types into lies exactly over the holder.
void TextField::HandleGuiEvent()
{
    if (inFocus && !AttachedToRoot()) // Escape has closed its dialog
        Deactivate();
    // The keys come before the input field is drawn, so that it doesn't get an Enter or Tab that
    // was used up here.
    if (!active || EndedByKey())
        return;
    if (!inFocus) {
        platform::Gui::FocusControl(Name());
        StartFocus();
    }
    const float scale = EngineSettings::Instance().Default2DCamera->Scale();
    const Rect box = holder->ScreenBounds();
    // One unit further out than the label's offset. With the holder at 10, an offset of 9, no room
    // at the left and a camera scale of 2, the input field begins at pixel (10 + 8) * 2 = 36.
    const float fieldX = LeastOffset() - 1;
    const Rect pixels{(box.x + roomAtLeft + fieldX) * scale, (box.y + fieldY) * scale,
        (box.width - roomAtLeft - 2 * fieldX) * scale, (box.height - 2 * fieldY - 1) * scale};
    const platform::GuiStyle style{.anchor = textAnchor, .fontSize = fontSize * scale};
    platform::Gui::SetNextControlName(Name());
    const std::string typed = Password ? platform::Gui::PasswordField(pixels, value, U'*', maxCharacters, style)
                                       : platform::Gui::TextField(pixels, value, maxCharacters, style);
    if (typed != value) {
        // Set before the callback, so that the listener reads the new text.
        SetText(typed);
        OnTextChanged();
    }
    // Active is asked again because OnTextChanged may have ended the typing.
    if (active && platform::Gui::FocusedControl() != Name())
        Deactivate(); // another field has the focus
}

bool TextField::EndedByKey()
{
    const platform::GuiEvent& event = platform::Gui::Current();
    const bool isReturn = event.IsKey(platform::KeyCode::Return) || event.IsKey(platform::KeyCode::KeypadEnter);
    if (!isReturn && !event.IsKey(platform::KeyCode::Tab))
        return false;
    // Also used up when the Enter is refused below for want of a text; spaces alone count as none.
    platform::Gui::Use();
    if (isReturn && NeedsText && base::Trim(value).empty())
        return false;
    if (!isReturn) {
        // Enter with the text of the last time ends the typing but calls nobody, unless
        // TellsEachEnter is set. As lastEntered starts empty, this holds for a first Enter without
        // text too.
        OnTabPressed();
    } else if (value != lastEntered || TellsEachEnter) {
        // Noted before the callback, which may change the value.
        lastEntered = value;
        OnEnterPressed();
    }
    if (inFocus) // else the listener has ended the typing, perhaps to begin anew
        Deactivate();
    return true;
}

void TextField::StartFocus()
{
    inFocus = true;
    // The hint gives way to an empty line before OnEnter is called.
    if (value == placeholder)
        SetText({});
    OnEnter();
}

void TextField::StopFocus()
{
    inFocus = false;
    // The hint is back before OnExit, so a listener that reads Text then gets the placeholder and
    // not an empty text.
    if (value.empty())
        SetText(placeholder);
    OnExit();
}

}
