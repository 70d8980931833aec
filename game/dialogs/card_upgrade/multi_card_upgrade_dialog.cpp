/*
 * Lets the player spend a number of one potion on a hero's worn items, or one on an item picked by
 * its button, and animates what the server sends back. Show builds a card for each item; Confirm
 * and Use hand the choice to the opener's callback and lock the dialog through isWaiting. The
 * opener feeds back actions, which queue up in waitingChanges; StartNext turns them into flights,
 * and Land redraws the card a flight reaches. Once the queue is empty, StartNext unlocks the
 * dialog. Flights hold indexes into cards, so cards must outlive them, which FinishHide sees to.
 */
#include "game/dialogs/card_upgrade/multi_card_upgrade_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/flying_sparks.h"

namespace game
{

using base::Replace;
using engine::SimpleTween;

namespace
{

constexpr std::int32_t width = 1100, height = 640;
constexpr float margin = 36, gap = 10, cardScale = 0.78f, cardGap = 10, cardsY = 210;
constexpr Vector2 heroPlace{width / 2, height - 46}, heroMiddle{heroPlace.x, heroPlace.y - 100}, buttonSize{200, 56};
constexpr std::int32_t sliderWidth = 240, sliderHeight = 26;
// StartNext also uses usualMax, as the length of queue from which changes are merged. As
// chunkedAbove lies above usualMax, the slider works in chunks just when the larger limit applies.
constexpr std::int32_t usualMax = 50, largestMax = 1000, chunkedAbove = 60;
constexpr float flashTime = 0.5f, countTime = 0.5f;
constexpr float asideTime = 0.5f, upTime = 0.3f; // of the cards, until they are in their places

}

// Sparks on their way to a card.
struct MultiCardUpgradeDialog::Flight : base::Object {
    // StartNext may still raise its end level by merging later changes into it, before the sparks
    // fly.
    Change change;
    Ref<FlyingSparks> sparks;
};

MultiCardUpgradeDialog::MultiCardUpgradeDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>("", width, height, Bind(this, [this] { Hide(); }))),
      heroPicture(New<engine::Drawable>()),
      cardLayer(New<engine::Drawable>()),
      showMore(New<TitledCheckbox>()),
      slider(New<Slider>())
{
    addChild(frame);
    heroPicture->SetMouseEnabled(false);
    heroPicture->SetPosition(heroPlace);
    heroPicture->SetScale(1.8f);
    addChild(heroPicture);
    addChild(cardLayer);
    text = engine::AddLabel(*this, "", "Zhavarr20", {.width = 400, .align = "center", .outlined = true});
    buffIcon = engine::AddIcon(*this, "", {32, 32});
    usesText = engine::AddLabel(*this, "", "Zhavarr18", {.width = 200});
    showMore->Init(game::Text("show_more_contracts"_sym, "Show More Contracts"), "Zhavarr14");
    showMore->SetGamepadButton(engine::GamepadButton::Y);
    showMore->OnClick = Bind<&MultiCardUpgradeDialog::MoreToggled>(this);
    addChild(showMore);
    slider->SetShowValue(false);
    slider->SetShowButtons(true);
    slider->TakesFocus = false; // the stick moves it wherever the selection is
    addChild(slider);
    confirmButton = engine::AddButton(*this, "Button_SimpleGreen", " ", buttonSize);
    confirmButton->OnClick = Bind(this, [this] { Confirm(0); });
    doneButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("DONE_TEXT"_sym, "Done"), buttonSize);
    doneButton->OnClick = Bind(this, [this] { Hide(); });
    DialogWidth = width;
    DialogHeight = height;
    if (engine::IsConsole()) {
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
        LayoutBottomContextMenu();
        DialogHeight += BottomContextMenu()->BarHeight; // else the strip would leave the screen
        doneButton->SetConsoleButton(engine::GamepadButton::X);
        sliderHint = New<engine::ConsoleButton>();
        sliderHint->Init(engine::ConsoleButtonData(engine::GamepadButton::DPadLeftRight, "$", "Zhavarr20"));
        sliderHint->Layout();
        addChild(sliderHint);
    }
    Transitioner = New<engine::DialogTransitionerExpand>(*this);
}

// Starts a fresh showing: what an earlier one left in confirms, count and isWaiting is reset here.
// MayDoAgain becomes true again, so an opener that wants to forbid a second use must set it after
// this call. asksNoMore is left alone and so outlasts a showing.
void MultiCardUpgradeDialog::Show(OstvarsGameController* of, std::string_view title, std::string_view about,
    std::string_view confirmText, std::string_view doAgainText, BuffDef& used, Hero& wearer,
    Callback<void(std::int32_t)> confirm, Callback<bool(LootDef&)> filter, Callback<void()> onClose)
{
    controller = of;
    buff = &used;
    hero = &wearer;
    description = about;
    confirmLabel = confirmText;
    againLabel = doAgainText;
    onConfirm = std::move(confirm);
    lootFilter = std::move(filter);
    closed = std::move(onClose);
    confirms = 0;
    usedSlot = 0;
    count = 1;
    isWaiting = false;
    MayDoAgain = true;
    frame->SetTitle(title);
    frame->Layout(width, height);
    heroPicture->LoadFromGraphicID(hero->GraphicLarge());
    heroPicture->gotoAndPlay(0);
    buffIcon->SetGraphicByID(buff->Graphic);
    showMore->SetSelected(GameSettings::Instance().ShowMoreBlacksmithContracts);
    // Needs controller, buff, hero and lootFilter, so it comes after they are set. ShowControls
    // comes last of these steps because it decides what is visible and then lays everything out
    // through CountChanged.
    MakeCards();
    SetUsesRemaining(UserData::Instance().BuffHandler().GetInventoryAmount(buff->ID));
    RefreshSliderLimits();
    ShowControls();
    if (!Active())
        cardLayer->SetAlpha(0); // until the dialog has arrived
    ShowDialog();
}

void MultiCardUpgradeDialog::FinishSlide()
{
    Dialog::FinishSlide();
    cardLayer->SetAlpha(1);
    arrival.UseRealTime = true;
    // Linear from 0 to asideTime within asideTime, so the value that MoveCards gets is simply the
    // time passed.
    arrival.Init(Bind<&MultiCardUpgradeDialog::MoveCards>(this), SimpleTween::EaseLinear, 0, asideTime, asideTime);
    // Puts the cards at the hero at once; otherwise they could be seen in their final places until
    // the first tick.
    arrival.ForceUpdateCall();
}

// Out of the hero's picture to their places.
void MultiCardUpgradeDialog::MoveCards(float time)
{
    // Height and side have their own durations, which bends the path: after 0.3 s a card is at its
    // full height but has gone 84% of the way sideways (1 - 0.4 * 0.4). The min holds the height
    // there, since the easing curve would turn back beyond its duration.
    for (const Worn& worn : cards) {
        const Vector2 way = worn.place - heroMiddle;
        worn.whole->SetPosition({SimpleTween::QuadEaseOut(time, heroMiddle.x, way.x, asideTime),
            SimpleTween::QuadEaseOut(std::min(time, upTime), heroMiddle.y, way.y, upTime)});
    }
}

void MultiCardUpgradeDialog::MakeCards()
{
    cards.clear();
    cardLayer->RemoveAllChildren();
    const std::span<LootDef* const> items = hero->Loot();
    const float step = 200 * cardScale + cardGap;
    // Centres the row: step is 200 * 0.78 + 10 = 166, so three cards stand at 384, 550 and 716.
    // The size becomes a float before 1 is taken off, since an unsigned 0 - 1 would wrap round for
    // a hero without items.
    float x = width / 2 - step * (float(items.size()) - 1) / 2;
    for (LootDef* const item : items) {
        Worn worn{.item = item,
            .place = {x, cardsY},
            .whole = New<engine::Drawable>(),
            .card = New<ChestCard>(),
            .counting = New<SimpleTween>()};
        worn.whole->SetPosition(worn.place);
        cardLayer->addChild(worn.whole);
        worn.card->SetCardScale(cardScale);
        worn.card->Init(controller, *item->GetChestCardDef(), true, item->Enchant);
        worn.card->Layout();
        worn.whole->addChild(worn.card);
        const float half = 140 * cardScale;
        worn.gain = engine::AddLabel(*worn.whole, "", "Verdana14",
            {.at = {-100 * cardScale, -half - 22}, .width = 200 * cardScale, .align = "center", .outlined = true});
        // Without a filter, all items count as changeable. The others stay in the row, but grey
        // and without a button.
        const bool canChange = !lootFilter || lootFilter(*item);
        worn.card->SetGreyscale(!canChange);
        if (canChange && buff->SelectSlot) {
            worn.select = engine::AddButton(
                *worn.whole, "Button_SimpleGreen", game::Text("select_loot"_sym, "Select"), {110, 38}, {-55, half + 8});
            // Keeps the slot's number, not the Worn or its item: the Worn is moved into the vector
            // below, and Land may replace the item.
            worn.select->OnClick = Bind(this, [this, slot = item->SlotID] { Confirm(slot); });
        }
        cards.push_back(std::move(worn));
        x += step;
    }
}

// --- Choosing

void MultiCardUpgradeDialog::ShowControls()
{
    // The first use needs nothing but that no answer is awaited. Later ones need both the opener's
    // MayDoAgain and a potion that allows several uses.
    const bool mayUse = !isWaiting && (confirms == 0 || (MayDoAgain && buff->CanUpgradeMultiple));
    const std::int32_t held = UserData::Instance().BuffHandler().GetInventoryAmount(buff->ID);
    const bool usesAny = mayUse && !buff->SelectSlot;
    // Where the player picks an item, the description goes away after the first use; otherwise it
    // stays as long as the potion may be used.
    text->SetVisible(usesAny || (mayUse && confirms == 0));
    confirmButton->SetVisible(usesAny);
    slider->SetVisible(usesAny && held > 1);
    if (sliderHint)
        sliderHint->SetVisible(slider->Visible());
    // With 50 or fewer held, the larger limit would change nothing, so the checkbox isn't offered.
    showMore->SetVisible(
        usesAny && held > usualMax && buff->CanUpgradeMultiple && GameSettings::Instance().UseMoreBlacksmithContracts);
    // The filter is asked again because Land may have put a changed item here, which might no
    // longer qualify.
    for (const Worn& worn : cards)
        if (worn.select)
            worn.select->SetVisible(mayUse && (!lootFilter || lootFilter(*worn.item)));
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{doneButton, buffIcon, usesText})
        part->SetVisible(!isWaiting && confirms > 0);
    frame->CloseButton().SetVisible(!isWaiting);
    if (BottomContextMenu())
        BottomContextMenu()->SetVisible(!isWaiting && confirms == 0); // then "Done" is there
    AllowClose = !isWaiting;
    // The count stays the same, but confirms may have switched the label, and the changed
    // visibility calls for a new layout.
    CountChanged(count);
}

// Arranges the lower part, 1028 by 254 from (36, 350): description on the left, controls pushed to
// the right by the spring. CountChanged ends with this call, so it follows a change of wording as
// well as of visibility.
void MultiCardUpgradeDialog::Place()
{
    const Rect lower{margin, 350, width - 2 * margin, height - 350 - margin};
    const engine::Arrangement left
        = engine::Column(gap, {engine::Row(gap, {buffIcon, usesText}), text}, engine::Across::Middle);
    const engine::Arrangement amount = slider->Visible() ? engine::Row(gap, {sliderHint, slider}) : slider;
    const engine::Arrangement right
        = engine::Column(gap, {showMore, amount, confirmButton, doneButton}, engine::Across::Middle);
    engine::Row(0, {left, engine::Spring(), right}, engine::Across::End).PlaceIn(lower);
}

void MultiCardUpgradeDialog::SetUsesRemaining(std::int32_t uses)
{
    engine::ChangeText(
        *usesText, base::Concat(uses, " ", game::Text("MULTIBLACKSMITHDIALOG_REMAINING_TEXT"_sym, "remaining")));
}

// Fits the slider to what the account holds now and to the player's setting, keeping the present
// count where it still fits. It reads buff, so Show must have run before.
void MultiCardUpgradeDialog::RefreshSliderLimits()
{
    const GameSettings& settings = GameSettings::Instance();
    const std::int32_t held = UserData::Instance().BuffHandler().GetInventoryAmount(buff->ID);
    const bool showsMore = settings.UseMoreBlacksmithContracts && settings.ShowMoreBlacksmithContracts
        && buff->CanUpgradeMultiple && !buff->SelectSlot;
    // Holding 400 gives a limit of 400 with the larger range and 50 without it. Holding none still
    // gives 1, so the range is never empty.
    const std::int32_t max = std::clamp(held, 1, showsMore ? largestMax : usualMax);
    const std::int32_t wanted = buff->SelectSlot ? 1 : std::min(count, max);
    slider->OnChange = nullptr; // until its bar has a size
    if (max > chunkedAbove) {
        ChunkedSliderConfig chunks;
        chunks.ChunkedWeight = 5;
        slider->Init(1, max, chunks);
        // A chunked slider counts in positions, not in potions, and a position's value can
        // overshoot the wanted number; then the position before it is taken.
        const std::int32_t position = chunks.Positions(wanted) - 1;
        slider->SetValue(chunks.ValueAt(position, max) > wanted ? position - 1 : position); // never more than wanted
        slider->Layout(sliderWidth, sliderHeight);
        slider->SetInnerText(base::Concat("x", chunks.Spacing), chunks.BaseAmount - 1, true, false);
    } else {
        slider->Init(wanted, 1, max);
        slider->Layout(sliderWidth, sliderHeight);
    }
    slider->OnChange = Bind<&MultiCardUpgradeDialog::CountChanged>(this);
    // Called by hand, as OnChange was off meanwhile. It reads the slider's own value because
    // chunks may have rounded the count down.
    CountChanged(slider->Value());
}

void MultiCardUpgradeDialog::SetCount(std::int32_t to)
{
    count = to;
    RefreshSliderLimits();
}

// Takes over the new count and rewrites all wording that depends on it. With a count of 3,
// "$amount $buffName" becomes "3" and the plural name; the singular serves for 1 or where no
// plural is given. After the first use the "again" label replaces the first one, unless it is
// empty.
void MultiCardUpgradeDialog::CountChanged(std::int32_t to)
{
    count = to;
    const std::string amount = base::Concat(count);
    const std::string& label = confirms > 0 && !againLabel.empty() ? againLabel : confirmLabel;
    const std::string& name = count == 1 || buff->NamePlural.empty() ? buff->Name : buff->NamePlural;
    const auto fill
        = [&](std::string_view pattern) { return Replace(Replace(pattern, "$amount", amount), "$buffName", name); };
    engine::ChangeText(*text, fill(description));
    confirmButton->SetButtonText(label.empty() ? game::Text("use"_sym, "Use") : fill(label), "Zhavarr18");
    Place();
}

void MultiCardUpgradeDialog::MoreToggled()
{
    // Stored before the refresh, since RefreshSliderLimits reads the setting and not the checkbox.
    // Unticking it with a count of 80 brings the count down to 50.
    GameSettings::Instance().ShowMoreBlacksmithContracts = showMore->Selected();
    GameSettings::Instance().SaveLocalSettings();
    RefreshSliderLimits();
}

void MultiCardUpgradeDialog::Confirm(std::int32_t slotID)
{
    if (isWaiting || IsHiding() || IsTransitioning())
        return;
    // The first use never asks. Later ones do if the potion wants it, until the player ticks the
    // box in the question.
    if (confirms == 0 || asksNoMore || !buff->UpgradeMultipleAreYouSure) {
        Use(slotID);
        return;
    }
    const std::string question = buff->IsPigment()
        ? game::Text("upgrade_multiple_are_you_sure_pigment"_sym, "Text Not Found", {{"$pigment_name", buff->Name}})
        : game::Text("upgrade_multiple_are_you_sure"_sym);
    GameDialogs::Instance().ShowPrettyMessageBox(question, game::Text("ok"_sym, "OK"),
        game::Text("cancel"_sym, "Cancel"),
        Bind(this,
            [this, slotID](bool yes) {
                // Checked again because the answer comes later, and another use may have started
                // by then.
                if (yes && !isWaiting)
                    Use(slotID);
            }),
        {.checkboxText = game::Text("dont_ask_again"_sym, "Don't ask again"),
            .checkboxCallback = Bind(this, [this](bool ticked) { asksNoMore = ticked; })});
}

// All state is set before the callback runs, so an opener that answers from within it already
// finds the dialog waiting. Resetting shownChanges makes the first flight of this use slow again.
void MultiCardUpgradeDialog::Use(std::int32_t slotID)
{
    ++confirms;
    usedSlot = slotID;
    shownChanges = 0;
    isWaiting = true;
    ShowControls();
    onConfirm(slotID);
}

// --- Answers of the server

void MultiCardUpgradeDialog::HandleLootAction(const Json& action)
{
    // An action without a slot reads as -1; one whose slot matches no card is dropped.
    const std::int32_t slot = SafeRead::Int(action, "slot_id"_sym, -1);
    const auto found = std::ranges::find_if(cards, [slot](const Worn& worn) { return worn.item->SlotID == slot; });
    if (found == cards.end())
        return;
    Change change{.card = std::size_t(found - cards.begin())};
    if (action.Has("enchant_level"_sym)) {
        change.to = SafeRead::Int(action, "enchant_level"_sym);
        // The server names the level reached and the gain: level 12 with an amount of 3 means from
        // 9 to 12. Without a level, from stays empty and ShowGain counts nothing.
        change.from = change.to - SafeRead::Int(action, "amount"_sym);
    }
    waitingChanges.push_back(change);
    // A running timer will reach the new change by itself; starting it again would put off the
    // flight that is due.
    if (!pace.Active())
        pace.Start(0.01f, Bind<&MultiCardUpgradeDialog::StartNext>(this)); // the account changes first
}

// Matters when no change is being played, for instance after a refusal: StartNext then finds the
// queue empty and unlocks the dialog. If the timer runs, the last StartNext does that instead.
void MultiCardUpgradeDialog::Answered()
{
    if (isWaiting && !pace.Active())
        StartNext();
}

// Each one comes sooner after the one before. Where many wait, all of an item come together.
void MultiCardUpgradeDialog::StartNext()
{
    // The queue is played out, though the last sparks may still be in the air. The limits come
    // first because the use changed what is held; the gamepad comes last because its default
    // element depends on which buttons ShowControls left visible.
    if (waitingChanges.empty()) {
        isWaiting = false;
        RefreshSliderLimits();
        ShowControls();
        engine::GamepadManager::Instance().RefreshOwner();
        engine::GamepadManager::Instance().SelectElement(GetDefaultGamepadElement());
        return;
    }
    const auto flight = New<Flight>();
    Change& change = flight->change;
    change = waitingChanges.front();
    waitingChanges.pop_front();
    // Merging keeps the first start and the last end: 4 to 5, 5 to 6 and 6 to 7 become 4 to 7. The
    // length is tested anew for each flight, so of 60 changes, 30 for each of two items, the first
    // item's come as one and the other 30 singly.
    if (std::ssize(waitingChanges) >= usualMax) // a thousand flights would take a minute
        std::erase_if(waitingChanges, [&change](const Change& later) {
            if (later.card != change.card)
                return false;
            change.to = later.to;
            return true;
        });
    flight->sparks = New<FlyingSparks>();
    addChild(flight->sparks);
    // The flight owns the sparks, which get this callback; a strong reference in it could close a
    // circle that keeps both alive. The flights vector holds the flight until Land.
    flight->sparks->Fly(heroMiddle, cards[change.card].place, float(engine::EngineSettings::Instance().ScreenHeight),
        Bind(this, [this, landing = Weak<Flight>(flight)] {
            if (landing)
                Land(*landing);
        }));
    flights.push_back(flight);
    // The waits are 0.5 s, 0.275 s, 0.1625 s and so on, towards 0.05 s. The cap of 20 keeps the
    // shift within the range of an int.
    pace.Start(0.45f / float(1 << std::min(shownChanges, 20)) + 0.05f, Bind<&MultiCardUpgradeDialog::StartNext>(this));
    ++shownChanges;
}

void MultiCardUpgradeDialog::Land(Flight& flight)
{
    // Erasing the flight from flights below may drop the last other reference, so this one keeps
    // it alive to the end.
    const Ref<Flight> ended = &flight;
    Worn& worn = cards[ended->change.card];
    // The account may have been read again since the card was made, which leaves the old item
    // outdated. If the slot is now empty, the old item stays.
    if (LootDef* const now = hero->GetLootBySlotID(worn.item->SlotID))
        worn.item = now;
    worn.card->Init(controller, *worn.item->GetChestCardDef(), true, worn.item->Enchant);
    worn.card->Layout();
    worn.card->SetGreyscale(false);
    UserData::Instance().EventDispatcher().FireLootChanged(*worn.item);
    worn.card->Flash(flashTime, Color::White);
    ShowGain(ended->change);
    std::erase(flights, ended);
}

// Counts up to the sum of all uses since the dialog was opened.
void MultiCardUpgradeDialog::ShowGain(const Change& change)
{
    Worn& worn = cards[change.card];
    const auto show = [label = worn.gain](std::string_view gain) {
        label->SetTextWithHighlightFormating(gain, Color::White, "Verdana14", "center");
    };
    if (buff->ShowUpgradedText)
        show(game::Text("card_upgraded"_sym, "Upgraded!"));
    if (!change.from)
        return;
    // Set once per showing, so gains add up: after 3 to 5, a change from 5 to 6 counts from "+2"
    // to "+3".
    if (!worn.levelBefore)
        worn.levelBefore = change.from;
    worn.counting->Init(Bind(this,
                            [show, before = *worn.levelBefore](float level) {
                                // The fraction is cut off, so the number changes at whole levels.
                                // As long as no level is gained, the text set before stays.
                                if (const std::int32_t levels = std::int32_t(level) - before; levels > 0)
                                    show(base::Concat(WithColor("FCC201", base::Concat("+", levels)), " ",
                                        levels > 1 ? game::Text("levels"_sym, "Levels")
                                                   : game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level")));
                            }),
        SimpleTween::QuadEaseOut, float(*change.from), float(change.to), countTime, true);
}

// --- Closing

void MultiCardUpgradeDialog::Hide(bool instant)
{
    // A second call while the dialog is already closing must not reach the opener again. For the
    // same reason closed is emptied before it is called.
    if (IsHiding())
        return;
    std::exchange(closed, {})();
    Dialog::Hide(instant);
}

void MultiCardUpgradeDialog::FinishHide()
{
    // The order matters. Stopping the timer and emptying the queue keeps new flights from
    // starting; then those in the air are landed while cards still exists, because Land indexes
    // it. Landing can start a count through ShowGain, so the counts are stopped after that, and
    // the cards go last.
    pace.Stop();
    arrival.Stop();
    waitingChanges.clear();
    // Goes over a copy because Land erases from flights.
    for (const Ref<Flight>& flight : std::vector(flights))
        flight->sparks->LandNow();
    for (const Worn& worn : cards)
        worn.counting->Stop();
    cards.clear();
    cardLayer->RemoveAllChildren();
    onConfirm = nullptr;
    lootFilter = nullptr;
    Dialog::FinishHide();
}

// What uses the potion, not the cards.
engine::GamepadElements MultiCardUpgradeDialog::GetAllGamepadElements() const
{
    engine::GamepadElements elements;
    for (const Worn& worn : cards)
        if (worn.select && worn.select->Visible())
            elements.emplace_back(worn.select);
    // The "Done" button is left out, as OnGamepadOwnerButton passes presses to it directly.
    if (confirmButton->Visible())
        elements.emplace_back(confirmButton);
    return elements;
}

// After a use, the same item or the next one that can still be changed.
engine::IGamepadElement* MultiCardUpgradeDialog::GetDefaultGamepadElement() const
{
    // With slots 1, 2 and 3 and 2 used last, this gives 2 if its button is still visible, else 3.
    // It doesn't go back to 1: with nothing left behind the used card, or no card in that slot,
    // the base class decides.
    const auto used = std::ranges::find(cards, usedSlot, [](const Worn& worn) { return worn.item->SlotID; });
    const auto next
        = std::find_if(used, cards.end(), [](const Worn& worn) { return worn.select && worn.select->Visible(); });
    return next != cards.end() ? next->select.Get() : Dialog::GetDefaultGamepadElement();
}

bool MultiCardUpgradeDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Swallows all buttons while waiting, so that none reaches the base class or the hidden
    // controls.
    if (isWaiting)
        return true;
    if (showMore->Visible() && showMore->OnGamepadButton(button, mode))
        return true;
    return (doneButton->Visible() && doneButton->OnGamepadButton(button, mode))
        || Dialog::OnGamepadOwnerButton(button, mode);
}

bool MultiCardUpgradeDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // The slider is hidden while waiting, so the count can't change then; what it doesn't take
    // goes on to the base class.
    return (slider->Visible() && slider->OnGamepadAxis(axis, mode, stick))
        || Dialog::OnGamepadOwnerAxis(axis, mode, stick);
}

}
