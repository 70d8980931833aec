/*
 * Carries a chest from the click to the credited loot, and opens and closes the dialog around it.
 * OpenLoot locks the dialog and starts the chest; the loot and the burst then come back through
 * two callbacks in either order, and the cards are dealt once both are in. On arrival the loot is
 * split: part is credited immediately, the rest waits in lootToAwardAfterViewing until the player
 * leaves the cards. Done, Next and the way to the shop run DismissCards first and
 * FinishedViewingCards second, which credits what was held and unlocks the dialog.
 */
#include "game/dialogs/chests/open_chest_dialog.h"

#include "engine/core/sound_player.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/transition_type.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/all_chest_results_dialog.h"
#include "game/dialogs/chests/chest_item_details.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_chest/chest.h"
#include "game/dialogs/open_chest/chest_scroll.h"
#include "game/dialogs/open_chest/open_chest_inventory_panel.h"
#include "game/dialogs/shop/purchase_more_chests_dialog.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/widgets/chest_card.h"

namespace game
{

using engine::EngineSettings;
using engine::SimpleTween;

namespace
{

constexpr std::int32_t chestSound = 205, cardsLeaveSound = 206;
constexpr std::int32_t backgroundGraphic = 780;
// UpdateCardPositions has six places at the most, so with a larger number here some cards would
// get no place and would not be dealt.
constexpr std::size_t mostHighlights = 6;

void Play(std::int32_t sound)
{
    engine::SoundPlayer::Instance().PlaySound(sound, 0.5f);
}

// Buffs work, or lie in the inventory, as soon as their cards are dealt.
bool IsCreditedAtOnce(const ChestLootDetails& entry)
{
    return entry.AddActiveBuffID > 0 || entry.AddBuffAmount > 0 || entry.AddBuffID > 0;
}

// The most exciting first.
auto Excitement(const Ref<ChestLootDetails>& entry)
{
    // Feats get 0 and so come before equipped items, disenchanted items and the rest, but only
    // among cards of the same shininess, which is compared first.
    const int kind = entry->ChestCardType == CardType::Feat ? 0
        : entry->CardLootAction == "equip"_sym              ? 1
        : entry->CardLootAction == "disenchant"_sym         ? 2
                                                            : 3;
    // The sort is ascending, so shininess and rarity are negated to bring their highest values to
    // the front. Rarity decides only between cards of equal shininess and kind.
    return std::tuple(-int(entry->CardShininess), kind, -int(entry->CardRarity));
}

}

OpenChestDialog::OpenChestDialog(Drawable* parentClip)
    : Dialog(parentClip),
      backgroundBlocker(engine::AddBox(*this, {}, Color::Black)),
      background(New<Drawable>(backgroundGraphic)),
      chest(New<Chest>()),
      die(New<Drawable>(10055))
{
    DialogWidth = EngineSettings::Instance().ScreenWidth;
    DialogHeight = EngineSettings::Instance().ScreenHeight;
    addChild(background);
    // Consoles have no sidebar, so inventoryPanel stays null there and its users have to test it.
    if (!engine::IsConsole()) {
        inventoryPanel = New<OpenChestInventoryPanel>(*this);
        addChild(inventoryPanel);
    }
    SetUpButtons();
    // The same Chest object serves each call of OpenLoot, which merely initialises it again, so
    // its callbacks are bound once here.
    chest->OnDataAcquired = Bind<&OpenChestDialog::LootDataReceived>(this);
    chest->OnExplosionMidWay = Bind<&OpenChestDialog::ChestHasBurst>(this);
    background->OnGraphicLoaded.Add(Bind<&OpenChestDialog::Background_OnGraphicLoaded>(this));
    engine::DialogManager::Instance().DialogTransitioned.Add(Bind<&OpenChestDialog::DialogMoved>(this));
    SetUpCodeLockbox();
}

// --- Showing and hiding

void OpenChestDialog::Show(OstvarsGameController* of, ChestLootList loot)
{
    // Show may run again while the dialog is open. That is why the old tutorial subscriptions are
    // dropped before new ones are made.
    controller = of;
    ClosesWithShop = false;
    tutorialEvents.Clear();
    ResetCodeLockbox();
    currentChestType = nullptr;
    currentChestPack = nullptr;
    if (controller) {
        TutorialEvents& events = controller->GetTutorialEvents();
        tutorialEvents(events.OnTutorialOptionAdded, Bind<&OpenChestDialog::TutorialOptionChanged>(this));
        tutorialEvents(events.OnTutorialOptionRemoved, Bind<&OpenChestDialog::TutorialOptionChanged>(this));
        // A second Show must not pause the party again or start another time scale, because Hide
        // resumes once and cancels the one scale that is remembered here.
        if (!newTimeScale) {
            controller->Pause();
            newTimeScale = &controller->GameInstance().StartNewTimeScale();
        }
    }
    SetInitialLoot(std::move(loot), {}, {}, {});
    UpdateSidebar();
    HideButtons();
    Layout(EngineSettings::Instance().ScreenWidth, EngineSettings::Instance().ScreenHeight);
    if (inventoryPanel)
        inventoryPanel->StartParticleSystem();
    UpdateLockedChestVisibility();
    // The other Show leaves a fade running. It is stopped before the alpha is set, or it would go
    // on changing the alpha of this opening.
    fadeTween.Stop();
    SetAlpha(1);
    ShowDialog(engine::IsConsole());
    chatWindow.Open({closeButton});
}

void OpenChestDialog::Show(OstvarsGameController* of, const ChestItemDetails& details)
{
    // Opens the dialog without loot and then acts as if the chest had been clicked in the sidebar.
    // The fade has to be set up last, since the first Show stops fadeTween and sets the alpha to
    // 1.
    Show(of, ChestLootList());
    SidebarChestClicked(*details.Def, details.Pack);
    SetAlpha(0);
    fadeTween.Init(Bind<&Drawable::SetAlpha>(this), SimpleTween::EaseLinear, 0, 1, 0.25f);
}

void OpenChestDialog::Hide(bool instant)
{
    // AllowClose is false from ExpectBurstAndLoot until FinishedViewingCards, so a call from
    // elsewhere can't close the dialog over cards that are still being looked at.
    if (!AllowClose || !active || hiding)
        return;
    tutorialEvents.Clear();
    chatWindow.Close();
    KeepKeys(false);
    if (inOpenLockboxProcess || openingLockbox)
        EndLockbox();
    if (controller && newTimeScale) { // before OnHideFinish, which may pause the party again
        controller->GameInstance().CancelTimeScale(newTimeScale);
        controller->Resume();
    }
    newTimeScale = nullptr;
    Dialog::Hide(instant);
    if (inventoryPanel)
        inventoryPanel->StopParticleSystem();
    // The list is emptied in the same step in which it is credited, so that a later call finds
    // nothing to credit twice.
    Award(std::exchange(presents, {})); // chests that weren't opened
    dieWaits = false;
    dieTimer.Stop();
    dieMove.Stop();
    die->RemoveFromParent();
    chest->RemoveFromParent();
    state = State::Idle;
    // ClearItems looks at hiding and active to decide whether cards that still fade go back to the
    // pool as well, so it comes after Dialog::Hide.
    ClearItems();
}

OpenChestDialog* OpenChestDialog::FindOpen()
{
    // While one leaves, another may have opened.
    for (engine::Dialog* const dialog : engine::DialogManager::Instance().GetAllActiveDialogs("OpenChestDialog"_sym))
        if (!dialog->IsHiding())
            return static_cast<OpenChestDialog*>(dialog);
    return nullptr;
}

bool OpenChestDialog::Pauses(const OstvarsGameController& party)
{
    // A dialog that was opened without a party has a null controller and so pauses nobody.
    const OpenChestDialog* const open = FindOpen();
    return open && open->controller == &party;
}

void OpenChestDialog::CloseClicked()
{
    Hide(engine::IsConsole());
}

void OpenChestDialog::UpdateSidebar()
{
    if (inventoryPanel)
        inventoryPanel->GetChestScroll().Init(UserData::Instance().ChestHandler(), controller);
}

// --- Opening

void OpenChestDialog::SidebarChestClicked(ChestTypeDef& type, ChestPack* pack)
{
    if (!IsIdle())
        return;
    // A single chest is opened at once, and so is one chest of a pack on consoles. Otherwise a
    // dialog asks how many to open, and its answer reaches OpenChestPackChest, which finds the
    // pack in currentChestPack.
    if (!pack || engine::IsConsole())
        return OpenLoot(type, pack, {}, 1);
    currentChestPack = pack;
    currentChestType = pack->ChestType;
    GameDialogs::Instance().ShowChestPackDialog(controller, *pack, Bind<&OpenChestDialog::OpenChestPackChest>(this));
}

void OpenChestDialog::OpenChestPackChest(bool open, std::int32_t amount)
{
    // The extra reference holds the pack during the call, because OpenLoot assigns the very member
    // that it came from.
    if (open && currentChestPack && (state == State::Idle || state == State::CardsRevealed))
        OpenLoot(*currentChestPack->ChestType, Ref<ChestPack>(currentChestPack), {}, amount);
}

void OpenChestDialog::SetLocked(bool to)
{
    // Hide gives up while AllowClose is false, so this one flag stops the button, the gamepad and
    // callers from outside alike. The rest shows the player that nothing can be chosen now.
    AllowClose = !to;
    closeButton->SetEnabled(!to);
    if (inventoryPanel)
        inventoryPanel->SetEnabled(!to);
    if (BottomContextMenu())
        BottomContextMenu()->SetVisible(!to);
    UpdateLockedChestVisibility(); // a locked chest would stand behind the cards
}

void OpenChestDialog::ExpectBurstAndLoot()
{
    // Notes which reading of the account was current before the chest is opened. LootDataReceived
    // compares it to learn whether the account has been read anew in the meantime.
    openedIn = AccountReading();
    SetLocked(true);
    // Both flags are set before the chest is started. An answer that came earlier would have its
    // flag set again and the cards would wait forever.
    waitingOnData = waitingOnAnimation = true;
    state = State::Waiting;
    // Directly above the background, so that the cards and buttons, which are added at the end,
    // lie over the chest.
    addChildAt(chest, getChildIndex(background) + 1);
    DialogAvailableChanged();
}

void OpenChestDialog::OpenLoot(
    ChestTypeDef& type, ChestPack* pack, Callback<void()> extraCardsShown, std::int32_t count)
{
    // The previous fields outlast the current ones: FinishedViewingCards clears currentChestType,
    // while the summary still has to name the chest and offer to open more of it.
    currentChestType = previousChestType = &type;
    currentChestPack = previousChestPack = pack;
    previousOpenCount = count;
    extraCardsShownCallback = std::move(extraCardsShown);
    // Must come before chest->Init and DropAndOpen, whose callbacks rely on the state that is set
    // here.
    ExpectBurstAndLoot();
    QuellaneGameInstance* const party = controller ? &controller->GameInstance() : nullptr;
    if (pack)
        chest->Init(party, *pack, {}, count);
    else
        chest->Init(party, type, {}, count);
    Play(chestSound);
    if (controller)
        controller->GetTutorialEvents().FireChestOpened(type);
    chest->DropAndOpen(chestDropSpot);
}

void OpenChestDialog::LootDataReceived(const ChestLootList& loot)
{
    Award(std::exchange(lootToAwardAfterViewing, {})); // if a chest was opened before the last one's cards were seen
    if (inventoryPanel)
        inventoryPanel->GetChestScroll().UpdateChests(); // the account no longer has what was opened
    // A negative LootCount is raised to 0, since as an unsigned number it would become huge.
    const std::size_t each = currentChestType ? std::size_t(std::max(currentChestType->LootCount, 0)) : 0;
    // With a LootCount of 3, one chest gives 3 entries, and 3 > 3 is false, so all of them become
    // cards. Two chests give 6 > 3 and lead to highlights and a summary. One chest with 8 entries
    // does too, since 8 > min(8, 6). Loot without a chest type never counts as many.
    manyChests = currentChestType && loot.size() > std::min(each, mostHighlights); // also one that holds very much
    categorizedLoot.Clear();
    const ChestLootList shown = manyChests ? TakeHighlights(loot) : loot;
    if (manyChests)
        PrepareSummary(loot);

    // If the computer has slept since the chest was clicked, the account that was read then has all but the gold.
    const bool isCredited = !openedIn.IsLatest();
    ChestLootList atOnce;
    for (const Ref<ChestLootDetails>& entry : loot) {
        // What the newly read account already holds goes into neither list, or it would be
        // credited twice. Gold is still missing there and goes on.
        if (isCredited && entry->AddGoldAmount <= 0)
            continue;
        // Loot with a card is held back until the card was seen; loot without one has nothing to
        // wait for. Of 10 entries with 6 highlights, one of them a buff, 5 are held and 5 are
        // credited now: the 4 without a card and the buff.
        const bool isShown = std::ranges::find(shown, entry) != shown.end();
        (isShown && !IsCreditedAtOnce(*entry) ? lootToAwardAfterViewing : atOnce).push_back(entry);
    }
    Award(atOnce);

    // Old cards go back to the pool before AddCard takes new ones from it.
    ClearItems();
    for (const Ref<ChestLootDetails>& entry : shown)
        AddCard(*entry, loot);
    // Cleared after the cards were made. If the burst is already over, ShowCardsIfReady deals them
    // in the next step, and without cards ShowCards would take the chest for unopened.
    waitingOnData = false;
    ShowCardsIfReady();
    RefreshLegendaryCosts(loot);
}

ChestLootList OpenChestDialog::TakeHighlights(const ChestLootList& loot) const
{
    ChestLootList best;
    for (const Ref<ChestLootDetails>& entry : loot) {
        // Either quality is enough: Rare or better at any shininess, or a shininess above Bronze
        // at any rarity. If nothing qualifies, the list is empty and ShowCards goes straight on to
        // the summary.
        const bool isFine = entry->CardRarity >= Rarity::Rare || entry->CardShininess > Shininess::Bronze;
        // Many chests can hold the same buff several times; one card for it is enough among the
        // few places.
        const bool isKnownBuff = entry->ChestCardType == CardType::Buff
            && std::ranges::any_of(best, [&](const auto& other) { return other->AddBuffID == entry->AddBuffID; });
        if (isFine && !isKnownBuff)
            best.push_back(entry);
    }
    // Stable, so that equally exciting entries keep the order in which they came.
    std::ranges::stable_sort(best, {}, Excitement);
    // Cut after sorting, so that the best remain. The minimum matters for short lists: 4 entries
    // stay 4, where a plain resize to 6 would add two null references.
    best.resize(std::min(best.size(), mostHighlights));
    return best;
}

void OpenChestDialog::PrepareSummary(const ChestLootList& loot)
{
    // The number and the categories are kept in members because the summary opens after the cards
    // have gone, when the loot list itself is no longer at hand.
    lootCount = std::int32_t(loot.size());
    categorizedLoot = AllChestResultsDialog::GetCategorizedLoot(loot);
    // Counts stacks, not entries: two categories with 3 and 5 stacks give 8, however many pieces
    // lie in each stack.
    std::size_t stacks = 0;
    for (const auto& [category, stacked] : categorizedLoot)
        stacks += stacked.LootAndCount.size();
    engine::DialogManager::Instance().GetDialog<AllChestResultsDialog>().StartPrimePools(std::int32_t(stacks));
}

void OpenChestDialog::AddCard(ChestLootDetails& entry, const ChestLootList& all)
{
    const Ref<ChestCard> card = cardPool.GetNextObject();
    const EngineSettings& screen = EngineSettings::Instance();
    card->SetCardScale(screen.IsConsole && screen.ScreenHeight >= 1080 ? 1.5f : 1);
    // The card starts unseen at the chest and is brought to its place by ShowCards. CanShow stays
    // false until CardShown has counted the last landing.
    card->SetPosition(chestDropSpot);
    card->SetAlpha(0);
    card->OtherChests = all;
    card->CanShow = false;
    card->Init(controller, entry, false, EnchantmentLevelOf(entry), manyChests);
    cards.push_back(card);
}

std::optional<double> OpenChestDialog::EnchantmentLevelOf(const ChestLootDetails& entry) const
{
    if (entry.CardLootAction != "equip"_sym)
        return {};
    // An item for an empty slot, or for a hero that isn't found, starts from 0. If the worn item
    // has no Enchant, there is no level at all. So 2.5 on the worn item and 1 point give 3.5, an
    // empty slot and 1 point give 1.
    std::optional<double> level = 0;
    if (const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(entry.CardHeroID))
        if (const LootDef* const worn = hero->GetLootBySlotID(entry.CardSlotID))
            level = worn->Enchant;
    return level ? std::optional(*level + entry.CardDisenchantPoints.value_or(0)) : std::nullopt;
}

// The forge must know what a hero's reforging costs once the hero may forge.
void OpenChestDialog::RefreshLegendaryCosts(const ChestLootList& loot) const
{
    UserLegendaryHandler& legendary = UserData::Instance().LegendaryHandler();
    // One equipped item of Epic rarity or better, for a hero whose cost isn't cached, is enough.
    // However many there are, the data is refreshed once.
    const bool isNew = std::ranges::any_of(loot, [&](const Ref<ChestLootDetails>& entry) {
        if (entry->Type != LootType::Loot || entry->AddLootID <= 0 || entry->CardLootAction != "equip"_sym)
            return false;
        const LootDef* const item = OstvarsGameDataSet::Instance().GetLootDefByID(entry->AddLootID);
        return item && item->RarityValue() >= Rarity::Epic && !legendary.HasCachedValueForHeroCost(item->HeroID);
    });
    if (isNew && GameSettings::Instance().LegendarySystemEnabled)
        legendary.RefreshData();
}

void OpenChestDialog::Award(const ChestLootList& loot) const
{
    // An empty list does nothing, so callers may pass their lists unchecked. This method doesn't
    // clear the list; whoever keeps one has to empty it, as the callers do with std::exchange.
    if (!loot.empty())
        UserData::Instance().LootHandler().AddChestLoots(
            controller ? &controller->GameInstance() : nullptr, loot, true);
}

void OpenChestDialog::CreditUnseenLoot()
{
    // Emptying the lists keeps FinishedViewingCards and Hide from crediting the same loot later. A
    // dialog that is already leaving is passed over; Hide credits its presents.
    if (OpenChestDialog* const open = FindOpen()) {
        open->Award(std::exchange(open->lootToAwardAfterViewing, {}));
        open->Award(std::exchange(open->presents, {}));
    }
}

void OpenChestDialog::ChestHasBurst()
{
    waitingOnAnimation = false;
    ShowCardsIfReady();
}

void OpenChestDialog::ShowCardsIfReady()
{
    if (!waitingOnData && !waitingOnAnimation)
        ShowCards();
}

// --- After the cards

void OpenChestDialog::FinishedViewingCards(Next next)
{
    // Credited before the events below are fired, which tell others of the equipped items.
    Award(std::exchange(lootToAwardAfterViewing, {}));
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    for (const Ref<LootDef>& item : std::exchange(newEquippedLoot, {}))
        events.FireLootEquipped(*item);
    UpdateSidebar();
    if (std::exchange(flippedCircuits, false))
        events.FireTikkorChestOpened();
    // After Next::AnotherChest the callers still read currentChestType. currentChestPack stays in
    // both cases, since DoneButtonClicked needs it for the summary and for the offer of more
    // chests.
    if (next == Next::Nothing)
        currentChestType = nullptr;
    flippedCards = 0;
    state = State::Idle;
    // Unlocking happens before the method returns, so that callers may close the dialog right
    // afterwards. Hide would otherwise refuse.
    SetLocked(false);
    HideButtons();
    OpenCodeLockboxComplete();
    if (next == Next::Nothing) {
        DialogAvailableChanged();
        ClearItems();
    }
}

void OpenChestDialog::DismissCards()
{
    // Cards move to leavingCards before they are dismissed, because CardHasLeft returns only those
    // that it finds there. With cards empty, the ClearItems in FinishedViewingCards doesn't cut
    // their fading short, so this method has to run before it.
    for (const Ref<ChestCard>& card : std::exchange(cards, {})) {
        leavingCards.push_back(card);
        card->OnDismiss = Bind<&OpenChestDialog::CardHasLeft>(this);
        card->Dismiss();
    }
    chest->RemoveFromParent();
    die->RemoveFromParent();
    Play(cardsLeaveSound);
}

void OpenChestDialog::DoneButtonClicked()
{
    // FinishedViewingCards sets the state to Idle, so a second click on the same button ends here.
    if (state != State::CardsRevealed)
        return;
    DismissCards();
    FinishedViewingCards(Next::Nothing);
    if (manyChests)
        return ShowSummary();
    // Present chests come a few cards at a time. As long as some are left, Done leads to the next
    // of them, and neither closes the dialog nor offers chests for sale.
    if (!presents.empty())
        return OpenInitialLoot();
    if (engine::IsConsole())
        CloseClicked();
    if (currentChestPack && PurchaseMoreChestsDialog::ShouldShow(*currentChestPack->ChestType))
        GameDialogs::Instance().ShowPurchaseMoreChestsDialog(*currentChestPack->ChestType);
}

void OpenChestDialog::ShowSummary()
{
    if (engine::IsConsole())
        CloseClicked();
    // As many can be opened again as last time, if there are enough: after 10 chests with 4 left,
    // 4 are offered. The previous fields are used because currentChestType is null by now.
    const std::int32_t left = previousChestPack
        ? previousChestPack->ChestsRemaining()
        : UserData::Instance().ChestHandler().GetChestCount(previousChestType->ID, PackMode::SingleChests);
    GameDialogs::Instance().ShowAllChestResultDialog(controller, *previousChestType, currentChestPack != nullptr,
        categorizedLoot, lootCount, Bind<&OpenChestDialog::AllResultsClosed>(this),
        Bind<&OpenChestDialog::ReopenChests>(this), std::min(previousOpenCount, left));
}

void OpenChestDialog::AllResultsClosed()
{
    manyChests = false;
    categorizedLoot.Clear();
}

void OpenChestDialog::ReopenChests(std::int32_t amount)
{
    // The extra reference to the pack has the same reason as in OpenChestPackChest.
    if (IsIdle())
        OpenLoot(*previousChestType, Ref<ChestPack>(previousChestPack), extraCardsShownCallback, amount);
}

void OpenChestDialog::NextButtonClicked()
{
    if (state != State::CardsRevealed)
        return;
    DismissCards();
    // The count is checked before FinishedViewingCards, since the chest type must survive that
    // call if another chest follows. An empty pack falls through to the last branch, which just
    // puts the cards away.
    if (currentChestPack && currentChestPack->ChestsRemaining() > 0) {
        FinishedViewingCards(Next::AnotherChest);
        OpenChestPackChest(true, 1);
    } else if (!currentChestPack && currentChestType
        && UserData::Instance().ChestHandler().GetChestCount(currentChestType->ID, PackMode::SingleChests) > 0) {
        FinishedViewingCards(Next::AnotherChest);
        OpenLoot(*currentChestType, nullptr, {}, 1);
    } else
        FinishedViewingCards(Next::Nothing);
}

void OpenChestDialog::GoToShop()
{
    if (state != State::CardsRevealed)
        return;
    DismissCards();
    // No chest follows here. AnotherChest is passed because it keeps currentChestType, which is
    // read below to find the item in the shop.
    FinishedViewingCards(Next::AnotherChest);
    if (engine::IsConsole())
        CloseClicked();
    ChestTypeDef* const type = currentChestType ? currentChestType
        : currentChestPack                      ? currentChestPack->ChestType
                                                : nullptr;
    ShopRequest request{.category = shopReturnCategory, .itemView = true};
    if (type) {
        request.itemKey = type->GetShopItemKey();
        if (request.category.IsEmpty())
            request.category = "chest"_sym;
    }
    // A chest item under the key that came with the loot goes before the item of the chest type.
    // If that item isn't a chest and the type gave no key, consoles still get the key, but without
    // the item view.
    const ShopItemDef* const bought = UserData::Instance().ShopHandler().GetItem(shopReturnItemKey);
    if (bought && bought->Type == "chest")
        request.itemKey = shopReturnItemKey;
    else if (request.itemKey.empty() && engine::IsConsole()) {
        request.itemKey = shopReturnItemKey; // a gamepad goes on from there
        request.itemView = false;
    }
    GameDialogs::Instance().ShowShopDialog("chest_opened", controller, request);
}

void OpenChestDialog::VisitShopClicked()
{
    if (!IsIdle())
        return;
    // The dialog no longer lies there just for the shop, so Update shows its background again.
    ClosesWithShop = false;
    GameDialogs::Instance().ShowShopDialog(
        "chest_dialog_shop_button", controller, {.category = "chest"_sym, .itemView = true});
    UserData::Instance().AnalyticsHandler().SendShopOpenEventContext("chest_screen");
}

// Tutorials wait for the shop to leave; loot that came while the summary was open, for the summary.
void OpenChestDialog::DialogMoved(Symbol className, engine::TransitionType transition)
{
    // Other transitions, and moves while this dialog isn't active, are of no interest. The queue
    // is tried only when idle, because the summary may already have started more chests through
    // ReopenChests.
    if (!active || transition != engine::TransitionType::Hidden)
        return;
    if (className == "Shop3Dialog"_sym)
        DialogAvailableChanged();
    else if (className == "AllChestResultsDialog"_sym && IsIdle())
        TryQueuedActions();
}

}
