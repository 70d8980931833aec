#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class ConsoleButton;
class PanZoomContainer;
class ProgressBar;
}

namespace game
{

class ConsoleOverviewBox;
class LevelProgressLabel;
class SideBarItem;
class TikkorAutomationDisplayBox;
class TikkorCoreSelectStrip;
class TikkorDialogChestItem;
class TikkorGrid;
class TikkorGridSquare;
class TikkorInventory;
class TikkorPieceGraphic;

enum class PieceOrigin { Inventory, Grid };

// Fills the screen with the works of one automation core: its grid, and beside it the pieces for it, which are dragged
// there. The core's record follows each change; the server learns of it when the dialog leaves the core.
//
// Its sources: tikkor_dialog.cpp (cores, saving, what else it opens), _layout, _drag and _gamepad.
class TikkorDialog : public engine::Dialog
{
public:
    explicit TikkorDialog(engine::Drawable* parentClip);
    // The account must own the core.
    void Show(OstvarsGameController* controller, std::int32_t coreID);
    void Hide(bool instant = false) override;
    void FinishHide() override;
    void Update(float elapsed) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

    TikkorGrid& GetTikkorGrid() const { return *grid; }
    TikkorInventory& Inventory() const { return *inventory; }
    TikkorCoreDef* CurrentDef() const { return core; }
    Rect WorksOnScreen() const; // what can be seen of the grid
    void BlockWorks(); // below the dialog that was just opened, the pointer doesn't move the grid

    // None: the piece that lies there.
    void BeginDrag(PieceOrigin origin, TikkorPieceDef* piece, std::int32_t column, std::int32_t row);
    void SaveGrid(); // sends it
    void DoFlow();
    void ShowOverHeatWarning();
    void HideOverHeatWarning();
    bool ShowingToolTips() const { return showingToolTips; }
    void UpdateTikkorComponentPieceCount();
    void PieceUpgraded(std::int32_t coreID, std::int32_t column, std::int32_t row, const TikkorPieceDef& before,
        TikkorPieceDef& after);
    void ProcessConsumeResult(const Json& answer);
    void GoToShop(ChestTypeDef& chest);
    void TikkorCoreSwapped(std::int32_t partyID, std::int32_t coreID);

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    // The part of the dialog that the gamepad moves through.
    enum class GamepadState : std::uint8_t { Overview, Inventory, Grid };

    void AddHeader();
    void AddWorks();
    void AddSideBar();
    void AddFooter();

    // --- Cores
    void Init(TikkorCoreDef& shown);
    void SaveCurrentGridIfNeeded();
    void LoadCore(std::int32_t offset); // among the parties that have one
    void LoadPreviousCore() { LoadCore(-1); }
    void LoadNextCore() { LoadCore(1); }
    void LoadCoreFromGameInstance(std::int32_t partyID);
    TikkorCoreData* Record() const; // of the core that is shown
    void UpdateProgress();
    void ExpGained(std::int32_t coreID);
    void UpdateAutomation();
    void OnAutoUpdate(bool automates);

    // --- Buttons
    void ToggleUpgradeMode();
    void ShowUpgradeTitle(bool shown);
    void OpenChests();
    void ChestsUpdated();
    void BuyChests();
    void ShowAutoDialog();
    void ShowLayoutManagerDialog(TikkorLayoutManagerMode mode);
    void ClearLayout();
    void ShowFAQDialog();
    void ToggleShowingToolTips();
    void ToggleLockLayout();
    void ToggleShowFlow();
    void ShowToggles();
    void OverheatFadeInOut();

    // --- Layout
    void Layout();
    void LayoutWorks(const Rect& area);
    void LayoutPartyBar(const Rect& area, float y);
    void LayoutColumn(float x, float width, float titleBottom);
    void LayoutFooter(const Rect& area);

    // --- Dragging
    void MouseMoved(Vector2 to);
    void MouseReleased();
    void PlaceDragClip(Vector2 pointer);
    void Drop(TikkorGridSquare* onto);
    void StopDragging();

    // --- Gamepad
    void SetGamepadState(GamepadState to);
    void ShowHints();
    TikkorGridSquare* CentralSquare() const;
    void PickUp();
    void PutDown();
    void TakeBack();

    OstvarsGameController* controller = nullptr;
    TikkorCoreDef* core = nullptr;
    std::vector<std::vector<std::int32_t>> savedGrid; // the server's state
    std::int32_t shownLevel = 1;
    bool automationEnabled = false; // the flow reaches a piece that automates something
    bool showingToolTips = true;
    bool listens = false;

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::Drawable> managerTitle;
    Ref<engine::Drawable> managerLine;
    Ref<engine::DrawableButton> saveButton;
    Ref<engine::DrawableButton> loadButton;
    Ref<engine::DrawableButton> clearButton;

    Ref<engine::Drawable> partyBar;
    Ref<engine::Drawable> partyBackground;
    Ref<engine::DrawableButton> previousParty;
    Ref<engine::DrawableButton> nextParty;
    Ref<engine::Drawable> partyName;
    Ref<engine::Drawable> partyLine;
    Ref<TikkorCoreSelectStrip> coreStrip;
    Ref<engine::DrawableButton> flowToggle;
    Ref<engine::DrawableButton> lockToggle;
    Ref<engine::DrawableButton> tipToggle;
    Ref<engine::DrawableButton> faqButton;

    Ref<engine::Drawable> worksFrame;
    Ref<engine::PanZoomContainer> works;
    Ref<engine::Drawable> worksBackground;
    Ref<TikkorGrid> grid;
    Ref<engine::Drawable> upgradeTitle;
    Ref<engine::DrawableButton> upgradeClose;
    Ref<engine::Drawable> overheatGlow;
    Ref<engine::Drawable> overheatTitle;
    Ref<engine::Drawable> overheatText;
    engine::SimpleTimer overheatTimer;
    engine::SimpleTween overheatFade;

    Ref<TikkorInventory> inventory;
    Ref<engine::Drawable> sideBarFrame;
    Ref<SideBarItem> componentPieces;
    Ref<SideBarItem> componentChests;
    Ref<TikkorDialogChestItem> chestShop;

    Ref<engine::Drawable> footerFrame;
    Ref<LevelProgressLabel> levelLabel;
    Ref<engine::ProgressBar> levelBar;
    Ref<LevelProgressLabel> rewardLabel;
    Ref<TikkorAutomationDisplayBox> automationBox;
    Ref<engine::DrawableButton> autoButton;
    Ref<HoverTip> levelTip;

    Ref<TikkorPieceGraphic> dragClip; // below the pointer, above all dialogs
    TikkorPieceDef* heldPiece = nullptr;
    PieceOrigin heldFrom{};
    std::int32_t dragColumn = -1; // of a piece from the grid
    std::int32_t dragRow = -1;
    Weak<TikkorGridSquare> dragTarget;
    Vector2 pressedAt;

    GamepadState gamepadState{};
    Weak<engine::IGamepadElement> lastInventoryItem;
    Ref<ConsoleOverviewBox> gridBox;
    Ref<ConsoleOverviewBox> inventoryBox;
    Ref<engine::ConsoleButton> hints;
};

}
