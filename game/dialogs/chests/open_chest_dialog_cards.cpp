/*
 * Lays out the dialog and leads the cards from the chest to the last flip, by mouse, space key,
 * gamepad or a chat. Layout derives the drop spot from the screen size, and UpdateCardPositions
 * arranges the cards around it. ShowCards sends them out, CardShown counts those that have landed,
 * and CardFlipped counts those that are turned; the last one of each count moves the state on, to
 * CardsShown and then to CardsRevealed. Whatever turns a card, its callbacks keep unflippedCards
 * and flippedCards up to date, and the buttons on offer follow from the state.
 */
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_chest/chest.h"
#include "game/dialogs/open_chest/open_chest_inventory_panel.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"
#include "platform/input/input.h"

#include <ranges>

namespace game
{

using engine::DrawableButton;
using engine::EngineSettings;
using engine::GamepadButton;

namespace
{

constexpr std::int32_t sidebarWidth = 180;
constexpr std::int32_t closeButtonSize = 48;
constexpr std::string_view buttonFont = "Zhavarr16";
constexpr Vector2 chestsLandAt{975, 765}, stump{1207, 828}; // points of the background
constexpr float lockedChestHeight = 216, lockedChestRoom = 160; // above its ground, and to its right

// The half of the sidebar that pushes the middle of the stage to the right.
float Shift()
{
    // On a screen 1280 wide the free stage runs from 180 to 1280. Its middle is 730, which is the
    // middle of the screen, 640, plus these 90.
    return engine::IsConsole() ? 0 : sidebarWidth / 2;
}

}

// --- Layout

void OpenChestDialog::SetUpButtons()
{
    closeButton = engine::AddButton(*this, "Button_Red", "", {closeButtonSize, closeButtonSize});
    closeButton->SetIcon("CloseX", 8);
    closeButton->SetMinimumClickRegionSize(90);
    closeButton->SetClickRegionPosition(DrawableButton::MinClickRegionPosition::RIGHT_ALIGN);
    closeButton->OnClick = Bind<&OpenChestDialog::CloseClicked>(this);
    closeButton->SetVisible(!engine::IsConsole());
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleDialogBanner", false, game::Text("CLOSE_TEXT"_sym, "Close"));

    // AddButton makes the button a child of the dialog, and it is taken out again at once:
    // ShowButton adds it when there is something to offer.
    const auto make = [&](std::string_view text, float width, GamepadButton pad) {
        const Ref<DrawableButton> button = engine::AddButton(*this, "Button_SimpleBlue", "", {width, 50});
        button->MatchTextSize = false;
        button->SetUseDropShadow(true);
        button->SetDropShadowTint(UIConstants::ButtonColors::BlueShadow);
        button->SetButtonText(text, buttonFont);
        if (engine::IsConsole())
            button->SetConsoleButton(pad, 0, false, false);
        button->RemoveFromParent();
        return button;
    };
    // Several buttons share a gamepad button, B here and on the next ones, A for flipping and for
    // the next chest. This works because those that share one are not offered together.
    flipAllCardsButton = make(game::Text("OPENCHESTDIALOG_FLIP_ALL_TEXT"_sym, "Flip All Cards"), 200, GamepadButton::B);
    flipCardButton = make(game::Text("OPENCHESTDIALOG_FLIP_TEXT"_sym, "Flip Next Card"), 200, GamepadButton::A);
    seeAllContentsButton = make(game::Text("OPENCHESTDIALOG_SEE_ALL_TEXT"_sym, "See All Loot"), 200, GamepadButton::B);
    doneButton = make(game::Text("DONE_TEXT"_sym, "Done"), 150, GamepadButton::B);
    nextButton = make(game::Text("OPENCHESTDIALOG_NEXT_CHEST_TEXT"_sym, "Next Chest"), 150, GamepadButton::A);
    // Has no text yet; OfferNextStep sets it from the key that came with the loot.
    shopButton = make("", 150, GamepadButton::Y);
    flipAllCardsButton->OnClick = Bind<&OpenChestDialog::FlipAllCardsButtonClicked>(this);
    flipCardButton->OnClick = Bind<&OpenChestDialog::FlipNextCard>(this);
    // Shares its handler with Done, which opens the summary when there were many chests.
    seeAllContentsButton->OnClick = Bind<&OpenChestDialog::DoneButtonClicked>(this);
    doneButton->OnClick = Bind<&OpenChestDialog::DoneButtonClicked>(this);
    nextButton->OnClick = Bind<&OpenChestDialog::NextButtonClicked>(this);
    shopButton->OnClick = Bind<&OpenChestDialog::GoToShop>(this);
}

void OpenChestDialog::Background_OnGraphicLoaded()
{
    // The width of the background is known only once its graphic is there, and Layout uses it on
    // consoles.
    Layout(EngineSettings::Instance().ScreenWidth, EngineSettings::Instance().ScreenHeight);
}

void OpenChestDialog::Layout(std::int32_t width, std::int32_t height)
{
    DialogWidth = width;
    DialogHeight = height;
    backgroundBlocker->Sprite().SetAsBox(width, height, Color::Black);
    inputBlocker->Sprite().SetAsBox(width, height, Color::Clear);
    if (inventoryPanel)
        inventoryPanel->Layout(sidebarWidth, height);
    closeButton->SetPosition({float(width - 53), 5});

    // The middle of the room beside the sidebar. For 1280 by 720 it is 180 + 550 = 730, and the
    // chest lands at a height of 400.
    const float stage = float(sidebarWidth + (width - sidebarWidth) / 2);
    chestDropSpot = {stage, float(height / 2 + 40)};
    // Scales the background so that the point 420 below the landing place falls on the lower edge
    // of the screen. For a height of 720 that is (720 - 400) / 420, about 0.76.
    const float zoom = (float(height) - chestDropSpot.y) / 420;
    background->SetScale(zoom);
    // Puts the landing place of the picture exactly on chestDropSpot.
    background->SetPosition(chestDropSpot - chestsLandAt * zoom);
    if (engine::IsConsole()) {
        // Stands in for the real width until the graphic has loaded.
        const float backgroundWidth = background->Width() > 1 ? background->Width() : 2285;
        // Of what is wider than the screen, 55 percent goes out on the left: with 1920 and 2285
        // the background starts at about -201. The chest then lands in the middle of the screen,
        // since there is no sidebar.
        background->SetX((float(width) - backgroundWidth) * 0.55f);
        chestDropSpot.x = float(width) / 2;
    }
    // Reads the position of the background, so it must come after both ways of placing it.
    codeLockboxChestOrigin = background->Position() + stump * zoom - Vector2{0, lockedChestHeight};
    // Keeps room to the right of the locked chest when the picture is cut off: on a screen 1280
    // wide it starts at 1120 at the latest.
    codeLockboxChestOrigin.x = std::min(codeLockboxChestOrigin.x, float(width) - lockedChestRoom);
    // While the locked chest is being opened it isn't at its place, and a new layout must not pull
    // it back there.
    if (!inOpenLockboxProcess)
        codeLockboxChest->SetPosition(codeLockboxChestOrigin);
    codeLockboxButton->SetPosition(codeLockboxChestOrigin);
    codeLockboxButton->SetScale(0.9f);
    if (engine::GamepadBottomContextMenu* const menu = BottomContextMenu()) {
        const GameSettings& settings = GameSettings::Instance();
        menu->Layout(0, 12);
        menu->SetPosition({float(width - settings.UnsafeSpaceSide()) - menu->Width(),
            float(height - settings.UnsafeSpaceEnd() - menu->BarHeight)});
    }
    LayoutDoneButtons();
}

void OpenChestDialog::LayoutDoneButtons()
{
    constexpr float gap = 15;
    const Vector2 screen = EngineSettings::Instance().ScreenSize();
    const auto place = [&](DrawableButton& button, float y) {
        // Rounded down to whole pixels. Shift moves the buttons over the middle of the stage.
        button.SetPosition({std::floor((screen.x - button.Background().Width()) / 2 + Shift()), std::floor(y)});
    };
    const float height = doneButton->Background().Height();
    // Depends on which buttons are children now, so this method has to run after ShowButton and
    // not before.
    const bool hasSecond = nextButton->HasParent() || shopButton->HasParent();
    // One or two buttons are centred as a block. With buttons 50 high on a screen of 720, a single
    // one starts at 335; of two, the first starts at 302 and the second at 367.
    const float top = (screen.y - height - (hasSecond ? height + gap : 0)) / 2;
    constexpr float promptStep = 40; // on consoles both stand between the selected card and the chest
    place(*flipAllCardsButton, (screen.y - height - (engine::IsConsole() ? promptStep : 0)) / 2);
    place(*flipCardButton, flipAllCardsButton->Y() + promptStep);
    place(*seeAllContentsButton, (screen.y - height) / 2);
    place(*doneButton, top);
    place(*nextButton, top + height + gap);
    place(*shopButton, top + height + gap);
    // A second button moves this one up. It still takes the clicks on its usual place.
    Rect clicks = doneButton->Background().GetScaledBounds();
    // Lengthened by the gap and no more: in the example above, the clicks reach from 302 to 367,
    // just where the second button begins.
    if (hasSecond)
        clicks.height += gap;
    doneButton->Background().SetAdditionalMouseRect(clicks);
}

void OpenChestDialog::ShowButton(DrawableButton& button, bool show)
{
    // Being a child of the dialog is what marks a button as offered. The layout, the space key,
    // the gamepad and the chat timer all ask HasParent.
    button.SetEnabled(show);
    if (show)
        addChild(&button);
    else
        button.RemoveFromParent();
}

void OpenChestDialog::HideButtons()
{
    for (const Ref<DrawableButton>& button :
        {flipAllCardsButton, flipCardButton, seeAllContentsButton, doneButton, nextButton, shopButton})
        ShowButton(*button, false);
}

void OpenChestDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    Layout(width, height);
    chest->SetPosition(chestDropSpot);
    // The places depend on chestDropSpot, which Layout has just moved, so they are computed anew
    // before the cards are put there.
    UpdateCardPositions();
    for (std::size_t i = 0; i < std::min(cards.size(), cardPositions.size()); ++i)
        cards[i]->PutAt(cardPositions[i]);
    Dialog::ResolutionChanged(width, height);
}

// --- Dealing the cards

void OpenChestDialog::ReturnCard(ChestCard& card)
{
    // Taken off first, so that a card in the pool can't report to CardHasLeft about its earlier
    // use.
    card.OnDismiss = {};
    card.Clear();
    card.RemoveFromParent();
    cardPool.ReturnObject(&card);
}

void OpenChestDialog::CardHasLeft(ChestItem& item)
{
    // Holds the card while it is erased from the list, because ReturnCard still needs it
    // afterwards.
    const Ref<ChestCard> card(static_cast<ChestCard*>(&item));
    // A card that ClearItems has already returned is no longer in the list, and so isn't put into
    // the pool twice.
    if (std::erase(leavingCards, card))
        ReturnCard(*card);
}

// Dismissed cards fade away by themselves, unless the dialog goes with them.
void OpenChestDialog::ClearItems()
{
    for (const Ref<ChestCard>& card : std::exchange(cards, {}))
        ReturnCard(*card);
    if (hiding || !active)
        for (const Ref<ChestCard>& card : std::exchange(leavingCards, {}))
            ReturnCard(*card);
    unflippedCards.clear();
}

// One to three cards make an arch above the chest; more stand on both sides of it.
void OpenChestDialog::UpdateCardPositions()
{
    cardPositions.clear();
    if (cards.empty())
        return;
    constexpr float gap = 50;
    const float width = float(cards.front()->GetWidth()), height = float(cards.front()->GetHeight());
    const auto [x, y] = chestDropSpot;
    // With a drop spot of 730, 400 and cards of 150 by 200, left is 530, right is 930, above is
    // 250 and below is 500. The middle card of the arch stands another 50 higher, at 200.
    const float left = x - width - gap, right = x + width + gap;
    const float above = y - height / 2 - gap, below = y + height / 2;
    const std::vector<Vector2> arch{{left, above}, {x, above - gap}, {right, above}};
    switch (cards.size()) {
    case 1:
        cardPositions = {{x, above - gap}};
        break;
    case 2:
        cardPositions = {{left, above}, {right, above}};
        break;
    case 3:
        cardPositions = arch;
        break;
    case 4:
        // Two on each side, so that the middle above the chest stays free.
        cardPositions = {{left, above}, {right, above}, {left, below + 25}, {right, below + 25}};
        break;
    case 5:
        cardPositions = arch;
        // The lower two stand half a step to each side of the chest, at 630 and 830 in the example
        // above, so they lie between the columns of the arch.
        cardPositions.push_back({x - (width + gap) / 2, below + 25});
        cardPositions.push_back({x + (width + gap) / 2, below + 25});
        break;
    // For six cards. More get no place of their own, and ShowCards deals only as many cards as
    // there are places.
    default:
        cardPositions = arch;
        cardPositions.insert(cardPositions.end(), {{left, below}, {right, below}, {x, below + 25}});
    }
}

void OpenChestDialog::ShowCards()
{
    UpdateCardPositions();
    shownCards = flippedCards = 0;
    if (cards.empty()) {
        if (!manyChests) { // the server didn't open it
            chest->RemoveFromParent();
            return FinishedViewingCards(Next::Nothing);
        }
        // Many chests without a single highlight: there is nothing to turn over, so the summary
        // follows at once. DoneButtonClicked works only in this state, which is why it is set
        // first.
        state = State::CardsRevealed;
        return DoneButtonClicked();
    }
    for (std::size_t i = 0; i < std::min(cards.size(), cardPositions.size()); ++i) {
        const Ref<ChestCard>& card = cards[i];
        addChild(card);
        card->OnStartFlip = Bind<&OpenChestDialog::CardStartFlip>(this);
        card->OnFlip = Bind<&OpenChestDialog::CardFlipped>(this);
        card->Appear(cardPositions[i], chestDropSpot, Bind<&OpenChestDialog::CardShown>(this), 0.2f);
    }
    extraCardsShownCallback();
}

void OpenChestDialog::CardShown()
{
    // Goes on with the last card that lands, counted against the cards that were dealt.
    if (++shownCards < std::min(cards.size(), cardPositions.size()))
        return;
    // Filled only now, so that the keys and buttons that turn cards find none while they are still
    // flying.
    unflippedCards = cards;
    for (const Ref<ChestCard>& card : cards)
        card->CanShow = true;
    state = State::CardsShown;
    OfferFlip(true);
    if (engine::IsConsole())
        unflippedCards.front()->OnGamepadSelectionChanged(true);
}

// --- Turning them over

void OpenChestDialog::CardStartFlip(ChestCard& card)
{
    // Removed when the flip begins and not when it ends, so that the next press already takes the
    // next card.
    std::erase(unflippedCards, Ref<ChestCard>(&card));
}

void OpenChestDialog::CardFlipped(ChestCard& card)
{
    if (const ChestCardDef* const shown = card.GetLootDef()) {
        // One such card is enough for the whole deal. FinishedViewingCards reads the flag and
        // resets it.
        flippedCircuits |= shown->ChestCardType == CardType::Tile;
        TellOfItem(*shown);
    }
    // With three cards, the first two flips end here and the third goes on to the next step.
    if (++flippedCards < cards.size())
        return;
    OfferFlip(false);
    state = State::CardsRevealed;
    OfferNextStep();
}

void OpenChestDialog::TellOfItem(const ChestCardDef& card)
{
    IEffectSource* const source = card.CardEffectSource;
    LootDef* const item = source ? source->AsLootDef() : nullptr;
    // Cards without an item have nothing to tell, and so show no message either.
    if (!item)
        return;
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    if (card.CardShininess == Shininess::Shiny)
        events.FireShinyLootShown(*item);
    // Disenchanted items are reported while the card is turned. Equipped ones are just noted in
    // newEquippedLoot; FinishedViewingCards fires their event once the loot is credited.
    if (card.CardLootAction == "disenchant"_sym) {
        events.FireLootEnchantedForTutorial(*item);
        const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(item->HeroID);
        const LootDef* const worn = hero ? hero->GetLootBySlotID(item->SlotID) : nullptr;
        // Nothing is reported if the hero isn't found, the slot is empty or the worn item has no
        // Enchant.
        if (worn && worn->Enchant)
            events.FireLootEnchantValueReached(*worn->Enchant);
    } else if (card.CardLootAction == "equip"_sym)
        newEquippedLoot.push_back(item);
    if (!card.FlipMessage.empty())
        GameDialogs::Instance().ShowPrettyMessageBox(card.FlipMessage, game::Text("great"_sym, "Great"));
}

void OpenChestDialog::OfferNextStep()
{
    // Many chests lead to the summary, which has its own way to open more, so Next isn't offered.
    if (manyChests)
        ShowButton(*seeAllContentsButton, true);
    else {
        ShowButton(*doneButton, true);
        const UserChestHandler& chests = UserData::Instance().ChestHandler();
        // The pack is asked first, because the chest type is set for chests of a pack too and
        // would lead to the count of single chests.
        if (currentChestPack)
            ShowButton(*nextButton, currentChestPack->ChestsRemaining() > 0);
        else if (currentChestType)
            ShowButton(*nextButton, chests.GetChestCount(currentChestType->ID, PackMode::SingleChests) > 0);
        else if (presents.empty() && !shopReturnButtonKey.IsEmpty()) {
            shopButton->SetButtonText(game::Text(shopReturnButtonKey), buttonFont);
            ShowButton(*shopButton, true);
        }
    }
    // Comes last, since the places depend on which buttons have just been added.
    LayoutDoneButtons();
}

void OpenChestDialog::OfferFlip(bool offer)
{
    ShowButton(*flipAllCardsButton, offer);
    ShowButton(*flipCardButton, offer && engine::IsConsole());
}

void OpenChestDialog::FlipAllCardsButtonClicked()
{
    const bool isConsole = engine::IsConsole();
    // A copy, because a card that begins to flip is erased from unflippedCards by CardStartFlip,
    // which would upset the loop.
    const std::vector<Ref<ChestCard>> waiting = unflippedCards;
    for (const Ref<ChestCard>& card : waiting | std::views::reverse) {
        if (isConsole)
            card->OnGamepadSelectionChanged(false);
        card->CardBackClicked();
    }
    OfferFlip(false);
}

// With a gamepad.
void OpenChestDialog::FlipNextCard()
{
    // Moves the selection along: the first card loses it and is turned, and whatever then stands
    // first gets it. After the last card none is selected.
    if (!unflippedCards.empty())
        unflippedCards.front()->OnGamepadSelectionChanged(false);
    if (TurnNextCard() && !unflippedCards.empty())
        unflippedCards.front()->OnGamepadSelectionChanged(true);
}

bool OpenChestDialog::TurnNextCard()
{
    if (unflippedCards.empty())
        return false;
    // The extra reference keeps the card alive through its own call, in which CardStartFlip may
    // erase it from the list.
    Ref<ChestCard>(unflippedCards.front())->PerformNextAction();
    return true;
}

// --- Keys, gamepad, chats that play

void OpenChestDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    background->SetVisible(!ClosesWithShop); // it is wider than the screen, and would slide in ahead of the shop
    if (engine::IsConsole())
        return;
    // Letting go stops the timer, so a new press acts at once. While the key is held, the next
    // action waits until the timer has run out.
    if (!platform::Input::GetKey(platform::KeyCode::Space))
        keyTimer.Stop();
    else if (!keyTimer.Active())
        PressSpace();
}

// A held key turns one card after the other, and then waits: nobody should close cards that they haven't read. In real
// time, which stands still between the passes of a slow frame: a key that was only tapped seems held in all of them.
void OpenChestDialog::PressSpace()
{
    // With three cards and the key held down, they turn at about 0, 0.3 and 0.6 seconds. The pause
    // after the last one is 3 seconds, so a button is pressed at about 3.6 at the earliest.
    constexpr float betweenCards = 0.3f, toRead = 3;
    if (state == State::CardsShown) {
        if (TurnNextCard())
            keyTimer.Start(
                unflippedCards.empty() ? toRead : betweenCards, {}, engine::Repeat::Once, engine::FrameTime::Real);
    } else if (state == State::CardsRevealed) {
        (nextButton->HasParent()                    ? nextButton
                : seeAllContentsButton->HasParent() ? seeAllContentsButton
                                                    : doneButton)
            ->Clicked();
    }
}

bool OpenChestDialog::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // While a chest is being opened, gamepad buttons are taken and dropped, so none of them
    // reaches the dialog below.
    if (state == State::Waiting)
        return true;
    // The first button that accepts the press ends the search. Visible is tested as well because
    // closeButton keeps its parent on consoles and is merely invisible there.
    for (const Ref<DrawableButton>& offered :
        {nextButton, doneButton, closeButton, flipAllCardsButton, flipCardButton, seeAllContentsButton, shopButton})
        if (offered->HasParent() && offered->Visible() && offered->OnGamepadButton(button, mode))
            return true;
    return Dialog::OnGamepadOwnerButton(button, mode);
}

void OpenChestDialog::StartShowTimer()
{
    if (!GameSettings::Instance().IsTwitchPlays)
        return;
    autoShowIndex = 0;
    autoShowTimer.Start(0.5f, Bind<&OpenChestDialog::DoNextAutoShow>(this));
}

void OpenChestDialog::DoNextAutoShow()
{
    // Past the last card the player's next step is taken. The handler of both buttons ignores the
    // click unless the cards are revealed.
    if (autoShowIndex >= cards.size())
        return (seeAllContentsButton->HasParent() ? seeAllContentsButton : doneButton)->Clicked();
    // Acts through a mouse press on the card, as a player would. A card without something to click
    // is passed over.
    if (engine::Drawable* const face = Ref<ChestCard>(cards[autoShowIndex])->ClickDrawable())
        face->Events().FireMouseDown();
    ++autoShowIndex;
    // With three cards they are pressed 0.5, 0.75 and 1 second after the start. Then there are 5
    // seconds for reading, and the button follows at 6.
    autoShowTimer.Start(autoShowIndex < cards.size() ? 0.25f : 5, Bind<&OpenChestDialog::DoNextAutoShow>(this));
}

}
