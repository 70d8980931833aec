#pragma once

#include "base/color.h"
#include "base/rect.h"
#include "platform/input/key_code.h"

namespace platform
{

class FontFace;

// What a pass of the Gui is about. A frame has one pass for each key, typed text and turn of the wheel, in their order,
// and then one that draws.
struct GuiEvent {
    enum class Kind : std::uint8_t { Repaint, KeyDown, Text, Wheel, Used };
    Kind kind = Kind::Repaint;
    KeyCode key = KeyCode::None; // also while it repeats
    std::string text; // one character, or what an input method made
    float wheel = 0; // notches, down is positive
    bool control = false;
    bool command = false;
    bool shift = false;
    bool alt = false;

    bool IsKey(KeyCode which) const { return kind == Kind::KeyDown && key == which; }
};

struct GuiStyle {
    // From the top left by rows to the bottom right; 4 is the middle.
    int anchor = 3;
    float fontSize = 0; // in pixels; 0 is what suits the field's height
    base::Color text = base::Color::White;
    base::Color cursor = base::Color::White;
    base::Color selection{0.35f, 0.5f, 0.85f, 0.6f};
    FontFace* font = nullptr; // the body text's when there is none
};

// Text fields over everything else. Whoever shows one calls TextField in every pass, with the text as it is, and gets
// it back as the player has it now:
//
//     Gui::SetNextControlName("name");
//     name = Gui::TextField(rect, name, 24, style);
//
// A field that isn't called for in the pass that draws is gone. It may be called twice in one pass, with a corrected
// text the second time.
class Gui
{
public:
    static const GuiEvent& Current();
    static void Use(); // no field gets this event any more

    // Names the next field. Fields keep their caret and the focus by their names.
    static void SetNextControlName(std::string_view name);
    // `rect` is in pixels of the window, y down from its top. At most `mostUnits` 16-bit units can be typed; 0 is no
    // limit.
    static std::string TextField(
        const base::Rect& rect, std::string_view text, int mostUnits = 0, const GuiStyle& style = {});
    // Shows a sign for each character, and gives nothing to the clipboard.
    static std::string PasswordField(const base::Rect& rect, std::string_view text, char32_t sign = U'*',
        int mostUnits = 0, const GuiStyle& style = {});

    // The field gets the keys, and all its text is selected. An empty name takes them from every field.
    static void FocusControl(std::string_view name);
    static const std::string& FocusedControl(); // empty when there is none

    // For Application: the passes of a frame, then what they have drawn.
    static void Run(const std::function<void()>& pass);
    static void Draw();
};

}
