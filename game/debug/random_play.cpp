#include "game/debug/random_play.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_manager.h"

namespace game
{

using base::Concat;

namespace
{

constexpr std::array<std::string_view, 62> keys{"Escape", "Escape", "Escape", "Return", "Space", "Tab", "Backspace",
    "Delete", "Left", "Right", "Up", "Down", "Home", "End", "PageUp", "PageDown", "F1", "F2", "F3", "F4", "F5", "F6",
    "F7", "F8", "F9", "F10", "1", "2", "3", "4", "5", "6", "7", "8", "9", "0", "a", "b", "c", "d", "e", "f", "g", "h",
    "i", "j", "k", "l", "m", "n", "o", "p", "q", "r", "s", "t", "u", "v", "w", "x", "y", "z"};
constexpr std::array<std::string_view, 3> modifiers{"Control", "Shift", "Alt"};
constexpr std::array<std::string_view, 8> texts{"a", "Hedda", "1000000000000", "-1", "0", "Grüße, 你好 🙂",
    "<b>{0}$count%s\\n", "a very long name that nobody would give a party, a line-up or themselves, one would think"};
constexpr std::array<std::string_view, 12> padButtons{
    "A", "A", "A", "B", "B", "X", "Y", "LeftBump", "RightBump", "Select", "Start", "RightTrigger"};
constexpr std::array<std::string_view, 4> directions{"left", "right", "up", "down"};
constexpr std::array<std::string_view, 5> sizes{"1280 720", "1024 768", "1600 680", "800 600", "640 900"};
constexpr std::array<std::string_view, 5> speeds{"1", "1", "5", "10", "50"};

// Where buttons are seen, or anything that may be clicked.
void ListPlaces(const engine::Drawable& node, bool onlyButtons, std::vector<base::Vector2>& places)
{
    if (!node.Visible() || node.Alpha() == 0)
        return;
    const bool fits = onlyButtons ? dynamic_cast<const engine::DrawableButton*>(&node) != nullptr : node.MouseEnabled();
    if (fits)
        if (const base::Vector2 middle = node.ScreenBounds().Center();
            engine::EngineSettings::Instance().ScreenRect().Contains(middle))
            places.push_back(middle);
    for (std::int32_t i = 0; i < node.NumChildren(); ++i)
        ListPlaces(*node.getChildAt(i), onlyButtons, places);
}

}

std::string RandomPlay::AnyPlace()
{
    std::vector<base::Vector2> places;
    const engine::Dialog* const dialog = engine::DialogManager::Instance().GetTopDialog();
    const engine::Drawable* const where = dialog && Below(5) > 0 ? dialog : engine::Drawable::Root();
    if (Below(6) > 0)
        ListPlaces(*where, Below(3) > 0, places);
    const base::Rect screen = engine::EngineSettings::Instance().ScreenRect();
    const base::Vector2 place = places.empty()
        ? base::Vector2{float(Below(int(screen.width))), float(Below(int(screen.height)))}
        : places[std::size_t(Below(std::int32_t(places.size())))];
    return Concat(int(place.x), " ", int(place.y));
}

std::string RandomPlay::NextStep(std::int32_t left)
{
    sinceServerCame = serverIsAway ? 0 : sinceServerCame + 1;
    if (left == 1)
        return "wait 5";
    if (left == 2)
        return "speed 1";
    if (left == 3)
        return std::exchange(serverIsAway, false) ? "server back" : "wait 1";
    const std::int32_t chance = Below(100);
    if (chance < 50)
        return Concat("click ", AnyPlace());
    if (chance < 53)
        return Concat("rightclick ", AnyPlace());
    if (chance < 56)
        return Concat("hold ", AnyPlace(), " ", Below(3), ".2");
    if (chance < 63)
        return Concat("drag ", AnyPlace(), " to ", AnyPlace());
    if (chance < 67)
        return Concat("wheel ", AnyPlace(), " ", Below(9) - 4);
    if (chance < 75)
        return Concat("press ", AnyOf(keys));
    if (chance < 76)
        return Concat("press ", AnyOf(modifiers), " ", AnyOf(keys));
    if (chance < 79)
        return Concat("type ", AnyOf(texts));
    if (chance < 83)
        return Concat("pad ", AnyOf(padButtons));
    if (chance < 85)
        return Concat("stick ", AnyOf(directions));
    if (chance < 87)
        return Concat("speed ", AnyOf(speeds));
    if (chance < 88)
        return Concat("size ", AnyOf(sizes));
    if (chance < 89 && Below(3) == 0) {
        serverIsAway = !serverIsAway;
        return serverIsAway ? "server away" : "server back";
    }
    return Concat("wait ", Below(8) * 0.5);
}

}
