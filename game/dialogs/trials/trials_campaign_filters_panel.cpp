/*
 * Keeps one checkbox for each distinct role of the handler and tells through Check whether a
 * campaign passes the ticked ones. Init may run again: known roles keep their box, new ones get a
 * row below. While the panel is open and not on a console, it listens to the mouse and closes
 * itself once the pointer is too far off.
 */
#include "game/dialogs/trials/trials_campaign_filters_panel.h"

#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float padding = 14, step = 34, leastWidth = 230, promptWidth = 70;
constexpr float reach = 50; // how far away the pointer may be

}

TrialsCampaignFiltersPanel::TrialsCampaignFiltersPanel() : frame(engine::AddPanel(*this, "Trials_Frame"))
{
    SetVisible(false);
}

void TrialsCampaignFiltersPanel::Init(const UserTrialsHandler& handler)
{
    for (TrialsRoleDef* const role : handler.Roles()) {
        // A second box for the same role would double its row.
        if (std::ranges::find(boxes, role, [](const auto& box) { return box.first; }) != boxes.end())
            continue;
        const auto box = New<TitledCheckbox>(TitledCheckbox::TitleSide::Right);
        box->Init(role->Name, "Zhavarr14");
        box->Layout();
        box->OnClick = Bind<&TrialsCampaignFiltersPanel::TickChanged>(this);
        addChild(box);
        // The box is not in the list yet, so the size is its own row: the third one stands at 14 +
        // 34 * 2 = 82.
        box->SetPosition({padding, padding + step * float(boxes.size())});
        boxes.emplace_back(role, box);
    }
    float width = leastWidth;
    for (const auto& [role, box] : boxes)
        width = std::max(width, box->Width() + 2 * padding);
    frame->SetWidth(width + (engine::IsConsole() ? promptWidth : 0));
    frame->SetHeight(2 * padding + step * float(boxes.size()) - 6);
}

bool TrialsCampaignFiltersPanel::Check(const TrialsCampaignDef& campaign) const
{
    // Without a single tick, every campaign passes.
    const auto isTicked = [](const auto& box) { return box.second->Selected(); };
    return std::ranges::none_of(boxes, isTicked) || std::ranges::any_of(boxes, [&](const auto& box) {
        return isTicked(box) && !campaign.GetRolePlayer(*box.first);
    });
}

void TrialsCampaignFiltersPanel::SetOpen(bool to)
{
    if (to == Visible())
        return;
    SetVisible(to);
    engine::GamepadManager::Instance().RefreshOwner();
    // Dropped on opening as well as on closing, so that the mouse is followed at most once.
    pointer.Clear();
    if (to && !engine::IsConsole())
        pointer(engine::MouseUpdater::Instance().MouseMove, Bind<&TrialsCampaignFiltersPanel::PointerMoved>(this));
}

void TrialsCampaignFiltersPanel::PointerMoved(Vector2 place)
{
    const Rect bounds = frame->ScreenBounds();
    if (!Rect{bounds.x - reach, bounds.y - reach, bounds.width + 2 * reach, bounds.height + 2 * reach}.Contains(place))
        SetOpen(false);
}

}
