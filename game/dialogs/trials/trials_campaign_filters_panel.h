#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Lets only campaigns pass in which one of the ticked trials is open. It closes when the pointer leaves it behind.
class TrialsCampaignFiltersPanel : public engine::Drawable
{
public:
    TrialsCampaignFiltersPanel();
    void Init(const UserTrialsHandler& handler); // keeps the ticks
    bool Check(const TrialsCampaignDef& campaign) const;
    Callback<void()> OnFiltersChanged;

    void SetOpen(bool to);
    bool IsOpen() const { return Visible(); }

private:
    void TickChanged() { OnFiltersChanged(); }
    void PointerMoved(Vector2 place);

    Ref<engine::Drawable> frame;
    std::vector<std::pair<TrialsRoleDef*, Ref<TitledCheckbox>>> boxes;
    base::Subscriptions pointer; // while it is open
};

}
