/*
 * Plays through the dialog in which pieces are laid on a core's grid: dragging, saving, upgrading,
 * dismantling, layouts and tooltips. The grid and inventory of the dialog show what the player is
 * doing, while the account's UserTikkorHandler holds what is saved and runs the core's tasks. Most
 * tests change the first and then check the second, or look at which calls the server was asked.
 * Answers arrive in Asked(), so what happens between a click and its answer can be tested too.
 */
#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_core_select_strip.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/dialogs/automation/tikkor_inventory.h"
#include "game/dialogs/automation/tikkor_inventory_item.h"
#include "game/dialogs/automation/tikkor_layout_manager_dialog.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/dialogs/automation/tikkor_trash_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/slider.h"
#include "game/user/account/user_data.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// The party's core has a source on its left, an output on its right, and two squares between them. A third one opens
// later. The account owns three rods, one of which lies in the core, and a better one. A second core is supercharged.
class TikkorWorks : public BattleParty
{
protected:
    // The IDs of the two pieces in the definitions below; the server's default answer turns the
    // first into the second.
    static constexpr std::int32_t rod = 101, betterRod = 102;

    TikkorWorks()
    {
        Logs = false;
        // Ports are listed from the left, with the right one at index 2: the source is open to the
        // right, the output to the left and the rods to both sides. In grid_base 0 is a free
        // square and -1 one that stays closed. grid_levels gives the level at which a square
        // opens, so 10 experience, which lead to level 2, open three squares of the second row.
        Define(R"({"tikkor_tile_defines": [
            {"id": 1, "tile_id": 1, "ports": [false, false, true, false], "ports_input": [false, false, true, false],
                "properties": {"input_power": 1}},
            {"id": 2, "tile_id": 2, "ports": [true, false, false, false], "ports_input": [true, false, false, false],
                "properties": {"automate": "reset"}},
            {"id": 101, "tile_id": 101, "rarity": 1, "ports": [true, false, true, false], "ports_input": [true, false, true, false]},
            {"id": 102, "tile_id": 102, "rarity": 2, "ports": [true, false, true, false], "ports_input": [true, false, true, false],
                "multiplier": 0.5},
            {"id": 3, "tile_id": 3, "ports": [false, false, true, false], "ports_input": [false, false, true, false],
                "properties": {"input_power": 3000}},
            {"id": 4, "tile_id": 4, "ports": [true, false, false, false], "ports_input": [true, false, false, false],
                "properties": {"tiers": [{"effect": "gold_multiplier_mult,10"}, {"effect": "gold_multiplier_mult,20"},
                    {"effect": "gold_multiplier_mult,30"}, {"effect": "gold_multiplier_mult,40"},
                    {"effect": "gold_multiplier_mult,$replace"}]}}],
            "effect_key_defines": [{"effect_key_id": 3, "key": "gold_multiplier_mult", "param_names": "amount",
                "owner": "global", "descriptions": {"all": "$amount% more gold"}}],
            "tikkor_core_defines": [{"id": 1, "core_id": 1, "exp_thresholds": [10], "grid_base": [[1, 0, 0, 2], [-1, 0, 0, 0]],
                "grid_levels": [[1, 1, 1, 1], [1, 2, 2, 2]]},
                {"id": 2, "core_id": 2, "grid_base": [[3, 0, 4]], "grid_levels": [[1, 1, 1]]}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        // A saved grid holds just the placed pieces; the squares of the source and the output are
        // 0 in it. With the rod in column 1 the line to the output still lacks a piece in column
        // 2.
        Account().ReadData(*Json::Parse(R"({"tikkor_components": 20,
            "tiles": [{"tile_id": 101, "count": 3}, {"tile_id": 102, "count": 1}],
            "tikkor_saves": {"1": {"core_id": 1, "instance_id": 1, "grid": [[0, 101, 0, 0], [0, 0, 0, 0]]}}})"));
        dialog = &engine::DialogManager::Instance().GetDialog<TikkorDialog>();
        dialog->Show(Party().Controller(), 1);
    }

    static UserTikkorHandler& Account() { return UserData::Instance().TikkorHandler(); }
    // Column first, then row, while the grids in the JSON are lists of rows.
    TikkorGridSquare& Square(std::int32_t column, std::int32_t row) const
    {
        return *dialog->GetTikkorGrid().GetSquareAt(column, row);
    }
    // To the middle of a square, or beside them all.
    void DropOn(const TikkorGridSquare* square) const
    {
        const Vector2 to = square ? square->ScreenBounds().Center() : Vector2{40, 5};
        engine::MouseUpdater::Instance().MouseMove(to);
        engine::MouseUpdater::Instance().MouseUp(to);
    }
    // Looks at the first row, where the line runs, and gives 0 for a square without a piece.
    std::int32_t PieceAt(std::int32_t column) const
    {
        const TikkorPieceDef* const piece = Square(column, 0).PieceDef();
        return piece ? piece->ID : 0;
    }

    // Lets the server answer what is waiting and returns the calls since the start of the test.
    std::string Asked()
    {
        server.Await();
        return asked;
    }

    TikkorDialog* dialog;
    std::string asked;
    // The default answer grants an upgrade to the better rod. A test can replace it as long as the
    // call hasn't been answered.
    std::string answer = R"({"success": true, "okay": 10, "upgrade_id": 102})";
    // The lambda reads both strings above, so it has to be declared after them to be destroyed
    // first.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    }};
};

// A piece lies either on the grid or in the inventory, so the free count has to follow each drop.
// The core runs its Reset task while the line from source to output is closed.
TEST_F(TikkorWorks, PiecesAreDraggedAndTheServerLearnsOfItAtTheEnd)
{
    TikkorInventory& inventory = dialog->Inventory();
    const TikkorCoreData& core = *Account().GetTikkorCoreData(1);
    EXPECT_EQ(inventory.FreeCount(rod), 2);
    EXPECT_FALSE(core.HasActiveTask(TikkorAutoTask::Reset));

    TikkorPieceDef* const piece = OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(rod);
    // A piece from the inventory is named by its definition and has no square, hence -1 and -1.
    // One from the grid is named by its square and needs no definition.
    dialog->BeginDrag(PieceOrigin::Inventory, piece, -1, -1);
    // Closes the line: source, rod, rod, output.
    DropOn(&Square(2, 0));
    EXPECT_EQ(PieceAt(2), rod);
    EXPECT_EQ(inventory.FreeCount(rod), 1);
    EXPECT_TRUE(core.HasActiveTask(TikkorAutoTask::Reset));

    // Onto another piece, which goes back, and onto a square that isn't open yet.
    dialog->BeginDrag(PieceOrigin::Inventory, OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(betterRod), -1, -1);
    DropOn(&Square(2, 0));
    EXPECT_TRUE(PieceAt(2) == betterRod && inventory.FreeCount(rod) == 2 && inventory.FreeCount(betterRod) == 0);
    dialog->BeginDrag(PieceOrigin::Inventory, piece, -1, -1);
    DropOn(&Square(2, 1));
    EXPECT_TRUE(!Square(2, 1).PieceDef() && inventory.FreeCount(rod) == 2);

    // Two change places; what is dropped beside the grid leaves it.
    dialog->BeginDrag(PieceOrigin::Grid, nullptr, 1, 0);
    DropOn(&Square(2, 0));
    EXPECT_TRUE(PieceAt(1) == betterRod && PieceAt(2) == rod);
    dialog->BeginDrag(PieceOrigin::Grid, nullptr, 1, 0);
    DropOn(nullptr);
    EXPECT_TRUE(PieceAt(1) == 0 && inventory.FreeCount(betterRod) == 1);
    // Column 1 is empty now, so the line is broken and the task ends.
    EXPECT_FALSE(core.HasActiveTask(TikkorAutoTask::Reset));
    // Five drops and not one save: the grid is sent when the dialog closes.
    EXPECT_EQ(Asked().find("savetikkor"), std::string::npos);
    dialog->Hide(true);
    EXPECT_NE(Asked().find("savetikkor"), std::string::npos);
}

// The rod goes to column 2 and back. What counts is the grid at the end against the saved one, not
// whether something was moved.
TEST_F(TikkorWorks, WhatIsAsBeforeIsntSaved)
{
    dialog->BeginDrag(PieceOrigin::Grid, nullptr, 1, 0);
    DropOn(&Square(2, 0));
    dialog->BeginDrag(PieceOrigin::Grid, nullptr, 2, 0);
    DropOn(&Square(1, 0));
    dialog->Hide(true);
    EXPECT_EQ(Asked().find("savetikkor"), std::string::npos);
}

// Showing and closing the dialog must not rewrite a save that it can't fully display, or the
// player would lose pieces. 77 has no definition, and the second grid doesn't even have the shape
// of the core.
TEST_F(TikkorWorks, PiecesWithoutADefinitionStay)
{
    dialog->Hide(true);
    const TikkorCoreData& core = *Account().GetTikkorCoreData(1);
    for (const char* const grid : {"[[0, 77, 0, 0], [0, 0, 0, 0]]", "[[77, 101]]"}) {
        Account().ReadData(
            *Json::Parse(base::Concat(R"({"tikkor_saves": [{"core_id": 1, "instance_id": 1, "grid": )", grid, "}]}")));
        const std::vector<std::vector<std::int32_t>> before = core.GridSave;
        dialog->Show(Party().Controller(), 1);
        dialog->Hide(true);
        EXPECT_EQ(core.GridSave, before);
    }
    std::ignore = base::Log::TakeWarnings(); // the second grid has no source
}

// The level rises in the middle of a drag. The new squares have to open without dropping the held
// piece or losing track of where it came from.
TEST_F(TikkorWorks, ANewLevelOpensSquares)
{
    EXPECT_FALSE(Square(1, 1).CanPlace());
    dialog->BeginDrag(PieceOrigin::Grid, nullptr, 1, 0);
    engine::MouseUpdater::Instance().MouseMove({40, 5});
    // Reaches the threshold of 10 and with it level 2.
    Account().AddTikkorExpToCore(1, 10);
    EXPECT_TRUE(Square(1, 1).CanPlace());
    EXPECT_FALSE(Square(0, 1).CanPlace()); // never
    EXPECT_EQ(PieceAt(1), rod);
    DropOn(&Square(1, 1)); // the piece was still held
    EXPECT_TRUE(PieceAt(1) == 0 && Square(1, 1).HoldsPlacedPiece());
}

// Another party may be at the map while the core's plays.
TEST_F(TikkorWorks, GoOnWhenTheMapReadsThemAnew)
{
    dialog->Hide(true);
    const TikkorCoreData& core = *Account().GetTikkorCoreData(1);
    // Two rods close the line, and the 5 experience stay below the threshold of 10.
    Account().SaveTikkorCoreData(1, {{0, rod, rod, 0}, {0, 0, 0, 0}});
    Account().ClearAndReapplyEffectsOnCore(1);
    Account().AddTikkorExpToCore(1, 5);
    EXPECT_TRUE(core.HasActiveTask(TikkorAutoTask::Reset));
    // The server's answer names the grid but neither the task nor the experience; reading it must
    // leave both as they are.
    answer = R"({"success": true, "tikkor": {"tikkor_saves": {
        "1": {"core_id": 1, "instance_id": 1, "grid": [[0, 101, 101, 0], [0, 0, 0, 0]]}}}})";
    Party().ObjectiveHandler().EndAdventure();
    Party().ObjectiveHandler().GetCampaignDetails({});
    Asked();
    EXPECT_TRUE(core.HasActiveTask(TikkorAutoTask::Reset));
    EXPECT_EQ(core.ExpTotal, 5);
}

// Whatever is built in a second dialog above is lost with it.
TEST_F(TikkorWorks, AreOpenedOnceByAGamepad)
{
    // Core 1 is already open, so pressing A on its strip must not add another dialog.
    const std::size_t open = engine::DialogManager::Instance().ActiveDialogs().size();
    for (engine::IGamepadElement* const element : dialog->GetAllGamepadElements())
        if (auto* const core = dynamic_cast<TikkorCoreSelectStrip*>(element)) {
            core->UpdateCoreID(1);
            core->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        }
    EXPECT_EQ(engine::DialogManager::Instance().ActiveDialogs().size(), open);
}

TEST_F(TikkorWorks, ALayoutTakesOnlyWhatIsThere)
{
    TikkorInventory& inventory = dialog->Inventory();
    TikkorGrid& grid = dialog->GetTikkorGrid();
    // Asks for two better rods where one is owned: the first square gets it and the second stays
    // empty. The rod that lay there before goes back, which makes all three free.
    grid.LoadGridFromLayoutSave(inventory, {{0, betterRod, betterRod, 0}, {0, 0, 0, 0}});
    EXPECT_TRUE(PieceAt(1) == betterRod && PieceAt(2) == 0 && inventory.FreeCount(rod) == 3);
    // One square doesn't match the shape of this grid, so the layout is ignored and the pieces
    // stay.
    grid.LoadGridFromLayoutSave(inventory, {{rod}}); // of another core
    EXPECT_EQ(PieceAt(1), betterRod);
    grid.ClearGridToInventory(inventory);
    EXPECT_TRUE(PieceAt(1) == 0 && inventory.FreeCount(betterRod) == 1);
}

// The menu offers "Load" only when a layout is there to be loaded, which is after the server has
// answered.
TEST_F(TikkorWorks, AGamepadLoadsTheLayoutThatIsShown)
{
    engine::EngineSettings::Instance().IsConsole = true;
    const auto offersToLoad = [] {
        return ShownTexts(*engine::DialogManager::Instance().GetTopDialog()->BottomContextMenu()).find("Load")
            != std::string::npos;
    };
    answer = R"({"success": true, "okay": true, "saves": [{"save_id": 1, "core_id": 1, "name": "Better",
        "grid": [[0, 102, 0, 0], [0, 0, 0, 0]]}]})";
    FindButton(*root, "Load")->Clicked();
    EXPECT_FALSE(offersToLoad()) << "no layout is there yet";
    Asked();
    EXPECT_TRUE(offersToLoad());
    engine::DialogManager::Instance().GetTopDialog()->OnGamepadOwnerButton(
        engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    EXPECT_EQ(PieceAt(1), betterRod);
}

// These lie over all other dialogs.
TEST_F(TikkorWorks, ARefusalIsSeenOverTheSavedLayouts)
{
    // A refusal isn't an empty list: the player must see the message on top and not be told that
    // there are no saves.
    answer = R"({"success": false, "failure_reason": "Not today"})";
    GameDialogs::Instance().ShowTikkorSaveLoadLayoutDialog(TikkorLayoutManagerMode::SAVE, 1);
    EXPECT_EQ(Asked(), "gettikkorlayoutsaves ");
    const engine::Dialog* const top = engine::DialogManager::Instance().GetTopDialog();
    EXPECT_EQ(top ? top->DialogName() : Symbol(), "GenericConfirmationDialog"_sym);
    EXPECT_EQ(ShownTexts(*root).find("No Saves Found"), std::string::npos) << "nobody knows";
    base::Log::TakeWarnings({"server call gettikkorlayoutsaves failed"});
}

// Gaining a level updates the grid while the question is open. The question has to survive that
// and still know which square it is about.
TEST_F(TikkorWorks, ANewLevelDoesntEndTheQuestionOfAnUpgrade)
{
    EXPECT_TRUE(dialog->GetTikkorGrid().ToggleUpgradeMode());
    dialog->GetTikkorGrid().Pressed(Square(1, 0));
    Account().AddTikkorExpToCore(1, 10);
    engine::DrawableButton* const upgrade = FindButton(*root, "Upgrade");
    ASSERT_TRUE(upgrade && upgrade->Enabled());
    upgrade->Clicked();
    EXPECT_NE(Asked().find("upgradetikkorpiece"), std::string::npos);
    EXPECT_EQ(PieceAt(1), betterRod);
}

// The player needn't wait for the answer, not even to upgrade another piece of the same kind.
TEST_F(TikkorWorks, UpgradesReachTheirCoreWhateverIsShown)
{
    dialog->BeginDrag(PieceOrigin::Inventory, OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(rod), -1, -1);
    DropOn(&Square(2, 0));
    // Three clicks make two upgrades. If the second click counted as well, a third rod would be
    // used up, and 0 and 4 would be left instead of 1 and 3.
    for (const std::int32_t column : {1, 1, 2}) // the second click means the same piece
        dialog->Inventory().TryUpgradeSquare(Square(column, 0));
    // Closed before any answer is there, so the upgrades have to reach the saved grid and not just
    // the one on the screen.
    dialog->Hide(true);
    Asked();
    EXPECT_EQ(Account().GetTikkorSaveGrid(1),
        (std::vector<std::vector<std::int32_t>>{{0, betterRod, betterRod, 0}, {0, 0, 0, 0}}));
    // Of three rods two were upgraded, and they join the one better rod.
    EXPECT_EQ(Account().PieceInventory().Get(rod)->Amount, 1);
    EXPECT_EQ(Account().PieceInventory().Get(betterRod)->Amount, 3);
    EXPECT_NE(asked.find("savetikkor"), std::string::npos);
    dialog->Show(Party().Controller(), 1);
    EXPECT_EQ(PieceAt(1), betterRod);
}

// Two of the three rods are free. They are taken out of the inventory as soon as the player
// confirms, or they could be placed while the server is still deciding.
TEST_F(TikkorWorks, PiecesBeingDismantledCantBePlaced)
{
    TikkorInventory& inventory = dialog->Inventory();
    // The refusal comes first, because it has to leave everything as it was for the second round.
    for (const bool accepted : {false, true}) {
        answer = accepted ? R"({"success": true, "okay": 22, "tileId": 101, "consumed": 2})"
                          : R"({"success": true, "okay": false, "fail_message": "Not now"})";
        for (engine::IGamepadElement* const each : inventory.GetAllGamepadElements())
            if (auto* const item = dynamic_cast<TikkorInventoryItem*>(each); item->PieceDef()->ID == rod)
                item->TrashIconAction();
        for (engine::Drawable* const part :
            engine::DialogManager::Instance().GetActiveDialog<TikkorTrashDialog>()->GetAllChildren())
            if (auto* const slider = dynamic_cast<Slider*>(part))
                slider->SetValue(2);
        Click(*root, "Dismantle");
        Click(*root, "Convert");
        // Not answered yet, but no longer to be had.
        EXPECT_EQ(inventory.FreeCount(rod), 0);
        Asked();
        // A refusal brings both back. If accepted they are gone, and the amount of 1 is the rod
        // that lies in the core.
        EXPECT_EQ(inventory.FreeCount(rod), accepted ? 0 : 2);
        EXPECT_EQ(Account().PieceInventory().Get(rod)->Amount, accepted ? 1 : 3);
        Run(1); // the boxes slide out
    }
}

// The denial arrives while another box is open. Its reason must still be shown, without the
// general error dialog on top of it.
TEST_F(TikkorWorks, ADeniedUpgradeTellsOnlyWhy)
{
    answer = R"({"success": true, "okay": false, "fail_message": "There is no better piece"})";
    dialog->Inventory().TryUpgradeSquare(Square(1, 0));
    GameDialogs::Instance().ShowPrettyMessageBox("Really convert?", "Convert"); // the next question is open by now
    Asked();
    EXPECT_EQ(PieceAt(1), rod);
    EXPECT_TRUE(FindText(*root, "There is no better piece"));
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("LoadingExceptionDialog"_sym));
}

// The same graphic is used for both directions, so bubbles already under way must turn when
// ShowFlow() gets the opposite input.
TEST_F(TikkorWorks, BubblesFollowAFlowThatTurnsRound)
{
    TikkorPieceDef& piece = *OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(rod);
    const auto graphic = New<TikkorPieceGraphic>();
    graphic->Init(&piece);
    for (const bool fromLeft : {true, false}) {
        SimulatedTile flow(piece, 0, 0);
        // Index 0 is the left side and index 2 the right, as with the ports.
        flow.InputDirections = {fromLeft, false, !fromLeft, false};
        graphic->ShowFlow(flow);
        Run(2.1f); // all are on their way
        const engine::Drawable& bubble = *graphic->MainGraphic().GetAllChildren()[1]; // the first is the pipe
        const float before = bubble.X();
        // A short step is enough, as only the direction of the movement matters.
        Run(0.05f);
        EXPECT_EQ(bubble.X() > before, fromLeft);
    }
}

// Core 2 has a source of 3000, one better rod and an output with tiers, and each of its three
// squares has its own kind of tooltip.
TEST_F(TikkorWorks, TooltipsTellWhatFlowsAndWhatItGrants)
{
    const base::Scoped supercharges(GameSettings::Instance().SuperchargeEnabled, true);
    dialog->Hide(true);
    Account().ReadData(
        *Json::Parse(R"({"tikkor_saves": {"2": {"core_id": 2, "instance_id": 1, "grid": [[0, 102, 0]]}}})"));
    dialog->Show(Party().Controller(), 2);
    // In order of the columns. The rod adds half of the 3000, which makes 4500. The tiers are
    // shown at 1.75 times their defined amounts, so 10 becomes 17.5 and 40 becomes 70. Braces mark
    // the tier that has been reached, and its 70% is also what the source lists as active output.
    constexpr std::string_view tips[]{
        "[Input power starts at 3000\n\nActive Outputs: \n70% more gold]",
        "[3,000 flow enters from 1 source(s).\nFlow receives 50% modifier, yielding 4,500\n"
        "4,500 flow exits along 1 output(s).]",
        "[Current Flow Level: 4,500][Flow <2: 17.5% more gold\nFlow >2: 35% more gold\nFlow >3: 52.5% more gold\n"
        "{Flow >4: 70% more gold}\n{Supercharged: ",
    };
    for (std::int32_t column = 0; column < 3; ++column) {
        dialog->GetTikkorGrid().ShowToolTip(Square(column, 0));
        EXPECT_THAT(ShownTexts(*root), testing::HasSubstr(tips[column]));
    }
}

}
