/*
 * Runs an immediate-mode GUI: the caller's function is called again for each key press and text
 * input of a frame, then once to repaint. Text fields are plain calls within it that take the
 * current text and return the edited one. GuiState keeps what must last between calls: the focused
 * name, one TextEditor for that field, the pointer, and a FieldView for each field on screen. Keys
 * and text change the editor in their own passes, whereas pointer handling and layout happen only
 * in the Repaint pass. Draw later renders the views with a camera of their own.
 */
#include "platform/input/gui.h"

#include "base/dictionary.h"
#include "base/singleton.h"
#include "base/text.h"
#include "platform/app/system.h"
#include "platform/app/time.h"
#include "platform/app/window.h"
#include "platform/graphics/camera_2d.h"
#include "platform/input/field_view.h"
#include "platform/input/input.h"
#include "platform/input/text_editor.h"

#include <SDL.h>

namespace platform
{

namespace
{

using Step = TextEditor::Step;
using Selection = TextEditor::Selection;

// The editor counts in characters, not bytes, so that the caret can't land inside a letter that
// takes several bytes.
std::u32string Decode(std::string_view text)
{
    std::u32string characters;
    for (std::size_t at = 0; at < text.size();)
        characters += base::NextCharacter(text, at);
    return characters;
}

std::string Encode(std::u32string_view characters)
{
    std::string text;
    for (const char32_t c : characters)
        base::AppendCharacter(text, c);
    return text;
}

// Turns a pasted text into a single line.
std::u32string OneLine(std::string_view text)
{
    // Line ends at the end go first, as they would become spaces below.
    while (text.ends_with('\n') || text.ends_with('\r'))
        text.remove_suffix(1);
    std::u32string characters = Decode(text);
    std::replace_if(characters.begin(), characters.end(), [](char32_t c) { return c == '\n' || c == '\t'; }, U' ');
    // Also removes '\r', so "one\r\ntwo" becomes "one two" with a single space.
    std::erase_if(characters, [](char32_t c) { return c < 0x20 || c == 0x7F; });
    return characters;
}

struct Pointer {
    float x = 0;
    float y = 0; // y down from the top of the window
    bool held = false;
    bool pressed = false; // pressed in this frame, and not yet handled by a field
    bool selecting = false;
    int clicks = 0; // consecutive clicks, for double and triple clicks
    double lastPress = -1;
};

class GuiState : public base::Object, public base::Singleton<GuiState>
{
public:
    // What the current pass sees. It starts as a copy of `held`, and whoever uses it changes its
    // kind to Used, so that later calls in the pass leave it alone.
    GuiEvent event;
    std::string nextName;
    std::string focused;
    bool asksForLetters = false; // in this pass
    // Settled at the end of a frame, so text input is judged by what the last Repaint showed.
    bool takesLetters = false; // since the last frame

    void Run(const std::function<void()>& pass);
    void Draw();
    enum class Select : std::uint8_t { Nothing, All };
    void Focus(std::string_view name, Select what);
    std::string ShowField(
        const base::Rect& rect, std::string_view text, char32_t sign, int mostUnits, const GuiStyle& style);

private:
    void ReadPointer();
    void ForgetUnseen();
    void TellInputMethod(const FieldView* field);
    void HandlePointer(FieldView& field, const base::Rect& rect);
    bool HandleKey(bool secret, int mostUnits);
    bool HandleCommand(int letter, bool secret, int mostUnits);
    void Paste(bool secret, int mostUnits);

    TextEditor editor; // editor of the focused field
    bool selectAll = false; // select all once the field gives its text
    int framesWithoutField = 0; // frames since the focused field was called
    std::u32string composed; // unfinished text of an input method
    int composedCaret = 0;
    double lastChange = 0; // the caret is solid right after a change
    GuiEvent held; // modifier keys
    Pointer pointer;
    int unnamed = 0;
    base::Dictionary<std::string, base::Ref<FieldView>> fields;
    base::Ref<Camera2D> camera;
    SDL_Rect told{}; // caret position last sent to the input method
};

void GuiState::Run(const std::function<void()>& pass)
{
    // Comes before the passes, because the Repaint pass uses the pointer's new state.
    ReadPointer();
    const auto runPass = [&](GuiEvent::Kind kind) {
        event = held;
        event.kind = kind;
        // Counting starts again in each pass, so a field without a name gets the same one every
        // time, as long as the calls keep their order.
        unnamed = 0;
        asksForLetters = false;
        pass();
        // A name that no field took must not pass to the first field of the next pass.
        nextName.clear();
    };
    using Kind = InputEvent::Kind;
    for (const InputEvent& input : Input::Events()) {
        const bool down = input.kind == Kind::KeyDown;
        // Only the modifiers carry over from one input to the next.
        held.key = KeyCode::None;
        held.text.clear();
        switch (input.kind) {
        case Kind::KeyDown:
        case Kind::KeyUp:
            switch (input.key) {
            case KeyCode::LeftControl:
            case KeyCode::RightControl:
                held.control = down;
                break;
            case KeyCode::LeftCommand:
            case KeyCode::RightCommand:
                held.command = down;
                break;
            case KeyCode::LeftShift:
            case KeyCode::RightShift:
                held.shift = down;
                break;
            case KeyCode::LeftAlt:
            case KeyCode::RightAlt:
                held.alt = down;
                break;
            default:
                break;
            }
            // While text is being composed, the input method handles these keys.
            if (down && composed.empty()) {
                held.key = input.key;
                runPass(GuiEvent::Kind::KeyDown);
            }
            break;
        case Kind::Text:
            // The finished text replaces what was being composed.
            composed.clear();
            if (focused.empty() && !takesLetters) // injected: keyboards would send none
                break;
            held.text = input.text;
            runPass(GuiEvent::Kind::Text);
            break;
        case Kind::Composition:
            composed = focused.empty() ? std::u32string() : OneLine(input.text);
            // Clamped because OneLine may have removed characters.
            composedCaret = std::clamp(input.number, 0, static_cast<int>(composed.size()));
            lastChange = Time::RealtimeSinceStartup();
            break;
        case Kind::FocusLost:
            // Keys released while another window has the focus aren't reported here, so a modifier
            // would otherwise seem held for ever.
            held = {};
            composed.clear();
            break;
        default:
            break;
        }
    }
    held.key = KeyCode::None;
    held.text.clear();
    // Show sets the count back to 0 during Repaint. A view that still has 1 afterwards wasn't
    // drawn, and ForgetUnseen removes it.
    for (const auto& [name, field] : fields)
        ++field->unseen;
    runPass(GuiEvent::Kind::Repaint);
    ForgetUnseen();
}

void GuiState::ReadPointer()
{
    const base::Vector2 position = Input::PointerPosition();
    const bool isHeld = Input::PointerHeld();
    // True only in the frame in which the button goes down.
    pointer.pressed = isHeld && !pointer.held;
    const float x = position.x, y = static_cast<float>(Window::Height()) - position.y;
    if (pointer.pressed) {
        constexpr double quickly = 0.4;
        const double now = Time::RealtimeSinceStartup();
        // pointer.x and pointer.y still hold the last frame's position here, so they are updated
        // only further down. A step of 5 across and 2 down makes 7 and counts as the same place; 5
        // and 3 make 8 and don't.
        const bool again = now - pointer.lastPress < quickly && std::abs(x - pointer.x) + std::abs(y - pointer.y) < 8;
        pointer.clicks = again ? pointer.clicks + 1 : 1;
        pointer.lastPress = now;
    }
    pointer.x = x;
    pointer.y = y;
    pointer.held = isHeld;
    pointer.selecting &= isHeld;
}

void GuiState::ForgetUnseen()
{
    const FieldView* withFocus = nullptr;
    for (const auto& [name, field] : fields)
        if (field->unseen > 0)
            fields.Remove(std::string(name));
        else if (name == focused)
            withFocus = field;
    // Focus may be set shortly before the field first appears.
    framesWithoutField = withFocus ? 0 : framesWithoutField + 1;
    // Focus sets the count to 0, so a name without a field survives one frame and loses the focus
    // at the end of the second.
    if (framesWithoutField > 1)
        Focus({}, Select::Nothing);
    // asksForLetters is the answer of the Repaint pass, since each pass resets it.
    takesLetters = withFocus || asksForLetters;
    Input::SetTyping(takesLetters);
    TellInputMethod(withFocus);
}

// Enables input methods only while letters are wanted, and tells them where the caret is.
void GuiState::TellInputMethod(const FieldView* field)
{
    SDL_Window* window = Window::Handle();
    if (!window)
        return;
    // SDL is called only when the state has to change.
    if (takesLetters != (SDL_IsTextInputActive() == SDL_TRUE))
        takesLetters ? SDL_StartTextInput() : SDL_StopTextInput();
    if (!field)
        return;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    // SDL measures windows in points, which may be larger than pixels: 1000 points for 2000 pixels
    // give 0.5, and a caret at y = 300 is reported at 150. The lower limit avoids a division by
    // zero.
    const float points = static_cast<float>(width) / static_cast<float>(std::max(1, Window::Width()));
    const base::Rect caret = field->CaretBox();
    const auto scaled = [&](float pixels) { return static_cast<int>(pixels * points); };
    const SDL_Rect box{scaled(caret.x), scaled(caret.y), std::max(1, scaled(caret.width)), scaled(caret.height)};
    if (!SDL_RectEquals(&told, &box))
        SDL_SetTextInputRect(&(told = box));
}

void GuiState::Focus(std::string_view name, Select what)
{
    // Focusing the same field again keeps its caret and selection.
    if (focused == name)
        return;
    focused = name;
    // The editor is shared by all fields, so nothing of the previous one may remain, including
    // what Undo would bring back.
    editor = {};
    // The text isn't known here. ShowField carries this out when the field is next called.
    selectAll = what == Select::All;
    framesWithoutField = 0;
    composed.clear();
    // A drag that began in another field must not select text in this one.
    pointer.selecting = false;
    lastChange = Time::RealtimeSinceStartup();
}

void GuiState::HandlePointer(FieldView& field, const base::Rect& rect)
{
    if (pointer.pressed && rect.Contains({pointer.x, pointer.y})) {
        // Taken, so that another field at the same place doesn't react to the press as well.
        pointer.pressed = false;
        pointer.selecting = true;
        lastChange = Time::RealtimeSinceStartup();
        const int place = field.CharacterAt(pointer.x);
        // One click sets the caret, two select the word, and three or more select everything.
        if (pointer.clicks == 1)
            editor.MoveTo(place, event.shift ? Selection::Extend : Selection::Drop);
        else if (pointer.clicks == 2)
            editor.SelectWord(place);
        else
            editor.SelectAll();
    } else if (pointer.selecting && pointer.clicks == 1) {
        editor.MoveTo(field.CharacterAt(pointer.x), Selection::Extend);
    }
}

// Returns false if the field doesn't use the key.
bool GuiState::HandleKey(bool secret, int mostUnits)
{
    const bool command = event.control || event.command;
    // In a secret field, steps by word would show where its words end, so Control moves or erases
    // up to the end instead.
    const Step step = !command ? Step::Character : secret ? Step::All : Step::Word;
    const Selection selection = event.shift ? Selection::Extend : Selection::Drop;
    switch (event.key) {
    case KeyCode::Left:
        editor.Move(-1, step, selection);
        return true;
    case KeyCode::Right:
        editor.Move(1, step, selection);
        return true;
    case KeyCode::Up:
    case KeyCode::Home:
        editor.Move(-1, Step::All, selection);
        return true;
    case KeyCode::Down:
    case KeyCode::End:
        editor.Move(1, Step::All, selection);
        return true;
    case KeyCode::Backspace:
        editor.Erase(-1, step);
        return true;
    case KeyCode::Delete:
        editor.Erase(1, step);
        return true;
    default:
        // Many keyboards report AltGr as Control and Alt together and type letters with it, so
        // such a combination is no command.
        return command && !event.alt && HandleCommand(static_cast<int>(event.key), secret, mostUnits);
    }
}

bool GuiState::HandleCommand(int letter, bool secret, int mostUnits)
{
    switch (letter) {
    case 'a':
        editor.SelectAll();
        return true;
    case 'c':
    case 'x':
        // Secret text never gets into the clipboard. The key still counts as used, so nothing else
        // in the pass reacts to it.
        if (!editor.HasSelection() || secret)
            return true;
        System::SetClipboard(Encode(editor.Selected()));
        if (letter == 'x')
            editor.Erase(1, Step::Character);
        return true;
    case 'v':
        Paste(secret, mostUnits);
        return true;
    case 'z':
        event.shift ? editor.Redo() : editor.Undo();
        return true;
    case 'y':
        editor.Redo();
        return true;
    default:
        return false;
    }
}

void GuiState::Paste(bool secret, int mostUnits)
{
    const std::string text = System::Clipboard();
    // Codes and addresses are often copied with spaces around them, which would take the room of letters.
    const bool replacesAll = editor.Selected().size() == editor.Text().size();
    // The sizes are equal in an empty field, too, so " 482 913 " arrives there as "482 913". In
    // secret fields the spaces stay, since they may belong to the password.
    editor.Insert(OneLine(replacesAll && !secret ? base::Trim(text) : text), mostUnits);
}

std::string GuiState::ShowField(
    const base::Rect& rect, std::string_view text, char32_t sign, int mostUnits, const GuiStyle& style)
{
    // A given name serves one field only. Others are called "field 1", "field 2" and so on, by
    // their order in the pass.
    const std::string name
        = nextName.empty() ? base::Concat("field ", ++unnamed) : std::exchange(nextName, std::string());
    const bool secret = sign != 0;
    std::string result(text);
    if (focused == name) {
        // The caller owns the text and may have changed it since the last pass, so the editor has
        // to take it over before any key is handled.
        editor.Correct(Decode(text));
        if (std::exchange(selectAll, false))
            editor.SelectAll();
        bool used = event.kind == GuiEvent::Kind::KeyDown && HandleKey(secret, mostUnits);
        if (event.kind == GuiEvent::Kind::Text) {
            editor.Insert(OneLine(event.text), mostUnits);
            used = true;
        }
        if (used) {
            lastChange = Time::RealtimeSinceStartup();
            // Later fields and the caller's own code then see that the key is taken.
            event.kind = GuiEvent::Kind::Used;
        }
        result = Encode(editor.Text());
    }
    // Passes for keys and text end here; views and pointer are handled only in Repaint.
    if (event.kind != GuiEvent::Kind::Repaint)
        return result;

    base::Ref<FieldView>& field = fields[name];
    if (!field)
        field = base::New<FieldView>();
    // `pressed` stays true through Focus, so HandlePointer below still places the caret by this
    // click.
    if (pointer.pressed && rect.Contains({pointer.x, pointer.y}) && focused != name) {
        Focus(name, Select::Nothing);
        editor.Correct(Decode(text));
        editor.MoveTo(0, Selection::Drop); // unfocused fields show their beginning
    }
    FieldView::Marks marks;
    // A copy for the screen only. Signs and unfinished text go into it, while `result` remains the
    // real text for the caller.
    std::u32string shown = Decode(result);
    const bool hasFocus = focused == name;
    // Reads `shown` and `marks` as they are at each call; it may run twice. Replacing each
    // character by one sign keeps the count, so positions in the editor fit the secret text as
    // well.
    const auto show = [&] {
        if (secret)
            std::fill(shown.begin(), shown.end(), sign);
        field->Show(rect, Encode(shown), style, marks, hasFocus);
    };
    if (hasFocus) {
        if (pointer.pressed || pointer.selecting) {
            // Uses the current scroll position to find the clicked character.
            marks.caret = editor.Caret();
            show();
            HandlePointer(*field, rect);
            // In a secret field, show has overwritten the letters with signs. They are replaced
            // here, and the call at the end draws the new caret.
            shown = editor.Text();
        }
        constexpr double blink = 0.53; // blink interval in seconds
        const double since = Time::RealtimeSinceStartup() - lastChange;
        // The caret is visible for the first 0.53 seconds of each 1.06. After 1.2 seconds the
        // remainder is 0.14, so it is shown.
        marks.caretShown = std::fmod(since, 2 * blink) < blink;
        marks.caret = editor.Caret();
        marks.selectionBegin = editor.SelectionBegin();
        marks.selectionEnd = editor.SelectionEnd();
        if (!composed.empty()) {
            // Unfinished text is shown in place of the selection, but the editor doesn't change.
            // With "abc", the caret at 1, and "xy" composed with its own caret at 1, the field
            // shows "axybc", underlines 1 to 3 and puts the caret at 2.
            shown.replace(std::size_t(marks.selectionBegin), editor.Selected().size(), composed);
            marks.composedBegin = marks.selectionBegin;
            marks.composedEnd = marks.composedBegin + static_cast<int>(composed.size());
            marks.caret = marks.composedBegin + composedCaret;
            // The selected letters aren't shown now, so their marking is left out.
            marks.selectionEnd = marks.selectionBegin;
        }
    }
    show();
    return result;
}

void GuiState::Draw()
{
    if (fields.IsEmpty())
        return;
    if (!camera) {
        camera = base::New<Camera2D>();
        // Layers are bits: layer 8 is 1 << 8 = 256.
        camera->layers = 1u << FieldView::Layer;
        camera->position.z = FieldView::Z;
        // Keeps what was drawn before, so the fields appear on top of it.
        camera->clear = Camera2D::Clear::Nothing;
    }
    // Set for each frame, since the window's size may change. One unit is one pixel, which fits
    // the positions that FieldView computes.
    camera->SetView({0, 0, static_cast<float>(Window::Width()), static_cast<float>(Window::Height())}, 1);
    camera->Render();
}

}

const GuiEvent& Gui::Current()
{
    return GuiState::Instance().event;
}

void Gui::Use()
{
    // Holds for the current pass only; the next one starts with a new event.
    GuiState::Instance().event.kind = GuiEvent::Kind::Used;
}

void Gui::SetNextControlName(std::string_view name)
{
    GuiState::Instance().nextName = name;
}

std::string Gui::TextField(const base::Rect& rect, std::string_view text, int mostUnits, const GuiStyle& style)
{
    // The sign 0 marks a field whose text is shown as it is.
    return GuiState::Instance().ShowField(rect, text, 0, mostUnits, style);
}

std::string Gui::PasswordField(
    const base::Rect& rect, std::string_view text, char32_t sign, int mostUnits, const GuiStyle& style)
{
    return GuiState::Instance().ShowField(rect, text, sign, mostUnits, style);
}

void Gui::FocusControl(std::string_view name)
{
    // Focus set by the program selects the whole text, so that typing replaces it; a click only
    // places the caret.
    GuiState::Instance().Focus(name, GuiState::Select::All);
}

const std::string& Gui::FocusedControl()
{
    return GuiState::Instance().focused;
}

void Gui::AskForLetters()
{
    // Has to be asked for again in every frame, during the Repaint pass, as each pass begins
    // without it.
    GuiState::Instance().asksForLetters = true;
}

void Gui::Run(const std::function<void()>& pass)
{
    GuiState::Instance().Run(pass);
}

void Gui::Draw()
{
    GuiState::Instance().Draw();
}

}
