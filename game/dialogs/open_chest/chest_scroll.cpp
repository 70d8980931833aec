/*
 * Lists the chests a user can open: a heading row per chest type, followed by a row for each pack
 * of that type with chests left. Init rebuilds the whole list from the chest handler. Rows hold no
 * counts of their own: the scroll window asks FillRow to fill pooled row widgets, and CountOf
 * looks the number up at that moment. A click on a row goes through ChestInfoClicked to the
 * owner's callback, after which the visible counts are read again. The flag hasChests, set while
 * rows are added, decides between the list and the text for an empty one.
 */
#include "game/dialogs/open_chest/chest_scroll.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/open_chest/chest_info.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

ChestScroll::ChestScroll(OpenChestDialog& of)
    : dialog(of),
      noChests(New<engine::DropShadowText>()),
      window(New<engine::ScrollWindow<ChestItemDetails, ChestInfo>>(3)),
      topBlocker(New<Drawable>()),
      bottomBlocker(New<Drawable>())
{
    SetName("ChestScroll");
    noChests->SetText(
        game::Text("CONSOLECHESTSELECTORDISPLAY_YOU_HAVE_TEXT"_sym, "You have no chests, purchase some at the shop."),
        "Zhavarr18", "center");
    window->LendFromPool(Bind<&ChestScroll::FillRow>(this));
    window->RemoveScrollBar();
    window->ScrollPane().OnScroll.Add(Bind<&ChestScroll::ShowArrows>(this));
    // The blockers are added after the window so that they lie over the rows that stick out of it,
    // and the arrows are added after both so that the blockers don't cover them.
    for (Drawable* const part : {static_cast<Drawable*>(noChests.Get()), static_cast<Drawable*>(window.Get()),
             topBlocker.Get(), bottomBlocker.Get()})
        addChild(part);
    scrollUpButton = engine::AddButton(*this, "Button_ScrollArrow", "", {24, 24});
    scrollDownButton = engine::AddButton(*this, "Button_ScrollArrow", "", {24, 24});
    scrollUpButton->SetRotation(90);
    scrollDownButton->SetRotation(-90);
    scrollUpButton->Background().Events().MouseDown.Add(Bind<&ChestScroll::ScrollUp>(this));
    scrollDownButton->Background().Events().MouseDown.Add(Bind<&ChestScroll::ScrollDown>(this));
    scrollUpButton->SetVisible(false);
    scrollDownButton->SetVisible(false);
}

// --- Its rows

void ChestScroll::Init(UserChestHandler& of, OstvarsGameController* forParty)
{
    // Both pointers are kept without ownership, for later clicks, row fills and layouts, so the
    // handler and the controller must outlive their use here.
    chests = &of;
    controller = forParty;
    window->Clear();
    // Has to be reset before ListChests, which only ever turns it on.
    hasChests = false;
    ListChests();
    window->ScrollPane().EnsureScrollPositionValid();
    window->Refresh();
    noChests->SetVisible(!hasChests);
    for (Drawable* const part : {static_cast<Drawable*>(window.Get()), topBlocker.Get(), bottomBlocker.Get()})
        part->SetVisible(hasChests);
    window->SetEnabled(true);
    // Called directly because the arrows also depend on hasChests, which can change without any
    // scrolling.
    ShowArrows(window->ScrollPane());
}

// Builds the rows in order: silver first for a player without resets, then types that are held
// only in packs, then types from the handler's count of single chests. In the restricted case
// below, silver is all that gets listed, and without single silver chests the list stays empty.
void ChestScroll::ListChests()
{
    constexpr std::int32_t silver = ChestTypeDef::SILVER_CHEST_ID;
    const std::int32_t silverCount = chests->GetChestCount(silver, PackMode::SingleChests);
    // The lesson on chests may still wait for another one when the player has opened some.
    const bool isFirstChest = controller && !controller->HasOpenedAChest() && silverCount > 0
        && controller->GetUserData().StatHandler().TreasureChestsOpened == 0;
    if (!controller || isFirstChest) {
        if (silverCount > 0)
            AddNonPackChests(silver, silverCount);
        return;
    }
    const bool silverFirst = controller->HasNoResets() && silverCount > 0;
    if (silverFirst)
        AddNonPackChests(silver, silverCount);

    // A type with single chests gets its packs from AddNonPackChests, so taking them here as well
    // would list them twice.
    std::vector<ChestPack*> packs; // of types without single chests
    for (ChestPack* const pack : chests->ChestPacks())
        if (pack->ChestsRemaining() > 0 && chests->GetChestCount(pack->ChestType->ID, PackMode::SingleChests) == 0)
            packs.push_back(pack);
    // Sorting brings packs of one type together, which the loop below relies on to give each type
    // one heading. Packs with type IDs 5, 3, 5 become 3, 5, 5 and make two groups. The stable sort
    // keeps the handler's order within a type.
    std::ranges::stable_sort(packs, {}, [](const ChestPack* pack) { return pack->ChestType->ID; });
    for (auto first = packs.begin(); first != packs.end();) {
        const auto next
            = std::find_if(first, packs.end(), [&](ChestPack* pack) { return pack->ChestType != (*first)->ChestType; });
        AddRow(*(*first)->ChestType, nullptr, false);
        AddPacks({first, next});
        first = next;
    }
    // Silver is skipped if it was already put at the top.
    for (const auto& [typeID, count] : chests->NonPackChestCounts())
        if (typeID != silver || !silverFirst)
            AddNonPackChests(typeID, count);
}

// Adds the heading of a type and then its packs that aren't used up. An ID without a definition
// adds nothing. A count of 0 still gets a heading, but doesn't by itself make the list count as
// filled.
void ChestScroll::AddNonPackChests(std::int32_t typeID, std::int32_t count)
{
    ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID);
    if (!type)
        return;
    AddRow(*type, nullptr, false);
    hasChests |= count > 0;
    std::vector<ChestPack*> packs = chests->GetChestPacksByChestTypeID(typeID);
    std::erase_if(packs, [](const ChestPack* pack) { return pack->ChestsRemaining() < 1; });
    AddPacks(packs);
}

void ChestScroll::AddPacks(const std::vector<ChestPack*>& of)
{
    for (ChestPack* const pack : of)
        AddRow(*pack->ChestType, pack, pack == of.back());
    // An empty list leaves the flag as it was, so a heading alone doesn't hide the text for having
    // no chests.
    hasChests |= !of.empty();
}

// The 0 is no real count, since FillRow passes the current one from CountOf when the row is shown.
void ChestScroll::AddRow(ChestTypeDef& type, ChestPack* pack, bool isLastPack)
{
    ChestItemDetails details(type, 0, pack);
    details.IsLastPack = isLastPack;
    window->AddItem(std::move(details), RowWidth(), WindowItemScrollSpacing);
}

std::int32_t ChestScroll::RowWidth() const
{
    return windowWidth - window->ScrollBarWidth();
}

std::int32_t ChestScroll::CountOf(const ChestItemDetails& details) const
{
    return details.IsPack() ? details.Pack->ChestsRemaining()
                            : chests->GetChestCount(details.Def->ID, PackMode::SingleChests);
}

void ChestScroll::FillRow(ChestInfo& row, const ChestItemDetails& details)
{
    row.SetChestType(details, CountOf(details), controller);
    // Set on each fill, together with type and size, because a pooled row may have served another
    // entry before.
    row.OpenClicked = Bind<&ChestScroll::ChestInfoClicked>(this);
    row.Layout(RowWidth(), WindowItemHeight);
}

// Renews counts in place and neither adds nor removes rows. A type or pack that has run out keeps
// its row until the next Init.
void ChestScroll::UpdateChests()
{
    for (ChestInfo* const row : window->ShownRows())
        if (const std::optional<ChestItemDetails> details = row->Details())
            row->SetChestType(*details, CountOf(*details), controller);
}

void ChestScroll::ChestInfoClicked(const ChestItemDetails& details)
{
    // Clicks are dropped while the dialog is busy.
    if (!dialog.IsIdle())
        return;
    ChestClicked(*details.Def, details.Pack);
    UpdateChests();
}

// --- Layout and arrows

void ChestScroll::Layout(std::int32_t width, std::int32_t height)
{
    // Stored before Init, because RowWidth derives the width of every new row from it.
    windowWidth = width;
    window->Layout(width, height);
    // Rows get their width when they are added, so a new size means building the list again.
    // Before the first Init there is nothing to build from.
    if (chests)
        Init(*chests, controller);
    topBlocker->Sprite().SetAsBox(width, WindowItemHeight, Color::Clear);
    topBlocker->SetPosition({0, -float(WindowItemHeight)});
    bottomBlocker->Sprite().SetAsBox(width, WindowItemHeight, Color::Clear);
    bottomBlocker->SetPosition({0, float(height)});
    constexpr float edge = 12;
    // The width comes before the position, since the wrapped text's height is needed to centre it.
    noChests->SetTextAreaWidth(float(width) - 2 * edge);
    noChests->SetPosition({edge, std::floor((float(height) - noChests->TextHeight()) / 2)});
    // The arrows are rotated around their corners and fit exactly above and below the list.
    const float size = scrollUpButton->Background().Width(), middle = float(width) / 2;
    // In a list 200 wide with buttons of 24, the corners are at 88 and 112. The two turn in
    // opposite directions, so both arrows cover 88 to 112.
    scrollUpButton->SetPosition({middle - size / 2, 0});
    scrollDownButton->SetPosition({middle + size / 2, float(height)});
}

// Hides the arrow for a direction in which there is nothing left to scroll, and both if the list
// is empty or fits.
void ChestScroll::ShowArrows(engine::ScrollPaneBase& pane)
{
    const bool scrolls = hasChests && pane.GetScrollHeight() > 0;
    const float at = window->GetScrollPercent();
    scrollUpButton->SetVisible(scrolls && at > 0);
    scrollDownButton->SetVisible(scrolls && at < 1);
}

void ChestScroll::ScrollUp()
{
    window->ScrollPane().ScrollUpOneItem();
}

void ChestScroll::ScrollDown()
{
    window->ScrollPane().ScrollDownOneItem();
}

}
