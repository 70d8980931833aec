/*
 * Shows a window with a scrolling grid of hero cards and reports the one that is picked. Show
 * takes the heroes on offer, FillList sorts them and hands them to the list, and the list has
 * FillItem set up the cards it lends. A pick comes back through Select, which hides the window
 * before it calls OnHeroSelected. Show clears that callback, so the caller has to set it again
 * after every Show.
 */
#include "game/dialogs/trials/trials_hero_select_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t columns = 3, rows = 4;
constexpr float gap = 6, margin = 20;
constexpr Vector2 card = TrialsHeroSelectItem::CardSize;
// With cards of 280 by 100, the list is 4 * 106 - 6 = 418 high and 3 * 286 + 20 = 878 wide, which
// makes the window 918 wide.
constexpr float listHeight = rows * (card.y + gap) - gap, listWidth = columns * (card.x + gap) + 20;
constexpr float width = listWidth + 2 * margin;

}

TrialsHeroSelectDialog::TrialsHeroSelectDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("trials_hero_select_title"_sym, "Select a Valdrun"), {width, 560}),
      description(engine::AddLabel(*this, game::Text("trials_hero_select_description_text"_sym), "Verdana12",
          {.width = listWidth - 140, .color = TrialsLook::Pale})),
      nobody(engine::AddLabel(*this, game::Text("trials_hero_select_nobody"_sym, "All your heroes are busy"),
          "Zhavarr16", {.color = TrialsLook::Pale})),
      sortLabel(engine::AddLabel(*this, game::Text("ilevel"_sym, "iLevel"), "Verdana14")),
      sortButton(engine::AddButton(
          *this, "Button_SimpleBlue", "", {engine::IsConsole() ? 60.f : 28.f, 28})), // with its prompt
      list(New<engine::ScrollWindow<Hero*, TrialsHeroSelectItem>>())
{
    sortButton->OnClick = Bind<&TrialsHeroSelectDialog::FlipSort>(this);
    if (engine::IsConsole())
        sortButton->SetConsoleButton(engine::GamepadButton::RightTrigger, 20);
    list->LendFromPool(Bind<&TrialsHeroSelectDialog::FillItem>(this));
    addChild(list);
    SetButtonAction(engine::GamepadButton::RightTrigger, Bind<&TrialsHeroSelectDialog::FlipSort>(this));
    const float top = Frame().BottomOfTitleBar() + 14;
    description->SetPosition({margin, top});
    // At least 34 is kept for the description, since the sort row starts 38 above the list and
    // needs the room even beside a short text.
    const float listTop = top + std::max(34.f, std::ceil(description->TextHeight())) + 10;
    const engine::Arrangement sort = engine::Row(6, {sortLabel, sortButton});
    sort.PlaceAt({width - margin - sort.Size().x, listTop - 38});
    list->SetPosition({margin, listTop});
    list->Layout(std::int32_t(listWidth), std::int32_t(listHeight), columns, {gap, gap});
    engine::Arrangement(nobody).PlaceInMiddleOf({margin, listTop, listWidth, listHeight});
    Resize({width, listTop + listHeight + margin + 4});
}

void TrialsHeroSelectDialog::Show(std::vector<Hero*> offered)
{
    heroes = std::move(offered);
    OnHeroSelected = {};
    nobody->SetVisible(heroes.empty());
    FillList();
    list->SetScrollPercent(0, true);
    ShowDialog();
}

void TrialsHeroSelectDialog::FillList()
{
    sortButton->SetIcon(weakestFirst ? "Icon_ScrollUp" : "Icon_ScrollDown");
    // The negated level puts the strongest first. The ID is negated both ways, so equal heroes
    // don't swap when the order flips: levels 50, 70, 70 with IDs 1, 2, 3 give 3, 2, 1, and
    // weakest first 1, 3, 2.
    std::ranges::sort(heroes, std::less(), [this](const Hero* hero) {
        return std::pair(weakestFirst ? hero->AvgILvl() : -hero->AvgILvl(), -hero->Def().ID);
    });
    list->SetItems(heroes, std::int32_t(card.x), std::int32_t(card.y));
    if (engine::IsConsole())
        list->SetScrollPercent(0, true);
    engine::GamepadManager::Instance().RefreshOwner();
}

void TrialsHeroSelectDialog::FillItem(TrialsHeroSelectItem& item, Hero* const& hero)
{
    item.OnItemSelected = Bind<&TrialsHeroSelectDialog::Select>(this);
    item.Init(*hero);
}

void TrialsHeroSelectDialog::FlipSort()
{
    weakestFirst = !weakestFirst;
    FillList();
}

// Sorting has a button of its own.
engine::GamepadElements TrialsHeroSelectDialog::GetAllGamepadElements() const
{
    return engine::GamepadManager::Instance().GetAllChildrenElements(*list);
}

void TrialsHeroSelectDialog::Select(Hero& hero)
{
    // Taken out before anything else runs, so the callback may show this dialog again and set a
    // new OnHeroSelected without losing it here.
    const Callback<void(Hero&)> selected = std::exchange(OnHeroSelected, {});
    Hide();
    selected(hero);
}

}
