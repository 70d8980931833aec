/*
 * Runs the dialog in which the player arranges pieces on a core's grid, upgrades them, opens
 * chests and moves between parties. The constructor builds the parts once; Show and LoadCore then
 * run Init and Layout for whichever core is to be seen. The grid holds the working layout, and
 * savedGrid is a copy of what was last loaded or stored, so a difference between them means there
 * is something to save. Whatever replaces the core must save first. The flag listens is true from
 * Show to Hide and tells late answers whether the dialog is still in use.
 */
#include "game/dialogs/automation/tikkor_dialog.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/console_overview_box.h"
#include "game/dialogs/automation/level_progress_label.h"
#include "game/dialogs/automation/side_bar_item.h"
#include "game/dialogs/automation/tikkor_automation_display_box.h"
#include "game/dialogs/automation/tikkor_core_select_strip.h"
#include "game/dialogs/automation/tikkor_dialog_chest_item.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/dialogs/automation/tikkor_inventory.h"
#include "game/dialogs/automation/tikkor_inventory_filter_tool.h"
#include "game/dialogs/automation/tikkor_layout_manager_dialog.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t componentChestID = 230, rewardGraphicID = 8436, worksMask = 27;
constexpr std::int32_t mostChests = 10;
constexpr Color warningRed = Color::FromHex(0xff5a5a), lineColor = Color::FromHex(0x8a6a9c);
constexpr float overheatSeconds = 0.6f;

UserTikkorHandler& Account()
{
    return UserData::Instance().TikkorHandler();
}

// The callers that need the definition test it for null before they use it.
ChestTypeDef* ComponentChest()
{
    return OstvarsGameDataSet::Instance().GetChestTypeDefByID(componentChestID);
}

std::int32_t ComponentChestCount()
{
    return UserData::Instance().ChestHandler().GetChestCount(componentChestID);
}

// A switch without a label: its tooltip says what it does, to a gamepad, too.
class IconSwitch : public engine::DrawableButton
{
public:
    IconSwitch(std::string_view icon, std::string_view explanation) : DrawableButton("Button_SimpleYellow"), tip(*this)
    {
        constexpr std::int32_t size = 34;
        MatchTextSize = false;
        SetDimensions(size, size);
        SetIcon(icon);
        SetIsToggle(true);
        FadeTime = 0.15f;
        tip.SetText(explanation);
    }
    bool OnGamepadSelectionChanged(bool selected) override
    {
        if (selected)
            tip.Show();
        else
            tip.Hide();
        return DrawableButton::OnGamepadSelectionChanged(selected);
    }

private:
    HoverTip tip;
};

std::string InBrackets(std::string_view text)
{
    return base::Concat("[ ", base::ToUpper(text), " ]");
}

enum class Side { Left, Right };

// Names the gamepad's button beside one that the stick doesn't reach.
void AddPrompt(engine::DrawableButton& button, engine::GamepadButton names, Side side)
{
    constexpr float gap = 6;
    const auto prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(names));
    // Laid out before it is placed, because its own width and height enter the position. As a
    // child of the button it moves along: beside a button of 32 by 32, a prompt of 20 by 20 sits
    // at (38, 6) on the right or (-26, 6) on the left.
    prompt->Layout();
    prompt->SetPosition({side == Side::Right ? button.Width() + gap : -gap - prompt->Width(),
        std::floor((button.Height() - prompt->Height()) / 2)});
    button.addChild(prompt);
}

}

TikkorDialog::TikkorDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      works(New<engine::PanZoomContainer>()),
      grid(New<TikkorGrid>()),
      inventory(New<TikkorInventory>()),
      dragClip(New<TikkorPieceGraphic>())
{
    background = engine::AddPanel(*this, "BGThick");
    AddWorks(); // below the others: what its window hides takes the pointer all the same
    AddHeader();
    AddSideBar();
    AddFooter();
    closeButton = engine::AddButton(*this, "CornerCloseButton", "");
    closeButton->OnClick = Bind(this, [this] { Hide(); });
    closeButton->SetVisible(!engine::IsConsole());
    dragClip->SetScale(0.75f);
    // The dragged piece travels with the pointer and must not take the events meant for what lies
    // beneath it.
    dragClip->SetMouseEnabled(false);
    dragClip->SetMouseChildren(false);
}

void TikkorDialog::AddHeader()
{
    title = engine::AddLabel(*this, game::Text("TIKKORDIALOG_TIKKOR_AUTOMATION_TEXT"_sym, "Tikkor Automation"),
        "Zhavarr36", {.color = Color::FromHex(0xfff0b8)});
    managerTitle = engine::AddLabel(
        *this, game::Text("TIKKORDIALOG_TIKKOR_LAYOUT_TEXT"_sym, "Tikkor Layout Manager"), "Zhavarr18");
    managerLine = engine::AddBox(*this, {0, 0, 180, 1}, lineColor);
    saveButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("SAVE_TEXT"_sym, "Save"));
    loadButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("LOAD_TEXT"_sym, "Load"));
    clearButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("clear"_sym, "Clear"));
    saveButton->OnClick = Bind(this, [this] { ShowLayoutManagerDialog(TikkorLayoutManagerMode::SAVE); });
    loadButton->OnClick = Bind(this, [this] { ShowLayoutManagerDialog(TikkorLayoutManagerMode::LOAD); });
    clearButton->OnClick = Bind<&TikkorDialog::ClearLayout>(this);

    partyBar = New<Drawable>();
    partyBar->IsGamepadTraversible = true;
    addChild(partyBar);
    partyBackground = engine::AddPanel(*partyBar, "circle_32");
    partyBackground->SetTint(Color::FromHex(0x2b1f44));
    previousParty = engine::AddButton(*partyBar, "Button_SimpleBlue", "", {32, 32});
    previousParty->SetIcon("TikkorIcon_Previous");
    nextParty = engine::AddButton(*partyBar, "Button_SimpleBlue", "", {32, 32});
    nextParty->SetIcon("TikkorIcon_Next");
    previousParty->OnClick = Bind<&TikkorDialog::LoadPreviousCore>(this);
    nextParty->OnClick = Bind<&TikkorDialog::LoadNextCore>(this);
    if (engine::IsConsole()) {
        AddPrompt(*previousParty, engine::GamepadButton::LeftTrigger, Side::Right);
        AddPrompt(*nextParty, engine::GamepadButton::RightTrigger, Side::Left);
    }
    partyName = engine::AddLabel(*partyBar, "", "Zhavarr18", {.align = "right"});
    partyLine = engine::AddBox(*partyBar, {0, 0, 2, 24}, lineColor);
    coreStrip = New<TikkorCoreSelectStrip>();
    // The strip merely reports the pick; TikkorCoreSwapped makes the change in the account.
    coreStrip->OnCoreSwapped = Bind<&TikkorDialog::TikkorCoreSwapped>(this);
    coreStrip->OnChoicesChanged = Bind<&TikkorDialog::ShowHints>(this);
    partyBar->addChild(coreStrip);

    // The three switches differ in picture, text and handler alone. The handler comes as a pointer
    // to a method and is called on this dialog.
    const auto addToggle = [this](std::string_view icon, std::string_view tip, void (TikkorDialog::*toggle)()) {
        const auto button = New<IconSwitch>(icon, tip);
        button->OnClick = Bind(this, [this, toggle] { (this->*toggle)(); });
        addChild(button);
        return button;
    };
    flowToggle = addToggle("TikkorIcon_Flow", game::Text("show_flow_tooltip"_sym, "Show Pipe Flow When Loading"),
        &TikkorDialog::ToggleShowFlow);
    lockToggle = addToggle("TikkorIcon_Lock", game::Text("lock_layout_tooltip"_sym, "Lock Tikkor Tiles In Place"),
        &TikkorDialog::ToggleLockLayout);
    tipToggle = addToggle("TikkorIcon_Tooltip", game::Text("tikkor_tooltip_tooltip"_sym, "Enable Tikkor Tile ToolTips"),
        &TikkorDialog::ToggleShowingToolTips);
    lockToggle->SetVisible(!engine::IsConsole()); // a gamepad moves nothing by accident
    faqButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("faq"_sym, "FAQ"), {60, 32});
    faqButton->OnClick = Bind<&TikkorDialog::ShowFAQDialog>(this);
    faqButton->SetVisible(!engine::IsConsole()); // the hints name the gamepad's button for it
}

void TikkorDialog::AddWorks()
{
    worksFrame = engine::AddPanel(*this, "BGThin");
    worksBackground = New<Drawable>("TikkorAuto_Background");
    works->SetMaskLayer(worksMask);
    addChild(works);
    // The grid reports whether its present layout drives any automation, and the box and button in
    // the footer follow that.
    grid->OnAutoTask = Bind<&TikkorDialog::OnAutoUpdate>(this);

    upgradeTitle = engine::AddLabel(*this, InBrackets(game::Text("upgrading"_sym, "UPGRADING")), "Zhavarr26",
        {.outlined = true, .color = Color::FromHex(0xffeb04)});
    upgradeClose = engine::AddButton(*this, "CornerCloseButton", "");
    upgradeClose->OnClick = Bind<&TikkorDialog::ToggleUpgradeMode>(this);
    // Labels and panels start out visible, so the title is put away until the upgrade mode begins.
    ShowUpgradeTitle(false);

    overheatGlow = engine::AddPanel(*this, "HeroContainerTop_LevelUpGlow");
    overheatGlow->SetTint({1, 0, 0, 1});
    overheatGlow->SetMouseEnabled(false);
    overheatTitle = engine::AddLabel(*this, InBrackets(game::Text("overheat"_sym, "OVERHEAT")), "Zhavarr26",
        {.outlined = true, .color = warningRed});
    overheatText = engine::AddLabel(*this,
        game::Text("TIKKORDIALOG_OUTPUTS_DISABLED_TEXT"_sym, "Outputs disabled until loops are resolved."), "Zhavarr16",
        {.outlined = true, .color = warningRed});
    HideOverHeatWarning();
    gridBox = New<ConsoleOverviewBox>(UIConstants::GoldBorder);
    gridBox->HighlightDrawable = worksFrame;
    gridBox->OnSelected = Bind(this, [this] { SetGamepadState(GamepadState::Grid); });
}

void TikkorDialog::AddSideBar()
{
    sideBarFrame = engine::AddPanel(*this, "BottomBar_BG");
    componentPieces = New<SideBarItem>("Icon_TikkorAuto_Component",
        game::Text("TIKKORUPGRADETIP_COMPONENT_PIECES_TEXT"_sym, "Component Pieces"), "Button_SimpleYellow",
        game::Text("upgrade_mode"_sym, "Upgrade Mode"));
    componentPieces->Button().OnClick = Bind<&TikkorDialog::ToggleUpgradeMode>(this);
    addChild(componentPieces);
    componentChests = New<SideBarItem>("", game::Text("component_chests"_sym, "Component Chests"), "Button_SimpleGreen",
        game::Text("open_chests"_sym, "Open Chests"));
    componentChests->Button().OnClick = Bind<&TikkorDialog::OpenChests>(this);
    addChild(componentChests);
    chestShop = New<TikkorDialogChestItem>();
    chestShop->BuyMoreButton().OnClick = Bind<&TikkorDialog::BuyChests>(this);
    addChild(chestShop);
    // The buttons sit inside these rows, so the gamepad's search has to be let into them.
    for (Drawable* const row : std::initializer_list<Drawable*>{componentPieces, componentChests, chestShop})
        row->IsGamepadTraversible = true;
    addChild(inventory); // its filters open above the grid
    engine::DrawableEventDispatcher& filters = inventory->FilterTool().Events();
    filters.Activated.Add(Bind<&TikkorDialog::ShowHints>(this));
    filters.Deactivated.Add(Bind<&TikkorDialog::ShowHints>(this));
    // Bound once for the dialog itself, unlike the experience event, which is bound and released
    // with Show and Hide.
    UserData::Instance().EventDispatcher().ChestsUpdated.Add(Bind<&TikkorDialog::ChestsUpdated>(this));
    inventoryBox = New<ConsoleOverviewBox>(UIConstants::GoldBorder);
    inventoryBox->HighlightDrawable = &inventory->Background();
    inventoryBox->OnSelected = Bind(this, [this] { SetGamepadState(GamepadState::Inventory); });
}

void TikkorDialog::AddFooter()
{
    footerFrame = engine::AddPanel(*this, "BottomBar_BG");
    levelLabel = New<LevelProgressLabel>();
    levelBar = New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar");
    rewardLabel = New<LevelProgressLabel>(rewardGraphicID);
    automationBox = New<TikkorAutomationDisplayBox>();
    for (Drawable* const part : std::initializer_list<Drawable*>{levelLabel, levelBar, rewardLabel, automationBox})
        addChild(part);
    levelTip = New<HoverTip>(*levelBar);
    levelTip->HasArrow = levelTip->CentresText = true;
    levelTip->SetText(base::Concat(game::Text("tikkor_core_experience"_sym,
                                       "Your Tikkor Core gains one point of experience every time you clear an area "
                                       "with it active."),
        "\n",
        game::Text("tikkor_core_level_up"_sym,
            "Every time you level up, you unlock more spaces on the grid and recieve a free Tikkor Component Chest.")));
    rewardLabel->UpdateText(game::Text("reward_x1"_sym, "Reward x1"));
    autoButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("setup_automation"_sym, "Setup Automation"));
    autoButton->SetButtonText(game::Text("setup_automation"_sym, "Setup Automation"), "Zhavarr20");
    autoButton->OnClick = Bind<&TikkorDialog::ShowAutoDialog>(this);
    if (engine::IsConsole()) {
        // Exists on a console alone; elsewhere hints stays null.
        hints = New<engine::ConsoleButton>();
        addChild(hints);
    }
}

// --- Showing

void TikkorDialog::Show(OstvarsGameController* party, std::int32_t coreID)
{
    TikkorCoreDef* const shown = OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(coreID);
    // An unknown core changes nothing, and a dialog that is already open stays as it was.
    if (!shown)
        return;
    controller = party;
    Init(*shown);
    // Init fills in the names and counts, and Layout needs them to measure the parts.
    Layout();
    // Show may be called while the dialog is open, to look at another core. The exchange keeps the
    // handler from being added a second time.
    if (!std::exchange(listens, true))
        UserData::Instance().EventDispatcher().TikkorCoreExpGained.Add(Bind<&TikkorDialog::ExpGained>(this));
    ShowDialog();
}

void TikkorDialog::Hide(bool instant)
{
    // Runs once for each showing: a second Hide, perhaps while the dialog is still fading, skips
    // the saving. The drag ends and the popups close before the grid is compared with savedGrid.
    if (std::exchange(listens, false)) {
        UserData::Instance().EventDispatcher().TikkorCoreExpGained.Remove(Bind<&TikkorDialog::ExpGained>(this));
        StopDragging();
        grid->HideToolTip();
        inventory->FilterTool().Close();
        coreStrip->SwapEnd();
        SaveCurrentGridIfNeeded();
    }
    Dialog::Hide(instant);
}

void TikkorDialog::FinishHide()
{
    HideOverHeatWarning();
    // The grid is emptied here and not in Hide, which has to read its pieces to save them. Cleared
    // earlier, it would look like a layout that the player had emptied.
    grid->Clear();
    Dialog::FinishHide();
}

void TikkorDialog::Update(float elapsed)
{
    works->Update();
    levelBar->Update(elapsed);
    Dialog::Update(elapsed);
}

void TikkorDialog::Init(TikkorCoreDef& shown)
{
    // A piece in hand belongs to the grid that is about to be replaced.
    StopDragging();
    core = &shown;
    inventory->Init(*this);
    grid->Init(controller, *this, *core);
    // Taken from the grid after loading and not from the account, so that anything the grid itself
    // changes while loading doesn't count as the player's edit.
    savedGrid = grid->GetTileIDArray();
    ShowUpgradeTitle(false);
    overheatTitle->SetVisible(false); // comes when the glow flashes for the first time
    overheatText->SetVisible(false);
    UpdateTikkorComponentPieceCount();
    ChestsUpdated();
    chestShop->Init(
        ComponentChest(), GameSettings::Instance().TikkorPurchasesEnabled && ConsoleModalMenuDialog::CanOpenShop());
    // Set to the new core's level, or UpdateProgress would take the difference between two cores
    // for a level gained.
    shownLevel = Account().GetTikkorSaveLevel(core->ID);
    Account().CheckInOnCore(core->ID);
    UpdateAutomation();
    ShowToggles();
    SetGamepadState(GamepadState::Overview);
    const TikkorCoreData* const record = Record();
    // Null when the core has no record or its record names no existing party, in which case the
    // bar for parties is hidden.
    const Ref<UserInstanceData>* const party
        = record ? UserData::Instance().UserGameInstances().Find(record->InstanceID) : nullptr;
    partyBar->SetVisible(party);
    if (!party)
        return;
    engine::ChangeText(*partyName, Drawable::WithoutMarkup((*party)->PartyName()));
    coreStrip->Init(**party);
    // The strip's Init resets it to core 0, so the real ID has to follow. The Layout that comes
    // after Init then fits the strip to the new name.
    coreStrip->UpdateCoreID(core->ID);
}

// --- Cores

TikkorCoreData* TikkorDialog::Record() const
{
    // Null before the first Init, and also for a core that the account has no record of, so
    // callers must check.
    return core ? Account().GetTikkorCoreData(core->ID) : nullptr;
}

void TikkorDialog::SaveCurrentGridIfNeeded()
{
    // Compares the pieces themselves: a piece moved away and back again leaves nothing to save.
    if (core && savedGrid != grid->GetTileIDArray())
        SaveGrid();
}

void TikkorDialog::SaveGrid()
{
    if (!core)
        return;
    // Brought up to date together with the account, so the next SaveCurrentGridIfNeeded finds no
    // difference.
    savedGrid = grid->GetTileIDArray();
    Account().SaveTikkorCoreData(core->ID, savedGrid);
}

void TikkorDialog::LoadCore(std::int32_t offset)
{
    std::vector<std::int32_t> parties;
    // Parties without a core are passed over, since there would be no grid to show for them.
    for (const auto& [id, party] : UserData::Instance().UserGameInstances())
        if (Account().GetTikkorCoreDataByInstance(id))
            parties.push_back(id);
    const TikkorCoreData* const record = Record();
    // With fewer than two parties there is nowhere to go, and without a record the present place
    // is unknown.
    if (parties.size() < 2 || !record)
        return;
    // Sorted by ID, so previous and next follow the same order whatever order the account keeps
    // its parties in.
    std::ranges::sort(parties);
    const auto count = std::int32_t(parties.size());
    const auto now = std::int32_t(std::ranges::find(parties, record->InstanceID) - parties.begin());
    // Adding count keeps the sum from going negative when stepping back. With parties 3, 5 and 8,
    // one back from 3 gives (0 - 1 + 3) % 3 = 2, which is 8; one on from 8 gives (2 + 1 + 3) % 3 =
    // 0, which is 3.
    LoadCoreFromGameInstance(parties[std::size_t((now + offset + count) % count)]);
}

void TikkorDialog::LoadCoreFromGameInstance(std::int32_t partyID)
{
    const TikkorCoreData* const record = Account().GetTikkorCoreDataByInstance(partyID);
    TikkorCoreDef* const next = record ? OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(record->CoreID) : nullptr;
    // Checked before anything is saved or replaced, so a party without a known core leaves the
    // dialog as it is.
    if (!next)
        return;
    // Must come before Init, which changes both core and grid; afterwards the old layout would be
    // lost.
    SaveCurrentGridIfNeeded();
    Init(*next);
    Layout();
}

void TikkorDialog::TikkorCoreSwapped(std::int32_t partyID, std::int32_t coreID)
{
    // The order matters: the layout is stored while core still names the old one, then the account
    // moves the cores, and then the party is looked up again to find the core it holds now.
    SaveCurrentGridIfNeeded();
    Account().SwapCoreToInstance(partyID, coreID);
    LoadCoreFromGameInstance(partyID);
}

void TikkorDialog::ExpGained(std::int32_t coreID)
{
    if (core && coreID == core->ID) // other parties go on
        UpdateProgress();
}

void TikkorDialog::UpdateProgress()
{
    const TikkorCoreData* const record = Record();
    if (!record)
        return;
    const LevelInfo info = record->GetLevelInfo();
    // Stores the new level and compares with the old in one step, so the work below is done once
    // for each change of level and not at every point of experience.
    if (std::exchange(shownLevel, info.Level) != info.Level) {
        if (engine::IsConsole())
            StopDragging();
        ShowUpgradeTitle(false);
        grid->Init(controller, *this, *core); // the new level has a larger grid
        grid->Layout();
        ShowHints(); // that has ended the upgrade mode
        if (dragClip->HasParent()) // a piece stays in the player's hand
            dragTarget = grid->GetClosestSquare(engine::MouseUpdater::Instance().MousePos);
        UserData::Instance().SaveAccount({.Source = "tikkor_levelup"});
    }
    levelLabel->UpdateText(base::Concat(base::ToUpper(game::Text("level_text"_sym, "LEVEL")), " ", info.Level));
    levelBar->UpdateBar(info.IsMaxLevel ? 1 : info.ProgressPercent, true);
    // Shows the progress within the level as text, such as "120/500 XP", or a fixed text once no
    // level is left to gain.
    levelBar->OverrideText(info.IsMaxLevel
            ? game::Text("tooltip_text_max_level"_sym, "Max Level")
            : base::Concat(engine::Utils::FormatBigNumber(info.ExpProgress, false, 9, 4, 3), "/",
                  engine::Utils::FormatBigNumber(info.ExpGoal, false, 9, 4, 3), " XP"),
        "Verdana14");
}

// --- What the core does by itself

void TikkorDialog::UpdateAutomation()
{
    TikkorCoreData* const record = Record();
    // Needs both a record to read and a grid that has reported automation; OnAutoUpdate keeps the
    // second of these.
    automationBox->SetVisible(record && automationEnabled);
    if (!record)
        return;
    // Applies the effects before the box is given the record, if the core's layout hasn't been
    // simulated yet.
    if (!record->Simulated)
        Account().ClearAndReapplyEffectsOnCore(core->ID);
    automationBox->Init(*record);
}

void TikkorDialog::OnAutoUpdate(bool automates)
{
    // Remembered for UpdateAutomation, which decides again on the box's visibility when a core is
    // loaded.
    automationEnabled = automates;
    automationBox->SetVisible(automates);
    if (automates && Record())
        automationBox->UpdateElements();
    autoButton->SetEnabled(automates);
    ShowHints();
}

void TikkorDialog::ShowAutoDialog()
{
    // Tested here as well, so a call that doesn't come from a click on the button still respects
    // its state.
    if (!autoButton->Enabled())
        return;
    GameDialogs::Instance().ShowTikkorAutoDialog(controller, core->ID);
    BlockWorks();
}

// --- Pieces, upgrades and chests

void TikkorDialog::ToggleUpgradeMode()
{
    // The grid owns the mode and returns what it is now; title and close button just mirror it.
    const bool upgrading = grid->ToggleUpgradeMode();
    ShowUpgradeTitle(upgrading);
    // With a gamepad the player has to be on the grid to pick a piece to upgrade, so the mode
    // takes them there.
    if (upgrading && engine::IsConsole())
        SetGamepadState(GamepadState::Grid);
    else
        ShowHints();
}

void TikkorDialog::ShowUpgradeTitle(bool shown)
{
    upgradeTitle->SetVisible(shown);
    upgradeClose->SetVisible(shown);
}

void TikkorDialog::UpdateTikkorComponentPieceCount()
{
    componentPieces->UpdateCount(Account().TikkorComponentPieces);
}

// By now the player may look at another core, or have left.
void TikkorDialog::PieceUpgraded(
    std::int32_t coreID, std::int32_t column, std::int32_t row, const TikkorPieceDef& before, TikkorPieceDef& after)
{
    UpdateTikkorComponentPieceCount();
    // If the upgraded core is still on show, the piece is changed on the grid itself and saved
    // from there. Otherwise the stored layout is edited further down.
    if (listens && core->ID == coreID) {
        TikkorGridSquare* const square = grid->GetSquareAt(column, row);
        // The player may have moved or replaced the piece while the upgrade was on its way. The
        // square is changed only if it still holds the very definition that was upgraded.
        if (!square || square->PieceDef() != &before)
            return;
        square->SetPiece(&after);
        // The new piece may alter the flow, so it is run again before the layout is stored.
        DoFlow();
        SaveGrid();
        return;
    }
    std::vector<std::vector<std::int32_t>> saved = Account().GetTikkorSaveGrid(coreID);
    // A negative row or column turns into a huge number in the cast and fails the same test as one
    // past the end. The row is tested first, because the second test indexes by it.
    if (std::size_t(row) >= saved.size() || std::size_t(column) >= saved[std::size_t(row)].size())
        return;
    // The same check as on the visible grid, by ID: a place that now holds another piece is left
    // alone and nothing is saved.
    if (std::int32_t& piece = saved[std::size_t(row)][std::size_t(column)]; piece == before.ID) {
        piece = after.ID;
        Account().SaveTikkorCoreData(coreID, std::move(saved));
        // No grid on show will work out the effects of this core, so the account is asked to do
        // so.
        Account().ClearAndReapplyEffectsOnCore(coreID);
    }
}

void TikkorDialog::ProcessConsumeResult(const Json& answer)
{
    if (!answer.AsDictionary()) // the request has already told the player
        return;
    if (const std::int32_t components = SafeRead::Int(answer, "okay"_sym); components > 0) {
        Account().TikkorComponentPieces = components;
        UpdateTikkorComponentPieceCount();
    }
    const std::int32_t pieceID = SafeRead::Int(answer, "tileId"_sym), count = SafeRead::Int(answer, "consumed"_sym);
    // Takes the consumed pieces out of the inventory once the answer names both a piece and a
    // positive number.
    if (pieceID > 0 && count > 0)
        inventory->Consumed(pieceID, count);
}

void TikkorDialog::ChestsUpdated()
{
    // Without a definition for the chest the row keeps its picture and count, while the button
    // still follows the number owned.
    if (ChestTypeDef* const chest = ComponentChest())
        componentChests->InitChest(*chest, ComponentChestCount());
    componentChests->Button().SetEnabled(ComponentChestCount() > 0);
}

void TikkorDialog::OpenChests()
{
    ChestTypeDef* const chest = ComponentChest();
    const std::int32_t count = ComponentChestCount();
    // The count is read anew at the click, as it may have changed since the button was last
    // updated.
    if (!chest || count < 1)
        return;
    // The dialog that asks for a number opens at the middle of the chests' row, in screen
    // coordinates.
    const Vector2 from = componentChests->ScreenBounds().Center();
    GameDialogs::Instance().ShowInventoryItemSelectDialog(controller, {InventoryItemType::Chest, chest, double(count)},
        std::int32_t(from.x), std::int32_t(from.y),
        Bind(this,
            [this, chest](std::int32_t opened) {
                // Runs once the player has settled on a number. The loot gets a dialog of its own,
                // and this one hides after that has been opened, which also saves the grid.
                OpenChestDialog& dialog = GameDialogs::Instance().ShowOpenChestDialog(controller);
                dialog.OpenLoot(*chest, nullptr, {}, opened);
                Hide();
            }),
        {}, mostChests, 1);
    // Called after the other dialog is opened, because BlockWorks looks for whatever is on top at
    // that moment.
    BlockWorks();
}

void TikkorDialog::BuyChests()
{
    if (ChestTypeDef* const chest = ComponentChest())
        GoToShop(*chest);
}

void TikkorDialog::GoToShop(ChestTypeDef& chest)
{
    GameDialogs::Instance().ShowChestInShopDialog("tikkor_dialog_shop_button", controller, &chest);
}

// --- Saved layouts, help and switches

void TikkorDialog::ShowLayoutManagerDialog(TikkorLayoutManagerMode mode)
{
    TikkorLayoutManagerDialog& manager = GameDialogs::Instance().ShowTikkorSaveLoadLayoutDialog(mode, core->ID);
    manager.OnLoadSave = Bind(this, [this](const std::vector<std::vector<std::int32_t>>& layout) {
        // The inventory takes part because the pieces of the layout come out of it. Nothing is
        // stored here; a layout that differs from savedGrid is caught by the next
        // SaveCurrentGridIfNeeded.
        grid->LoadGridFromLayoutSave(*inventory, layout);
    });
    BlockWorks();
}

void TikkorDialog::ClearLayout()
{
    grid->ClearGridToInventory(*inventory);
}

void TikkorDialog::DoFlow()
{
    grid->DoFlowFromInput();
}

void TikkorDialog::ShowFAQDialog()
{
    // The wheel is meant to scroll the long text, not to zoom or move the works behind it. The
    // callback passed along with the text turns it on again.
    works->ScrollWheelEnabled = false;
    GameDialogs::Instance().ShowFAQDialog(game::Text("tikkor_automation_faq"_sym, "Tikkor Automation FAQ"),
        game::Text("tikkor_faq"_sym), Bind(this, [this] { works->ScrollWheelEnabled = true; }));
    BlockWorks();
}

void TikkorDialog::BlockWorks()
{
    Dialog* const above = engine::DialogManager::Instance().GetTopDialog();
    // Keeps the works from reacting to the pointer through a dialog above them. If nothing opened,
    // the top one is this dialog and must not block itself. The game may reuse a dialog, so one
    // already in the list isn't added again.
    if (above && above != this && std::ranges::find(works->MouseBlockers, above) == works->MouseBlockers.end())
        works->MouseBlockers.push_back(above);
}

void TikkorDialog::ShowToggles()
{
    // Reads the state back instead of trusting the buttons, so the switches always agree with the
    // settings; every toggle below ends here.
    const GameSettings& settings = GameSettings::Instance();
    flowToggle->SetToggled(settings.ShowFlowSimulation);
    lockToggle->SetToggled(settings.DragLocked);
    tipToggle->SetToggled(showingToolTips);
}

void TikkorDialog::ToggleShowingToolTips()
{
    // Kept in the dialog alone, while the other two switches are written to the local settings.
    showingToolTips = !showingToolTips;
    ShowToggles();
}

void TikkorDialog::ToggleLockLayout()
{
    GameSettings& settings = GameSettings::Instance();
    settings.DragLocked = !settings.DragLocked;
    settings.SaveLocalSettings();
    ShowToggles();
}

void TikkorDialog::ToggleShowFlow()
{
    GameSettings& settings = GameSettings::Instance();
    settings.ShowFlowSimulation = !settings.ShowFlowSimulation;
    settings.SaveLocalSettings();
    ShowToggles();
}

// --- Overheated pipes: the works flash until the loop is gone

void TikkorDialog::ShowOverHeatWarning()
{
    for (const Ref<Drawable>& part : {overheatGlow, overheatTitle, overheatText})
        part->SetVisible(true);
    // Starts at full strength, so the warning is seen at once and not after the first interval.
    overheatGlow->SetAlpha(1);
    overheatTimer.Start(overheatSeconds, Bind<&TikkorDialog::OverheatFadeInOut>(this), engine::Repeat::Loop);
}

void TikkorDialog::OverheatFadeInOut()
{
    // The title's visibility holds the phase. The first call after the warning appears finds it
    // shown, hides it and fades the glow from 1 to 0; the next shows it and fades from 0 to 1.
    // Timer and fade both last 0.6 seconds, so each fade ends as the next begins and a full flash
    // takes 1.2.
    const bool shown = !overheatTitle->Visible();
    overheatTitle->SetVisible(shown);
    overheatText->SetVisible(shown);
    overheatFade.Init(Bind<&Drawable::SetAlpha>(overheatGlow.Get()), engine::SimpleTween::EaseLinear, shown ? 0 : 1,
        shown ? 1 : 0, overheatSeconds);
}

void TikkorDialog::HideOverHeatWarning()
{
    // The timer has to stop before the parts are hidden, or its next round would show the title
    // again; the fade stops so it no longer changes the glow.
    overheatTimer.Stop();
    overheatFade.Stop();
    for (const Ref<Drawable>& part : {overheatGlow, overheatTitle, overheatText})
        part->SetVisible(false);
}

}
