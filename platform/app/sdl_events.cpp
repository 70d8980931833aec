/*
 * Empties SDL's event queue and passes each event on: pointer, touch, keys and text to Input,
 * changes of the window and the program to Application, and the rest to Gamepads. On the way, keys
 * become KeyCodes, and positions become pixels measured from the bottom left. Two things are
 * remembered between events: which finger has which index, and whether SDL's pointer position can
 * be relied on after the window moved.
 */
#include "platform/app/sdl_events.h"

#include "base/log.h"
#include "platform/app/application.h"
#include "platform/app/window.h"
#include "platform/input/gamepads.h"
#include "platform/input/input.h"

#include <SDL.h>

namespace platform
{

namespace
{

using Kind = InputEvent::Kind;

// Chooses between what a key types and where it lies. The order of the checks matters: digits go
// by position, letters by what they type, and signs by position only if the layout has no key of
// their own for them. What is still unknown after the table goes by position if it lies among the
// letters.
KeyCode KeyOf(const SDL_Keysym& key)
{
    const SDL_Keycode code = key.sym;
    if (key.scancode == SDL_SCANCODE_GRAVE)
        return KeyCode::BackQuote;
    // On some keyboards digits need Shift; use the key's position.
    if (key.scancode >= SDL_SCANCODE_1 && key.scancode <= SDL_SCANCODE_9)
        return KeyAt(KeyCode::Alpha0, key.scancode - SDL_SCANCODE_1 + 1);
    // SDL has 0 after 9, not before 1, so the range above can't include it. The same is true of
    // the keypad.
    if (key.scancode == SDL_SCANCODE_0)
        return KeyCode::Alpha0;
    // By what it types: on a French keyboard the key right of Tab is A, not Q.
    if (code >= SDLK_a && code <= SDLK_z)
        return KeyAt(KeyCode::A, code - SDLK_a);
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return KeyAt(KeyCode::F1, code - SDLK_F1);
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9)
        return KeyAt(KeyCode::Keypad0, code - SDLK_KP_1 + 1);
    // Signs may need Shift, too, like "/" on German keyboards. Then they are where American keyboards have them.
    static constexpr std::tuple<SDL_Scancode, SDL_Keycode, KeyCode> signs[] = {
        {SDL_SCANCODE_SLASH, SDLK_SLASH, KeyCode::Slash}, {SDL_SCANCODE_SEMICOLON, SDLK_SEMICOLON, KeyCode::Semicolon},
        {SDL_SCANCODE_EQUALS, SDLK_EQUALS, KeyCode::Equals}};
    // On a German keyboard "/" is Shift+7, so SDL finds no key for it, and the key at the American
    // place of "/" becomes Slash. That key types "-", so this has to come before the table, which
    // would make it Minus.
    for (const auto& [place, sign, ours] : signs)
        if (place == key.scancode && SDL_GetScancodeFromKey(sign) == SDL_SCANCODE_UNKNOWN)
            return ours;
    static constexpr std::pair<SDL_Keycode, KeyCode> others[] = {{SDLK_F13, KeyCode::F13},
        {SDLK_KP_0, KeyCode::Keypad0}, {SDLK_ESCAPE, KeyCode::Escape}, {SDLK_RETURN, KeyCode::Return},
        {SDLK_KP_ENTER, KeyCode::KeypadEnter}, {SDLK_TAB, KeyCode::Tab}, {SDLK_SPACE, KeyCode::Space},
        {SDLK_BACKSPACE, KeyCode::Backspace}, {SDLK_DELETE, KeyCode::Delete}, {SDLK_SEMICOLON, KeyCode::Semicolon},
        {SDLK_SLASH, KeyCode::Slash}, {SDLK_KP_DIVIDE, KeyCode::Slash}, {SDLK_MINUS, KeyCode::Minus},
        {SDLK_EQUALS, KeyCode::Equals}, {SDLK_KP_PLUS, KeyCode::KeypadPlus}, {SDLK_KP_MINUS, KeyCode::KeypadMinus},
        {SDLK_UP, KeyCode::Up}, {SDLK_DOWN, KeyCode::Down}, {SDLK_LEFT, KeyCode::Left}, {SDLK_RIGHT, KeyCode::Right},
        {SDLK_PAGEUP, KeyCode::PageUp}, {SDLK_PAGEDOWN, KeyCode::PageDown}, {SDLK_HOME, KeyCode::Home},
        {SDLK_END, KeyCode::End}, {SDLK_LCTRL, KeyCode::LeftControl}, {SDLK_RCTRL, KeyCode::RightControl},
        {SDLK_LGUI, KeyCode::LeftCommand}, {SDLK_RGUI, KeyCode::RightCommand}, {SDLK_LALT, KeyCode::LeftAlt},
        {SDLK_RALT, KeyCode::RightAlt}, {SDLK_LSHIFT, KeyCode::LeftShift}, {SDLK_RSHIFT, KeyCode::RightShift}};
    for (const auto& [sdl, ours] : others)
        if (sdl == code)
            return ours;
    // On keyboards without Latin letters use the key's position.
    if (code > 127 && key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z)
        return KeyAt(KeyCode::A, key.scancode - SDL_SCANCODE_A);
    return KeyCode::None;
}

// Converts points to pixels, with y up.
base::Vector2 PixelAt(int x, int y)
{
    // SDL gives this size in points, the unit of the mouse positions. A window of 800x600 points
    // that is 1600 pixels wide has the scale 2, and the point (10, 20) becomes (20, 1160).
    int width = 0, height = 0;
    SDL_GetWindowSize(Window::Handle(), &width, &height);
    const float scale = width > 0 ? static_cast<float>(Window::Width()) / static_cast<float>(width) : 1;
    return {static_cast<float>(x) * scale, static_cast<float>(height - y) * scale};
}

// On X11 the window can move below a pointer that rests, for example to full screen. SDL takes no notice of that until
// the pointer moves.
bool pointerIsKnown = true;

// Posts where the pointer is now, after the window moved or changed its size under it.
void FindPointer()
{
    // The pointer is outside the window.
    if (!SDL_GetMouseFocus())
        return;
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11")) {
        int left = 0, top = 0;
        SDL_GetWindowPosition(Window::Handle(), &left, &top);
        // The position on the whole desktop is up to date. Less the window's corner, it is the
        // position in the window.
        SDL_GetGlobalMouseState(&x, &y);
        x -= left;
        y -= top;
        // Until the next motion, the positions in button events are still those from before the
        // move, so PointerPressed must not use them.
        pointerIsKnown = false;
    }
    Input::Post({.kind = Kind::PointerMove, .position = PixelAt(x, y)});
}

// Without its press, a release does nothing.
void PostPress(InputEvent event)
{
    // Only presses are held back in a flood. Releases are posted even then, or a key pressed
    // before it would stay down.
    const bool isPress = event.kind == Kind::PointerDown || event.kind == Kind::KeyDown;
    if (!isPress || !Input::IsFlooded(event))
        Input::Post(std::move(event));
}

void PointerPressed(const SDL_MouseButtonEvent& event)
{
    const bool down = event.type == SDL_MOUSEBUTTONDOWN;
    // SDL counts left 1, middle 2, right 3. Here left is 0, right 1 and middle 2, and further
    // buttons move down by one: 4 becomes 3.
    const int button = event.button == SDL_BUTTON_LEFT ? 0
        : event.button == SDL_BUTTON_RIGHT             ? 1
        : event.button == SDL_BUTTON_MIDDLE            ? 2
                                                       : event.button - 1;
    // The move goes first, so that the press happens at its own place. Otherwise the position from
    // FindPointer stands.
    if (pointerIsKnown)
        Input::Post({.kind = Kind::PointerMove, .position = PixelAt(event.x, event.y)});
    PostPress({.kind = down ? Kind::PointerDown : Kind::PointerUp, .number = button});
}

void Touched(const SDL_TouchFingerEvent& event)
{
    // The place in this list is the index. If fingers 0 and 1 are down and 0 is lifted, the next
    // finger becomes 0 while the other remains 1.
    static std::vector<SDL_FingerID> fingers; // a finger keeps its index until it is lifted
    auto place = std::find(fingers.begin(), fingers.end(), event.fingerId);
    if (place == fingers.end()) {
        constexpr SDL_FingerID free = -1;
        // A lifted finger leaves a gap, which is filled before the list grows. It is never longer
        // than the number of fingers that were down at once.
        place = std::find(fingers.begin(), fingers.end(), free);
        if (place == fingers.end())
            place = fingers.insert(place, free);
        *place = event.fingerId;
    }
    // A finger that is lifted still gets a last event, with amount 0. SDL gives touch positions as
    // fractions from the top left: 0.25 in a window 1000 pixels high is 750 from the bottom.
    const bool there = event.type != SDL_FINGERUP;
    Input::Post({.kind = Kind::Touch,
        .number = static_cast<int>(place - fingers.begin()),
        .amount = there ? 1.0f : 0.0f,
        .position
        = {event.x * static_cast<float>(Window::Width()), (1 - event.y) * static_cast<float>(Window::Height())}});
    if (!there)
        *place = -1;
}

void WindowChanged(const SDL_WindowEvent& event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_MOVED:
    case SDL_WINDOWEVENT_SIZE_CHANGED: // also moves the bottom edge, which positions are measured from
        FindPointer();
        break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        Input::Post({.kind = Kind::FocusLost});
        Application::Report(Application::Change::Focused, false);
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        Application::Report(Application::Change::Focused, true);
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
        Application::Report(Application::Change::Minimized, true);
        break;
    // Restored also comes when a window stops being maximized, so this can report false without a
    // minimized window before it.
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED: // it may come back as large as it was
        Application::Report(Application::Change::Minimized, false);
        break;
    default:
        break;
    }
}

}

void PumpSdlEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT: // also by a signal, such as that of "timeout"
            base::Log::Info("the system asks the game to close");
            // Only a request, which WantsToQuit can refuse. The remaining events are still
            // handled.
            Application::Quit();
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            Application::Report(Application::Change::Paused, true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            Application::Report(Application::Change::Paused, false);
            break;
        case SDL_MOUSEMOTION:
            // SDL has noticed the pointer again, so the positions of button events are right from
            // here on.
            pointerIsKnown = true;
            Input::Post({.kind = Kind::PointerMove, .position = PixelAt(event.motion.x, event.motion.y)});
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            PointerPressed(event.button);
            break;
        case SDL_MOUSEWHEEL:
            // The precise amount keeps the fractions that touchpads and fine wheels send.
            Input::Post({.kind = Kind::Wheel, .amount = event.wheel.preciseY});
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            Touched(event.tfinger);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            PostPress({.kind = event.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp,
                .key = KeyOf(event.key.keysym),
                .repeated = event.key.repeat != 0});
            break;
        case SDL_TEXTINPUT:
            Input::Post({.kind = Kind::Text, .text = event.text.text});
            break;
        case SDL_TEXTEDITING:
            // Text that an input method is still composing. The number is where its cursor stands.
            Input::Post({.kind = Kind::Composition, .number = event.edit.start, .text = event.edit.text});
            break;
        case SDL_WINDOWEVENT:
            WindowChanged(event.window);
            break;
        default:
            Gamepads::Handle(event);
            break;
        }
    }
}

}
