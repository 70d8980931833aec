/*
 * Turns the campaign map dialog into its console form: the frame, the title and some buttons are
 * taken out, and a campaign strip, entrances for time gates and trials, and button prompts are put
 * in. These parts live in one object, and whether it exists is how the blur, the gamepad handlers
 * and the desktop code tell the two forms apart. BecomeConsoleMap has to run before
 * InitConsoleParts and LayoutOnConsole, which use the parts without a check. A button press goes
 * to an open speech box, then to the campaign strip, then to the shortcuts and last to the base
 * dialog.
 */
#include "engine/display/drawable_button.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/console/menu/console_look.h"
#include "game/dialogs/campaign_map/alternate_map_display.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/campaign_map_display.h"
#include "game/dialogs/campaign_map/console_campaign_selector.h"
#include "game/dialogs/campaign_map/console_time_gate_indicator.h"
#include "game/dialogs/campaign_map/console_trials_indicator.h"
#include "game/dialogs/campaign_map/divine_currency_display.h"
#include "game/dialogs/campaign_map/location_indicator.h"
#include "game/dialogs/campaign_map/quest_log_drop_down.h"
#include "game/dialogs/patrons/patron_select_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/visuals/effects/blur_effect.h"

namespace game
{

using engine::GamepadButton;
using engine::GamepadButtonMode;

namespace
{

// A screen of 1440 by 1080, or a wider one of the same height, is laid out at scale 1. gap is
// multiplied by the scale wherever it is used below, while padding and sideButton are taken as
// they are.
constexpr float baseHeight = 1080, leastBaseWidth = 1440, gap = 20, padding = 8, sideButton = 44;
constexpr std::int32_t questLogWidth = 282, questLogHeight = 367, patronsHeight = 340;
constexpr Color ground = Color::FromHex(0x150d24);

// Goes down the whole tree, so prompts inside nested parts are switched too.
void EnablePromptsIn(engine::Drawable& node, bool to)
{
    // The return ends the descent, so the children of a prompt are left alone.
    if (auto* const prompt = dynamic_cast<engine::ConsoleButton*>(&node))
        return prompt->SetEnabled(to);
    for (engine::Drawable* const child : node.GetAllChildren())
        EnablePromptsIn(*child, to);
}

}

// What only the console form has. campaigns is also kept as the dialog's selector, so shared code
// can update and enable it without knowing which kind it is.
struct CampaignMapDialog::ConsoleParts : base::Object {
    Ref<engine::Drawable> column; // behind the entrances
    Ref<engine::Drawable> band; // behind the campaigns
    Ref<ConsoleCampaignSelector> campaigns;
    Ref<ConsoleTimeGateIndicator> timeGates;
    Ref<ConsoleTrialsIndicator> trials;
    Ref<engine::ConsoleButton> partiesPrompt;
    Ref<engine::ConsoleButton> seasonsPrompt;
    Ref<engine::ConsoleButton> questLogPrompt;
    // True at first, so the first press counts. A press that toggles the quest log clears it and
    // only the button's release sets it again, so a button that is held down toggles once.
    bool questLogReleased = true; // its button, since it was toggled
    const Ref<BlurEffect> blur = New<BlurEffect>(true, 1.0f);
    // Whether blur is among the live effects now.
    bool isBlurred = false;
};

void CampaignMapDialog::BecomeConsoleMap()
{
    for (const Ref<engine::Drawable>& part : {background, title, titleLamps[0], titleLamps[1], mapFrame})
        removeChild(part);
    // The members still point to what is removed here, since shared code such as ShowHold goes on
    // calling close.
    removeChild(close);
    removeChild(collections);
    // The old selector has to go before the member is given the new one below; afterwards it could
    // no longer be reached through it.
    removeChild(selector);
    using engine::ConsoleButtonData;
    console = New<ConsoleParts>();
    // Made without a size, which LayoutOnConsole sets.
    console->column = engine::AddBox(*this, {}, ground);
    // Right above the map in drawing order, so whatever lay in front of the map before also stays
    // in front of the column.
    addChildAt(console->column, getChildIndex(mapDisplay) + 1);
    console->band = engine::AddPanel(*this, "ConsoleModalSelectorBackground");
    console->campaigns = New<ConsoleCampaignSelector>();
    selector = console->campaigns;
    selector->OnSelected = Bind<&CampaignMapDialog::CampaignSelected>(this);
    addChild(selector);
    console->timeGates = New<ConsoleTimeGateIndicator>();
    addChild(console->timeGates);
    console->trials = New<ConsoleTrialsIndicator>();
    addChild(console->trials);
    console->partiesPrompt = ConsoleLook::AddPrompt(*this,
        ConsoleButtonData(GamepadButton::LeftTrigger, "$ " + game::Text("open_multi_party"_sym, "Open Multi Party")));
    console->seasonsPrompt = ConsoleLook::AddPrompt(*this, ConsoleButtonData(GamepadButton::R3, "$ Open Season"));
    console->questLogPrompt = ConsoleLook::AddPrompt(*this, ConsoleButtonData(GamepadButton::L3));
    // Places that are selected come out from below them.
    for (engine::Drawable* const above : std::initializer_list<engine::Drawable*>{
             currency, parties, seasons, console->partiesPrompt, console->seasonsPrompt})
        mapDisplay->MapContainer().MouseBlockers.emplace_back(above);
}

// LayoutOnConsole places this bar, and ShowHold hides it while no place may be chosen.
void CampaignMapDialog::ShowConsoleHints()
{
    using engine::ConsoleButtonData;
    const std::array hints{ConsoleButtonData("[RightStick]" + game::Text("pan"_sym, "Pan"), "Zhavarr22"),
        ConsoleButtonData(GamepadButton::A, "$" + game::Text("SELECT_TEXT"_sym, "Select"), "Zhavarr22")};
    SetBottomContextMenu(hints, AllowClose, "ConsoleDialogBanner", false, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void CampaignMapDialog::InitConsoleParts()
{
    console->timeGates->Init(campaigns);
    console->trials->Init(campaigns);
}

// --- Layout

// The layout is drawn for a screen of 1080 lines, and smaller in upright windows, where it would cover the map.
void CampaignMapDialog::LayoutOnConsole(std::int32_t width, std::int32_t height)
{
    // The smaller ratio wins, so the layout fits in both directions: 1920 by 1080 gives min(1,
    // 1.33) = 1, and 720 by 1280 gives min(1.19, 0.5) = 0.5.
    const float scale = std::min(float(height) / baseHeight, float(width) / leastBaseWidth);
    // The strip, the entrances and the bottom bar are set in by these margins, while cover spans
    // the whole screen.
    const auto side = float(GameSettings::Instance().UnsafeSpaceSide());
    const auto end = float(GameSettings::Instance().UnsafeSpaceEnd());
    const float stripHeight = scale * ConsoleCampaignSelector::BaseHeight;
    // Beside the entrances, since places at its edge can't be moved out from below them.
    const float left = std::floor(side + scale * (ConsoleMapEntrance::FixedWidth + gap));
    // Only the upper margin and the strip are taken off the height, so the map runs on to the
    // right and lower edges of the screen. For 1920 by 1080 with left = 300, end = 20 and a strip
    // of 100, it is 1620 by 960 at (300, 120).
    const Rect map{left, end + stripHeight, float(width) - left, float(height) - end - stripHeight};
    mapDisplay->SetPosition(map.Position());
    mapDisplay->Layout(std::int32_t(map.width), std::int32_t(map.height));
    cover->SetPosition({});
    cover->Sprite().SetAsBox(width, height, Color::Black);
    console->column->Sprite().SetAsBox(std::int32_t(left), height, ground);
    console->band->SetWidth(float(width));
    // Reaches a little below the map's upper edge, so no gap can open between the strip and the
    // map.
    console->band->SetHeight(map.y + scale * 10);
    console->campaigns->SetPosition({side, end});
    // The margin is lost on both sides: 1920 with a margin of 40 leaves 1840.
    console->campaigns->Layout(width - std::int32_t(2 * side), std::int32_t(stripHeight));

    engine::GamepadBottomContextMenu& menu = *BottomContextMenu();
    menu.Layout(0, 10); // "Pan" and "Select" fit into the column
    // The other maps and the entrances are stacked upwards from menu.Y(), so the bar must be in
    // place before them.
    menu.SetPosition({side, float(height) - end - float(menu.BarHeight)});
    // Upwards from the lower left corner: the other maps beside each other, time gates, trials.
    const float mapScale = scale * ScaleOfOtherMaps();
    // x is the left edge of the next item in the row, y the lower edge of the next row.
    float x = side, y = menu.Y() - scale * gap;
    for (const Ref<AlternateMapDisplay>& other : {alternateMaps[1], alternateMaps[0]})
        if (other->Visible()) {
            other->FitScreen(mapScale);
            other->SetPosition({x, y - mapScale * AlternateMapDisplay::FixedHeight});
            x += mapScale * AlternateMapDisplay::FixedWidth + scale * gap;
        }
    // x has moved only if another map is visible. Otherwise no row is taken off, and the entrances
    // begin right above the bar.
    if (x > side)
        y -= mapScale * AlternateMapDisplay::FixedHeight + scale * gap;
    for (const Ref<ConsoleMapEntrance>& entrance :
        {Ref<ConsoleMapEntrance>(console->timeGates), Ref<ConsoleMapEntrance>(console->trials)})
        if (entrance->Visible()) {
            entrance->FitScreen(scale);
            entrance->SetPosition({side, y - scale * ConsoleMapEntrance::FixedHeight});
            y -= scale * (ConsoleMapEntrance::FixedHeight + gap);
        }
    // Only the top and the right edge of this area matter to LayoutConsoleButtons. With a width of
    // 1920 and a margin of 40, the right edge is 40 + 1840 = 1880.
    LayoutConsoleButtons({side, map.y + padding, float(width) - 2 * side, map.height}, scale);
}

// Works leftwards from the currency: the patrons go below it, the buttons and their prompts beside
// it, and the quest log beside whatever reaches farthest to the left.
void CampaignMapDialog::LayoutConsoleButtons(const Rect& area, float scale)
{
    currency->SetScale(scale);
    // The position is that of the left edge, so the scaled width is taken off: a width of 200 at
    // scale 0.5 starts 100 before the right edge.
    currency->SetPosition({area.x + area.width - scale * float(currency->FixedWidth), area.y});
    if (patrons->Visible()) {
        patrons->SetScale(scale);
        patrons->Layout(currency->FixedWidth, patronsHeight);
        patrons->SetPosition({currency->X(), area.y + currency->Height() + padding});
    }
    // left is where the quest log has to end. If both buttons are hidden, it stays right beside
    // the currency.
    float left = currency->X() - 5, y = area.y;
    for (const auto& [button, prompt] :
        {std::pair(parties, console->partiesPrompt), std::pair(seasons, console->seasonsPrompt)}) {
        // A prompt is shown only with its button, and y moves on only for visible ones, so a
        // hidden button leaves no hole.
        prompt->SetVisible(button->Visible());
        if (!button->Visible())
            continue;
        button->SetPosition({currency->X() - 5 - sideButton, y});
        // Centred on the button's height: a prompt 30 high starts (44 - 30) / 2 = 7 below the
        // button's top.
        prompt->SetPosition({button->X() - prompt->Width() - padding, y + (sideButton - prompt->Height()) / 2});
        // The prompts differ in width with their texts, so the widest decides.
        left = std::min(left, prompt->X() - 5);
        y += sideButton + 5;
    }
    // questLog can be null; its prompt is then hidden and needs no position.
    console->questLogPrompt->SetVisible(questLog && questLog->Visible());
    if (questLog) {
        questLog->Layout(questLogWidth, questLogHeight);
        questLog->SetPosition({left - questLogWidth, area.y + 1});
        // The negative y is subtracted, so the prompt moves down. With a prompt 40 wide and a top
        // area 30 high, it goes 24 to the left of the quest log and 15 below its top.
        console->questLogPrompt->SetPosition(
            questLog->Position() - Vector2{console->questLogPrompt->Width() / 2 + 4, -questLog->TopAreaHeight() / 2});
    }
}

// Other dialogs are easier to read then.
void CampaignMapDialog::Blur(bool to)
{
    // Update calls this in each frame. The exchange stores the new state and returns the old one,
    // so the effect is added or removed only on a change.
    if (!console || std::exchange(console->isBlurred, to) == to)
        return;
    if (to)
        AddLiveEffect(console->blur);
    else
        RemoveLiveEffect(console->blur);
}

// --- Gamepad

void CampaignMapDialog::LockGamepad(bool to)
{
    // Calls with true and false have to come in pairs, as nothing here remembers whether this
    // dialog already holds a lock.
    if (!console)
        return;
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (to)
        gamepads.AddControlsLock();
    else
        gamepads.RemoveControlsLock();
    EnablePromptsIn(*this, !to);
}

// The map may still be on its way, and get the focus later.
void CampaignMapDialog::SelectOnGamepad(LocationIndicator& place)
{
    if (!console)
        return;
    engine::GamepadManager::Instance().SetOwnerSelectedElement(*this, &place);
    place.OnGamepadSelectionChanged(true);
}

engine::GamepadElements CampaignMapDialog::GetAllGamepadElements() const
{
    // Only places can be selected. Campaigns, entrances and side buttons have gamepad buttons of
    // their own, handled in OnGamepadOwnerButton.
    return mapDisplay->VisibleLocations();
}

engine::IGamepadElement* CampaignMapDialog::GetDefaultGamepadElement() const
{
    // The map's last target, so the selection begins where the view was centred.
    return mapDisplay->DefaultLocation();
}

bool CampaignMapDialog::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode)
{
    if (!console)
        return Dialog::OnGamepadOwnerButton(button, mode);
    // Has to come before the next test, which hands everything but Down to the base dialog.
    if (mode == GamepadButtonMode::Up && button == GamepadButton::L3)
        console->questLogReleased = true;
    if (mode != GamepadButtonMode::Down)
        return Dialog::OnGamepadOwnerButton(button, mode);
    // B closes a speech box first, and the same press then goes no further, so it can't close the
    // dialog as well.
    if (button == GamepadButton::B && CloseSpeech())
        return true;
    // What the strip handles doesn't reach the shortcuts. B is swallowed while closing isn't
    // allowed, so the base dialog doesn't hear of it.
    if (console->campaigns->OnGamepadOwnerButton(button, mode) || (button == GamepadButton::B && !AllowClose))
        return true;
    ButtonPressed(button);
    // The base dialog gets the press even if a shortcut has acted on it.
    return Dialog::OnGamepadOwnerButton(button, mode);
}

// At most one action runs for a press, and a button whose feature is off or hidden does nothing.
// The test for L3 clears questLogReleased last, so a press while the quest log is hidden doesn't
// use it up.
void CampaignMapDialog::ButtonPressed(GamepadButton button)
{
    const GameSettings& settings = GameSettings::Instance();
    if (button == GamepadButton::X && UserData::Instance().TimeGateHandler().TimeGatesEnabled())
        ShowTimeGate();
    else if (button == GamepadButton::Select && settings.TrialsSystemEnabled)
        ShowTrials();
    else if (button == GamepadButton::Y && alternateMaps[0]->Visible())
        alternateMaps[0]->OnGoClicked();
    else if (button == GamepadButton::LeftTrigger && settings.MultiInstance)
        ShowParties();
    else if (button == GamepadButton::RightTrigger && patrons->Visible())
        patrons->SelectNextPatron();
    else if (button == GamepadButton::R3 && seasons->Visible())
        ShowSeasons();
    else if (button == GamepadButton::L3 && questLog && questLog->Visible()
        && std::exchange(console->questLogReleased, false))
        questLog->ToggleQuestLog();
}

bool CampaignMapDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // While a tutorial step holds the player, the sticks neither pan the map nor move the
    // selection from here.
    if (!held.IsEmpty())
        return Dialog::OnGamepadOwnerAxis(axis, mode, stick);
    if (axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse) {
        engine::GamepadManager::Instance().Moved(stick, false);
        return true;
    }
    if (axis != engine::GamepadAxis::RightStick || mode != engine::GamepadAxisMode::Sustain)
        return Dialog::OnGamepadOwnerAxis(axis, mode, stick);
    // An open quest log gets the stick first. The map moves only if there is none to scroll or
    // ScrollByGamepad returns false.
    if (!questLog || !questLog->Visible() || !questLog->QuestLogShowing() || !questLog->ScrollByGamepad(stick))
        mapDisplay->MapContainer().MoveByGamepad(stick);
    return true;
}

}
