/*
 * Shows one area of the level bar by switching ready-made layers on and off. Init stores a Look
 * and derives the layers' visibility from it, Layout stores the size and fits the layers to it,
 * and both place the number again, so they can come in either order. A newly opened area also gets
 * a glow that pulses until an Init without Glows stops it. Clicks on the green box leave through
 * OnClick.
 */
#include "game/hud/topbar/area_level_bar_marker.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

using engine::DrawableButton;

namespace
{

constexpr std::int32_t clickRegion = 20;
constexpr float narrow = 26; // below it the number is small
// Kept free on each side of the number: a box 40 wide leaves it 36.
constexpr float border = 2;
constexpr float pulseTime = 1; // seconds

}

// Members are built in the order the class declares them, so openBox and greenBox exist before the
// graphics that become their children.
AreaLevelBarMarker::AreaLevelBarMarker(OstvarsGameController& controller)
    : controller(controller),
      openBox(engine::AddGraphic(*this, "QuestBar_AreaMarkerOpen")),
      currentBox(engine::AddGraphic(*openBox, "QuestBar_SelectedBox")),
      lockedBox(engine::AddButton(*this, "QuestBar_AreaMarkerLocked", "", {40, 40})),
      greenBox(engine::AddButton(*this, "QuestBar_AreaMarkerGreen", "", {40, 40})),
      completedBox(engine::AddGraphic(*greenBox, "QuestBar_CompletedBox")),
      glow(engine::AddGraphic(*this, "QuestBar_AreaMarkerGreenGlow")),
      lock(engine::AddIcon(*this, "Icon_UI_Lock", {18, 25})),
      openLock(engine::AddIcon(*this, "Icon_UI_Unlock", {18, 25})),
      skull(engine::AddIcon(*this, "Icon_UI_BossSkull", {24, 24})),
      number(engine::AddLabel(*this, "", "Zhavarr18"))
{
    SetName("AreaLevelBarCircle");
    openBox->SetNineRect(CenterNineRect);
    glow->SetNineRect(CenterNineRect);
    // Glow and icons share the box's area, so they have to leave the mouse to greenBox.
    glow->SetMouseEnabled(false);
    for (engine::UniformScaledGraphic* const icon : {lock.Get(), openLock.Get(), skull.Get()})
        icon->SetMouseEnabled(false);
    lockedBox->SetMinimumClickRegionSize(clickRegion);
    greenBox->SetMinimumClickRegionSize(clickRegion);
    greenBox->OnClick = Bind<&AreaLevelBarMarker::Clicked>(this);
}

void AreaLevelBarMarker::Clicked()
{
    OnClick(*this);
}

void AreaLevelBarMarker::Init(const Look& to)
{
    look = to;
    openBox->SetVisible(look.Current);
    openBox->SetName(base::Concat("Area ", look.Level));
    greenBox->SetVisible(look.Available && !look.Current);
    // As a child of greenBox it stays hidden in the party's own area, even a completed one.
    completedBox->SetVisible(look.Completed);
    lockedBox->SetVisible(!look.Available && !look.Current);
    // Reads the visibility set just above, so lockedBox has to come first.
    lock->SetVisible(lockedBox->Visible() && !look.IsBoss);
    skull->SetVisible(look.IsBoss);
    glow->SetVisible(look.Glows);
    openLock->SetVisible(look.Glows && !look.IsBoss);
    number->SetVisible(look.Available && !look.Glows && !look.IsBoss);
    PlaceNumber();
    // Acts only on a change: a second Init with the same Glows must not move the count again, or
    // raising and lowering would no longer balance.
    if (std::exchange(pulses, look.Glows) != look.Glows)
        look.Glows ? IncrementUnbakeableComponents() : DecrementUnbakeableComponents();
    if (look.Glows)
        Pulse();
    else
        pulse.Stop();
}

void AreaLevelBarMarker::PlaceNumber()
{
    number->SetText(base::Concat(look.Level), size.x > 0 && size.x < narrow ? "Zhavarr14" : "Zhavarr18");
    number->SetScale(1);
    // A width of 40 and a text of 48 give 36 / 48 = 0.75, while a text of 30 stays at 1. Before
    // the first Layout there is no width to fit.
    if (size.x > 0) // four digits are wider than the box
        number->SetScale(std::min(1.f, (size.x - 2 * border) / number->TextWidth()));
    number->SetPosition({(size.x - number->TextWidth()) / 2, (size.y - number->TextHeight()) / 2});
}

// The glow fades in and out in real time, however fast the party plays.
void AreaLevelBarMarker::Pulse()
{
    // At a multiplier of 4 the tween runs at 0.25. This comes before the check, so an Init during
    // a pulse still picks up a new speed.
    pulse.SetTimeScale(1 / controller.GameInstance().CurrentTimeScaleMultiplier());
    if (pulse.Active())
        return;
    // The sine goes 0, 1, 0 while the phase runs from 0 to pi, so the end of one pulse meets the
    // start of the next.
    pulse.Init(Bind(this, [this](float phase) { glow->SetAlpha(std::sin(phase)); }), engine::SimpleTween::QuadEaseIn, 0,
        std::numbers::pi_v<float>, pulseTime);
    pulse.ForceUpdateCall();
    pulse.OnFinish = Bind<&AreaLevelBarMarker::Pulse>(this);
}

void AreaLevelBarMarker::Layout(float width, float height)
{
    size = {width, height};
    for (engine::Drawable* const box : {openBox.Get(), glow.Get()}) {
        box->SetWidth(width);
        box->SetHeight(height);
    }
    for (DrawableButton* const box : {lockedBox.Get(), greenBox.Get()})
        box->SetDimensions(std::int32_t(width), std::int32_t(height));
    completedBox->SetPosition({(width - completedBox->Width()) / 2, -3});
    currentBox->SetPosition({(width - currentBox->Width()) / 2, -5});
    // A box of 40 by 40 gives icons of 34 by 28, the skull at (3, 6) and the locks at (4, 6).
    const Vector2 icon{width - 6, height - 12};
    for (engine::UniformScaledGraphic* const shown : {skull.Get(), lock.Get(), openLock.Get()}) {
        shown->SetSize(icon.x, icon.y);
        shown->SetPosition({(width - icon.x) / 2 + (shown == skull ? 0 : 1), (height - icon.y) / 2});
    }
    PlaceNumber();
}

}
