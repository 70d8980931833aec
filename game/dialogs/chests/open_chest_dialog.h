#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/chatplay/twitch_plays_instrumented_window.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/chests/chest_category_panel.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"
#include "game/user/account/account_reading.h"
#include "game/user/forward.h"
#include "game/widgets/forward.h"
#include "platform/input/gui.h"

namespace game
{

class Chest;
class OpenChestInventoryPanel;
class TimeScale;

// The dialog that opens chests: a chest drops and bursts, and its loot flies out as cards that the player turns over.
// Of many chests it shows the best cards, and then a summary. Loot that the account got elsewhere comes out of
// present chests, six cards at a time, or out of the locked chest that a code opens.
//
// The dialog credits the loot, except for what its callers have credited. While a chest is being opened it can't be
// closed.
//
// Its sources: open_chest_dialog.cpp (showing, opening, what comes back), _cards (layout, cards, input), _queue
// (present chests, locked chest, die).
class OpenChestDialog : public engine::Dialog
{
public:
    explicit OpenChestDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, ChestLootList);
    void Show(OstvarsGameController* controller, const ChestItemDetails&); // opens one of it at once
    void Hide(bool instant = false) override;
    static OpenChestDialog* FindOpen();
    // Before the last save: the account that is read next has this loot already.
    static void CreditUnseenLoot();
    static bool Pauses(const OstvarsGameController&); // a party rests until it is closed, whatever closes before
    OstvarsGameController* Controller() const { return controller; }
    bool ClosesWithShop = false; // opened only to lie below the shop; false once the player asks for the shop from here
    bool IsIdle() const { return state == State::Idle; }
    bool ReadyToOpen() const { return IsIdle(); }

    void OpenLoot(ChestTypeDef&, ChestPack*, Callback<void()> extraCardsShown, std::int32_t count);
    // Waits for OpenInitialLoot, or for the dialog to arrive. With a key there is a button that leads back to the shop.
    void SetInitialLoot(
        ChestLootList, std::string_view returnKey, Symbol returnCategory, std::string_view returnItemKey);
    void OpenInitialLoot(); // what was set before, once; later if a chest is being opened
    void TryQueuedActions();
    void SetDiceRoll(std::int32_t); // a die rolls before the next present chest
    void StartShowTimer(); // cards turn by themselves while a chat plays

    void UpdateSidebar();
    void SidebarChestClicked(ChestTypeDef&, ChestPack*);
    void VisitShopClicked();
    void CodeLockboxClicked();
    void KeepKeys(bool to); // from now on the player types for the dialog that asks for the code
    void OpenCodeLockbox(const ChestLootList&); // the loot of a code
    void CodeLockboxCancelled();

    void FinishSlide() override;
    void Update(float elapsed) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return nullptr; }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    enum class State : std::uint8_t { Idle, Waiting, CardsShown, CardsRevealed };

    // --- open_chest_dialog.cpp
    void CloseClicked();
    void SetLocked(bool to); // while a chest is being opened
    void ExpectBurstAndLoot();
    void OpenChestPackChest(bool open, std::int32_t amount);
    void LootDataReceived(const ChestLootList& loot);
    ChestLootList TakeHighlights(const ChestLootList& loot) const;
    void PrepareSummary(const ChestLootList& loot);
    void AddCard(ChestLootDetails& entry, const ChestLootList& all);
    std::optional<double> EnchantmentLevelOf(const ChestLootDetails& entry) const;
    void RefreshLegendaryCosts(const ChestLootList& loot) const;
    void Award(const ChestLootList& loot) const;
    void ChestHasBurst();
    void ShowCardsIfReady();
    enum class Next : bool { Nothing, AnotherChest };
    void FinishedViewingCards(Next next);
    void DismissCards();
    void DoneButtonClicked();
    void NextButtonClicked();
    void GoToShop();
    void ShowSummary();
    void AllResultsClosed();
    void ReopenChests(std::int32_t amount);
    void DialogMoved(Symbol className, engine::TransitionType transition);

    // --- open_chest_dialog_cards.cpp
    void SetUpButtons();
    void Background_OnGraphicLoaded();
    void Layout(std::int32_t width, std::int32_t height);
    void LayoutDoneButtons();
    void ShowButton(engine::DrawableButton& button, bool show);
    void HideButtons();
    void UpdateCardPositions();
    void ClearItems();
    void ReturnCard(ChestCard& card);
    void CardHasLeft(ChestItem& item);
    void ShowCards();
    void CardShown();
    void CardStartFlip(ChestCard& card);
    void CardFlipped(ChestCard& card);
    void TellOfItem(const ChestCardDef& card);
    void OfferNextStep();
    void FlipAllCardsButtonClicked();
    void OfferFlip(bool offer);
    void FlipNextCard();
    void PressSpace();
    bool TurnNextCard();
    void DoNextAutoShow();

    // --- open_chest_dialog_queue.cpp
    void SetUpCodeLockbox();
    void ResetCodeLockbox();
    bool HasQueued() const { return dieWaits || !presents.empty(); }
    void StartQueued();
    void DoDiceRoll();
    void LoopDiceRoll();
    void EndDiceRoll();
    void MoveDie(float part);
    void TutorialOptionChanged(Symbol option);
    void UpdateLockedChestVisibility();
    void KeepKey();
    void LockboxArrived();
    void OpenLockboxChest();
    void OpenCodeLockboxComplete();
    void LockboxReturned();
    void EndLockbox();

    State state = State::Idle;
    OstvarsGameController* controller = nullptr;
    TimeScale* newTimeScale = nullptr; // while it is open
    base::Subscriptions tutorialEvents; // while it is open
    TwitchPlaysInstrumentedWindow chatWindow;
    engine::SimpleTween fadeTween;

    Ref<engine::Drawable> backgroundBlocker;
    Ref<engine::Drawable> background;
    Ref<OpenChestInventoryPanel> inventoryPanel; // not on consoles
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::DrawableButton> flipAllCardsButton;
    Ref<engine::DrawableButton> flipCardButton; // only on consoles
    Ref<engine::DrawableButton> seeAllContentsButton;
    Ref<engine::DrawableButton> doneButton;
    Ref<engine::DrawableButton> nextButton;
    Ref<engine::DrawableButton> shopButton;
    Vector2 chestDropSpot; // where chests land and cards come from

    // The chest that is being opened
    Ref<Chest> chest;
    bool waitingOnData = false;
    bool waitingOnAnimation = false;
    AccountReading openedIn;
    ChestTypeDef* currentChestType = nullptr;
    Ref<ChestPack> currentChestPack;
    ChestTypeDef* previousChestType = nullptr; // for the summary, and to open more
    Ref<ChestPack> previousChestPack;
    std::int32_t previousOpenCount = 1;
    Callback<void()> extraCardsShownCallback;

    // Its cards
    engine::ObjectPool<ChestCard> cardPool;
    std::vector<Ref<ChestCard>> cards;
    std::vector<Ref<ChestCard>> leavingCards; // fade away
    std::vector<Ref<ChestCard>> unflippedCards;
    std::vector<Vector2> cardPositions;
    std::size_t shownCards = 0; // have landed
    std::size_t flippedCards = 0;
    bool flippedCircuits = false;
    std::vector<Ref<LootDef>> newEquippedLoot;
    ChestLootList lootToAwardAfterViewing;
    bool manyChests = false;
    std::int32_t lootCount = 0;
    Dictionary<AllChestResultsCategory, StackedLoot> categorizedLoot; // of many chests
    engine::SimpleTimer keyTimer;
    engine::SimpleTimer autoShowTimer;
    std::size_t autoShowIndex = 0;

    // Present chests
    ChestLootList presents; // still to be shown
    Symbol shopReturnButtonKey;
    Symbol shopReturnCategory;
    std::string shopReturnItemKey;
    Ref<engine::Drawable> die;
    std::int32_t diceRoll = 1;
    std::int32_t diceRollRepeatsLeft = 0;
    bool dieWaits = false;
    engine::SimpleTimer dieTimer;
    engine::SimpleTween dieMove;

    // The locked chest
    Ref<Chest> codeLockboxChest; // while it moves or is open
    Ref<engine::Drawable> codeLockboxButton; // while it stands at its place
    Ref<engine::Drawable> inputBlocker;
    Vector2 codeLockboxChestOrigin;
    float lockboxMoveTime = 0.7f;
    bool inOpenLockboxProcess = false;
    bool openingLockbox = false;
    bool keepsKeys = false;
    std::vector<platform::GuiEvent> keptKeys; // pressed before the dialog that asks for the code is there
};

}
