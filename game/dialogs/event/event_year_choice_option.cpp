/*
 * Builds one year's option in a choice of years: a background, the hero's figure and name, and
 * either the progress bar or a lock with a hint. All of it is made in the constructor from one of
 * two sets of measures, so a change in the year's state needs a new option. Afterwards only the
 * highlight changes, driven by pointer and gamepad alike, and both report a choice through
 * Clicked.
 */
#include "game/dialogs/event/event_year_choice_option.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/event/event_year_panel.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr float hoverAlpha = 0.1f, lockSize = 32, nameGap = 6;

// Sizes and places; they differ between the large option and the wide ones.
struct Measures {
    std::string_view graphic;
    Vector2 size;
    Vector2 feet;
    float heroScale;
    Rect name;
    std::string_view font;
    Rect bar;
};
// The name's height is left at 0 because the constructor takes it from the room above the bar: 261
// - 14 - 6 = 241 here, and 63 - 20 - 6 = 37 for the wide options.
const Measures featured{"Event_FeaturedYear", EventYearChoiceOption::FeaturedSize, {144, 246}, 1.17f, {0, 14, 288, 0},
    "Zhavarr26", {22, 261, 244, 40}};
const Measures earlier{"Event_EarlierYear", EventYearChoiceOption::EarlierSize, {66, 102}, 0.8f, {140, 20, 204, 0},
    "Zhavarr24", {140, 63, 204, 30}};

}

EventYearChoiceOption::EventYearChoiceOption(Kind kind, const SpecialEventHandler& event, std::int32_t yearIndex)
    : yearIndex(yearIndex),
      size(kind == Kind::Featured ? FeaturedSize : EarlierSize)
{
    const Measures& measures = kind == Kind::Featured ? featured : earlier;
    const SpecialEventYearData& year = *event.Years.at(std::size_t(yearIndex));
    engine::AddGraphic(*this, measures.graphic);
    // This box is both highlight and click area. It starts at alpha 0 but still has the mouse
    // handlers, so the figure, the lock icon and the bar placed over it switch their own mouse
    // input off.
    light = engine::AddBox(*this, {6, 6, size.x - 12, size.y - 12}, Color::White);
    light->SetAlpha(0);
    engine::DrawableEventDispatcher& events = light->Events();
    events.MouseClick.Add(Bind<&EventYearChoiceOption::Clicked>(this));
    events.MouseEnter.Add(Bind<&EventYearChoiceOption::Entered>(this));
    events.MouseExit.Add(Bind<&EventYearChoiceOption::Left>(this));
    AddHero(year, measures.feet, measures.heroScale);
    if (!year.Heroes.empty())
        engine::AddLabel(*this, year.Heroes.front()->GetQueryHeroDef(DefQueryType::Base).Name(), measures.font,
            {.at = measures.name.Position(), .width = measures.name.width, .align = "center", .outlined = true})
            ->ScaleTextToFit(measures.name.width, measures.bar.y - measures.name.y - nameGap,
                engine::Utils::GetFontList(measures.font));
    // A locked year gets the lock in the bar's place and returns before any progress is made. Its
    // click handler is already bound, so it can still be chosen.
    if (!year.Unlocked) {
        AddLock(measures.bar);
        return;
    }
    const auto bar = AddEventProgress(*this, measures.bar);
    bar->SetMouseEnabled(false);
    bar->SetMouseChildren(false);
    ShowEventProgress(*bar, event, yearIndex);
}

void EventYearChoiceOption::AddHero(const SpecialEventYearData& year, Vector2 feet, float scale)
{
    // A year without heroes has no figure, just as the constructor leaves out its name.
    if (year.Heroes.empty())
        return;
    const HeroDef& hero = year.Heroes.front()->GetQueryHeroDef(DefQueryType::Base);
    const auto figure = New<engine::Drawable>(hero.GraphicLarge());
    figure->SetPosition(feet);
    figure->SetScale(scale);
    figure->UseRealTime = true;
    figure->SetMouseEnabled(false);
    figure->SetMouseChildren(false);
    // The figure of a locked year is shown in grey, though it still plays its idle animation.
    figure->SetGreyscale(!year.Unlocked);
    figure->SetSequence(hero.AnimationFrames.Idle());
    figure->gotoAndPlay(0);
    addChild(figure);
}

void EventYearChoiceOption::AddLock(const Rect& area)
{
    constexpr float gap = 8, titleHeight = 24;
    const auto lock = engine::AddIcon(*this, "Icon_BigLock", {lockSize, lockSize});
    lock->SetMouseEnabled(false);
    const auto title = engine::AddLabel(*this, game::Text("EVENTYEARCHOICEOPTION_YEAR_LOCKED_TEXT"_sym, "Year Locked"),
        "Zhavarr18", {.outlined = true});
    // The title gets what the icon and the gap leave: 244 - 32 - 8 = 204 in the large option and
    // 164 in a wide one. It is fitted before the row is built, so that the row is centred with its
    // final size.
    title->ScaleTextToFit(area.width - lockSize - gap, titleHeight, engine::Utils::GetFontList("Zhavarr18"));
    engine::Row(gap,
        {lock,
            engine::Column(0,
                {title,
                    engine::AddLabel(*this, game::Text("EVENTYEARCHOICEOPTION_CLICK_FOR_TEXT"_sym, "Click For Details"),
                        "Verdana12")})})
        .PlaceInMiddleOf(area);
}

// --- Pointer and gamepad

void EventYearChoiceOption::Entered()
{
    light->SetAlpha(hoverAlpha);
}

void EventYearChoiceOption::Left()
{
    light->SetAlpha(0);
}

bool EventYearChoiceOption::OnGamepadSelectionChanged(bool selected)
{
    // Uses the same highlight as the pointer, so whichever of the two acted last decides whether
    // it shows.
    light->SetAlpha(selected ? hoverAlpha : 0);
    return true; // the usual ring shows it
}

bool EventYearChoiceOption::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Only the press of A chooses the year; its release and other buttons are left unhandled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

}
