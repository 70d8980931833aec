/*
 * Shows a row of up to five buttons on a plate and opens the matching dialog or popup on a click.
 * All buttons are made at once, and being in the tree is what marks one as shown: ShowButton adds
 * or removes it, and Arrange then closes the gaps, fits the plate and places the badge and the
 * party marks. Init reads settings and account, may be called again, and hooks the account events
 * only the first time. A new player's row stays hidden until an event reveals it. Two tooltips
 * serve the row, one for hovering and one for notices that stay.
 */
#include "game/hud/bottombar/inventory_button.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar_top_piece.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr std::int32_t gap = 4, padding = 17, plateHeight = 35;
constexpr float iconSize = 30, buttonY = -8;
constexpr std::int32_t areaOfBeginners = 5; // once it is completed, the row shows
// Both arrays are indexed by Place, so their order must follow that enum. The picture of the
// season is set by RefreshSeasonButtonGraphic.
constexpr std::array icons{"Icon_InventoryBag2", "Icon_Familiar", "Icon_BottomBar_MultiParty", "Icon_MusicPlayer", ""};
constexpr std::array names{"inventory button", "familiars button", "parties button", "jukebox button", "season button"};

}

InventoryButton::InventoryButton(OstvarsGameController* controller)
    : controller(controller),
      background(New<BottomBarTopPiece>()),
      unassignedCount(New<engine::Drawable>()),
      hoverToolTip(New<ColoredGameToolTip>()),
      hoverToolTipData(controller),
      infoToolTip(New<ColoredGameToolTip>()),
      infoToolTipData(controller)
{
    background->SetMouseEnabled(false);
    addChild(background);
    for (std::size_t i = 0; i < PlaceCount; ++i) {
        buttons[i] = engine::AddButton(*this, "UI_Inventory_ItemBox", "", {36, 36});
        buttons[i]->SetName(names[i]);
        buttons[i]->SetMinimumClickRegionSize(8);
        buttons[i]->OnClick = Bind(this, [this, i] { Clicked(Place(i)); });
        engine::DrawableEventDispatcher& events = buttons[i]->Background().Events();
        events.MouseEnter.Add(Bind<&InventoryButton::MouseEntered>(this));
        events.MouseExit.Add(Bind<&InventoryButton::MouseLeft>(this));
        // The member icons hides the constant of the same name, hence the two qualified names.
        this->icons[i] = engine::AddIcon(*buttons[i], game::icons[i], {iconSize, iconSize});
        // The icon lies on the button's background, whose events drive the tooltips and the
        // dragging, so it must not take the pointer itself.
        this->icons[i]->SetMouseEnabled(false);
        this->icons[i]->SetMouseChildren(false);
        if (i != Inventory)
            buttons[i]->RemoveFromParent();
    }
    engine::DrawableEventDispatcher& familiars = FamiliarButton().Background().Events();
    familiars.MouseDown.Add(Bind<&InventoryButton::FamiliarsPressed>(this));
    familiars.MouseUp.Add(Bind<&InventoryButton::FamiliarsReleased>(this));
    unassignedCount->SetName("Unassigned Familiars BG");
    unassignedCount->SetMouseEnabled(false);
    unassignedCountText = engine::AddLabel(*unassignedCount, "", "Verdana9", {.at = {2, -1}});
    // Must come before Arrange, which ends in PlacePartyMarks and uses the marks made here.
    AddPartyMarks();
    Arrange();
}

// --- Visibility

void InventoryButton::Init()
{
    const UserData& user = UserData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    // A familiar button that is already shown stays, even if the account doesn't report familiars
    // as discovered. The parties and the jukebox follow their settings in both directions, while
    // the season is only added here.
    ShowButton(Familiars, FamiliarButton().HasParent() || user.FamiliarHandler().Discovered());
    ShowButton(Parties, settings.MultiInstance);
    ShowButton(Jukebox, settings.ShowJukebox);
    if (settings.SeasonsEnabled && user.SeasonsHandler().IsSeasonsDialogAccessible())
        ShowSeasonButton();
    HideForNewPlayer();
    if (!hideSlot) {
        hideSlot = New<FamiliarSlot>(controller->GetFamiliarDisplay());
        hideSlot->SetAsHideSlot();
        addChild(hideSlot);
    }
    // Needed even if no button has changed, because the slot may have just been made and has no
    // place yet.
    Arrange();
    // The exchange sets the flag and returns its old value, so a second Init doesn't add the
    // handlers twice.
    if (!std::exchange(listens, true)) {
        UserEventDispatcher& events = user.EventDispatcher();
        events.FamiliarAssignmentChanged.Add(Bind<&InventoryButton::UpdateFamiliarsCount>(this));
        events.FamiliarUnlocked.Add(Bind<&InventoryButton::FamiliarUnlocked>(this));
        events.InstanceFinishedBGProgress.Add(Bind<&InventoryButton::PartyFinishedProgress>(this));
        events.InstanceDataLoaded.Add(Bind<&InventoryButton::PartyLoaded>(this));
        events.InstanceStarted.Add(Bind<&InventoryButton::PartyStarted>(this));
        events.SwitchingToParty.Add(Bind<&InventoryButton::SwitchingToParty>(this));
        events.TikkorTargetAreaLimitChanged.Add(Bind<&InventoryButton::TargetAreaLimitChanged>(this));
        events.InstanceResetting.Add(Bind<&InventoryButton::PartyResetting>(this));
    }
    // Comes after the buttons are settled, since the party marks are shown only while their button
    // is in the tree.
    CheckCompletedParties();
}

// A chest or a familiar shows that the player isn't new. Otherwise the row waits for the first of
// three events: an area of level 5 or more is completed, the chests are updated, or a familiar is
// unlocked.
void InventoryButton::HideForNewPlayer()
{
    const UserData& user = UserData::Instance();
    if (controller->HasHadAChest() || !user.FamiliarHandler().FamiliarsByID().IsEmpty()) {
        RevealToPlayer();
        return;
    }
    // A hidden row is already listening, so another Init must not add the two handlers again.
    if (!Visible())
        return;
    SetVisible(false);
    controller->ActiveCampaign().EventDispatcher().AreaCompleted.Add(Bind<&InventoryButton::AreaCompleted>(this));
    user.EventDispatcher().ChestsUpdated.Add(Bind<&InventoryButton::RevealToPlayer>(this));
}

void InventoryButton::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    // Completing area 4 changes nothing, 5 or any later one reveals the row.
    if (area.Level() >= areaOfBeginners)
        RevealToPlayer();
}

// Does nothing for a visible row, so several events may call it. The handlers that
// HideForNewPlayer added are dropped here, as they have no more use.
void InventoryButton::RevealToPlayer()
{
    if (Visible())
        return;
    SetVisible(true);
    controller->ActiveCampaign().EventDispatcher().AreaCompleted.Remove(Bind<&InventoryButton::AreaCompleted>(this));
    UserData::Instance().EventDispatcher().ChestsUpdated.Remove(Bind<&InventoryButton::RevealToPlayer>(this));
}

void InventoryButton::FamiliarUnlocked()
{
    ShowFamiliarButton();
    // ShowButton returns early if the button was there already, and then Arrange doesn't update
    // the count.
    UpdateFamiliarsCount();
    RevealToPlayer();
}

// Without a change it returns before any layout. Otherwise the plate gets its new width first, and
// then the action bar is moved, provided there is a UI controller.
void InventoryButton::ShowButton(Place place, bool show)
{
    if (buttons[place]->HasParent() == show)
        return;
    if (show)
        addChild(buttons[place]);
    else
        buttons[place]->RemoveFromParent();
    Arrange();
    if (UIController* const ui = controller->GameScreen().GetUIController())
        ui->UpdateActionBarPosition(); // the row has got another width
}

void InventoryButton::ShowSeasonButton()
{
    RefreshSeasonButtonGraphic();
    ShowButton(Season, true);
}

void InventoryButton::HideSeasonButton()
{
    ShowButton(Season, false);
}

engine::DrawableButton& InventoryButton::SeasonsButton()
{
    return *buttons[Season];
}

void InventoryButton::RefreshSeasonButtonGraphic()
{
    const std::int32_t id = UserData::Instance().SeasonsHandler().GetCurrentSeasonID();
    // For an unknown season the icon keeps the picture it had.
    if (const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(id))
        icons[Season]->SetGraphicByID(season->IconGraphicID);
}

// --- Layout

float InventoryButton::BackgroundWidth() const
{
    return background->BackgroundWidth();
}

// Places the shown buttons from left to right in the order of Place; hidden ones take no room. The
// badge and the party marks are placed last because they depend on the positions of their buttons.
void InventoryButton::Arrange()
{
    auto x = 8.f;
    for (std::size_t i = 0; i < PlaceCount; ++i) {
        if (!buttons[i]->HasParent())
            continue;
        const Vector2 size = buttons[i]->Background().Size();
        buttons[i]->SetPosition({x, buttonY});
        // Centred, then raised by 1: in a button of 36 by 36, an icon of 30 goes to (3, 2).
        icons[i]->SetPosition((size - Vector2{iconSize, iconSize}) / 2 - Vector2{0, 1});
        x += size.x + gap;
    }
    // Takes off the left margin and the gap after the last button, then adds the padding. Two
    // buttons 36 wide leave x at 8 + 40 + 40 = 88, which gives a plate of 88 - 8 - 4 + 17 = 93.
    background->Layout(std::int32_t(x) - 8 - gap + padding, plateHeight);
    if (hideSlot)
        hideSlot->SetPosition(FamiliarButton().Position() + Vector2{2, 2});
    UpdateFamiliarsCount();
    PlacePartyMarks();
}

// --- Clicks and tooltips

void InventoryButton::Clicked(Place place)
{
    GameDialogs& dialogs = GameDialogs::Instance();
    // May be null; then the clicks on familiars and jukebox do nothing. The last branch can only
    // be reached with a controller for the jukebox, as the other places are handled above it.
    UIController* const ui = controller->GameScreen().GetUIController();
    if (place == Inventory) {
        dialogs.ShowInventoryDialog(controller);
        controller->GetTutorialEvents().FireOpenInventory();
    } else if (place == Parties)
        dialogs.ShowInstancesPreviewDialog();
    else if (place == Season)
        dialogs.ShowSeasonsDialog(false);
    else if (ui && place == Familiars)
        ui->ShowFamiliarPopup();
    else if (ui)
        ui->ShowJukeboxPopup();
}

std::string InventoryButton::ToolTipText(Place place) const
{
    if (place == Inventory)
        return game::Text("INVENTORY_TEXT"_sym, "Inventory");
    if (place == Familiars)
        return game::Text("FAMILIARS_TEXT"_sym, "Familiars");
    if (place == Jukebox)
        return game::Text("JUKEBOX_TEXT"_sym, "Jukebox");
    if (place == Season) {
        const std::int32_t id = UserData::Instance().SeasonsHandler().GetCurrentSeasonID();
        const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(id);
        // An unknown season still gets a name made from its number, such as "Season 7".
        return season ? season->Name : base::Concat("Season ", id);
    }
    // Only the parties are left. What their marks report takes the place of the plain name.
    const std::string alert = PartyAlertText();
    return alert.empty() ? game::Text("INVENTORYBUTTON_ADVENTURING_PARTIES_TEXT"_sym, "Adventuring Parties") : alert;
}

void InventoryButton::MouseEntered(engine::Drawable& entered)
{
    // The notice would otherwise lie in the same area as the hover tip, and this also puts a
    // raised row back.
    HideInfoNotification();
    for (std::size_t i = 0; i < PlaceCount; ++i) {
        // The event brings the background and not the button, so the place is found by comparing
        // addresses.
        if (&buttons[i]->Background() != &entered)
            continue;
        hoverToolTipData.Clear();
        hoverToolTipData.BuildFromDescription(ToolTipText(Place(i)));
        hoverToolTip->Init(hoverToolTipData, {.showArrow = true, .reduceSpacing = true});
        hoverToolTip->SetArrow(true, "ToolTip_AboveArrow");
        hoverToolTip->Show(
            *engine::DialogManager::Instance().GetDialogLayer(), icons[i]->ScreenBounds(), ToolTipPosition::Above, 25);
    }
}

void InventoryButton::MouseLeft()
{
    hoverToolTip->Hide();
}

// The notice is a second way to press the given button: a click on it calls that button's Clicked.
// The button must therefore outlive the notice.
void InventoryButton::ShowInfoNotification(std::string_view text, engine::DrawableButton& above)
{
    infoToolTipData.Clear();
    infoToolTipData.BuildFrom(text);
    infoToolTip->Init(infoToolTipData, {.textAlignment = "center", .showArrow = true, .reduceSpacing = true});
    infoToolTip->SetArrow(true, "ToolTip_AboveArrow");
    infoToolTip->SetOnClick(Bind<&engine::DrawableButton::Clicked>(&above));
    infoToolTip->Show(*engine::DialogManager::Instance().UILayer(), above.ScreenBounds(), ToolTipPosition::Above, 25);
    // Show works out a place on the UI layer from screen bounds. That place is kept and converted
    // to the row's own coordinates after the tip has changed its parent, so it doesn't jump.
    const Vector2 place = infoToolTip->Position();
    addChild(infoToolTip); // the tip moves with this button
    infoToolTip->SetPosition(GlobalToLocal(place));
    KeepInfoNotificationReadable();
}

void InventoryButton::KeepInfoNotificationReadable()
{
    engine::Drawable* const layer = Parent();
    if (!layer || !infoToolTip->HasParent())
        return;
    // Remembered only on the first raise. A later call would otherwise store the raised index, and
    // the row would never return to its usual one.
    if (!usualIndex)
        usualIndex = layer->getChildIndex(this);
    layer->setChildIndex(this, -1);
}

void InventoryButton::HideInfoNotification()
{
    infoToolTip->Hide();
    // The exchange empties the stored index, so hiding twice moves the row once. The test asks
    // whether an index is stored, so index 0 is restored too.
    if (const std::optional<std::int32_t> index = std::exchange(usualIndex, {}); index && Parent())
        Parent()->setChildIndex(this, *index);
}

// --- Familiars

void InventoryButton::UpdateFamiliarsCount()
{
    // A hidden button counts as 0, which also spares the constructor from asking for the user
    // data.
    const std::int32_t count
        = FamiliarButton().HasParent() ? UserData::Instance().FamiliarHandler().UnaassignedCount() : 0;
    if (count < 1) {
        unassignedCount->RemoveFromParent();
        return;
    }
    engine::ChangeText(*unassignedCountText, base::Concat(count));
    // The text starts 2 from the left, so 4 more in width leaves 2 on each side. A text of 7.6 by
    // 11.2 gives a box of 11 by 11, whose corner ends 3 short of the button's lower right corner.
    const Vector2 size{std::trunc(unassignedCountText->TextWidth()) + 4, std::trunc(unassignedCountText->TextHeight())};
    unassignedCount->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color{1, 0, 0, 1});
    unassignedCount->SetPosition(
        FamiliarButton().Position() + FamiliarButton().Background().Size() - size - Vector2{3, 3});
    // Added and moved to the end each time, so that it lies above buttons added since.
    addChild(unassignedCount);
    setChildIndex(unassignedCount, -1);
}

// A free familiar can be dragged out of the button.
void InventoryButton::FamiliarsPressed()
{
    // Movement and release are followed through the global mouse updater, because the pointer
    // leaves the button during a drag.
    dragStart = engine::MouseUpdater::Instance().MousePos;
    engine::MouseUpdater::Instance().MouseMove.Add(Bind<&InventoryButton::FamiliarsDragged>(this));
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&InventoryButton::FamiliarsReleased>(this));
}

void InventoryButton::FamiliarsReleased()
{
    engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&InventoryButton::FamiliarsDragged>(this));
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&InventoryButton::FamiliarsReleased>(this));
}

void InventoryButton::FamiliarsDragged(Vector2 pointer)
{
    // A move event without a change of position isn't a drag yet. Listening goes on until the
    // release.
    if (controller->GameInstance().InOfflineMode() || pointer == dragStart)
        return;
    // Stops listening first, so one press begins at most one drag, even if no familiar is free.
    FamiliarsReleased();
    if (FamiliarDef* const familiar = UserData::Instance().FamiliarHandler().GetUnassignedFamiliar())
        controller->GetFamiliarDisplay().BeginDrag(*familiar);
}

}
