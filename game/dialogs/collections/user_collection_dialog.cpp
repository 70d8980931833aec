/*
 * Shows a full-screen page made of a header bar above a stat panel, and passes gamepad input to
 * the panel first. Show lays out the page, opens the panel on the account's completion data and
 * then starts the dialog. Unlock and purchase events refresh the panel while the dialog is on
 * screen.
 */
#include "game/dialogs/collections/user_collection_dialog.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

// The panel's constructor takes the header, so the header must be declared before the panel in the
// class: members are initialised in that order.
UserCollectionDialog::UserCollectionDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddBox(*this, {}, CollectionColors::Night)),
      header(New<HeaderBar>()),
      panel(New<StatPanel>(*header))
{
    addChild(panel);
    addChild(header);
    header->OnCloseClicked = Bind<&UserCollectionDialog::Close>(this);
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.HeroSkinUnlocked.Add(Bind<&UserCollectionDialog::Gained>(this));
    events.FamiliarUnlocked.Add(Bind<&UserCollectionDialog::Gained>(this));
    events.PatronShopItemPurchased.Add(Bind<&UserCollectionDialog::Gained>(this));
}

// The shop and the patrons open above the page.
void UserCollectionDialog::Gained()
{
    // The listeners are added once, in the constructor, so events also arrive while the dialog is
    // closed. They can be passed over then, because Show opens the panel afresh.
    if (AttachedToRoot())
        panel->Refresh();
}

void UserCollectionDialog::Show(OstvarsGameController*, DataSummaryHandler* openTo)
{
    // The panel gets its size before Open fills it.
    Layout();
    panel->Open(UserData::Instance().CompletionHandler(), openTo);
    ShowDialog();
}

void UserCollectionDialog::Hide(bool instant)
{
    TrackChallengeToggle::HideToolTip();
    Dialog::Hide(instant);
}

void UserCollectionDialog::Leave()
{
    // A true result means that the filter took the request, so the page stays and it takes a
    // second Leave to hide it. The header's close button goes through Close instead and hides the
    // page at once.
    if (!panel->CloseFilter())
        Hide();
}

void UserCollectionDialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const float scale = DataSummaryUtils::ElementScale(1);
    // At scale 1 on a 1920 by 1080 screen, padding is 16 and banner 96. The header is then 1888
    // wide, top is 128, and the panel gets 1888 by 936, which leaves 16 free below it.
    const auto padding = std::int32_t(16 * scale), banner = std::int32_t(96 * scale);
    DialogWidth = screen.ScreenWidth;
    DialogHeight = screen.ScreenHeight;
    background->Sprite().SetAsBox(DialogWidth, DialogHeight, CollectionColors::Night);
    header->SetPosition({float(padding), float(padding)});
    header->Layout(float(DialogWidth - 2 * padding), float(banner));
    const std::int32_t top = 2 * padding + banner;
    panel->SetPosition({float(padding), float(top)});
    panel->Layout(DialogWidth - 2 * padding, DialogHeight - top - padding);
}

void UserCollectionDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Layout reads the size from EngineSettings and not from the arguments, so the settings must
    // already hold the new resolution. It runs first so that the base class finds the new
    // DialogWidth and DialogHeight.
    Layout();
    Dialog::ResolutionChanged(width, height);
}

// --- Gamepad

engine::GamepadElements UserCollectionDialog::GetAllGamepadElements() const
{
    return panel->GetAllGamepadElements();
}

engine::IGamepadElement* UserCollectionDialog::GetDefaultGamepadElement() const
{
    return panel->GetDefaultGamepadElement();
}

bool UserCollectionDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The base dialog sees a button only if the panel turns it down.
    return panel->OnGamepadOwnerButton(button, mode) || Dialog::OnGamepadOwnerButton(button, mode);
}

bool UserCollectionDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return panel->OnGamepadOwnerAxis(axis, mode, stick);
}

}
