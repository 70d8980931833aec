/*
 * Builds the row of buttons, chooses which of them are visible, and runs the one tooltip that
 * serves both descriptions and notices. Init prepares each run: it sets visibility, lays the row
 * out again and checks for notices. ShowToolTip records what it shows in shown, while covered and
 * waiting keep a notice that the pointer or the open information menu has displaced. The last part
 * makes the reset button glow and reminds the player once the objective is complete. A glow or a
 * fade raises the count of unbakeable components while it runs, so each start needs exactly one
 * matching end.
 */
#include "game/hud/topbar/dps_box_menu.h"

#include "engine/app/screen_controller.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/button_glow_effect.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/campaign_map/trials_waiting_notification.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/colored_game_tool_tip.h"

namespace game
{

using engine::DrawableButton;
using engine::MouseUpdater;
namespace Utils = engine::Utils;

namespace
{

// The constructor adds exactly ten items; with one more, a fully visible row would run past the
// right margin.
constexpr std::int32_t mostItems = 10; // as many as fit into the menu
constexpr float margin = 8;
constexpr std::int32_t chestButtonLevel = 5; // completing this area gives the first chest
constexpr float glowTime = 1.5f, glowStrength = 0.5f;
constexpr std::int32_t resetMinWidth = 150;

}

// --- The row

DPSBoxMenu::DPSBoxMenu(OstvarsGameController& controller)
    : controller(controller),
      shopGlow(New<engine::ButtonGlowEffect>()),
      resetGlow(New<engine::ButtonGlowEffect>()),
      toolTipData(&controller),
      toolTip(New<ColoredGameToolTip>())
{
    SetName("DPS box menu");
    // The order of these calls is the order on the screen. Each item gets either a method that
    // makes its text or a fixed name.
    AddItem("Icon_Settings", &DPSBoxMenu::MainMenuClicked, nullptr, game::Text("main_menu_text"_sym, "Main Menu"));
    subMenuButton = AddItem("Icon_InfoSubMenu", &DPSBoxMenu::SubMenuClicked, &DPSBoxMenu::InfoText);
    shopButton = AddItem("Icon_Store", &DPSBoxMenu::ShopClicked, &DPSBoxMenu::ShopText);
    chestButton = AddItem("Icon_Chests", &DPSBoxMenu::ChestsClicked, &DPSBoxMenu::ChestsText);
    blessingsButton = AddItem("Icon_Divine", &DPSBoxMenu::BlessingsClicked, &DPSBoxMenu::BlessingsText);
    timeGateButton = AddItem("UI_TimeGateIcon", &DPSBoxMenu::TimeGatesClicked, &DPSBoxMenu::TimeGatesText);
    patronButton = AddItem("Icon_Patron", &DPSBoxMenu::PatronsClicked, nullptr, game::Text("patrons"_sym, "Patrons"));
    trialsButton = AddItem("Icon_TrialsofZhavarr", &DPSBoxMenu::TrialsClicked, &DPSBoxMenu::TrialsText);
    forgeButton = AddItem("Icon_LegendaryForge", &DPSBoxMenu::ForgeClicked, &DPSBoxMenu::ForgeText);
    resetButton = AddItem("Icon_Prestige", &DPSBoxMenu::ResetClicked, &DPSBoxMenu::ResetText);
    // The glows attach to buttons, so they come after the items are made.
    shopGlow->Init(*shopButton);
    resetGlow->Init(*resetButton);
}

// Makes a button with its icon and stores both in items, whose reference keeps the returned plain
// pointer valid. With an empty name the text method must be given, since ShowToolTip then calls
// it.
DrawableButton* DPSBoxMenu::AddItem(
    std::string_view icon, void (DPSBoxMenu::*clicked)(), std::string (DPSBoxMenu::*text)(), std::string name)
{
    const Ref<DrawableButton> button = engine::AddButton(*this, "Button_SimpleBlue", "", {36, 36});
    button->SetName(std::string(icon));
    button->SetMinimumClickRegionSize(40);
    button->ClicksAfterLongPress = false;
    button->OnClick = Bind(this, [this, clicked] { (this->*clicked)(); });
    engine::DrawableEventDispatcher& events = button->Background().Events();
    events.MouseEnter.Add(Bind<&DPSBoxMenu::PointerEntered>(this));
    events.MouseDown.Add(Bind<&DPSBoxMenu::PointedAt>(this));
    events.MouseExit.Add(Bind<&DPSBoxMenu::PointerLeft>(this));
    const Ref<engine::UniformScaledGraphic> picture = engine::AddIcon(*button, icon, {20, 20}, {2, 1});
    // The pointer events are bound to the button's background, so the picture above it must not
    // catch the pointer.
    picture->SetMouseEnabled(false);
    items.push_back({button, picture, text, std::move(name)});
    return button;
}

void DPSBoxMenu::Init(ActiveCampaignData& campaign)
{
    const GameSettings& settings = GameSettings::Instance();
    const UserData& user = controller.GetUserData();
    // Without rules the party may leave; with rules, NoAbandon decides. It governs both the patron
    // and the reset button.
    const bool mayLeave = !campaign.CurrentRules() || !campaign.CurrentRules()->NoAbandon;
    timeGateButton->SetVisible(user.TimeGateHandler().TimeGatesEnabled());
    patronButton->SetVisible(settings.PatronSystemEnabled && mayLeave);
    trialsButton->SetVisible(settings.TrialsSystemEnabled && settings.TrialsSystemUnlocked);
    forgeButton->SetVisible(settings.LegendarySystemEnabled && settings.TrialsSystemUnlocked);
    resetButton->SetVisible(mayLeave);
    blessingsButton->SetVisible(user.StatHandler().Resets != 0);
    chestButton->SetVisible(chestObtained || controller.HasOpenedAChest() || controller.HasHadAChest());
    // Init runs again for each run, so the handler is removed first, lest it be registered twice.
    // It is needed just while the chest button is still hidden.
    campaign.EventDispatcher().AreaCompleted.Remove(Bind<&DPSBoxMenu::AreaCompleted>(this));
    if (!chestButton->Visible())
        campaign.EventDispatcher().AreaCompleted.Add(Bind<&DPSBoxMenu::AreaCompleted>(this));
    // These handlers stay registered from run to run, so the flag lets them be added on the first
    // Init alone.
    if (!std::exchange(listensToScreens, true)) {
        engine::ScreenController& screens = controller.GameScreen().GetScreenController();
        screens.OnScreenHidden.Add(Bind<&DPSBoxMenu::ScreenHidden>(this));
        screens.OnScreenShown.Add(Bind<&DPSBoxMenu::ScreenShown>(this));
        controller.GetUserData().ShopHandler().AddFreeClaimActions({}, Bind<&DPSBoxMenu::CheckFreeShopItem>(this));
    }
    // Before the first Layout the width is 0 and there is nothing to arrange. Later the row must
    // close up around buttons that have appeared or gone.
    if (width > 0)
        Layout(width, height);
    CheckNotices();
}

void DPSBoxMenu::Clear()
{
    shopTimer.Stop();
    timeGateTimer.Stop();
}

void DPSBoxMenu::AreaCompleted(ActiveCampaignData& campaign, AreaLevel& area)
{
    // Without an earlier chest, completing area 4 returns here, while area 5 goes on to show the
    // button.
    if (!chestObtained && !controller.HasOpenedAChest() && area.Level() < chestButtonLevel)
        return;
    chestObtained = true;
    // The button now stays visible, so later areas need no check.
    campaign.EventDispatcher().AreaCompleted.Remove(Bind<&DPSBoxMenu::AreaCompleted>(this));
    IncrementUnbakeableComponents();
    chestButton->SetVisible(true);
    Layout(width, height);
    DecrementUnbakeableComponents();
}

// Places the visible buttons side by side, each sized as if all ten were there, so hidden ones
// leave room at the right end instead of widening the others.
void DPSBoxMenu::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = toWidth;
    height = toHeight;
    // Taken before the buttons move, to tell at the end whether the tooltip still points at the
    // right place.
    const Rect pointedAt = shown.Button ? shown.Button->GetBoundsInParent() : Rect();
    const float gap = engine::EngineSettings::Instance().ScreenHeight >= 1080 ? 4 : 1;
    // At width 600 and a gap of 1 this is (600 - 16 - 9) / 10 = 57.5. Buttons are then 57 wide and
    // stand at 8, 66.5, 125 and so on, as x advances by the unrounded size.
    const float size = (float(width) - 2 * margin - (mostItems - 1) * gap) / mostItems;
    const auto whole = std::int32_t(size);
    float x = margin;
    for (const Item& item : items) {
        if (!item.Button->Visible())
            continue;
        item.Button->SetDimensions(whole, whole);
        item.Button->SetPosition({x, std::floor((float(height) - size) / 2)});
        item.Icon->SetSize(float(whole - 4), float(whole - 4), 2);
        x += size + gap;
    }
    shopGlow->Resize();
    resetGlow->Resize();
    // A fading tooltip is left where it is. One that is shown again gets its full time anew.
    if (toolTip->Active() && !fades && shown.Button->GetBoundsInParent() != pointedAt)
        ShowToolTip(*shown.Button, std::string(shown.Text), shown.Time, shown.HideInstant);
}

Vector2 DPSBoxMenu::ChestButtonPosition() const
{
    const Rect button = chestButton->Background().ScreenBounds();
    return button.Position() + Vector2{button.width / 2, button.height / 2 + 5};
}

void DPSBoxMenu::GameScreenShown()
{
    CheckNotices();
}

// --- What the buttons open

void DPSBoxMenu::MainMenuClicked()
{
    GameDialogs::Instance().ShowMainMenuDialog(&controller);
}

void DPSBoxMenu::SubMenuClicked()
{
    OnSubMenuClicked();
}

void DPSBoxMenu::StopShopGlow()
{
    // The glow was counted once when it started, so a call without a glow must not lower the
    // count.
    if (!shopGlow->IsActive())
        return;
    shopGlow->StopGlow();
    DecrementUnbakeableComponents();
}

void DPSBoxMenu::ShopClicked()
{
    GameDialogs::Instance().ShowShopDialog("dps_menu_shop_button", &controller, {.category = "recommend"_sym});
    controller.GetTutorialEvents().FireShopClicked();
    StopShopGlow();
}

void DPSBoxMenu::ChestsClicked()
{
    GameDialogs::Instance().ShowOpenChestDialog(&controller);
}

void DPSBoxMenu::BlessingsClicked()
{
    GameDialogs::Instance().ShowBlessingsDialog(&controller);
}

void DPSBoxMenu::TimeGatesClicked()
{
    GameDialogs::Instance().ShowCampaignMapDialog(
        &controller, &controller.GameInstance().ObjectiveHandler(), {}, true, true);
}

void DPSBoxMenu::PatronsClicked()
{
    GameDialogs::Instance().ShowPatronDialog(&controller);
}

void DPSBoxMenu::TrialsClicked()
{
    GameDialogs::Instance().ShowTrialsDialog();
}

void DPSBoxMenu::ForgeClicked()
{
    GameDialogs::Instance().ShowLegendaryDialog(nullptr);
}

// --- The tooltip

const DPSBoxMenu::Item& DPSBoxMenu::ItemOf(const DrawableButton& button) const
{
    // The button must belong to this row, as the result is dereferenced at once.
    return *std::ranges::find(items, &button, [](const Item& item) { return item.Button.Get(); });
}

// Shows either a notice, when a text is given, or the button's own description. The rest of the
// class tells the two apart by whether shown.Text is empty, so a notice must never be passed with
// an empty text.
void DPSBoxMenu::ShowToolTip(DrawableButton& button, std::string_view text, float showTime, bool hideInstant)
{
    if (!button.Visible())
        return;
    if (!text.empty() && IsSubMenuOpen()) { // it would cover the open menu
        // There is one place to wait, so a later notice replaces an earlier one. SubMenuClosed
        // takes it up again.
        waiting = {&button, std::string(text), showTime, hideInstant};
        return;
    }
    const Item& item = ItemOf(button);
    // The given text comes first, then the item's fixed name; if both are empty, the item's method
    // makes the text.
    const std::string_view plain = text.empty() ? item.Name : text;
    toolTipData.Clear();
    if (plain.empty())
        toolTipData.BuildFromItemListDescription(
            (this->*item.Text)(), &button == resetButton ? std::optional(resetMinWidth) : std::nullopt);
    else
        toolTipData.BuildFromDescription(plain);
    // Gold and completed areas matter just while the reset button's own text is up; whatever else
    // is shown ends the listening.
    ListenForReset(plain.empty() && &button == resetButton);
    // A fade still running from the last tooltip would otherwise end by hiding this one.
    EndFade();
    IncrementUnbakeableComponents();
    toolTip->Init(toolTipData, {.showArrow = true, .reduceSpacing = true});
    toolTip->SetBackground("BGThin");
    toolTip->SetArrow(true, "ToolTip_AboveArrow");
    // A click is bound for notices alone; a description has nothing to open.
    if (!text.empty())
        toolTip->SetOnClick(Bind<&DPSBoxMenu::NoticeClicked>(this));
    toolTip->Show(*this, button.GetBoundsInParent(), ToolTipPosition::Below, 15); // the heroes begin right below
    // A notice that must stay hidden is still set up and recorded, so SetNoticesVisible can reveal
    // it later.
    toolTip->SetVisible(text.empty() || noticesVisible);
    DecrementUnbakeableComponents();
    // The timer may still belong to the previous tooltip and would cut this one short. With the
    // default of -1 none is started.
    toolTipTimer.Stop();
    if (showTime > 0)
        toolTipTimer.Start(showTime, Bind(this, [this, hideInstant] { HideToolTip(hideInstant); }));
    shown = {&button, std::string(text), showTime, hideInstant};
}

void DPSBoxMenu::SubMenuClosed()
{
    // IsSubMenuOpen must already return false here, or ShowToolTip would put the notice back into
    // waiting.
    const Shown notice = std::exchange(waiting, {});
    if (!notice.Button)
        return;
    if (toolTip->Active() && !fades && shown.Text.empty()) // the pointer is on a button
        covered = notice;
    else
        ShowToolTip(*notice.Button, notice.Text, notice.Time, notice.HideInstant);
}

void DPSBoxMenu::SetNoticesVisible(bool to)
{
    if (std::exchange(noticesVisible, to) == to)
        return;
    IncrementUnbakeableComponents();
    // A button's own text stays visible either way.
    toolTip->SetVisible(shown.Text.empty() || to);
    DecrementUnbakeableComponents();
}

// Hides at once or by a fade that ends in HideNow. It leaves shown as it is, because ScreenShown
// may need it to bring the tooltip back.
void DPSBoxMenu::HideToolTip(bool instant)
{
    if (!toolTip->Active())
        return;
    toolTipTimer.Stop();
    ListenForReset(false);
    if (instant)
        return HideNow();
    // A second call during a fade starts again from the current alpha but must not raise the count
    // twice.
    if (!std::exchange(fades, true))
        IncrementUnbakeableComponents();
    toolTipFade.Init(
        Bind<&engine::Drawable::SetAlpha>(toolTip.Get()), engine::SimpleTween::EaseLinear, toolTip->Alpha(), 0, 1);
    toolTipFade.OnFinish = Bind<&DPSBoxMenu::HideNow>(this);
}

void DPSBoxMenu::HideNow()
{
    // Held until after EndFade, so that the count doesn't drop to its former value before the
    // tooltip is hidden and its alpha restored.
    IncrementUnbakeableComponents();
    toolTip->Hide();
    EndFade();
    DecrementUnbakeableComponents();
}

void DPSBoxMenu::EndFade()
{
    // Serves a finished fade as well as an interrupted one. Alpha returns to 1 for the next
    // tooltip, and fades tells whether there is a count to give back.
    toolTipFade.Stop();
    toolTip->SetAlpha(1);
    if (std::exchange(fades, false))
        DecrementUnbakeableComponents();
}

// Hovering does nothing while the information menu is open, but a press still shows the
// description, since MouseDown is bound to PointedAt directly.
void DPSBoxMenu::PointerEntered(engine::Drawable& background)
{
    if (!IsSubMenuOpen()) // the tooltip would cover it
        PointedAt(background);
}

void DPSBoxMenu::PointedAt(engine::Drawable& background)
{
    // Keeps a visible notice for PointerLeft. If a description is up, covered stays as it is, so
    // moving on or pressing the button doesn't lose the notice.
    if (toolTip->Active() && !fades && !shown.Text.empty())
        covered = shown;
    const auto item = std::ranges::find(items, &background, [](const Item& i) { return &i.Button->Background(); });
    ShowToolTip(*item->Button, {});
    // Entering and then pressing a button both come through here, so removing first keeps a single
    // registration.
    MouseUpdater::Instance().MouseUp.Remove(Bind<&DPSBoxMenu::Released>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&DPSBoxMenu::Released>(this));
}

void DPSBoxMenu::PointerLeft()
{
    // Emptied before anything is shown, so that each notice comes back once.
    const Shown notice = std::exchange(covered, {});
    MouseUpdater::Instance().MouseUp.Remove(Bind<&DPSBoxMenu::Released>(this));
    if (!shown.Text.empty())
        return; // a notice has come since
    // The screen was hidden while a description was up. The pointer has left since, so what
    // returns with the screen is the covered notice, or nothing if there was none.
    if (returnsWithScreen) {
        returnsWithScreen = notice.Button;
        shown = notice;
    } else if (notice.Button)
        ShowToolTip(*notice.Button, notice.Text, notice.Time, notice.HideInstant);
    else
        HideToolTip(true);
}

void DPSBoxMenu::Released()
{
    // Dropped before hiding, so after a click PointerLeft finds no notice to bring back.
    covered = {};
    HideToolTip(true);
    MouseUpdater::Instance().MouseUp.Remove(Bind<&DPSBoxMenu::Released>(this));
}

void DPSBoxMenu::ScreenHidden(engine::GameScreen* screen)
{
    if (screen != &controller.GameScreen() || !toolTip->Active())
        return;
    HideToolTip(true);
    // Recorded just when a tooltip was up; shown still holds what to bring back.
    returnsWithScreen = true;
}

void DPSBoxMenu::ScreenShown(engine::GameScreen* screen)
{
    // The screen is compared first, so another screen's appearance doesn't use up the flag.
    if (screen == &controller.GameScreen() && std::exchange(returnsWithScreen, false))
        ShowToolTip(*shown.Button, std::string(shown.Text), shown.Time, shown.HideInstant);
}

// --- Notices. The last one that applies stays.

void DPSBoxMenu::CheckNotices()
{
    if (engine::IsConsole())
        return;
    // Each check shows its own notice or withdraws it, and withdrawing leaves other buttons'
    // notices alone. With a free item and a trial both due, the trial's notice replaces the
    // shop's.
    CheckFreeShopItem();
    CheckTimeGates();
    CheckTrials();
    if (GuideQuestHandler::UserHasUnclaimedQuests())
        ShowQuestClaimAvailable();
    else
        WithdrawNotice(*subMenuButton);
}

// Removes the button's notice wherever it may be: set aside, on the screen, or due to return with
// the screen. The button's own description is left up.
void DPSBoxMenu::WithdrawNotice(const DrawableButton& button)
{
    for (Shown* const notice : {&covered, &waiting})
        if (notice->Button == &button)
            *notice = {};
    if (shown.Button != &button || shown.Text.empty())
        return;
    // Otherwise ScreenShown would bring the withdrawn notice back.
    returnsWithScreen = false;
    HideToolTip(true);
}

void DPSBoxMenu::CheckFreeShopItem()
{
    const std::int32_t wait = controller.GetUserData().ShopHandler().TimeToFreeClaim();
    // The check sets its own next run: a wait of 90 brings it back after 90 seconds, while 0 or a
    // negative wait means one hour.
    shopTimer.Start(wait > 0 ? float(wait) : Utils::OneHourInSeconds, Bind<&DPSBoxMenu::CheckFreeShopItem>(this),
        engine::Repeat::Once, engine::FrameTime::Real);
    // Just a wait of exactly 0 counts as available.
    if (wait != 0) { // perhaps it was claimed in a shop that a key or a dialog opened
        WithdrawNotice(*shopButton);
        return StopShopGlow();
    }
    ShowToolTip(*shopButton, game::Text("free_item_available"_sym, "Free Item Available!"));
    // The check repeats while the item is unclaimed, so the glow is started and counted once.
    if (!shopGlow->IsActive()) {
        shopGlow->StartGlow(glowTime, 0, glowStrength);
        IncrementUnbakeableComponents();
    }
}

void DPSBoxMenu::CheckTimeGates()
{
    timeGateTimer.Start(Utils::OneHourInSeconds, Bind<&DPSBoxMenu::CheckTimeGates>(this), engine::Repeat::Once,
        engine::FrameTime::Real);
    const UserTimeGateHandler& gates = controller.GetUserData().TimeGateHandler();
    // No notice appears while a time gate is already active, even if the free time is running.
    if (gates.TimeToFreeEnd.Active() && !gates.ActiveTimeGate())
        ShowToolTip(*timeGateButton, game::Text("time_gates_available"_sym, "Time Gates Available!"));
    else
        WithdrawNotice(*timeGateButton);
}

void DPSBoxMenu::CheckTrials()
{
    if (TrialsWaitingNotification::IsDue())
        ShowToolTip(*trialsButton, game::Text("trials_notification_dps_box"_sym, "Complete your Trials Adventure!"));
    else
        WithdrawNotice(*trialsButton);
}

void DPSBoxMenu::ShowQuestClaimAvailable()
{
    // The bar in the text is replaced by a line break.
    ShowToolTip(*subMenuButton,
        game::Text("claim_guide_quest_reward"_sym, "Guide/Collection Quest Completed|Claim Rewards!", {{"|", "\n"}}));
}

void DPSBoxMenu::NoticeClicked()
{
    // Other notices act like a click on their button. The information button's notice goes to the
    // rewards and the collection dialog instead of opening the menu.
    if (shown.Button != subMenuButton)
        return shown.Button->OnClick();
    GuideQuestHandler* const quests = controller.GetUserData().CompletionHandler().GetHandler<GuideQuestHandler>();
    if (quests)
        quests->ShowRewards();
    GameDialogs::Instance().ShowCollectionDialog(&controller, quests);
}

// --- The end of the adventure

void DPSBoxMenu::SetResetHighlight(bool to)
{
    // Makes repeated calls harmless: the graphics and the count change just when the glow does.
    if (resetGlow->IsActive() == to)
        return;
    resetButton->SetBackgroundGraphic(to ? "Button_SimpleGreen" : "Button_SimpleBlue");
    ItemOf(*resetButton).Icon->SetGraphicByName(to ? "Icon_PrestigeGreen" : "Icon_Prestige");
    if (to) {
        IncrementUnbakeableComponents();
        resetGlow->StartGlow(glowTime, 0, glowStrength);
    } else {
        resetGlow->StopGlow();
        DecrementUnbakeableComponents();
    }
}

// Lights the reset button when the objective is complete and arranges one reminder for it. The
// early returns make it fit for repeated calls with the same state.
void DPSBoxMenu::UpdateObjective(AdventureDef* objective)
{
    QuellaneGameInstance& party = controller.GameInstance();
    if (std::exchange(resetParty, party.GameInstanceId()) != party.GameInstanceId()) { // the player has switched
        StopWaitingForArea();
        SetResetHighlight(false);
        // If kept from the other party, it would stop the button from glowing for this one.
        resetPressed = false;
    }
    if (!objective || !objective->LocalComplete(party) || objective->IsRepeatable() || party.IsHeadless()) {
        SetResetHighlight(false);
        resetPressed = false;
        // Forgotten so that the next completed adventure of this party brings a reminder again.
        reminded.Remove(party.GameInstanceId());
        return;
    }
    if (resetGlow->IsActive() || resetPressed)
        return;
    SetResetHighlight(true);
    const GameRules* const rules = controller.CurrentRules();
    // Forced resets get the glow but no reminder. If a wait is still pending, a second handler
    // must not be added.
    if ((rules && rules->ForceResetArea) || waitsForArea)
        return;
    // With no kills in the area the reminder comes at once; after 3 kills, say, it waits for the
    // next change of area.
    if (controller.GetArea().MonstersKilledThisArea() == 0)
        return RemindOfReset();
    party.Events().AreaChanged.Add(Bind<&DPSBoxMenu::AreaChanged>(this));
    waitsForArea = true;
}

void DPSBoxMenu::AreaChanged()
{
    StopWaitingForArea();
    // UpdateObjective may have put the glow out during the wait, and the reminder would then be
    // out of place.
    if (resetGlow->IsActive()) // still the same adventure
        RemindOfReset();
}

void DPSBoxMenu::StopWaitingForArea()
{
    if (std::exchange(waitsForArea, false))
        controller.GameInstance().Events().AreaChanged.Remove(Bind<&DPSBoxMenu::AreaChanged>(this));
}

void DPSBoxMenu::RemindOfReset()
{
    // Add fails for a party already in the set, which limits the reminder to one for each
    // completion.
    if (!reminded.Add(controller.GameInstance().GameInstanceId())) // the player has switched back to it
        return;
    if (AdventureDef* const adventure = controller.ActiveCampaign().GetAdventureDef())
        GameDialogs::Instance().ShowSoftResetReminderDialog(
            &controller, *adventure, Bind<&DPSBoxMenu::ShowResetWarning>(this));
}

void DPSBoxMenu::ShowResetWarning()
{
    controller.GameInstance().ResetHandler().ShowSoftResetWarningDialog(false);
}

void DPSBoxMenu::ResetClicked()
{
    // The player is already resetting, so a reminder still to come is dropped.
    StopWaitingForArea();
    if (resetGlow->IsActive()) {
        // Set just if the button shone. UpdateObjective then leaves it dark until the objective is
        // no longer complete or the party changes.
        resetPressed = true;
        SetResetHighlight(false);
    }
    ShowResetWarning();
}

void DPSBoxMenu::ListenForReset(bool to)
{
    // Calls that change nothing return here, so each handler is registered once however often the
    // tooltip is rebuilt.
    if (std::exchange(listensForReset, to) == to)
        return;
    ActiveCampaignEventDispatcher& events = controller.GameInstance().Events();
    if (to) {
        events.GoldGained.Add(Bind<&DPSBoxMenu::GoldGained>(this));
        events.AreaCompleted.Add(Bind<&DPSBoxMenu::ObjectiveMayBeComplete>(this));
    } else {
        events.GoldGained.Remove(Bind<&DPSBoxMenu::GoldGained>(this));
        events.AreaCompleted.Remove(Bind<&DPSBoxMenu::ObjectiveMayBeComplete>(this));
    }
}

void DPSBoxMenu::GoldGained()
{
    // Rebuilds the text when the currency has risen above resetCurrencyShown, not at each gain of
    // gold. ShowToolTip asks to listen again, which has no effect here, so the handlers don't
    // change while the event runs.
    if (controller.GameInstance().ResetHandler().CalculateResetCurrency() > resetCurrencyShown)
        ShowToolTip(*resetButton, {});
}

void DPSBoxMenu::ObjectiveMayBeComplete()
{
    const AdventureDef* const objective = controller.ActiveCampaign().CurrentObjective();
    // Completed areas before the last one needed leave the tooltip as it is.
    if (objective && objective->LocalComplete(controller.GameInstance()))
        ShowToolTip(*resetButton, {});
}

}
