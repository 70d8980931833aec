/*
 * Gathers buffs in a bar, one item with a count for each ID, and activates them all on one click.
 * Init has to come before any click, since ActivateClicked uses the controller and both buttons
 * call the owner's callbacks. Add and Clear end in Layout, which decides what is shown and what is
 * only counted.
 */
#include "game/dialogs/buff_item_queue.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/buff_item.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr Vector2 size{820, 100}, buttonSize{110, 60};
constexpr float margin = 20, gap = 5;
// Limits kinds, not single potions.
constexpr std::size_t mostShown = 9;

}

BuffItemQueue::BuffItemQueue()
    : frame(engine::AddPanel(*this, "BGStandard", {0, 0, size.x, size.y})),
      more(engine::AddLabel(*this, "", "Zhavarr26"))
{
    const auto activate = engine::AddButton(
        *this, "Button_SimpleGreen", game::Text("activate_exclamation"_sym, "ACTIVATE!"), buttonSize);
    const auto clear = engine::AddButton(*this, "Button_SimpleRed", game::Text("CLEAR_TEXT"_sym, "CLEAR"), buttonSize);
    activate->OnClick = Bind<&BuffItemQueue::ActivateClicked>(this);
    clear->OnClick = Bind<&BuffItemQueue::ClearClicked>(this);
    // The spring takes up the free space and pushes both buttons to the right end.
    engine::Row(10, {engine::Spring(), clear, activate}).PlaceIn({margin, 0, size.x - 2 * margin, size.y});
}

void BuffItemQueue::Init(OstvarsGameController& party, Callback<void()> activated, Callback<void()> cleared)
{
    controller = &party;
    onActivated = std::move(activated);
    onCleared = std::move(cleared);
}

void BuffItemQueue::Add(BuffDef& buff)
{
    // Compares IDs, so a second potion of a kind raises the count instead of adding an item.
    const auto same = std::ranges::find_if(items, [&](const Ref<BuffItem>& item) { return item->Def().ID == buff.ID; });
    if (same != items.end())
        (*same)->SetCount((*same)->Count() + 1);
    else {
        items.push_back(New<BuffItem>(buff));
        addChild(items.back());
    }
    Layout();
}

void BuffItemQueue::Layout()
{
    // Sums potions, not items: with eleven kinds, of which the last two have counts of 3 and 1,
    // the label reads "+4".
    std::int32_t hidden = 0;
    std::vector<engine::Arrangement> row;
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->SetVisible(i < mostShown);
        if (i < mostShown)
            row.emplace_back(items[i]);
        else
            hidden += items[i]->Count();
    }
    more->SetVisible(hidden > 0);
    engine::ChangeText(*more, base::Concat("+", hidden));
    row.emplace_back(more);
    row.push_back(engine::Spring());
    engine::Row(gap, row).PlaceIn({10, 0, size.x, size.y});
}

void BuffItemQueue::ActivateClicked()
{
    // Loops over a copy, so a change to items during an activation can't upset the loop. The bar
    // isn't emptied here; that is left to the owner.
    for (const Ref<BuffItem>& item : std::vector(items))
        UserData::Instance().BuffHandler().UserActivateBuff(*controller, item->Def().ID, true, item->Count(), true);
    onActivated();
}

void BuffItemQueue::ClearClicked()
{
    Clear();
    onCleared();
}

void BuffItemQueue::Clear()
{
    // items is empty before the loop starts, while the exchanged list keeps each item alive until
    // it is removed. The use count belongs to the shared definition, so it has to be reset there.
    for (const Ref<BuffItem>& item : std::exchange(items, {})) {
        item->Def().BuffUseCount = 0;
        removeChild(item);
    }
    Layout();
}

}
