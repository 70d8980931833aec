/*
 * Builds and fills the card of one party, or of the offer to unlock another. The constructor makes
 * the parts for both looks once; Init and InitUnlock then choose a look by showing and hiding
 * them, and the party pointer, null for the offer, tells the other methods which one is up.
 * UpdateContent fills the part about the core and then calls Refresh for the rest. While a party
 * is shown, Update moves the progress sign on each pass and repeats Refresh about once a second.
 */
#include "game/dialogs/multiparty/instance_preview_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/gamepad_text_field.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/automation/tikkor_automation_display_box.h"
#include "game/dialogs/automation/tikkor_core_select_box.h"
#include "game/dialogs/formation_save/formation_save_preview_portrait.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

namespace
{

constexpr float width = InstancePreviewItem::ItemWidth, height = InstancePreviewItem::ItemHeight;
constexpr float edge = 8, inner = width - 2 * edge, signSize = 50, signGap = 15, patronSize = 38;
constexpr float besideName = 40; // room for the pen, and as much at the left
constexpr float formationTop = 178, formationHeight = 142;
constexpr std::int32_t boxWidth = 130, boxHeight = 60, patronMaskLayer = 2;
constexpr float boxTop = 334, boxInset = TikkorCoreSelectBox::GearDefaultSize / 2;
constexpr float secondsOfTip = 5; // why a gamepad can't reset the party
constexpr Vector2 smallButton{128, 36}, mainSize{180, 48}, resetSize{40, 48};
constexpr float smallTop = 404, mainTop = 456;
constexpr std::int32_t fullCircle = 18, stopped = 19; // frames of the sign that the party goes on by itself
// The values go straight to gotoAndStop, so their order has to follow the frames of the card's
// graphic.
enum Look { Current, Other, Offer }; // frames of the card
const Color honey = Color::FromHex(0xffc845), pale = Color::FromHex(0xddd2ec), lime = Color::FromHex(0xcdf56a);

// Has to be called again after each change of the text, because the fit depends on what the label
// holds. The callers pass the name of the label's own font.
void FitOnLine(engine::Drawable& text, std::string_view font)
{
    text.FitTextOnLines(1, engine::Utils::GetFontList(font));
}

}

// Members are initialised in the order in which the header declares them, and some need earlier
// ones: the labels and signs from campaign to patron go into adventurePart, progressTip takes
// autoProgress and resetTip takes resetButton. Moving a declaration in the header can leave one of
// them with an empty Ref.
InstancePreviewItem::InstancePreviewItem()
    : card(engine::AddPanel(*this, "MultiPlay_Card", {0, 0, width, height})),
      name(engine::AddLabel(
          *this, "", "Zhavarr18", {.at = {besideName, 11}, .width = width - 2 * besideName, .align = "center"})),
      line(engine::AddGraphic(*this, "WeeklyChallenge_Swipe", {width / 2, 42})),
      renameButton(engine::AddButton(*this, "Button_TinyDarkGray", "", {26, 28}, {width - 36, 9})),
      nameField(engine::MakeTextField(32, "", 4)),
      adventurePart(New<engine::Drawable>()),
      campaign(engine::AddLabel(
          *adventurePart, "", "Zhavarr12", {.at = {edge, 50}, .width = inner, .align = "center", .color = honey})),
      adventure(
          engine::AddLabel(*adventurePart, "", "Zhavarr16", {.at = {edge, 68}, .width = inner, .align = "center"})),
      goal(engine::AddLabel(
          *adventurePart, "", "Verdana12", {.at = {edge, 94}, .width = inner, .align = "center", .color = pale})),
      areaShield(engine::AddGraphic(*adventurePart, "MultiPlay_AreaShield")),
      area(engine::AddLabel(*adventurePart, "", "Zhavarr18")),
      autoProgress(engine::AddGraphic(*adventurePart, "MultiPlay_AutoProgress")),
      progressTip(*autoProgress),
      patronRing(engine::AddGraphic(*adventurePart, "MultiPlay_AutoProgressIcon")),
      patronMask(engine::AddIcon(*adventurePart, "circle_32", {patronSize, patronSize})),
      patron(engine::AddIcon(*adventurePart, "", {patronSize, patronSize})),
      formation(New<FormationSavePreviewPortrait>()),
      calculating(New<engine::Drawable>()),
      atWorldMap(engine::AddLabel(*this, game::Text("INSTANCEPREVIEWITEM_AT_WORLD_TEXT"_sym, "At World Map"),
          "Zhavarr26", {.at = {0, 200}, .width = width, .align = "center"})),
      coreBox(New<TikkorCoreSelectBox>()),
      automationBox(New<TikkorAutomationDisplayBox>()),
      viewCoreButton(engine::AddButton(
          *this, "Button_SimpleBlue", game::Text("INSTANCEPREVIEWITEM_VIEW_CORE_TEXT"_sym, "View Core"), smallButton)),
      automationButton(
          engine::AddButton(*this, "Button_SimpleBlue", game::Text("AUTOMATION_TEXT"_sym, "Automation"), smallButton)),
      resetsDone(engine::AddLabel(*this, "", "Verdana10", {.width = width, .align = "center", .color = pale})),
      currentParty(engine::AddLabel(*this, game::Text("INSTANCEPREVIEWITEM_CURRENT_PARTY_TEXT"_sym, "Current Party"),
          "Zhavarr22", {.at = {0, mainTop + 10}, .width = width, .align = "center", .color = lime})),
      mainButton(engine::AddButton(*this, "Button_SimpleGreen", "", mainSize)),
      resetButton(engine::AddButton(*this, "Button_SimpleBlue", "", resetSize)),
      resetTip(*resetButton),
      offerPart(New<engine::Drawable>())
{
    IsGamepadTraversible = true;
    // These were made without a parent, unlike the parts that the Add helpers put on the card or
    // on adventurePart, so they are attached here.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{nameField, adventurePart, coreBox, automationBox, offerPart})
        addChild(part);
    name->IsCheckedText = true;
    renameButton->SetIcon("MultiPlay_EditButton", 4);
    renameButton->OnClick = Bind<&InstancePreviewItem::Rename>(this);
    if (engine::IsConsole()) // the dialog's RB does the same
        renameButton->RemoveFromParent();
    nameField->SetPosition({edge, 6});
    nameField->Layout(inner, 32);
    nameField->OnExit = Bind<&InstancePreviewItem::Renamed>(this);

    patronMask->SetSize(patronSize, patronSize, 2);
    patronMask->SetMask(patronMaskLayer);
    // The portrait shows through the round mask only where the two overlap. Both have the same
    // size, and ShowAdventure gives them the same position.
    patron->SetMaskedBy(patronMask);
    adventurePart->addChild(formation);
    formation->SetPosition({edge, formationTop});
    adventurePart->addChild(calculating);
    const Ref<engine::Drawable> badge = engine::AddPanel(*calculating, "ContainerBox1");
    const Ref<engine::Drawable> wheel = engine::AddIcon(*calculating, "LoadingCircle", {24, 24});
    const Ref<engine::Drawable> text
        = engine::AddLabel(*calculating, game::Text("CALCULATING_TEXT"_sym, "Calculating..."), "Zhavarr16");
    // The badge is framed around the row of wheel and text with a margin of 10, so its width
    // follows the translated text. That is why the notice is centred by its measured size; floor
    // keeps it on a whole coordinate.
    const engine::Arrangement notice = engine::Framed(badge, 10, engine::Row(8, {wheel, text}));
    notice.PlaceAt({std::floor((width - notice.Size().x) / 2), formationTop + 50});

    viewCoreButton->OnClick = Bind<&InstancePreviewItem::OpenGrid>(this);
    automationButton->OnClick = Bind<&InstancePreviewItem::OpenSettings>(this);
    mainButton->OnClick = Bind<&InstancePreviewItem::MainClicked>(this);
    resetButton->SetIcon("Icon_Refresh", 9);
    resetButton->SetIconOffset(0, -6);
    resetButton->OnClick = Bind<&InstancePreviewItem::AskToReset>(this);
    resetButton->SetHold(engine::IsConsole());
    // There is no pointer to hover with on a console, so pressing the disabled button shows the
    // reason there. SelectionChanged can end the tip before its time is up.
    if (engine::IsConsole())
        resetButton->OnDisabledClick = Bind(this, [this] {
            resetTip.Show();
            tipEnds.Start(secondsOfTip, Bind<&HoverTip::Hide>(&resetTip));
        });
    engine::AddLabel(*resetButton, "RESET", "Verdana7", {.at = {0, 30}, .width = resetSize.x, .align = "center"});
    // The owner sets OnCoreSwapped and OnGridOpened after this constructor has run. The lambdas
    // look them up when they are called; handing the callbacks over here would pass on empty ones.
    coreBox->OnCoreSwapped
        = Bind(this, [this](std::int32_t partyID, std::int32_t coreID) { OnCoreSwapped(partyID, coreID); });
    coreBox->OnSelect = Bind(this, [this] { OnGridOpened(); });

    engine::AddLabel(*offerPart, game::Text("INSTANCEPREVIEWITEM_UNLOCK_A_TEXT"_sym, "Unlock a New Party"), "Zhavarr20",
        {.at = {0, 20}, .width = width, .align = "center"});
    engine::AddGraphic(*offerPart, "WeeklyChallenge_Swipe", {width / 2, 54});
    offer = engine::AddLabel(
        *offerPart, "", "Verdana14", {.at = {20, 72}, .width = width - 40, .align = "center", .color = pale});
    // x is the middle of a figure, and all three stand on the same base at 298. The large one, 82
    // wide around 150, covers 109 to 191 across and 216 to 298 down.
    for (const auto& [x, size, alpha] : {std::tuple(84.f, 62.f, 0.35f), {216.f, 62.f, 0.35f}, {150.f, 82.f, 0.6f}})
        engine::AddIcon(*offerPart, "MultiPlay_Nobody", {size, size}, {x - size / 2, 298 - size})->SetAlpha(alpha);
    engine::AddPanel(*offerPart, "ContainerBox1", {16, 320, width - 32, 110});
    requirements
        = engine::AddLabel(*offerPart, "", "Zhavarr14", {.at = {24, 330}, .width = width - 48, .align = "center"});
    // Without this, debugTools stays null, which is why ShowOffer and Refresh test it.
    if (GameSettings::Instance().ADMIN())
        AddDebugTools();
}

void InstancePreviewItem::Init(UserInstanceData& shown)
{
    Clear();
    // Only the address is kept, so the party has to live until Clear or the next Init or
    // InitUnlock.
    party = &shown;
    // The ID in these names tells the cards of a row apart.
    renameButton->SetName(base::Concat("rename party ", party->InstanceId()));
    coreBox->SetName(base::Concat("core of party ", party->InstanceId()));
    automationButton->SetName(base::Concat("automation of party ", party->InstanceId()));
    // Has to come before UpdateContent: it makes nearly all parts of a party visible, and
    // UpdateContent then hides those that this party has no use for.
    ShowOffer(false);
    UpdateContent();
}

void InstancePreviewItem::EndTyping()
{
    nameField->Deactivate();
}

void InstancePreviewItem::Clear()
{
    // Typing ends while party still points to the old party. If leaving the field fires OnExit,
    // Renamed gives that party its new name, which it couldn't do after the next line.
    EndTyping();
    party = nullptr;
}

void InstancePreviewItem::ShowOffer(bool isOffer)
{
    offerPart->SetVisible(isOffer);
    // mainButton isn't in this list because both looks use it; InitUnlock and Refresh decide about
    // it themselves.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{name, line, renameButton, nameField,
             adventurePart, atWorldMap, coreBox, automationBox, viewCoreButton, automationButton, resetsDone,
             currentParty, resetButton, debugTools})
        if (part)
            part->SetVisible(!isOffer);
    // The loop has just shown the field along with the rest when this is a party. It stays hidden
    // until Rename asks for it.
    nameField->SetVisible(false);
}

// --- Another party

void InstancePreviewItem::InitUnlock(const AdventureDef* next, std::string_view message)
{
    Clear();
    ShowOffer(true);
    card->gotoAndStop(Offer);
    // There are three cases. A message replaces the description and gives "N/A" as requirements.
    // An adventure without a message is named as the requirement, and only then can the button be
    // pressed. With neither, the text says that there is nothing more to unlock.
    const bool canHave = next && message.empty();
    engine::ChangeText(*offer,
        message.empty()
            ? game::Text("INSTANCEPREVIEWITEM_THIS_PARTY_TEXT"_sym,
                  "This party is currently locked. By completing the listed requirements, you can assign valdruns "
                  "to a brand "
                  "new party with its own tikkor core.")
            : std::string(message));
    engine::ChangeText(*requirements,
        canHave ? base::Concat(game::Text("REQUIREMENTS_TEXT"_sym, "Requirements"), ":\n\n",
                      game::Text(
                          "complete_adventure_name"_sym, "Complete $adventureName", {{"$adventureName", next->Name}}))
            : message.empty() ? game::Text("no_additional_unlocks_available"_sym,
                                    "No additional party unlocks available at this time. Please check back later.")
                              : game::Text("REQUIREMENTS_NA"_sym, "Requirements:\n\nN/A"));
    // Refresh hides this button for the current party, and the same card may have shown that one
    // before.
    mainButton->SetVisible(true);
    mainButton->SetName("unlock party");
    mainButton->SetEnabled(canHave);
    mainButton->SetButtonText(game::Text("UNLOCK_TEXT"_sym, "Unlock"), "Zhavarr20");
    PlaceButtons();
}

// --- A party

void InstancePreviewItem::UpdateContent()
{
    // On the offer there is nothing to update. Callbacks that arrive after Clear end here as well.
    if (!party)
        return;
    // The core comes first, because Refresh decides about the reset button by the core ID that
    // ShowCore puts into coreBox.
    ShowCore();
    Refresh();
}

bool InstancePreviewItem::ShowsCurrentParty() const
{
    return party && party->IsActiveInstance();
}

// Uses party without a test, so callers make sure that there is one.
void InstancePreviewItem::Refresh()
{
    // A refresh from elsewhere, such as after a new name, also begins the second anew.
    sinceRefresh = 0;
    const InstanceSummary summary = party->GetInstanceSummary();
    const bool isCurrent = ShowsCurrentParty();
    card->gotoAndStop(isCurrent ? Current : Other);
    // Players type this name, so markup in it is taken out before the label gets it.
    engine::ChangeText(*name, engine::Drawable::WithoutMarkup(party->PartyName()));
    FitOnLine(*name, "Zhavarr18");
    adventurePart->SetVisible(summary.Adventure);
    atWorldMap->SetVisible(!summary.Adventure);
    if (summary.Adventure)
        ShowAdventure(summary);
    engine::ChangeText(*resetsDone,
        summary.ResetsSinceLastManual > 0
            ? base::Concat(game::Text("INSTANCEPREVIEWITEM_RESETS_DONE_TEXT"_sym, "Resets Done:"), " ",
                  summary.ResetsSinceLastManual)
            : "");
    currentParty->SetVisible(isCurrent);
    mainButton->SetVisible(!isCurrent);
    mainButton->SetName(base::Concat("switch to party ", party->InstanceId()));
    mainButton->SetEnabled(true);
    mainButton->SetButtonText(game::Text("SWITCH_TEXT"_sym, "Switch"), "Zhavarr20");
    ShowResetButton(summary);
    PlaceButtons();
    // Needs ShowAdventure to have run: the area's number is centred on the shield placed there,
    // and the tip stays empty while the calculating notice set there is visible.
    ShowProgress();
    if (debugTools) {
        debugTools->SetVisible(summary.Adventure);
        ShowDebugText();
    }
}

void InstancePreviewItem::ShowAdventure(const InstanceSummary& summary)
{
    const AdventureDef& played = *summary.Adventure;
    const CampaignDef* const of = played.GetCampaignDef();
    // An adventure may have no campaign; the empty text then clears what an earlier party left in
    // the label.
    engine::ChangeText(*campaign, of ? base::ToUpper(of->Name) : "");
    FitOnLine(*campaign, "Zhavarr12");
    engine::ChangeText(*adventure, played.DisplayName(party));
    FitOnLine(*adventure, "Zhavarr16");
    // A repeatable adventure shows no goal.
    engine::ChangeText(*goal, played.IsRepeatable() ? "" : summary.AreaGoalText);
    FitOnLine(*goal, "Verdana12");
    const bool hasPatron = summary.ActivePatron;
    patron->SetVisible(hasPatron);
    patronRing->SetVisible(hasPatron);
    if (hasPatron)
        patron->SetGraphicByID(summary.ActivePatron->PortraitGraphicID);
    const float signs = hasPatron ? 3 : 2;
    // Centres the two or three signs in the card. Three take 3 * 50 + 2 * 15 = 180 and stand at
    // 60, 125 and 190. Two take 115, and 92.5 is rounded down, so they stand at 92 and 157; the
    // hidden ring is still given the next place, 222.
    Vector2 at{std::floor((width - signs * signSize - (signs - 1) * signGap) / 2), 118};
    for (engine::Drawable* const sign : {areaShield.Get(), autoProgress.Get(), patronRing.Get()}) {
        sign->SetPosition(at);
        at.x += signSize + signGap;
    }
    // (50 - 38) / 2 puts the portrait 6 inside the ring on each side.
    constexpr float inRing = (signSize - patronSize) / 2;
    for (engine::Drawable* const part : {patronMask.Get(), patron.Get()})
        part->SetPosition(patronRing->Position() + Vector2{inRing, inRing});

    const QuellaneGameInstance* const runs = party->AssignedGameInstance();
    // A party may have no game instance assigned, in which case nothing is being calculated for
    // it.
    calculating->SetVisible(runs && runs->InOfflineMode() && runs->AtReadTimeWillBeOnAdventure);
    ShowFormation(summary);
}

void InstancePreviewItem::ShowFormation(const InstanceSummary& summary)
{
    FormationDef* const places = summary.Rules ? summary.Rules->Formation : nullptr;
    formation->SetVisible(places);
    // Refresh comes here every second, so the portrait is built again only when the places or
    // those who stand on them have changed. What was last shown is remembered even while hidden,
    // so the same formation can reappear without new work.
    if (!places || (places == shownPlaces && summary.Formation == shownFormation))
        return;
    shownPlaces = places;
    shownFormation = summary.Formation;
    formation->Init(nullptr, shownFormation, 0, places);
    formation->Layout(std::int32_t(inner), std::int32_t(formationHeight));
}

void InstancePreviewItem::ShowCore()
{
    UserTikkorHandler& cores = UserData::Instance().TikkorHandler();
    TikkorCoreData* const core = cores.GetTikkorCoreDataByInstance(party->InstanceId());
    // This changes the core itself, not just the card, and is done before the boxes below are
    // filled. It runs with each UpdateContent but not with the Refresh of every second.
    if (core && !core->Simulated)
        cores.ClearAndReapplyEffectsOnCore(core->CoreID);
    coreBox->Init(*party);
    // 0 stands for no core; the reset and the gamepad prompts test for an ID above it.
    coreBox->UpdateCoreID(core ? core->CoreID : 0);
    const bool isAutomated = core && !core->ActiveAutoTasks.empty();
    if (core)
        automationBox->Init(*core);
    automationBox->SetVisible(isAutomated);
    const bool hasButtons = !engine::IsConsole(); // A on a box does the same
    viewCoreButton->SetVisible(core && hasButtons);
    automationButton->SetVisible(isAutomated && hasButtons);

    // The boxes stand at 334 above their buttons. On a console the buttons are missing and the
    // boxes move down to 356 into the free room. Without a core the single box is at 344 on all
    // platforms, and larger: 160 by 76 instead of 130 by 60.
    const float top = boxTop + (!core ? 10 : hasButtons ? 0 : 22);
    coreBox->Layout(core ? boxWidth : 160, core ? boxHeight : 76);
    automationBox->Layout(boxWidth, boxHeight);
    // With automation two boxes share the width, the core's at 13 and the other at 157. Otherwise
    // the core's box is alone and centred: (300 - 130) / 2 = 85 with a core, (300 - 160) / 2 = 70
    // without.
    const float left = isAutomated ? 13 : std::floor((width - (core ? boxWidth : 160)) / 2);
    coreBox->SetPosition({left + boxInset, top});
    automationBox->SetPosition({157 + boxInset, top});
    viewCoreButton->SetPosition({isAutomated ? 14 : std::floor((width - smallButton.x) / 2), smallTop});
    automationButton->SetPosition({158, smallTop});
}

void InstancePreviewItem::PlaceButtons()
{
    // Both looks call this after they have set the visibility of the two buttons. With both shown
    // the row is 180 + 6 + 40 = 226 wide, which leaves 37 at each side.
    engine::Row(6, {mainButton, resetButton}).PlaceInMiddleOf({0, mainTop, width, mainSize.y});
    resetsDone->SetPosition({0, mainTop - 14});
}

void InstancePreviewItem::Update(float elapsed)
{
    if (!party)
        return;
    // Runs on each pass so that the circle fills smoothly, while the costlier rest waits for the
    // second to pass.
    ShowProgress();
    sinceRefresh += elapsed;
    if (sinceRefresh >= 1)
        Refresh();
}

std::string InstancePreviewItem::ProgressText(bool goesOn) const
{
    // The calculating notice already tells what is going on, so the tip stays empty meanwhile.
    if (calculating->Visible())
        return {};
    const std::string state = goesOn ? game::Text("auto_progress_on"_sym, "Auto Progress On")
                                     : game::Text("auto_progress_off"_sym, "Auto Progress Off");
    // The lines about updates concern parties in the background only.
    if (party->IsActiveInstance())
        return state;
    return base::Concat(state, "\n",
        party->Running()               ? game::Text("party_is_updating"_sym, "Party is currently updating")
            : party->HasRunOfflineMode ? game::Text("party_last_updated"_sym, "Party last updated $time ago",
                                             {{"$time", engine::Utils::FormatTime2(party->TimeSinceLastSave())}})
                                       : game::Text("party_not_updated"_sym, "Party hasn't updated yet"));
}

void InstancePreviewItem::ShowProgress()
{
    const auto [areaNumber, part] = party->GetTweenedWindowAreaSummary();
    engine::ChangeText(*area, base::Concat(areaNumber));
    // Measured after the text has changed, since a longer number needs to start further left: one
    // 20 wide begins 15 inside the shield, (50 - 20) / 2. The middle of the text lies 23 below the
    // shield's top.
    area->SetPosition(
        areaShield->Position() + Vector2{(signSize - area->TextWidth()) / 2, 23 - area->TextHeight() / 2});
    const bool goesOn = UserOptions::Instance().ShouldAutoProgress(party->InstanceId());
    progressTip.SetText(ProgressText(goesOn));
    // The part is held within 0 to 1 and rounded up to a frame: 0.5 gives 9, 0.51 gives 9.18 and
    // so 10, and the smallest progress already gives 1. Frame 19 is beyond this range, so a
    // stopped party never looks like a full circle.
    autoProgress->gotoAndStop(goesOn ? std::int32_t(std::ceil(std::clamp(part, 0., 1.) * fullCircle)) : stopped);
}

}
