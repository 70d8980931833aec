/*
 * Runs what the chest dialog does beyond a plain chest: present chests opened one after another, a
 * die that rolls before them, and a locked chest that asks for a code. SetInitialLoot and
 * SetDiceRoll prepare work, which FinishSlide and TryQueuedActions start through StartQueued, the
 * die before the presents. A click moves the locked chest to the drop spot while typed keys are
 * kept; LockboxArrived then shows the code dialog and replays them. That dialog answers with
 * OpenCodeLockbox or CodeLockboxCancelled. AllowClose gates the queue, and inOpenLockboxProcess
 * and openingLockbox mark the locked chest as away.
 */
#include "engine/core/util/utils_input.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/gui_manager.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/coderedemption/code_redemption_lockbox.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_chest/chest.h"
#include "game/dialogs/open_chest/open_chest_inventory_panel.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_chest_handler.h"
#include "game/widgets/chest_card.h"

namespace game
{

using engine::EngineSettings;
using engine::PlayWithCallback;
using engine::SimpleTween;

namespace
{

constexpr std::size_t presentSize = 6; // cards

}

// --- Present chests

void OpenChestDialog::SetInitialLoot(
    ChestLootList loot, std::string_view returnKey, Symbol returnCategory, std::string_view returnItemKey)
{
    shopReturnButtonKey = Symbol(returnKey);
    shopReturnCategory = returnCategory;
    shopReturnItemKey = returnItemKey;
    // Appends, so loot that arrives while earlier presents still wait is opened after them. The
    // shop return values above are replaced instead and belong to the latest call.
    std::ranges::move(loot, std::back_inserter(presents));
}

void OpenChestDialog::OpenInitialLoot()
{
    if (!AllowClose) // another chest is being opened, this one follows
        return;
    // An empty queue ends the sequence. EndDiceRoll calls this whether or not presents came with
    // the die, so the die is taken off here.
    if (presents.empty()) {
        state = State::Idle;
        die->RemoveFromParent();
        return;
    }
    // One present chest takes at most six cards and the rest stay queued: 14 cards are opened as
    // 6, 6 and 2. The batch is copied out before the erase, which invalidates the iterators.
    const auto end = presents.begin() + std::ptrdiff_t(std::min(presents.size(), presentSize));
    ChestLootList next(presents.begin(), end);
    presents.erase(presents.begin(), end);
    currentChestType = nullptr;
    currentChestPack = nullptr;
    extraCardsShownCallback = {};
    ExpectBurstAndLoot();
    chest->Init(controller ? &controller->GameInstance() : nullptr, std::move(next), "PresentChest", 1);
    chest->DropAndOpen(chestDropSpot);
}

void OpenChestDialog::TryQueuedActions()
{
    if (active && !IsTransitioning())
        StartQueued();
}

void OpenChestDialog::StartQueued()
{
    if (!AllowClose)
        return;
    // The exchange clears the flag, so a repeated call doesn't start the same roll again. Presents
    // are not opened in this pass when a die waits; the timer in EndDiceRoll does that.
    if (std::exchange(dieWaits, false))
        DoDiceRoll();
    else if (!presents.empty())
        OpenInitialLoot();
}

void OpenChestDialog::FinishSlide()
{
    // Set before the base call, so that whatever runs in it already finds the dialog waiting for a
    // queued item.
    if (AllowClose && HasQueued())
        state = State::Waiting;
    Dialog::FinishSlide();
    StartQueued();
}

// --- The die. It rolls, settles and moves aside; the present chest drops meanwhile.

void OpenChestDialog::SetDiceRoll(std::int32_t roll)
{
    diceRoll = roll;
    // The die is only put in place here, stopped on frame 0. The flag leaves the roll itself to
    // StartQueued.
    dieWaits = true;
    addChild(die);
    die->SetSequence(0);
    die->gotoAndStop(0);
    die->SetPosition(chestDropSpot);
}

namespace
{

constexpr std::int32_t tumbling = 15, settling = 25; // frames

}

void OpenChestDialog::DoDiceRoll()
{
    // The roll picks a sequence counted from zero, so a roll of 4 plays sequence 3 in each of the
    // three phases.
    diceRollRepeatsLeft = 10;
    PlayWithCallback::Play(
        *die, diceRoll - 1, Bind<&OpenChestDialog::LoopDiceRoll>(this), Drawable::PlayMode::Forwards, 0, tumbling);
}

void OpenChestDialog::LoopDiceRoll()
{
    // The count is lowered before the test, so a start of 10 gives nine passes over frames 15 to
    // 25. The tenth call plays on from frame 25 and leads to EndDiceRoll.
    if (--diceRollRepeatsLeft >= 1)
        PlayWithCallback::Play(*die, diceRoll - 1, Bind<&OpenChestDialog::LoopDiceRoll>(this),
            Drawable::PlayMode::Forwards, tumbling, settling);
    else
        PlayWithCallback::Play(
            *die, diceRoll - 1, Bind<&OpenChestDialog::EndDiceRoll>(this), Drawable::PlayMode::Forwards, settling);
}

void OpenChestDialog::EndDiceRoll()
{
    // The move takes 1.5 seconds but the timer fires after 1, so at normal game speed the chest
    // starts to drop when the die has gone 120 of its 180 units.
    dieMove.Init(Bind<&OpenChestDialog::MoveDie>(this), SimpleTween::EaseLinear, 0, 1, 1.5f);
    dieTimer.Start(1, Bind<&OpenChestDialog::OpenInitialLoot>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void OpenChestDialog::MoveDie(float part)
{
    die->SetPosition(chestDropSpot + Vector2{180 * std::clamp(part, 0.f, 1.f), 0});
}

// --- The locked chest. It stands aside until it is clicked, comes to the middle, and asks for a code.

void OpenChestDialog::SetUpCodeLockbox()
{
    codeLockboxChest = New<Chest>();
    codeLockboxChest->Init(nullptr, ChestLootList(), "CodeRedemptionChest", 1);
    codeLockboxChest->OnExplosionMidWay = Bind<&OpenChestDialog::ChestHasBurst>(this);
    codeLockboxButton = New<Drawable>("CodeRedemptionChest_Store");
    codeLockboxButton->Events().MouseClick.Add(Bind<&OpenChestDialog::CodeLockboxClicked>(this));
    inputBlocker = New<Drawable>();
    // Without the setting the nodes are still created but get no parent, so the other methods can
    // use them without null checks while none of them is on screen.
    if (GameSettings::Instance().NewCodeRedemption)
        for (Drawable* const node :
            {static_cast<Drawable*>(codeLockboxChest.Get()), codeLockboxButton.Get(), inputBlocker.Get()})
            addChild(node);
    ResetCodeLockbox();
}

void OpenChestDialog::ResetCodeLockbox()
{
    codeLockboxChest->ChestGraphic().SetSequence(0);
    codeLockboxChest->ChestGraphic().gotoAndStop(0);
    codeLockboxChest->SetVisible(false);
    openingLockbox = false;
    inputBlocker->SetMouseEnabled(false);
}

void OpenChestDialog::TutorialOptionChanged(Symbol option)
{
    if (option == "no_chest_codes"_sym)
        UpdateLockedChestVisibility();
}

void OpenChestDialog::UpdateLockedChestVisibility()
{
    // While the chest is away, its own visibility and that of its button stay as the click or the
    // opening set them. Only the button in the inventory panel is updated, and it gets disabled.
    const bool isAway = inOpenLockboxProcess || openingLockbox;
    if (inventoryPanel) // it does nothing before the chest has come back from its last code
        inventoryPanel->CodeRedemptionButton().SetEnabled(AllowClose && !isAway);
    if (isAway)
        return;
    // Without a controller the locked chest is shown. With one, a chest must have been opened
    // before, and the option hides it only while a tutorial is active.
    bool show = true;
    if (controller) {
        TutorialController* const tutorial
            = controller->TutorialActive() ? controller->GetTutorialController() : nullptr;
        show = controller->HasOpenedAChest() && !(tutorial && tutorial->Option("no_chest_codes"_sym));
    }
    codeLockboxButton->SetVisible(show && AllowClose);
    codeLockboxChest->SetVisible(false);
    if (inventoryPanel)
        inventoryPanel->CodeRedemptionButton().SetVisible(show && GameSettings::Instance().NewCodeRedemption);
}

void OpenChestDialog::CodeLockboxClicked()
{
    if (openingLockbox || inOpenLockboxProcess)
        return;
    if (!Active() || IsHiding() || !IsIdle()) // closed while the shop, which also calls this, was closing
        return KeepKeys(false);
    if (engine::Utils::ControlKeyPressed())
        lockboxMoveTime = 0;
    inOpenLockboxProcess = true;
    inputBlocker->SetMouseEnabled(true);
    currentChestPack = nullptr;
    codeLockboxButton->SetVisible(false);
    codeLockboxChest->SetVisible(true);
    KeepKeys(true);
    codeLockboxChest->MoveTo(chestDropSpot, {.seconds = lockboxMoveTime}, Bind<&OpenChestDialog::LockboxArrived>(this));
}

void OpenChestDialog::KeepKeys(bool to)
{
    // Only a change has an effect. A second true doesn't register the handler twice, and a
    // repeated false doesn't switch on hot keys that the code dialog has switched off in the
    // meantime.
    if (std::exchange(keepsKeys, to) == to)
        return;
    if (HotKeyManager* const hotKeys = controller ? controller->GetHotKeyManager() : nullptr)
        hotKeys->Enabled = !to;
    if (to)
        return engine::GUIManager::Instance().Add(this, Bind<&OpenChestDialog::KeepKey>(this));
    engine::GUIManager::Instance().Remove(this);
    keptKeys.clear();
}

void OpenChestDialog::KeepKey()
{
    const engine::Dialog* const top = engine::DialogManager::Instance().GetTopDialog();
    if (top && top != this && !top->IsHiding()) // the shop may still be closing
        return;
    platform::Gui::AskForLetters();
    const platform::GuiEvent& event = platform::Gui::Current();
    if (event.kind == platform::GuiEvent::Kind::Text || event.kind == platform::GuiEvent::Kind::KeyDown)
        keptKeys.push_back(event);
}

void OpenChestDialog::LockboxArrived()
{
    // Copied because KeepKeys(false) clears the list. The release must also come before the code
    // dialog is shown: its Show stores the hot key state it finds and its Hide restores that, so a
    // false stored here would leave the hot keys off afterwards.
    const std::vector<platform::GuiEvent> keys = keptKeys;
    KeepKeys(false);
    auto& codes
        = static_cast<CodeRedemptionLockbox&>(GameDialogs::Instance().ShowCodeRedemptionLockbox(controller, this));
    for (const platform::GuiEvent& key : keys)
        codes.HandleKey(key);
    // Makes the dialog expand from where the chest stands, in place of the screen centre that its
    // Layout sets.
    if (auto* const transition = dynamic_cast<engine::DialogTransitionerExpand*>(codes.Transitioner.Get()))
        transition->SetValues(codeLockboxChest->X(), codeLockboxChest->Y(), 0, 0);
}

void OpenChestDialog::OpenCodeLockbox(const ChestLootList& loot)
{
    if (openingLockbox)
        return;
    inputBlocker->SetMouseEnabled(false);
    currentChestPack = nullptr;
    currentChestType = nullptr;
    extraCardsShownCallback = {};
    shopReturnButtonKey = {}; // of what was bought before
    // Six cards still fit into the locked chest. With 8, it goes back the way it does after a
    // cancel, and the cards are queued for present chests of 6 and 2.
    if (loot.size() > presentSize) { // more than it can hold
        CodeLockboxCancelled();
        SetInitialLoot(loot, {}, {}, {});
        return OpenInitialLoot();
    }
    openingLockbox = true;
    openedIn = AccountReading();
    state = State::Waiting;
    SetLocked(true);
    codeLockboxButton->SetVisible(false);
    codeLockboxChest->Init(controller ? &controller->GameInstance() : nullptr, loot, {}, 1);
    codeLockboxChest->SetVisible(true);
    // Both flags are raised before LootDataReceived, or this line would undo any change that call
    // makes to them.
    waitingOnData = waitingOnAnimation = true;
    LootDataReceived(loot);
    if (engine::IsConsole())
        codeLockboxChest->MoveTo(
            chestDropSpot, {.seconds = lockboxMoveTime}, Bind<&OpenChestDialog::OpenLockboxChest>(this));
    else
        OpenLockboxChest();
}

void OpenChestDialog::OpenLockboxChest()
{
    codeLockboxChest->StartOpenAnimation(Chest::Drop::Skip);
}

void OpenChestDialog::OpenCodeLockboxComplete()
{
    if (openingLockbox)
        codeLockboxChest->CloseChest(Bind<&OpenChestDialog::CodeLockboxCancelled>(this));
}

void OpenChestDialog::CodeLockboxCancelled()
{
    if (!inOpenLockboxProcess) // this dialog has closed before the one that asks for the code
        return EndLockbox();
    currentChestPack = nullptr;
    // Only this flag ends here. inOpenLockboxProcess stays set until LockboxReturned, so clicks
    // are ignored while the chest travels back.
    openingLockbox = false;
    codeLockboxChest->MoveTo(
        codeLockboxChestOrigin, {.seconds = lockboxMoveTime}, Bind<&OpenChestDialog::LockboxReturned>(this));
}

void OpenChestDialog::LockboxReturned()
{
    EndLockbox();
    if (engine::IsConsole())
        Hide();
}

void OpenChestDialog::EndLockbox()
{
    // Both flags must be down before UpdateLockedChestVisibility, which returns early while either
    // is set and would leave the button hidden.
    inOpenLockboxProcess = false;
    openingLockbox = false;
    KeepKeys(false);
    codeLockboxChest->Stop();
    codeLockboxChest->SetPosition(codeLockboxChestOrigin);
    UpdateLockedChestVisibility();
    inputBlocker->SetMouseEnabled(false);
}

}
