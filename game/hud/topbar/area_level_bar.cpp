/*
 * Shows one page of areas as a row of markers, with arrows that turn the pages and a toggle for
 * auto-progress. Init turns the current area, the highest level and the page into what is seen;
 * paging and Layout go through it too, with the stored values. A click on a marker only asks the
 * controller for another area, and the bar shows the new one when Init is called with it. The
 * toggle's state lives in the button itself, and changes made on the bar are passed on through
 * AutoProgressChanged.
 */
#include "game/hud/topbar/area_level_bar.h"

#include "engine/core/util/utils_input.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_options.h"
#include "game/widgets/colored_game_tool_tip.h"

namespace game
{

using engine::DrawableButton;

namespace
{

constexpr Rect backgroundNine{0.33f, 0.25f, 0.4f, 0.5f}, holderNine{0.1f, 0.2f, 0.3f, 0.4f};
constexpr float toolTipTime = 3; // seconds
constexpr std::int32_t arrowWidth = 16, switchWidth = 24;
constexpr float holderWidth = 30;

void PlaceInMiddle(engine::Drawable& icon, const DrawableButton& of, float moved = 0)
{
    const Vector2 room = of.Background().Size() - icon.Size();
    icon.SetPosition({room.x / 2 + moved, room.y / 2});
}

}

AreaLevelBar::AreaLevelBar(OstvarsGameController& controller)
    : controller(controller),
      background(engine::AddGraphic(*this, "QuestBar_BGBottom")),
      leftButton(engine::AddButton(*this, "Button_TinyBlue", "", {arrowWidth, 40})),
      rightButton(engine::AddButton(*this, "Button_TinyBlue", "", {arrowWidth, 40})),
      autoProgressHolder(engine::AddGraphic(*this, "AutoProgressHolder")),
      autoProgressButton(engine::AddButton(*this, "AutoProgress_Toggle", "", {switchWidth, 40})),
      autoProgressIcon(engine::AddGraphic(*autoProgressButton, "Icon_AreaAutoProgress")),
      leftArrow(engine::AddGraphic(*leftButton, "Icon_AreaNav")),
      rightArrow(engine::AddGraphic(*rightButton, "Icon_AreaNav")),
      fill(engine::AddPanel(*this, "QuestBar_ProgressBar")),
      toolTip(New<ColoredGameToolTip>()),
      toolTipData(&controller)
{
    background->SetNineRect(backgroundNine);
    autoProgressHolder->SetNineRect(holderNine);
    fill->SetTint(Color::FromHex(0xb6ff73)); // over greys
    // The icons lie on top of the buttons and would otherwise take the mouse from them.
    for (engine::Drawable* const icon : {leftArrow.Get(), rightArrow.Get(), autoProgressIcon.Get()})
        icon->SetMouseEnabled(false);

    leftButton->RepeatOnHold = true;
    leftButton->RepeatOnHoldTime = 1;
    // This button reports through OnRepeatedClick instead of OnClick, because LeftClicked needs
    // the count to tell a click from a hold.
    leftButton->OnRepeatedClick = Bind<&AreaLevelBar::LeftClicked>(this);
    rightButton->SetScaleX(-1);
    rightButton->SetClickRegionPosition(DrawableButton::MinClickRegionPosition::RIGHT_ALIGN);
    rightButton->OnClick = Bind<&AreaLevelBar::RightClicked>(this);
    autoProgressButton->SetIsToggle(true);
    autoProgressButton->SetIsTwoStateToggle(true);
    autoProgressButton->SetClickRegionPosition(DrawableButton::MinClickRegionPosition::LEFT_ALIGN);
    autoProgressButton->OnClick = Bind<&AreaLevelBar::AutoProgressClicked>(this);
    autoProgressButton->Background().Events().MouseEnter.Add(Bind<&AreaLevelBar::ShowToolTip>(this));
    autoProgressButton->Background().Events().MouseExit.Add(Bind<&AreaLevelBar::HideToolTip>(this));
    for (std::int32_t i = 0; i < PageSize; ++i) {
        const auto marker = New<AreaLevelBarMarker>(controller);
        marker->OnClick = Bind<&AreaLevelBar::AreaClicked>(this);
        addChild(marker);
        markers.push_back(marker);
    }
}

// --- The areas

std::int32_t AreaLevelBar::PageOf(std::int32_t level)
{
    // The integer division drops the place within the page. With a PageSize of 5, level 7 gives 6
    // / 5 * 5 + 1 = 6, and level 5 gives 1.
    return (level - 1) / PageSize * PageSize + 1;
}

AreaLevelBarMarker::Look AreaLevelBar::LookOf(std::int32_t place) const
{
    // The highest level is open but not yet completed, and it glows while the party is elsewhere.
    // With highestLevel 7 and currentLevel 4, level 6 is completed, 7 glows and 8 isn't available.
    const std::int32_t level = firstLevelShown + place;
    return {.Level = level,
        .Available = level <= highestLevel,
        .Current = level == currentLevel,
        .IsBoss = place == PageSize - 1,
        .Completed = level < highestLevel,
        .Glows = level == highestLevel && level != currentLevel};
}

void AreaLevelBar::Init(AreaLevel* current, std::int32_t highestAvailableLevel, std::optional<std::int32_t> firstLevel)
{
    // Has to be matched by the decrement at the end, so don't return in between.
    IncrementUnbakeableComponents();
    currentArea = current;
    currentLevel = current ? current->Level() : 1;
    highestLevel = highestAvailableLevel;
    bool isLast = false;
    if (const GameRules* const rules = controller.CurrentRules()) {
        // The rules can allow fewer areas than the caller names. The lower value is stored, so
        // paging and clicks keep to it as well.
        highestLevel = std::min(highestLevel, rules->MaxAreaAllowed);
        isLast = currentLevel >= rules->MaxAreaAllowed;
    }
    // There is no next area to progress to at the last one. As paging and Layout come through
    // here, AutoProgressChanged(false) is sent again each time they do.
    autoProgressButton->SetEnabled(!isLast);
    if (isLast)
        AutoProgressChanged(false);

    firstLevelShown = firstLevel.value_or(PageOf(currentLevel));
    const engine::Drawable* lastOpen = nullptr;
    for (std::int32_t i = 0; i < PageSize; ++i) {
        const AreaLevelBarMarker::Look look = LookOf(i);
        markers[std::size_t(i)]->Init(look);
        if (look.Available)
            lastOpen = markers[std::size_t(i)];
    }
    // On a page that is open only in part, the fill ends at the last open marker. Its width is
    // that marker's X, but it starts at 22 itself, so it reaches 22 past the marker's left edge.
    fill->SetWidth(lastOpen && lastOpen != markers.back() ? lastOpen->X() : fullWidth);
    DecrementUnbakeableComponents();
}

void AreaLevelBar::ShowPageOf(std::int32_t level)
{
    Init(currentArea, highestLevel, PageOf(level));
}

void AreaLevelBar::RightClicked()
{
    // With Shift it jumps to the page of the highest level. Otherwise the next page opens only if
    // its first level is available: with a PageSize of 5, page 1 stays until level 6 is.
    if (engine::Utils::ShiftKeyPressed())
        ShowPageOf(highestLevel);
    else if (firstLevelShown + PageSize <= highestLevel)
        ShowPageOf(firstLevelShown + PageSize);
}

void AreaLevelBar::LeftClicked(std::int32_t count)
{
    // A count of 0 turns the page back, or with Shift goes to the first page. A count of 1 moves
    // the party itself to the first area, and higher counts do nothing, so a longer hold doesn't
    // repeat the move.
    if (count == 1)
        GoToFirstArea();
    else if (count == 0 && engine::Utils::ShiftKeyPressed())
        ShowPageOf(1);
    else if (count == 0 && firstLevelShown > 1)
        ShowPageOf(firstLevelShown - PageSize);
}

void AreaLevelBar::GoToFirstArea()
{
    if (currentLevel < 2)
        return;
    controller.SetActiveAreaByID(1, true);
    SwitchOffAutoProgress();
    ShowPageOf(1);
}

void AreaLevelBar::AreaClicked(AreaLevelBarMarker& marker)
{
    const std::int32_t level = marker.Level();
    if (level != currentLevel && level <= highestLevel)
        controller.SetActiveAreaByID(level, true);
    // This also happens when the marker is the current area or a closed one, so any click on a
    // marker ends auto-progress.
    SwitchOffAutoProgress();
}

void AreaLevelBar::SwitchOffAutoProgress() const
{
    // Writes the user's option and leaves the button as it is; the button changes only through
    // SetAutoProgress or a click.
    UserOptions::Instance().SetAutoProgress(controller.GameInstance(), false);
}

// --- Auto-progress

bool AreaLevelBar::AutoProgress() const
{
    return autoProgressButton->Toggled();
}

void AreaLevelBar::SetAutoProgress(bool to)
{
    const Color tint = to ? Color::FromHex(0xa6e05e) : Color::White;
    // The tint is compared too, because after a click the button has already toggled while the
    // icon still has its old colour. Returning here, before the increment, keeps the pair below
    // balanced.
    if (AutoProgress() == to && autoProgressIcon->Tint() == tint)
        return;
    IncrementUnbakeableComponents();
    autoProgressButton->SetToggled(to);
    autoProgressIcon->SetTint(tint);
    DecrementUnbakeableComponents();
}

void AreaLevelBar::AutoProgressClicked()
{
    IncrementUnbakeableComponents();
    // The button has its new state already, so this only brings the icon's tint in line.
    // SetAutoProgress doesn't report the change, hence the separate call after it.
    SetAutoProgress(AutoProgress());
    AutoProgressChanged(AutoProgress());
    ShowToolTip();
    DecrementUnbakeableComponents();
}

void AreaLevelBar::ToggleAutoProgress()
{
    // AutoProgressClicked expects a button that has already toggled, as after a real click.
    autoProgressButton->SetToggled(!AutoProgress());
    AutoProgressClicked();
}

bool AreaLevelBar::FamiliarTurnOnAutoProgress()
{
    // False means that it was on already and nothing was reported. Unlike a click, this shows no
    // tooltip.
    if (AutoProgress())
        return false;
    SetAutoProgress(true);
    AutoProgressChanged(true);
    return true;
}

void AreaLevelBar::ShowToolTip()
{
    toolTipData.Clear();
    toolTipData.BuildFromDescription(AutoProgress() ? game::Text("auto_progress_on"_sym, "Auto Progress On")
                                                    : game::Text("auto_progress_off"_sym, "Auto Progress Off"));
    toolTip->Init(toolTipData, {.showArrow = true, .reduceSpacing = true});
    toolTip->Show(*engine::DialogManager::Instance().TooltipLayer(), autoProgressButton->ScreenBounds(),
        ToolTipPosition::Below, 25);
    toolTip->SetMouseEnabled(false);
    toolTip->SetMouseChildren(false);
    // Hides the tip after the set time even if the mouse stays on the button. HideToolTip stops
    // the timer, so leaving earlier doesn't cause a second hide.
    toolTipTimer.Start(toolTipTime, Bind<&AreaLevelBar::HideToolTip>(this));
}

void AreaLevelBar::HideToolTip()
{
    toolTipTimer.Stop();
    toolTip->Hide();
}

// --- Layout

void AreaLevelBar::Layout(std::int32_t width, std::int32_t height)
{
    const auto size = [](engine::Drawable& node, float w, float h) {
        node.SetWidth(w);
        node.SetHeight(h);
    };
    const float holderX = float(width) - holderWidth;
    size(*background, holderX, float(height));
    size(*autoProgressHolder, holderWidth, float(height));
    autoProgressHolder->SetX(holderX);
    // Init reads this as the width of a full bar, so it has to be set before the call at the end.
    fullWidth = float(width - 71);
    fill->SetPosition({22, 1});
    size(*fill, fullWidth, float(height - 9));

    leftButton->SetDimensions(arrowWidth, height - 7);
    leftButton->SetPosition({4, 0});
    rightButton->SetDimensions(arrowWidth, height - 7);
    rightButton->SetPosition({holderX - 1, 0}); // mirrored: its right edge
    autoProgressButton->SetDimensions(switchWidth, height - 7);
    autoProgressButton->SetPosition({holderX, 0});
    // The buttons need their dimensions first, as the middle is taken from the size of their
    // backgrounds.
    PlaceInMiddle(*leftArrow, *leftButton);
    // The right arrow is mirrored along with its button, so the same position inside it fits.
    rightArrow->SetPosition(leftArrow->Position());
    PlaceInMiddle(*autoProgressIcon, *autoProgressButton, 1);

    // For a width of 500 and a height of 40, markers are 37 wide and the step is 349 / 4 = 87, so
    // they stand at x 43, 130, 217 and so on. The first one's middle is at about 61.
    const std::int32_t markerWidth = height - 3, step = (width - 71 - 80) / 4;
    for (std::int32_t i = 0; i < PageSize; ++i) {
        AreaLevelBarMarker& marker = *markers[std::size_t(i)];
        marker.Layout(float(markerWidth), float(height - 5));
        marker.SetPosition({float(61 - markerWidth / 2 + i * step), -2});
    }
    Init(currentArea, highestLevel, firstLevelShown); // the fill ends at a marker
}

}
