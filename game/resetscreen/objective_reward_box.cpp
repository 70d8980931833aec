/*
 * Fills a framed row with the rewards that are meant for display. Items are kept from one call to
 * the next: new ones are made when the row needs more, and spare ones are hidden.
 */
#include "game/resetscreen/objective_reward_box.h"

#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"

namespace game
{

namespace
{

constexpr float padding = 16, gap = 24;

}

ObjectiveRewardBox::ObjectiveRewardBox() : frame(engine::AddPanel(*this, "ContainerBox1")) { }

void ObjectiveRewardBox::Show(std::span<const Ref<AdventureRewardData>> rewards, QuellaneGameInstance& party)
{
    std::size_t shown = 0;
    std::vector<engine::Arrangement> row;
    for (const Ref<AdventureRewardData>& reward : rewards) {
        if (!reward->ShowInDisplay)
            continue;
        // True once every kept item is in use. With 2 items from last time and 3 rewards to
        // display, just the third makes a new one.
        if (shown == items.size()) {
            items.push_back(New<ObjectiveRewardItem>());
            addChild(items.back());
        }
        items[shown]->SetVisible(true);
        items[shown]->Init(*reward, &party);
        row.emplace_back(items[shown++]);
    }
    for (std::size_t i = shown; i < items.size(); ++i)
        items[i]->SetVisible(false);
    size = engine::Framed(frame, padding, engine::Row(gap, row, engine::Across::Start)).PlaceAt({});
}

bool ObjectiveRewardBox::HasAny() const
{
    // Show fills the row from the front, so the first item answers for all.
    return !items.empty() && items.front()->Visible();
}

}
