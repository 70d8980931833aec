/*
 * Shows one clickable row of a list, standing either for a day or for a plain name. Init with a
 * day goes through Init with a name, which drops the old subscriptions, and then subscribes to the
 * day's events. Those events, like SetSelected, end in ShowState, which works out the whole look
 * again from day and isSelected. A click passes through CanBeSelected before OnClick is called.
 */
#include "game/dialogs/stream/stream_selector.h"

#include "engine/display/shape_drawer.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/stream/stream_notification.h"

namespace game
{

namespace
{

constexpr float edge = 18, corner = 12, markSize = 24;
const Color past = Color::FromHex(0x5B4C77), running = Color::FromHex(0x8A68B4), chosen = Color::FromHex(0xFFD765),
            grey = Color::FromHex(0x8F82A6), deep = Color::FromHex(0x2A2040);

}

StreamSelector::StreamSelector()
    : box(New<SimpleSquare>()),
      title(engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true})),
      ring(New<engine::Drawable>()),
      mark(engine::AddIcon(*this, "", {markSize, markSize})),
      notification(New<StreamNotification>())
{
    addChildAt(box, 0);
    addChildAt(ring, 1);
    engine::ShapeDrawer::DrawCircle(*ring, 16, 3, 32);
    ring->SetTint(past);
    ring->SetMouseEnabled(false);
    addChild(notification);
    mark->SetMouseEnabled(false);
    mark->SetMouseChildren(false);
    box->OnClick = Bind<&StreamSelector::Clicked>(this);
}

void StreamSelector::Init(StreamDayDef& shown)
{
    // This has to come first, since it clears the subscriptions and sets day to null.
    Init(shown.Name);
    day = &shown;
    programme(day->OnVotesChanged, Bind<&StreamSelector::ShowState>(this));
    programme(day->OnRewardChanged, Bind<&StreamSelector::ShowState>(this));
    programme(day->OnLockedChanged, Bind<&StreamSelector::ShowState>(this));
    programme(day->OnEnd, Bind<&StreamSelector::ShowState>(this));
    // SetSelected has already drawn the row once, but without a day, so it is drawn again now.
    ShowState();
}

void StreamSelector::Init(std::string_view name)
{
    Clear();
    engine::ChangeText(*title, name);
    SetSelected(false);
}

void StreamSelector::Clear()
{
    programme.Clear();
    notification->StopPulse();
    day = nullptr;
}

void StreamSelector::SetSelected(bool to)
{
    isSelected = to;
    ShowState();
}

void StreamSelector::ShowState()
{
    const bool isLocked = day && day->Locked();
    box->SetBorderColour(isSelected ? chosen : past);
    // A row without a day is filled like one whose day is active.
    box->SetFillColour(!day || day->Active() ? running : past, deep, true);
    title->SetTint(isLocked ? grey : isSelected ? chosen : engine::LabelLook().color);
    ring->SetVisible(day && !isLocked);
    // A lock goes before a vote: a locked day has the lock and no ring, a voted one has the mark
    // inside the ring, and any other day an empty ring.
    mark->SetVisible(isLocked || (day && day->Voted()));
    if (mark->Visible())
        mark->SetGraphicByName(isLocked ? "Icon_BigLock" : "Icon_NoUpgrade");
    const bool wantsAttention = day && day->ShowNotification();
    notification->SetVisible(wantsAttention);
    if (wantsAttention)
        notification->Pulse(0.4f, 0.6f, 1);
    else
        notification->StopPulse();
}

void StreamSelector::Clicked()
{
    if (CanBeSelected())
        OnClick(*this);
}

bool StreamSelector::CanBeSelected() const
{
    return !day || !day->Locked();
}

void StreamSelector::Layout(float width, float height)
{
    box->SetSize(std::int32_t(width), std::int32_t(height));
    title->SetPosition({edge, std::floor((height - title->TextHeight()) / 2)});
    mark->SetPosition({width - edge - markSize, std::floor((height - markSize) / 2)});
    // The mark is placed by its corner and the ring by the mark's centre: at width 200 the mark is
    // at 158 and the ring at 170.
    ring->SetPosition(mark->Position() + Vector2{markSize / 2, markSize / 2});
    notification->SetPosition({width - corner, corner});
}

}
