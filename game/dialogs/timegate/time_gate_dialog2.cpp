/*
 * Builds and fills a dialog that shows either the gate now open, with its adventure cards, or the
 * way to a second page where a gate can be picked. The constructor makes the parts once; Show then
 * supplies the handler and the controller, which the display methods dereference without a check.
 * UpdateDisplay refills the main page from the handler's state, and runs on showing, on leaving
 * the list and after an answer from the server. In between, Update renews the countdown about once
 * a second and asks the server for new data when the time is up.
 */
#include "game/dialogs/timegate/time_gate_dialog2.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/timegate/time_gate_item.h"
#include "game/dialogs/timegate/time_gate_keeper.h"
#include "game/dialogs/timegate/time_gate_recent_valdrun.h"
#include "game/dialogs/timegate/time_gate_valdrun_select.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Vector2 size{1040, 670};
constexpr float margin = TimeGateKeeper::Margin, padding = TimeGateKeeper::Padding;
constexpr Rect lower{margin, TimeGateKeeper::FixedHeight, size.x - 2 * margin, 370}; // the gate
constexpr float recentLeft = 815, recentTop = 28;
// Takes the room to the right of the gate's picture. It is 350 high, 10 less than the panel at the
// top and at the bottom.
constexpr Rect besideGate{
    lower.x + TimeGateItem::FixedSize.x + 2 * padding, lower.y + 10, 605, lower.height - 20}; // of the open gate
constexpr std::int32_t shineMaskLayer = 37;
constexpr float askAgainAfter = 30; // seconds
// In each period of 4.5 seconds the light waits for 1, runs for 1.5 and rests for the remaining 2.
constexpr float shineWidth = 45, shineStart = 1, shineTime = 1.5f, shinePeriod = 4.5f;

// The flag is true below a full day: 86,399 seconds give true, 86,400 give false.
std::string TimeText(std::int32_t seconds)
{
    constexpr std::int32_t day = 86'400;
    return engine::Utils::FormatTime(seconds, seconds < day);
}

}

// --- Building it

TimeGateDialog2::TimeGateDialog2(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("time_gates"_sym, "Time Gates"), size),
      mainPage(New<engine::Drawable>()),
      keeper(New<TimeGateKeeper>()),
      openGate(New<engine::Drawable>()),
      closedGate(New<engine::Drawable>()),
      recentValdruns(New<engine::Drawable>()),
      valdrunSelect(New<TimeGateValdrunSelect>(size))
{
    addChild(mainPage);
    mainPage->addChild(keeper);
    engine::AddPanel(*mainPage, engine::IsConsole() ? "ConsoleBorder" : "ContainerBox2", lower);
    for (const Ref<Drawable>& part : {openGate, closedGate, recentValdruns})
        mainPage->addChild(part);
    // These three fill containers that the initializer list has already made, so they rely on no
    // order among themselves.
    AddOpenGate();
    AddClosedGate();
    AddRecentValdruns();
    for (const Ref<Drawable>& page : {mainPage, openGate, closedGate, recentValdruns})
        page->IsGamepadTraversible = true;

    // A sibling of mainPage and not its child, so that hiding the main page leaves the list
    // visible.
    addChild(valdrunSelect);
    valdrunSelect->IsGamepadTraversible = true;
    valdrunSelect->OnSelected = Bind<&TimeGateDialog2::TimeGateClicked>(this);
    valdrunSelect->OnBack = Bind<&TimeGateDialog2::HideValdrunSelect>(this);
    valdrunSelect->OnFAQ = &TimeGateKeeper::ShowFAQ;
    SetButtonAction(engine::GamepadButton::Y, &TimeGateKeeper::ShowFAQ);
    // Bound once for good, whatever is shown later. ShowVariantTerms itself checks whether there
    // is something to tell.
    SetButtonAction(engine::GamepadButton::X, Bind<&TimeGateDialog2::ShowVariantTerms>(this));
    if (engine::IsConsole())
        Frame().SetTitle(""); // the title would overlap the contents
}

// ShowPrompts fits the dialog too, but a change of resolution doesn't pass through there.
void TimeGateDialog2::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    if (engine::IsConsole())
        FitOnConsole(size);
    FramedDialog::ResolutionChanged(width, height);
}

// Lays out the fixed parts of the open gate. The texts that depend on the gate start blank and are
// set by ShowOpenGate and ShowTime.
void TimeGateDialog2::AddOpenGate()
{
    gateItem = New<TimeGateItem>();
    gateItem->IsGamepadTraversible = true;
    gateItem->SetPosition({lower.x + padding, lower.y + (lower.height - TimeGateItem::FixedSize.y) / 2});
    gateItem->OnCloseClicked = Bind<&TimeGateDialog2::AskToClose>(this);
    openGate->addChild(gateItem);
    const auto rules = engine::AddLabel(*openGate, "", "Zhavarr14", {.width = besideGate.width, .align = "center"});
    rules->SetText(game::Text("TIMEGATEDIALOG2_COMPLETE_THE_TEXT"_sym,
                       "Complete the first adventure to unlock the other two and free play. You can only complete each "
                       "non-free play adventure once. If you can't complete the objective you can reset to gain "
                       "Qirevane favor and try again. Qirevane favor can be converted after the Time Gate closes."),
        {}, 60, engine::Utils::GetFontList("Zhavarr14"), "center");
    highestArea = engine::AddLabel(
        *openGate, " ", "Zhavarr14", {.width = besideGate.width, .align = "center", .color = UIConstants::LightYellow});
    std::vector<engine::Arrangement> cards;
    for (std::size_t i = 0; i < adventures.size(); ++i) {
        adventures[i] = New<TimeGateAdventureItem>();
        adventures[i]->IsGamepadTraversible = true;
        // Cards count from 0, adventures from 1: the first card starts adventure 1, and free play,
        // the last card, starts adventure 4. StateOf numbers them the same way.
        adventures[i]->OnClicked = Bind(this, [this, i] { StartAdventure(std::int32_t(i) + 1); });
        // The cards end 30 above the bottom of the area and the hint starts 22 above it, which
        // leaves a gap of 8 between them.
        adventures[i]->SetPosition({besideGate.x + (TimeGateAdventureItem::FixedSize.x + padding) * float(i),
            besideGate.y + besideGate.height - TimeGateAdventureItem::FixedSize.y - 30});
        openGate->addChild(adventures[i]);
    }
    engine::Column(4, {rules, highestArea}).PlaceAt(besideGate.Position());
    const Vector2 hintPlace{besideGate.x, besideGate.y + besideGate.height - 22};
    completeFirst = engine::AddLabel(
        *openGate, " ", "Zhavarr14", {.at = hintPlace, .width = besideGate.width, .align = "center"});
    // A golden copy of the hint, seen where the mask lies over it. Place, width, alignment and
    // text must match those of completeFirst, or the golden letters would be displaced against the
    // plain ones.
    completeFirstShine = engine::AddLabel(*openGate, " ", "Zhavarr14",
        {.at = hintPlace, .width = besideGate.width, .align = "center", .color = UIConstants::GoldBorder});
    shineMask = engine::AddBox(*openGate, {hintPlace.x, hintPlace.y, shineWidth, 35}, Color::White);
    shineMask->SetMask(shineMaskLayer);
    // The box moves over the dialog merely as a mask and must not catch the pointer.
    shineMask->SetMouseEnabled(false);
    completeFirstShine->SetMaskedBy(shineMask);
}

void TimeGateDialog2::AddClosedGate()
{
    // No positions here: ShowClosedGate arranges these texts together with the button whenever it
    // sets them.
    for (Ref<Drawable>& text : closedTexts)
        text = engine::AddLabel(
            *closedGate, "", "Zhavarr20", {.width = lower.width, .align = "center", .outlined = true});
    viewButton = engine::AddButton(*closedGate, "Button_SimpleGreen",
        engine::IsConsole() ? game::Text("view_available_valdruns"_sym, "View Available Valdruns")
                            : game::Text("view_available_time_gates"_sym, "View Available Time Gates"),
        {300, 80});
    // Sets the same text once more, for the sake of the font.
    viewButton->SetButtonText(viewButton->GetText()->Text(), "Zhavarr20");
    viewButton->OnClick = Bind<&TimeGateDialog2::ShowValdrunSelect>(this);
}

void TimeGateDialog2::AddRecentValdruns()
{
    const float width = TimeGateRecentValdrun::FixedSize.x;
    const auto heading = engine::AddLabel(*recentValdruns,
        game::Text("CONSOLETIMEGATEDIALOG2_BUY_RECENT_TEXT"_sym, "BUY RECENT VALDRUN CHESTS"), "Zhavarr14",
        {.at = {recentLeft, recentTop}, .width = width - 24, .align = "center", .outlined = true});
    // Starts from the measured height of the heading, so a translation that needs more lines
    // pushes the items down instead of running into them.
    float y = heading->Y() + heading->TextHeight() + 6;
    for (Ref<TimeGateRecentValdrun>& item : recentItems) {
        item = New<TimeGateRecentValdrun>();
        item->IsGamepadTraversible = true;
        item->SetPosition({recentLeft, y});
        recentValdruns->addChild(item);
        y += TimeGateRecentValdrun::FixedSize.y + 5;
    }
}

// --- Display

void TimeGateDialog2::Show(UserData& user, OstvarsGameController* of)
{
    // Both pointers must be set before HideValdrunSelect, which already fills the display from
    // them.
    handler = &user.TimeGateHandler();
    controller = of;
    // Drops the callback of the previous showing, so a caller has to set its own after Show and
    // not before.
    OnAdventureStarted = nullptr;
    // Also ends a longer wait that DataReloaded may have left as a negative value.
    sinceTick = 0;
    // Returns to the main page, even if the dialog was last closed on the list, and fills it
    // before it appears.
    HideValdrunSelect();
    ShowDialog();
}

// The shine loops and wouldn't end by itself, so it is stopped once the dialog is gone.
void TimeGateDialog2::FinishHide()
{
    shineTween.Stop();
    FramedDialog::FinishHide();
}

// ShowTime writes into the keeper and the gate item, so it comes after both have been initialized.
// ShowPrompts comes last and depends on which page is visible.
void TimeGateDialog2::UpdateDisplay()
{
    keeper->Init(*handler, Speech());
    const bool isOpen = handler->ActiveTimeGate();
    openGate->SetVisible(isOpen);
    closedGate->SetVisible(!isOpen);
    if (isOpen)
        ShowOpenGate();
    else
        ShowClosedGate();
    ShowRecentValdruns();
    ShowTime();
    ShowPrompts();
}

// The order of the tests matters: an empty list is reported before the timer is looked at, so an
// idle timer without gates doesn't announce a choice. TimeToOpen being inactive means that free
// gates are on offer now.
std::string TimeGateDialog2::Speech() const
{
    if (handler->ActiveTimeGate())
        return game::Text("the_gate_is_succesfully"_sym,
            "The gate is successfully opened! Don't forget your time is limited, so use it wisely!");
    if (handler->AvailableGates().empty())
        return game::Text("i_am_almost_finished"_sym,
            "I am almost finished communing with Qirevane. Another Time Gate will be ready soon.");
    if (!handler->TimeToOpen.Active())
        return game::Text("qirevanes_guidance_ive_prepared"_sym,
            "With Qirevane's guidance I've prepared 3 Time Gates to past events. Select which gate to go through, and "
            "I can keep it open for a short period of time. Choose wisely, my power is only enough to open one on my "
            "own.");
    return game::Text("i_need_to_finish"_sym,
        "I need to finish communing with Qirevane in order to open another Time Gate, but if you've found enough "
        "pieces I can open a portal now.");
}

// Needs an open gate, as does StateOf: both dereference ActiveTimeGate unchecked.
void TimeGateDialog2::ShowOpenGate()
{
    const TimeGateData& gate = *handler->ActiveTimeGate();
    gateItem->Init(gate);
    QuellaneGameInstance& party = controller->GameInstance();
    // Stands in for the rewards of a card for which the gate lists none. Being static, it outlives
    // the call.
    static const std::vector<Ref<AdventureRewardData>> nothing;
    // Stops before the last card, since free play has neither title nor rewards to pass and is set
    // up separately below.
    for (std::size_t i = 0; i + 1 < adventures.size(); ++i) {
        const bool isVariant = i == 2;
        std::string title = game::Text("VARIANT_TEXT"_sym, "Variant");
        if (isVariant)
            title = handler->VariantDetails.Get("name"_sym, title);
        else if (i < gate.ObjectiveLevels.size() && gate.ObjectiveLevels[i] > 0)
            title = game::Text(
                "complete_area"_sym, "Complete Area $areaNumber", {{"$areaNumber", gate.ObjectiveLevels[i]}});
        adventures[i]->Init(title, i < gate.Rewards.size() ? gate.Rewards[i] : nothing, StateOf(i), party);
    }
    adventures[2]->SetDetails(VariantTerms());
    adventures[3]->InitFreeplay(StateOf(3));

    engine::ChangeText(*highestArea,
        game::Text("highest_area_reached"_sym, "Highest area reached during this Time Gate: $highestArea",
            {{"$highestArea", handler->HighestAreaUnlocked}}));
    // Null means that the party is free to start something; the hint is then empty.
    const AdventureDef* const current = party.ObjectiveHandler().CurrentAdventure();
    const std::string hint = !current ? ""
        : handler->OnTimeGateAdventure(party)
        ? game::Text(
              "start_new_time_gate_adventure"_sym, "Complete current adventure to start a new Time Gate adventure!")
        : game::Text("start_time_gate_adventure"_sym, "Complete current adventure to start a Time Gate adventure!");
    engine::ChangeText(*completeFirst, hint);
    engine::ChangeText(*completeFirstShine, hint);
    StartShining();
}

// Everything but the first adventure waits for its reward. Free play shares the variant's place.
TimeGateAdventureItem::State TimeGateDialog2::StateOf(std::size_t adventure) const
{
    const TimeGateData& gate = *handler->ActiveTimeGate();
    QuellaneGameInstance& party = controller->GameInstance();
    const std::int32_t partyID = party.GameInstanceId(), objective = std::int32_t(adventure) + 1;
    // An adventure beyond the end of the list counts as not claimed, so a short or empty list is
    // harmless here.
    const auto isClaimed = [&](std::size_t of) { return of < gate.RewardsClaimed.size() && gate.RewardsClaimed[of]; };
    const AdventureDef* const current = party.ObjectiveHandler().CurrentAdventure();
    // Free play is objective 4 but asks about 3, so another party on the variant blocks it too.
    const bool isTaken = handler->AnyOtherInstanceOnObjective(partyID, std::min(objective, 3));
    const bool isFreePlay = adventure + 1 == adventures.size(); // free play is never complete
    // With the first reward claimed, no adventure under way and no other party inside, all four
    // cards are available. A claimed adventure is complete and still counts as available. IsActive
    // compares the objective without the limit of 3, so the variant and free play aren't mistaken
    // for each other.
    return {.IsComplete = !isFreePlay && isClaimed(adventure),
        .IsAvailable = (adventure == 0 || isClaimed(0)) && !isTaken,
        .IsActive
        = current && current->ID == gate.AdventureID && handler->GetCurrentObjectiveByInstanceId(partyID) == objective,
        .IsTaken = isTaken,
        .MayStart = !current};
}

void TimeGateDialog2::ShowClosedGate()
{
    shineTween.Stop();
    // Texts that no branch sets stay empty, and the loop below writes them as well, which clears
    // what an earlier state had left.
    std::array<std::string, 3> texts;
    if (handler->AvailableGates().empty()) {
        // Orvannis says why.
    } else if (!handler->TimeToOpen.Active()) {
        texts = {game::Text("TIMEGATEDIALOG2_FREE_TIME_TEXT"_sym, "Free Time Gate Weekend!"),
            game::Text("TIMEGATEDIALOG2_CHOOSE_ONE_TEXT"_sym, "Choose one of three free Time Gates to open."),
            game::Text(
                "TIMEGATEDIALOG2_OTHER_TIME_TEXT"_sym, "Other Time Gates may still be opened with Time Gate Pieces.")};
    } else {
        texts = {game::Text("TIMEGATEDIALOG2_NO_GATE_TEXT"_sym, "No gate currently open."),
            game::Text("TIMEGATEDIALOG2_TIME_GATE_TEXT"_sym, "Time Gate Pieces can be used to open a Time Gate now.")};
    }
    for (std::size_t i = 0; i < texts.size(); ++i)
        closedTexts[i]->SetText(texts[i], i == 0 ? "Zhavarr26" : "Zhavarr20", "center");
    // Arranged anew each time because the texts differ in number and height. The button stands
    // between the second and the third text.
    engine::Column(24, {closedTexts[0], closedTexts[1], viewButton, closedTexts[2]}, engine::Across::Middle)
        .PlaceInMiddleOf(lower);
}

// The last ones that were open, while the party is on an adventure.
void TimeGateDialog2::ShowRecentValdruns()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<std::pair<const HeroDef*, ChestTypeDef*>> recent;
    for (const auto& [id, time] : handler->RecentValdruns) {
        const HeroDef* const hero = definitions.GetHeroDefByID(id);
        // An unknown hero, or one whose chest isn't defined, is left out here, before the list is
        // cut, so that it doesn't take the place of one that can be shown.
        if (ChestTypeDef* const chest = hero ? definitions.GetChestTypeDefByID(hero->GoldChestID) : nullptr)
            recent.emplace_back(hero, chest);
    }
    // Keeps the end of the list: of five entries the first three go and two remain. Without the
    // test, a shorter list would give an iterator before its beginning.
    if (recent.size() > recentItems.size())
        recent.erase(recent.begin(), recent.end() - std::ptrdiff_t(recentItems.size()));
    recentValdruns->SetVisible(!recent.empty() && controller->GameInstance().ObjectiveHandler().CurrentAdventure());
    for (std::size_t i = 0; i < recentItems.size(); ++i) {
        recentItems[i]->SetVisible(i < recent.size());
        if (i < recent.size())
            recentItems[i]->Init(*recent[i].first, *recent[i].second, controller);
    }
}

// Visibility is switched first, because the prompts and the default element both depend on it. The
// list is filled before its first item is asked for.
void TimeGateDialog2::ShowValdrunSelect()
{
    mainPage->SetVisible(false);
    valdrunSelect->SetVisible(true);
    valdrunSelect->Init(*handler);
    ShowPrompts();
    SelectDefaultElement();
}

// While a question lies over the dialog, the element is selected when the question closes.
void TimeGateDialog2::SelectDefaultElement()
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (!gamepads.SelectElement(GetDefaultGamepadElement()))
        gamepads.SetOwnerSelectedElement(*this, GetDefaultGamepadElement());
}

// Besides going back, this serves Show and the moment after a gate was opened. The element is
// selected after UpdateDisplay, since the choice depends on whether the gate is open and which
// play buttons are enabled.
void TimeGateDialog2::HideValdrunSelect()
{
    valdrunSelect->SetVisible(false);
    mainPage->SetVisible(true);
    UpdateDisplay();
    SelectDefaultElement();
}

// The gamepad manager is refreshed on every platform; the rest concerns consoles.
void TimeGateDialog2::ShowPrompts()
{
    engine::GamepadManager::Instance().RefreshOwner();
    if (!engine::IsConsole())
        return;
    const std::string leave
        = valdrunSelect->Visible() ? game::Text("BACK_TEXT"_sym, "Back") : game::Text("CLOSE_TEXT"_sym, "Close");
    std::vector prompts{engine::ConsoleButtonData(engine::GamepadButton::Y, "$" + game::Text("faq"_sym, "FAQ")),
        engine::ConsoleButtonData(engine::GamepadButton::B, "$" + leave)};
    // Offers X under the same conditions under which ShowVariantTerms shows something, and puts it
    // before the other prompts.
    if (mainPage->Visible() && !VariantTerms().empty())
        prompts.emplace(prompts.begin(), engine::GamepadButton::X, "$" + game::Text("VARIANT_TEXT"_sym, "Variant"));
    SetBottomContextMenu(prompts, false);
    FitOnConsole(size);
}

std::string TimeGateDialog2::VariantTerms() const
{
    if (!handler->ActiveTimeGate())
        return {};
    std::vector<std::string> terms{
        handler->VariantDetails.Get("objectives_text"_sym), handler->VariantDetails.Get("restrictions_text"_sym)};
    // Without this, a variant that has objectives but no restrictions would end in a separator and
    // two line breaks.
    std::erase(terms, "");
    return base::Join(terms, "\n\n");
}

void TimeGateDialog2::ShowVariantTerms()
{
    if (const std::string terms = VariantTerms(); mainPage->Visible() && !terms.empty())
        GameDialogs::Instance().ShowPrettyMessageBox(terms, game::Text("okay"_sym, "Okay"));
}

// The list goes first, since openGate may keep its own visible flag while the page around it is
// hidden.
engine::IGamepadElement* TimeGateDialog2::GetDefaultGamepadElement() const
{
    if (valdrunSelect->Visible())
        return valdrunSelect->FirstItem();
    if (!openGate->Visible())
        return viewButton;
    for (const Ref<TimeGateAdventureItem>& item : adventures)
        if (item->PlayButton().Enabled())
            return &item->PlayButton();
    return &adventures.front()->PlayButton(); // tells why none can be played
}

// B leads from the list back to the main page instead of closing the dialog. Other buttons, other
// modes and B on the main page go to the base class.
bool TimeGateDialog2::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::B || mode != engine::GamepadButtonMode::Down || !valdrunSelect->Visible())
        return FramedDialog::OnGamepadOwnerButton(button, mode);
    HideValdrunSelect();
    return true;
}

// --- Time

void TimeGateDialog2::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    // Undoes the battle's speed: at double speed 0.2 elapsed seconds count as 0.1. The lower limit
    // avoids a division by zero when the multiplier is 0.
    sinceTick += elapsed / std::max(controller->GameInstance().CurrentTimeScaleMultiplier(), 0.01f); // real seconds
    // While an answer is awaited there are no ticks, so the countdown rests and this method sends
    // no second request.
    if (sinceTick <= 1 || refreshing)
        return;
    sinceTick = 0;
    ShowTime();
    if (handler->IsTimeUp())
        Refresh();
}

// With an open gate, a console shows the goals on the gate and the time at the keeper. Elsewhere
// the time stands on the gate and the keeper's is emptied. Without an open gate, the keeper counts
// down to the end of the free gates or to their return.
void TimeGateDialog2::ShowTime()
{
    if (const TimeGateData* const gate = handler->ActiveTimeGate()) {
        const std::string closes = game::Text("gate_closes_in"_sym, "Gate closes in $timeRemaining",
            {{"$timeRemaining", TimeText(handler->TimeToClose.TimeRemaining())}});
        const bool tellsGoals = engine::IsConsole();
        gateItem->SetText(tellsGoals ? gate->Goals() : closes);
        return keeper->ShowTime(tellsGoals ? closes : "");
    }
    const bool isFree = !handler->TimeToOpen.Active();
    const std::int32_t left = (isFree ? handler->TimeToFreeEnd : handler->TimeToOpen).TimeRemaining();
    const std::string title = isFree
        ? game::Text("free_gates_unavailable_in"_sym, "Free Gates unavailable in")
        : game::Text("CONSOLETIMEGATEDIALOG2_FREE_GATES_TEXT"_sym, "Free Gates available in");
    const bool stressed = isFree && engine::IsConsole(); // on a television the two titles look alike
    keeper->ShowTime(base::Concat(stressed ? "{" : "", title, stressed ? ":}\n" : ":\n", TimeText(left)));
}

void TimeGateDialog2::Refresh()
{
    // Set before the call: if the answer came at once, setting it afterwards would leave it true
    // and stop the ticks for good.
    refreshing = true;
    handler->ReloadDetails(Bind<&TimeGateDialog2::DataReloaded>(this));
}

void TimeGateDialog2::DataReloaded()
{
    refreshing = false;
    // A tick needs more than 1 second, so starting from -30 the next request comes after about 31
    // seconds instead of one every second.
    if (handler->IsTimeUp()) // the server has nothing new, or is away
        sinceTick = -askAgainAfter;
    DataChanged();
}

// The server may answer after the dialog was closed.
void TimeGateDialog2::DataChanged()
{
    if (!Active())
        return;
    // Leaving early loses nothing, as Show fills the display anew.
    UpdateDisplay();
    // UpdateDisplay covers the main page, so a visible list has to be renewed separately.
    if (valdrunSelect->Visible())
        valdrunSelect->ShowGates(*handler);
}

void TimeGateDialog2::StartShining()
{
    // Puts the mask just outside the left edge until the first step of the tween places it.
    shineMask->SetX(-shineWidth);
    shineTween.Loop = true;
    // Runs linearly from 0 to 4.5 in as many seconds, so the value that Shine receives is the time
    // within the period.
    shineTween.Init(Bind<&TimeGateDialog2::Shine>(this), engine::SimpleTween::EaseLinear, 0, shinePeriod, shinePeriod);
}

// A light runs over the hint.
void TimeGateDialog2::Shine(float seconds)
{
    // Stays 0 during the first second and 1 from 2.5 seconds on; at 1.75 seconds it is 0.5.
    const float part = std::clamp((seconds - shineStart) / shineTime, 0.f, 1.f);
    // The label is centered, so its text starts after half of the unused width: 405 of text in an
    // area of 605 starts 100 from the left.
    const float left = completeFirst->X() + (completeFirst->TextAreaWidth() - completeFirst->TextWidth()) / 2;
    // Runs from just before the text to just behind it, so no letter is golden while the light
    // rests. The factor slows the light towards the end: halfway through the time it has covered
    // 0.5 * 1.5 = 0.75 of the way. With 405 of text that is 337.5 of 450.
    shineMask->SetX(left - shineWidth + (completeFirst->TextWidth() + shineWidth) * part * (2 - part));
}

}
