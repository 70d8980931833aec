/*
 * Shows a campaign's sending stones in a square list that grows out of a corner button and shrinks
 * back into it. Init rebuilds entries and the list together, because the list knows its rows just
 * by their index in entries. Open and Close flip isOpen and start a tween from wherever the panel
 * stands, and Grow turns its progress into visibility, alpha, scale and position. Close also
 * reports the first new stone as seen. It reads the campaign for that, so Init has to come before
 * Open.
 */
#include "game/dialogs/trials/trials_messages.h"

#include "engine/display/drawable_button.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_sending_stone_def.h"
#include "game/dialogs/stream/stream_notification.h"
#include "game/dialogs/trials/trials_simple_shapes.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float side = 320, padding = 10, growTime = 0.5f;
constexpr std::int32_t maskLayer = 12;

}

TrialsMessages::TrialsMessages()
    : button(engine::AddButton(*this, "Trials_Shade", "", {ButtonSize, ButtonSize}, {-ButtonSize, -ButtonSize})),
      notification(New<StreamNotification>()),
      panel(New<engine::Drawable>()),
      frame(New<TrialsSimpleBackground>()),
      list(New<engine::ScrollWindow<std::int32_t, TrialsStatusItem>>(maskLayer)),
      measure(New<TrialsStatusItem>())
{
    if (engine::IsConsole())
        button->SetConsoleButton(engine::GamepadButton::R3);
    button->SetName("messages");
    button->SetIcon(UserTrialsHandler::SendingStoneGraphicID, 8);
    button->OnClick = Bind<&TrialsMessages::Open>(this);
    addChild(notification);
    notification->SetPosition({-4, 4 - ButtonSize});
    notification->Pulse(0.8f, 1.1f, 1);
    addChild(panel);
    panel->addChild(frame);
    frame->Layout(std::int32_t(side), std::int32_t(side));
    panel->addChild(list);
    list->LendFromPool(Bind<&TrialsMessages::FillRow>(this));
    list->SetPosition({padding, padding});
    list->Layout(std::int32_t(side - 2 * padding), std::int32_t(side - 2 * padding), 1, {0, 6});
    emptyText = engine::AddLabel(
        *panel, game::Text("trials_campaign_no_sending_stones"_sym, "No Sending Stones"), "Verdana14");
    engine::Arrangement(emptyText).PlaceInMiddleOf({0, 0, side, side});
    // Starts closed: at 0 the panel is invisible and a fifth of its size.
    Grow(0);
}

void TrialsMessages::Init(TrialsCampaignDef& of)
{
    campaign = &of;
    entries.clear();
    // New stones go in first and so stand above the old ones. The entries point at the campaign's
    // own stones, so a changed campaign needs another Init.
    for (const TrialsSendingStoneDef* const stone : campaign->NewSendingStones)
        entries.push_back({stone, true});
    for (const TrialsSendingStoneDef* const stone : campaign->OldSendingStones)
        entries.push_back({stone, false});
    notification->SetVisible(!campaign->NewSendingStones.empty() && !isOpen);
    ShowIfEmpty();
    list->Clear();
    const std::int32_t width = std::int32_t(side - 2 * padding) - list->ScrollBarWidth();
    for (std::int32_t i = 0; i < std::int32_t(entries.size()); ++i) {
        // Rows differ in height, so a spare row is filled exactly as the visible ones will be, and
        // then measured. The width is 300 less the scroll bar.
        FillRow(*measure, i);
        list->AddItem(i, width, std::int32_t(measure->Height()));
    }
    list->Refresh();
    list->ScrollPane().EnsureScrollPositionValid(); // another campaign may have fewer
}

void TrialsMessages::FillRow(TrialsStatusItem& row, const std::int32_t& index)
{
    const Entry& entry = entries[std::size_t(index)];
    row.Init(*entry.stone, entry.isNew);
    row.Layout(std::int32_t(side - 2 * padding) - list->ScrollBarWidth());
}

// --- Opening and closing

void TrialsMessages::Open()
{
    // Sets the flag and tests its old value in one step, so a second call changes nothing.
    if (std::exchange(isOpen, true))
        return;
    button->SetVisible(false);
    notification->SetVisible(false);
    pointer(engine::MouseUpdater::Instance().MouseDown, Bind<&TrialsMessages::Pressed>(this));
    // The time shrinks with the way left, which keeps the speed even. Reopened at 0.4, the panel
    // needs 0.6 * 0.5 = 0.3 instead of 0.5.
    growth.Init(Bind<&TrialsMessages::Grow>(this), engine::SimpleTween::EaseLinear, grown, 1, (1 - grown) * growTime);
    growth.OnFinish = Bind<&TrialsMessages::ShowIfEmpty>(this);
}

void TrialsMessages::Close(bool instant)
{
    if (!std::exchange(isOpen, false))
        return;
    button->SetVisible(true);
    pointer.Clear();
    // A tween still running would go on calling Grow and bring the panel back after an instant
    // close.
    growth.Stop();
    ShowIfEmpty();
    if (instant)
        Grow(0);
    else
        growth.Init(Bind<&TrialsMessages::Grow>(this), engine::SimpleTween::EaseLinear, grown, 0, grown * growTime);
    // Without new stones there is nothing to report. The lambda looks up OnRead when the answer
    // comes, so a callback set in the meantime is the one that runs.
    if (!campaign->NewSendingStones.empty())
        campaign->Handler->SetLastSendingStoneSeen(
            *campaign->NewSendingStones.front(), Bind(this, [this] { OnRead(); }));
}

void TrialsMessages::Pressed(Vector2 place)
{
    if (!frame->ScreenBounds().Contains(place))
        Close();
}

void TrialsMessages::Grow(float part)
{
    grown = part;
    const float scale = 0.2f + 0.8f * part;
    panel->SetVisible(part > 0);
    panel->SetAlpha(part);
    panel->SetScale(scale);
    // Keeps the lower right corner at the origin while the size changes. At part 0.5 the scale is
    // 0.6 and the position -192, and 320 * 0.6 = 192 leads back to 0.
    panel->SetXYUnrounded(-side * scale, -side * scale);
}

// Once the list has its full size.
void TrialsMessages::ShowIfEmpty()
{
    // Depends on the entries, on isOpen and on the tween, so Init, Close and the end of the growth
    // each ask again.
    emptyText->SetVisible(entries.empty() && isOpen && !growth.Active());
}

}
