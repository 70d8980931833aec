#include "game/debug/random_play.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/highlighted_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/names.h"

namespace game
{

using base::Concat;
using engine::Drawable;

namespace
{

constexpr std::array<std::string_view, 62> keys{"Escape", "Escape", "Escape", "Return", "Space", "Tab", "Backspace",
    "Delete", "Left", "Right", "Up", "Down", "Home", "End", "PageUp", "PageDown", "F1", "F2", "F3", "F4", "F5", "F6",
    "F7", "F8", "F9", "F10", "1", "2", "3", "4", "5", "6", "7", "8", "9", "0", "a", "b", "c", "d", "e", "f", "g", "h",
    "i", "j", "k", "l", "m", "n", "o", "p", "q", "r", "s", "t", "u", "v", "w", "x", "y", "z"};
// Keys that open dialogs.
constexpr std::array<std::string_view, 17> hotKeys{
    "a", "b", "c", "h", "i", "j", "l", "m", "n", "o", "p", "r", "s", "v", "z", "Tab", "Slash"};
constexpr std::array<std::string_view, 3> modifiers{"Control", "Shift", "Alt"};
constexpr std::array<std::string_view, 8> texts{"a", "Hedda", "1000000000000", "-1", "0", "Grüße, 你好 🙂",
    "<b>{0}$count%s\\n", "a very long name that nobody would give a party, a line-up or themselves, one would think"};
constexpr std::array<std::string_view, 12> padButtons{
    "A", "A", "A", "B", "B", "X", "Y", "LeftBump", "RightBump", "Select", "Start", "RightTrigger"};
constexpr std::string_view heldLong = " 1.5"; // for what asks to be held
constexpr std::array<std::string_view, 4> directions{"left", "right", "up", "down"};
constexpr std::array<std::string_view, 5> sizes{"1280 720", "1024 768", "1600 680", "800 600", "640 900"};
constexpr std::array<std::string_view, 5> speeds{"1", "1", "5", "10", "50"};

constexpr std::int32_t stepsBetweenHomes = 60;
constexpr std::int32_t mostStepsHome = 500, mostStepsInTheWay = 160;
constexpr std::int32_t choices = 12; // of them the one that was pressed least

struct Place {
    base::Vector2 at;
    std::string name;
};

// The name or text of a node or of its first part, without figures, which change all the time.
std::string TitleOf(const Drawable& node)
{
    const bool isNamed = !node.Name().empty() && node.Name() != "Button_";
    std::string title = isNamed ? node.Name() : engine::HighlightedText(node.Text()).plain;
    std::erase_if(title, [](char c) { return (c >= '0' && c <= '9') || c == '\n'; });
    for (std::int32_t i = 0; i < node.NumChildren() && title.empty(); ++i)
        title = TitleOf(*node.getChildAt(i));
    return title;
}

// The picture in front.
std::string PictureOf(const Drawable& node)
{
    for (std::int32_t i = node.NumChildren() - 1; i >= 0; --i)
        if (std::string picture = PictureOf(*node.getChildAt(i)); !picture.empty())
            return picture;
    return node.GraphicName();
}

std::string NameOf(const Drawable& node)
{
    const std::string title = TitleOf(node);
    return title.empty() ? PictureOf(node) : title;
}

bool IsButton(Drawable& node)
{
    if (const auto* const button = dynamic_cast<const engine::DrawableButton*>(&node))
        return button->Enabled();
    if (!node.MouseEnabled())
        return false;
    const engine::DrawableEventDispatcher& events = node.Events();
    return !events.MouseClick.IsEmpty() || !events.MouseDown.IsEmpty() || !events.ContainerMouseClick.IsEmpty();
}

// Lists the places where buttons are seen, or anything that may be clicked.
void ListPlaces(Drawable& node, bool onlyButtons, std::string_view dialog, std::vector<Place>& places)
{
    if (!node.Visible() || node.Alpha() == 0)
        return;
    if (const auto* const one = dynamic_cast<const engine::Dialog*>(&node))
        dialog = one->DialogName().Text();
    const bool fits = onlyButtons ? IsButton(node) : node.MouseEnabled();
    const base::Rect screen = engine::EngineSettings::Instance().ScreenRect(), bounds = node.ScreenBounds();
    if (fits && bounds.width > 0 && bounds.width < screen.width && screen.Contains(bounds.Center()))
        places.push_back({bounds.Center(), Concat(dialog, ": ", NameOf(node))});
    for (std::int32_t i = 0; i < node.NumChildren(); ++i)
        ListPlaces(*node.getChildAt(i), onlyButtons, dialog, places);
}

std::vector<Place> PlacesIn(Drawable& node, bool onlyButtons)
{
    std::vector<Place> places;
    ListPlaces(node, onlyButtons, "Battle", places);
    return places;
}

// The cross of a lesson that is being given.
std::optional<Place> EndOfLesson()
{
    const std::vector<Place> buttons = PlacesIn(*Drawable::Root(), true);
    const auto end = std::ranges::find(buttons, "Battle: send Hedda home", &Place::name);
    return end == buttons.end() ? std::nullopt : std::optional(*end);
}

std::vector<Place> LocationsAmong(std::span<const Place> buttons)
{
    std::vector<Place> locations;
    std::ranges::copy_if(buttons, std::back_inserter(locations),
        [](const Place& p) { return p.name.find(": location_") != std::string::npos; });
    return locations;
}

std::string Written(const base::Vector2& place)
{
    return Concat(int(place.x), " ", int(place.y));
}

}

RandomPlay::RandomPlay(std::int32_t steps, std::int32_t seed, std::string_view played)
    : random(seed),
      left(steps),
      untilHome(stepsBetweenHomes)
{
    for (const std::string_view line : base::Split(played, "\n"))
        if (line.starts_with("# "))
            ++pressed[std::string(line.substr(2))];
}

std::string RandomPlay::PlaceIn(Drawable& where, bool onlyButtons)
{
    const std::vector<Place> places = PlacesIn(where, onlyButtons);
    if (places.empty())
        return Nowhere();
    const Place* chosen = nullptr;
    for (std::int32_t i = 0; i < choices; ++i)
        if (const Place& one = places[std::size_t(Below(std::int32_t(places.size())))];
            !chosen || pressed.Get(one.name) < pressed.Get(chosen->name))
            chosen = &one;
    ++pressed[chosen->name];
    names += Concat("# ", chosen->name, "\n");
    return Written(chosen->at);
}

std::string RandomPlay::Nowhere()
{
    const base::Rect screen = engine::EngineSettings::Instance().ScreenRect();
    return Written({float(Below(int(screen.width))), float(Below(int(screen.height)))});
}

std::string RandomPlay::AnyPlace()
{
    engine::Dialog* const dialog = engine::DialogManager::Instance().GetTopDialog();
    Drawable* const where = dialog && Below(5) > 0 ? dialog : Drawable::Root();
    return Below(6) > 0 ? PlaceIn(*where, Below(3) > 0) : Nowhere();
}

std::string RandomPlay::NextStep()
{
    sinceServerCame = serverIsAway ? 0 : sinceServerCame + 1;
    names.clear();
    NoteWhatOpened();
    --untilHome;
    const std::string step = --left < 0 ? LastStep() : untilHome < 0 && ServerAnswers() ? StepHome() : AnyStep();
    return names + step;
}

// Back to the battle, without any dialog; there the game and the server come to rest.
std::string RandomPlay::LastStep()
{
    if (std::exchange(serverIsAway, false))
        return "server back";
    if (!std::exchange(isLeaving, true))
        untilHome = -1;
    if (untilHome < 0)
        return StepHome();
    if (!std::exchange(hasRested, true))
        return "wait 5";
    if (engine::Dialog* const dialog = engine::DialogManager::Instance().GetTopDialog()) { // a dialog has opened late
        hasRested = false;
        if (++stepsInTheWay > mostStepsInTheWay)
            trouble = Concat("no way out of ", dialog->DialogName().Text());
        return LeaveDialog(*dialog);
    }
    isOver = true;
    return "wait 1";
}

// Notes each dialog that has opened, also if nothing is pressed in it: "# DisclaimerDialog".
void RandomPlay::NoteWhatOpened()
{
    std::vector<Symbol> now;
    for (const engine::Dialog* const dialog : engine::DialogManager::Instance().ActiveDialogs())
        now.push_back(dialog->DialogName());
    for (const Symbol one : now)
        if (std::ranges::count(open, one) == 0)
            names += Concat("# ", one.Text(), "\n");
    open = std::move(now);
}

std::string RandomPlay::AnyStep()
{
    if (engine::DialogManager::Instance().GetTopDialog()) {
        if (Below(15) == 0)
            return engine::IsConsole() ? "pad B" : "press Escape";
    } else if (Below(4) == 0)
        return Concat("press ", AnyOf(hotKeys));
    const std::int32_t chance = Below(100);
    if (chance < 40)
        return Concat("click ", AnyPlace());
    if (chance < 44)
        return Concat("doubleclick ", AnyPlace());
    if (chance < 47)
        return Concat("both click ", AnyPlace(), " and press ", Below(2) == 0 ? "Escape" : AnyOf(hotKeys));
    if (chance < 50)
        return Concat("both click ", AnyPlace(), " and click ", AnyPlace());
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
        return Concat("pad ", AnyOf(padButtons), Below(4) == 0 ? heldLong : "");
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

// --- The way home

std::string RandomPlay::StepHome()
{
    engine::Dialog* const dialog = engine::DialogManager::Instance().GetTopDialog();
    const bool inShop = dialog && dialog->DialogName() == "Shop3Dialog"_sym;
    if (wasHome && (inShop || engine::IsConsole())) {
        untilHome = stepsBetweenHomes;
        stepsHome = stepsInTheWay = 0;
        wasHome = false;
        tried.Clear();
        return inShop ? "press Escape" : "wait 1";
    }
    wasHome |= !dialog;
    if (++stepsHome == 1)
        return "speed 1";
    if (std::exchange(inTheWay, dialog) != dialog)
        stepsInTheWay = 0;
    if (++stepsInTheWay > mostStepsInTheWay)
        trouble = dialog ? Concat("no way out of ", dialog->DialogName().Text()) : "the shop can't be opened";
    else if (stepsHome > mostStepsHome)
        trouble = "nobody finds home";
    if (!dialog)
        return OpenShop();
    // Until a lesson on the map has ended, no place there can be chosen.
    if (const std::optional<Place> end = EndOfLesson(); end && stepsInTheWay % 4 == 1)
        return Concat("click ", Written(end->at));
    return LeaveDialog(*dialog);
}

// Some only close by an answer: then each button has its turn. What it begins may take a while, such as turning the
// cards of a chest, and nobody can leave meanwhile. A party without an adventure only leaves the map for the next one.
std::string RandomPlay::LeaveDialog(engine::Dialog& dialog)
{
    if (stepsInTheWay % 2 == 0)
        return "wait 1";
    std::vector<Place> buttons = PlacesIn(dialog, true);
    if (Below(2) == 0) // the map has many other buttons, such as one for each goal of the open quest tracker
        if (const std::vector<Place> locations = LocationsAmong(buttons); !locations.empty())
            buttons = locations;
    const bool choosesAdventure = dialog.DialogName().Text().find("LocationAdventures") != std::string_view::npos;
    if (choosesAdventure && engine::IsConsole() && Below(2) == 0)
        return Concat("pad A", heldLong);
    // Most of its buttons open another chest.
    const bool isFirstTry = stepsInTheWay == 1 && dialog.DialogName() == "OpenChestDialog"_sym;
    if (buttons.empty() || isFirstTry || Below(choosesAdventure ? 8 : 2) == 0)
        return engine::IsConsole() ? "pad B" : "press Escape";
    const Place& one = *std::ranges::min_element(buttons, {}, [&](const Place& p) { return tried.Get(p.name); });
    ++tried[one.name];
    names += Concat("# ", one.name, "\n");
    return Concat("click ", Written(one.at));
}

// Presses its button. The strip around it may be hidden, and Escape closes what covers it. The end of an adventure has
// no shop and is left by "Continue".
std::string RandomPlay::OpenShop()
{
    const std::vector<Place> buttons = PlacesIn(*Drawable::Root(), true);
    const auto way = std::ranges::find_if(
        buttons, [](const Place& p) { return p.name == "Battle: Icon_Store" || p.name == "Battle: Continue"; });
    switch (stepsInTheWay % 8) {
    case 1:
        return way == buttons.end() ? "press t" : Concat("click ", Written(way->at));
    case 5:
        return "press Escape";
    default:
        return "wait 1";
    }
}

}
