/*
 * Joins the ultimates and the menu into one row that the player walks along as a whole, although
 * each keeps its own tiles and selection. ShiftItem and SelectTarget move the selection between
 * them, and Arrange sees to it that there is one. Two tweens, for growing and for panning, store a
 * value and call Arrange, which computes scale and position of both rows from these each time.
 */
#include "game/console/console_card_top_panel.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_ultimate_display.h"
#include "game/console/menu/console_menu_display.h"

namespace game
{

namespace
{

constexpr float growTime = 0.15f, panTime = 0.1f, growth = 1.5f, lowered = 140;
constexpr float gap = 50; // between ultimates and menu

}

ConsoleCardTopPanel::ConsoleCardTopPanel(OstvarsGameController* controller)
    : controller(controller),
      menu(New<ConsoleMenuDisplay>(controller)),
      ultimates(New<ConsoleUltimateDisplay>(controller))
{
    addChild(menu);
    addChild(ultimates);
    menu->OnItemsChanged.Add(Bind<&ConsoleCardTopPanel::Arrange>(this));
}

void ConsoleCardTopPanel::Init()
{
    if (!std::exchange(listens, true)) {
        ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
        events.HeroSlotChanged.Add(Bind<&ConsoleCardTopPanel::HeroSlotChanged>(this));
        events.HeroUltimateAttackChanged.Add(Bind<&ConsoleCardTopPanel::UltimateChanged>(this));
    }
    menu->Init();
    HeroesChanged();
}

void ConsoleCardTopPanel::Clear()
{
    menu->Clear();
}

void ConsoleCardTopPanel::HeroesChanged()
{
    ultimates->Init();
    Arrange();
}

void ConsoleCardTopPanel::Update(float elapsed)
{
    ultimates->Update(elapsed);
}

// --- Selection

void ConsoleCardTopPanel::ShiftItem(std::int32_t direction)
{
    menu->Init(); // the account may use more by now
    ConsoleRow& from = ultimates->SelectedTile() ? static_cast<ConsoleRow&>(*ultimates) : *menu;
    ConsoleRow& other = &from == menu.Get() ? static_cast<ConsoleRow&>(*ultimates) : *menu;
    // When its own row has no further tile, the selection goes to the other row, or enters the
    // same one again if the other is empty. With a direction of 0, only the menu is refreshed.
    if (direction != 0 && !from.ShiftItem(direction))
        (other.HasTiles() ? other : from).Enter(direction);
    Arrange();
}

void ConsoleCardTopPanel::SetTarget(engine::Drawable* to)
{
    target = to;
    // Outlives the target: after SetTarget(a) and SetTarget(nullptr), the next SelectTarget still
    // goes to a, but only once.
    if (to)
        unvisited = to;
}

void ConsoleCardTopPanel::SelectTarget()
{
    const engine::Drawable* const wanted = target ? target : unvisited;
    unvisited = nullptr;
    if (!wanted)
        return;
    // A row gives up its selection only after the other has found the wanted tile. If neither has
    // it, the selection stays as it was.
    if (ultimates->Select(*wanted))
        menu->Leave();
    else if (menu->Select(*wanted))
        ultimates->Leave();
    Arrange();
}

bool ConsoleCardTopPanel::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return inUse && (ultimates->OnGamepadButton(button, mode) || menu->OnGamepadButton(button, mode));
}

void ConsoleCardTopPanel::ChangeMode(bool to)
{
    inUse = to;
    if (inUse)
        menu->Init(); // as in ShiftItem
    Arrange();
    // Begins at the size reached so far, so a quick change back doesn't jump.
    growing.Init(
        Bind<&ConsoleCardTopPanel::Grow>(this), engine::SimpleTween::EaseLinear, grown, inUse ? 1 : 0, growTime);
}

// --- Places

void ConsoleCardTopPanel::Layout(float to)
{
    width = to;
    Arrange();
}

void ConsoleCardTopPanel::Grow(float part)
{
    grown = part;
    Arrange();
}

void ConsoleCardTopPanel::Pan(float part)
{
    pan = part;
    Arrange();
}

// In the middle. A row that is too long glides on by as much as its tiles have been passed.
void ConsoleCardTopPanel::Arrange()
{
    if (!ultimates->SelectedTile() && !menu->SelectedTile())
        menu->Enter(1);
    ultimates->Arrange(inUse);
    menu->Arrange(inUse);
    const float scale = std::lerp(1.f, growth, grown);
    // Not scaled yet; without ultimates the menu begins at the left, without the gap.
    const float menuLeft = ultimates->HasTiles() ? ultimates->RowWidth() + gap : 0;
    const float whole = (menuLeft + menu->RowWidth()) * scale;
    float left = (width - whole) / 2;
    if (whole > width) {
        std::vector<ConsoleTile*> tiles = ultimates->Tiles();
        std::ranges::copy(menu->Tiles(), std::back_inserter(tiles));
        const auto passed = std::ranges::find_if(tiles, &ConsoleTile::Selected) - tiles.begin();
        // From 0 at the first tile to 1 at the last; the max is for a single tile. With the fifth
        // of nine selected it is 4 / 8 = 0.5, and a row of 2000 in a width of 1728 ends up at −272
        // * 0.5 = −136.
        const float wanted = float(passed) / float(std::max<std::size_t>(tiles.size() - 1, 1));
        // Each step of this tween calls Arrange again, so it may start only for a new goal;
        // otherwise it would restart itself at every step.
        if (std::exchange(panEnd, wanted) != wanted)
            panning.Init(Bind<&ConsoleCardTopPanel::Pan>(this), engine::SimpleTween::EaseLinear, pan, panEnd, panTime);
        left = (width - whole) * pan;
    }
    // The second term makes up for the growth, so the lower edge depends on the first alone: it
    // sinks by 140 while the row grows to 1.5.
    const float y = lowered * grown + Height * (1 - scale);
    ultimates->SetScale(scale);
    ultimates->SetXYUnrounded(left, y);
    menu->SetScale(scale);
    menu->SetXYUnrounded(left + menuLeft * scale, y - 2 * scale);
    // Last, when the menu has its final scale and position.
    menu->PlaceNotifications();
}

}
