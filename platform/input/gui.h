#pragma once

#include "base/color.h"
#include "base/rect.h"
#include "platform/input/key_code.h"

namespace platform
{

class FontFace;

// The event of a Gui pass. A frame has one pass for each key and typed text, in order, then one that draws.
struct GuiEvent {
    enum class Kind : std::uint8_t { Repaint, KeyDown, Text, Used };
    Kind kind = Kind::Repaint;
    KeyCode key = KeyCode::None; // also for repeated keys
    std::string text; // one character, or the result of an input method
    bool control = false;
    bool command = false;
    bool shift = false;
    bool alt = false;

    bool IsKey(KeyCode which) const { return kind == Kind::KeyDown && key == which; }
};

struct GuiStyle {
    // 0 is top left, 4 the middle, 8 bottom right.
    int anchor = 3;
    float fontSize = 0; // in pixels; 0 fits the field's height
    base::Color text = base::Color::White;
    base::Color cursor = base::Color::White;
    base::Color selection{0.35f, 0.5f, 0.85f, 0.6f};
    FontFace* font = nullptr; // null: the font of body texts
};

// Text fields above everything else. Call TextField in every pass with the current text; it returns the text after the
// player's changes:
//
//     Gui::SetNextControlName("name");
//     name = Gui::TextField(rect, name, 24, style);
//
// A field that isn't called in the drawing pass disappears. It may be called twice in a pass, to correct the text.
class Gui
{
public:
    static const GuiEvent& Current();
    static void Use(); // marks the event as used, so that no field handles it

    // Names the next field. Caret and focus are remembered by name.
    static void SetNextControlName(std::string_view name);
    // `rect` is in pixels, y down from the top of the window. `mostUnits` limits the text in UTF-16 units; 0 is no
    // limit.
    static std::string TextField(
        const base::Rect& rect, std::string_view text, int mostUnits = 0, const GuiStyle& style = {});
    // Shows a symbol for each character, and never copies to the clipboard.
    static std::string PasswordField(const base::Rect& rect, std::string_view text, char32_t sign = U'*',
        int mostUnits = 0, const GuiStyle& style = {});

    // Focuses a field and selects its text. An empty name removes the focus.
    static void FocusControl(std::string_view name);
    static const std::string& FocusedControl(); // empty without focus

    // Keyboards send letters only to a focused field, or while this is called in every pass: for dialogs that read
    // them from Current().
    static void AskForLetters();

    // For Application: runs the passes of a frame, then draws the fields.
    static void Run(const std::function<void()>& pass);
    static void Draw();
};

}
