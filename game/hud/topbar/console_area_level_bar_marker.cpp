/*
 * Draws one area as a circle with a mark, and in its middle either an icon or the number. Init
 * chooses the frames and colours from a Look, Layout only chooses the font, and both centre the
 * number again because its size may have changed.
 */
#include "game/hud/topbar/console_area_level_bar_marker.h"

#include "base/text.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

// Three runs of frames, each counted from 0: for the circle, the icon and the mark. OpenCircle,
// OpenLock and CompletedMark are therefore all 0 and only fit their own graphic.
enum Sequences { OpenCircle, CurrentCircle, LockedCircle, OpenLock = 0, Lock, Skull, CompletedMark = 0, CurrentMark };

constexpr Color openColor{0.39215687f, 1, 0}, currentColor{0.9490196f, 0.89411765f, 0};

}

ConsoleAreaLevelBarMarker::ConsoleAreaLevelBarMarker()
    : circle(engine::AddGraphic(*this, "MainScreen_AreaCircle")),
      mark(engine::AddGraphic(*circle, "MainScreen_AreaMarker")),
      icon(engine::AddGraphic(*this, "MainScreen_Icon_Area")),
      number(engine::AddLabel(*this, "", font, {.outlined = true}))
{
    SetName("ConsoleAreaLevelBarCircle");
}

void ConsoleAreaLevelBarMarker::Init(const AreaLevelBarMarker::Look& look)
{
    const bool isOpen = look.Available || look.Current;
    circle->SetSequence(look.Current ? CurrentCircle : isOpen ? OpenCircle : LockedCircle);
    mark->SetVisible(look.Current || look.Completed);
    mark->SetSequence(look.Current ? CurrentMark : CompletedMark);
    // Exactly the opposite of the number's condition below, so one of the two is always shown. A
    // boss keeps its skull even when it is locked or newly opened.
    icon->SetVisible(look.IsBoss || !isOpen || look.Glows);
    icon->SetSequence(look.IsBoss ? Skull : isOpen ? OpenLock : Lock);
    number->SetVisible(isOpen && !look.IsBoss && !look.Glows);
    number->SetText(base::Concat(look.Level), font);
    number->SetTint(look.Current ? currentColor : openColor);
    ShowNumber();
}

void ConsoleAreaLevelBarMarker::ShowNumber()
{
    number->SetPosition({-number->TextWidth() / 2, -number->TextHeight() / 2});
}

void ConsoleAreaLevelBarMarker::Layout(std::int32_t width)
{
    font = width < 26 ? "Zhavarr18" : "Zhavarr20";
    // The same text goes in again just to take on the font.
    number->SetText(std::string(number->Text()), font);
    ShowNumber();
}

}
