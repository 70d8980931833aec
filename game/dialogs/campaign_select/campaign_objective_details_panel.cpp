/*
 * Lays out all that a player should know about an adventure before starting it, or while it is
 * open from the top bar. Init fills the parts, which are made once and used again, and then calls
 * Layout, which measures the finished texts and stacks everything downwards, each step handing on
 * where it ended. `isFromTopBar` chooses between two forms: a framed panel with a button for the
 * map, or a plain one with the requirements and either a start button or the reason why there is
 * none. SetupButton comes after Init, which sets the button anew each time.
 */
#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/campaign_select/campaign_formation_box.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"
#include "game/dialogs/campaign_select/under_titled_panel.h"
#include "game/dialogs/flair_container.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float buttonWidth = 210, buttonHeight = 70, gap = 10, formationWidth = 80;
constexpr float ribbonHeight = 64, ribbonEnds = 40, ribbonFace = 52; // its picture's, and without the folded ends
constexpr float titleHeight = 36; // on the ribbon
constexpr Color patronColor{1, 0.92157f, 0.01569f, 1};

Ref<UnderTitledPanel> AddTitledPanel(engine::Drawable& to, std::string title)
{
    const auto panel = New<UnderTitledPanel>();
    panel->Init(base::ToUpper(title), "Verdana10", "Verdana13");
    to.addChild(panel);
    return panel;
}

Ref<engine::Drawable> AddCentred(engine::Drawable& to, std::string_view font, const Color& color = Color::White)
{
    return engine::AddLabel(to, "", font, {.align = "center", .outlined = true, .color = color});
}

// Centres the area of the text and not the text itself, so the label has to be aligned to the
// centre and have its area's width set before.
void PlaceCentred(engine::Drawable& text, float width, float y)
{
    text.SetPosition({(width - text.TextAreaWidth()) / 2, y});
}

// Wider and tighter until it is low enough.
void Fit(engine::Drawable& node, std::string_view text, std::string_view font, float width, float limit)
{
    constexpr std::pair<float, float> attempts[]{{0.8f, 0.9f}, {0.85f, 0.82f}, {0.9f, 0.77f}}; // width, spacing
    for (const auto& [part, spacing] : attempts) {
        // With a width of 400 the tries are 320, 340 and 360 wide, with ever closer lines. If even
        // the last is too high, it stays as it is.
        node.SetTextAreaWidth(part * width);
        node.SetText(text, font, "center", spacing);
        if (node.TextHeight() <= limit)
            return;
    }
}

// Parties may play the same adventure under different patrons, and freely as many as like.
bool IsPlayedByAnother(QuellaneGameInstance& party, const AdventureDef& adventure)
{
    const UserInstancePatronHandler& patrons = party.PatronHandler();
    for (const auto& [id, record] : UserData::Instance().UserGameInstances()) {
        // The party's own record is in the same list and would otherwise block its own adventure.
        if (record == party.InstanceUserData())
            continue;
        const InstanceSummary other = record->GetInstanceSummary();
        if (!other.Adventure || other.Adventure->ID != adventure.ID)
            continue;
        // No patron is 0 with tier 0, so two parties without a patron count as having the same
        // one.
        const std::int32_t patron = other.ActivePatron ? other.ActivePatron->ID : 0;
        const std::int32_t tier = other.ActivePatron ? other.ActivePatronTier : 0;
        const bool hasSamePatron = patron == patrons.ActivePatronID() && tier == patrons.ActiveTier();
        // Trials and their unlocking are blocked whatever the patron. Other adventures that can't
        // be repeated are blocked only if patron and tier both match: tier 1 here and tier 2 there
        // don't collide.
        if (adventure.IsTrials() || adventure.IsTrialsUnlock() || (!adventure.IsRepeatable() && hasSamePatron))
            return true;
    }
    return false;
}

}

CampaignObjectiveDetailsPanel::CampaignObjectiveDetailsPanel()
    : frame(engine::AddPanel(*this, "BGThick")),
      gradient(engine::AddBox(*this, {0, 0, 1, 1}, Color::Clear)),
      flair(New<FlairContainer>()),
      ribbon(engine::AddGraphic(*this, "AdventureTitleRibbon")),
      patronName(AddCentred(*this, "Zhavarr16", patronColor)),
      title(AddCentred(*this, "Zhavarr20")),
      freePlay(AddCentred(*this, "Zhavarr14", AdventureDef::FreePlayColor())),
      description(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      requirements(AddTitledPanel(*this, game::Text("REQUIREMENTS_TEXT"_sym, "Requirements"))),
      objectives(AddTitledPanel(*this, game::Text("OBJECTIVES_TEXT"_sym, "Objectives"))),
      restrictions(AddTitledPanel(*this, game::Text("RESTRICTIONS_TEXT"_sym, "Restrictions"))),
      rewards(AddTitledPanel(*this, game::Text("REWARDS_TEXT"_sym, "Rewards"))),
      formationPanel(AddTitledPanel(*this, game::Text("FORMATION_TEXT"_sym, "Formation"))),
      formation(New<CampaignFormationBox>()),
      replacementText(AddCentred(*this, "Zhavarr16")),
      startButton(engine::AddButton(*this, "Button_SimpleBlue", " ", {buttonWidth, buttonHeight})),
      buttonIcon(engine::AddIcon(*startButton, "", {32, 32})),
      tokenCost(engine::AddLabel(*startButton, "", "Zhavarr12", {.outlined = true})),
      missingTokens(engine::AddLabel(*this, "", "Verdana12")),
      rewardsTip(*rewards)
{
    // Only the middle fifth of the picture stretches, so the folded ends keep their shape at any
    // width.
    ribbon->SetNineRect({0.4f, 0, 0.6f, 1});
    flair->Init();
    // Directly above the gradient, and so still below the ribbon and the texts, which were added
    // later.
    addChildAt(flair, getChildIndex(gradient) + 1);
    // Added after the titled panels, so that the dots lie on top of theirs.
    addChild(formation);
    // This text is the same for each adventure, so it is set once and later only shown or hidden.
    freePlay->SetText(game::Text("CAMPAIGNOBJECTIVEDETAILSPANEL_FREE_PLAY_TEXT"_sym, "Free Play"), "Zhavarr14");
    replacementText->SetTextAreaWidth(300);
    startButton->OnClick = Bind<&CampaignObjectiveDetailsPanel::StartClicked>(this);
    // Otherwise the icon would catch clicks that are meant for the button below it.
    buttonIcon->SetMouseEnabled(false);
}

void CampaignObjectiveDetailsPanel::Init(
    QuellaneGameInstance& of, AdventureDef& adventure, bool fromTopBar, std::int32_t newWidth, std::int32_t newHeight)
{
    // Set before the rest, as SetTitle and SetRewards read the party from here.
    party = &of;
    isFromTopBar = fromTopBar;
    width = newWidth;
    height = newHeight;
    frame->SetVisible(fromTopBar);
    gradient->SetVisible(fromTopBar);
    flair->SetVisible(fromTopBar);
    // Layout leaves out a hidden panel, so the objectives move up into its place.
    requirements->SetVisible(!fromTopBar);
    SetTitle(adventure);
    requirements->SetRows(AdventureRows::Requirements(adventure, of));
    objectives->SetRows(AdventureRows::Objectives(adventure, of));
    restrictions->SetRows(AdventureRows::Restrictions(adventure, of));
    SetRewards(adventure);
    formation->Init(*adventure.GetGameRules(party), formationWidth);

    // An empty reason means that the adventure can be started. From the top bar no reason is
    // sought.
    const std::string reason = fromTopBar ? "" : GetReplacementText(of, adventure);
    replacementText->SetText(reason, of.ObjectiveHandler().CurrentAdventure() ? "Zhavarr16" : "Zhavarr26", "center");
    // From the top bar the button stays hidden until SetupButton shows it. This has to come before
    // SetUpStartButton, which reads the button's visibility for the note about missing tokens.
    startButton->SetVisible(!fromTopBar && reason.empty());
    SetUpStartButton(adventure);
    // Comes last, because it measures the texts and items that were set above.
    Layout();
}

// Shows the button whatever Init decided. From the top bar the given text and font are ignored,
// and the button keeps its label about the map.
void CampaignObjectiveDetailsPanel::SetupButton(std::string_view text, std::string_view font, Callback<void()> clicked)
{
    if (!isFromTopBar)
        startButton->SetButtonText(text, font);
    startButton->SetVisible(true);
    OnStart = std::move(clicked);
}

void CampaignObjectiveDetailsPanel::SetTitle(AdventureDef& adventure)
{
    const PatronDef* const patron = adventure.IsPatronEligible() ? party->PatronHandler().ActivePatron() : nullptr;
    // Emptied without a patron, as the panel may have shown another adventure before.
    engine::ChangeText(*patronName, patron ? patron->Name : "");
    patronName->SetVisible(patron);
    // Leaves room for the ribbon's ends: a panel of 400 lets the title be 280 wide.
    const float widest = float(width) - 3 * ribbonEnds;
    title->SetTextAreaWidth(widest);
    title->SetText(adventure.IsRepeatable() ? adventure.BaseName() : adventure.Name, widest, titleHeight,
        engine::Utils::GetFontList("Zhavarr20"), "center");
    freePlay->SetVisible(adventure.IsRepeatable());
    Fit(*description, adventure.Description, "Verdana14", float(width), 45);
}

// --- Rewards

void CampaignObjectiveDetailsPanel::SetRewards(AdventureDef& adventure)
{
    const bool isRepeated = adventure.Completed(*party);
    const auto& all = isRepeated ? adventure.RepeatRewards(*party) : adventure.Rewards(party);
    const CampaignDef* const campaign = adventure.GetCampaignDef();
    const ResetCurrencyDef* const favor = campaign ? campaign->GetResetCurrency() : nullptr;
    std::vector<AdventureRewardData*> shown;
    // Of exactly two rewards, those not marked for display are left out. With any other number all
    // are shown, whatever their mark.
    for (const Ref<AdventureRewardData>& reward : all)
        if (all.size() != 2 || reward->ShowInDisplay)
            shown.push_back(reward);
    // The campaign's currency gets an item of its own unless a shown reward already is of that
    // type. The limit of two counts the rewards that were left out above too.
    const bool showsFavor = favor && all.size() <= 2
        && std::ranges::count(shown, RewardType::ResetCurrency, &AdventureRewardData::Type) == 0;

    // The items are only detached. With the count back at 0, AddRewardItem hands them out again
    // from the front.
    for (const Ref<ObjectiveRewardItem>& item : rewardItems)
        item->RemoveFromParent();
    shownRewards = 0;
    // Narrow enough that neighbouring texts don't touch.
    const float room = 0.6f * float(width) / float(std::max<std::size_t>(shown.size() + showsFavor, 1)) - 4;
    // With a panel of 400, three items get 240 / 3 - 4 = 76 each, while a single one would get 236
    // and is held to 120. The 0.6 is about the share of the width that LayoutRewards gives the
    // rewards, 0.67 of 0.9, and the least count of 1 avoids a division by zero.
    const RewardItemLook look{.TextWidth = std::min(room, 120.f), .AmountUnknown = adventure.IsRepeatable()};
    for (AdventureRewardData* const reward : shown) {
        ObjectiveRewardItem& item = AddRewardItem();
        item.Init(*reward, party, look);
        // Set in both directions, since a used item may still have the mark of its last reward.
        item.SetCheckmarkVisible(reward->IsKnownHero());
    }
    if (showsFavor) {
        ObjectiveRewardItem& item = AddRewardItem();
        item.Init(*adventure.GetCampaignDef(), {.TextWidth = look.TextWidth, .AmountOnRight = all.empty()});
        item.SetCheckmarkVisible(false);
    }

    rewardsTip.SetText(!favor ? ""
                              : game::Text("amount_currency_earned_based_on"_sym,
                                    "The amount of $currency earned is based on the amount of gold obtained while on "
                                    "the adventure",
                                    {{"$currency", favor->Name}}));
}

// Takes the next free item and makes a new one only when all are in use. The list holds references
// to the items, so an item that was handed out stays valid when the list grows.
ObjectiveRewardItem& CampaignObjectiveDetailsPanel::AddRewardItem()
{
    if (shownRewards == rewardItems.size()) {
        rewardItems.push_back(New<ObjectiveRewardItem>());
        rewardItems.back()->SetMouseEnabled(false); // the tooltip is that of their frame
        rewardItems.back()->SetMouseChildren(false);
    }
    ObjectiveRewardItem& item = *rewardItems[shownRewards++];
    // Added anew each time, which puts the item above the panel that it stands on.
    addChild(&item);
    return item;
}

// --- Its button

std::string CampaignObjectiveDetailsPanel::GetReplacementText(QuellaneGameInstance& party, AdventureDef& adventure)
{
    // The first reason that fits wins. The party's own adventure comes first, so that it isn't
    // reported as merely completed or locked, and being busy with another adventure comes last, as
    // the other reasons would remain after that one is done.
    const AdventureDef* const current = party.ObjectiveHandler().CurrentAdventure();
    if (current && current->ID == adventure.ID)
        return game::Text("your_current_adventure"_sym, "This is your current adventure!");
    if (IsPlayedByAnother(party, adventure))
        return game::Text("another_party_on_adventure"_sym, "Another Party is on this adventure");
    if (adventure.Locked(party))
        return game::Text("adventure_locked"_sym, "Adventure Locked");
    // A repeatable adventure can be completed and still be started.
    if (!adventure.IsRepeatable() && adventure.Completed(party))
        return game::Text("already_completed_adventure"_sym, "You have already completed this adventure");
    if (!current)
        return {};
    return game::Text(
        "please_complete_current_adventure"_sym, "Please complete your current adventure to do this one!");
}

SpecialEventTokenInfo* CampaignObjectiveDetailsPanel::TokenOf(const AdventureDef& adventure)
{
    // Null if the adventure belongs to no event or the user's data doesn't have the event, so
    // callers have to check.
    const SpecialEventHandler* const event
        = adventure.IsEvent() ? UserData::Instance().SpecialEvents().GetEvent(adventure.EventID) : nullptr;
    return event ? event->EventToken.Get() : nullptr;
}

std::string CampaignObjectiveDetailsPanel::GetEventTokenText(AdventureDef& adventure)
{
    // Also empty when nothing is missing, which clears the text of the adventure before.
    if (adventure.UserSatisfiesCost())
        return {};
    const SpecialEventTokenInfo* const token = TokenOf(adventure);
    // Without a known token the general word stands in, so the sentence stays whole.
    return game::Text("need_more_event_tokens"_sym, "You need more $eventToken to start this event",
        {{"$eventToken", token ? token->NamePlural : game::Text("event_tokens"_sym, "Event Tokens")}});
}

void CampaignObjectiveDetailsPanel::SetUpStartButton(AdventureDef& adventure)
{
    // The button for the map is free, even if the adventure itself costs tokens.
    const bool costsTokens = !isFromTopBar && adventure.CostsTokens();
    const bool isAffordable = !costsTokens || adventure.UserSatisfiesCost();
    // Neither branch below may apply, and then the last adventure's icon must not remain.
    buttonIcon->Clear();
    if (isFromTopBar)
        buttonIcon->SetGraphicByName("Icon_PaperMap");
    else if (const SpecialEventTokenInfo* const token = costsTokens ? TokenOf(adventure) : nullptr)
        buttonIcon->SetGraphicByID(token->GraphicID);
    engine::ChangeText(*tokenCost, costsTokens ? base::Concat("x", adventure.EventTokenCost) : "");
    // Icon and cost turn grey together with the disabled button.
    const Color tint = isAffordable ? Color::White : Color{0.5f, 0.5f, 0.5f, 1};
    buttonIcon->SetTint(tint);
    tokenCost->SetTint(tint);

    // The label leaves room for the icon, the map at its left, the token at its right.
    const bool hasIcon = isFromTopBar || costsTokens;
    startButton->Padding = hasIcon ? 28 : 8;
    // Moves the label away from the icon: to the right of the map, or to the left of the token.
    startButton->TextOffsetX = !hasIcon ? 0 : isFromTopBar ? 20 : -20;
    startButton->SetButtonText(isFromTopBar
            ? game::Text("CAMPAIGNOBJECTIVEDETAILSPANEL_VIEW_CAMPAIGN_TEXT"_sym, "View Campaign Map")
            : game::Text("campaign_select_dialog_info_box_start_button"_sym, "Start Objective"),
        isFromTopBar ? "Zhavarr16" : "Zhavarr20");
    startButton->SetEnabled(isAffordable);
    engine::ChangeText(*missingTokens, GetEventTokenText(adventure));
    missingTokens->SetVisible(startButton->Visible() && !isAffordable);
}

// --- Layout

void CampaignObjectiveDetailsPanel::Layout()
{
    const float top = LayoutTexts();
    // Rounded down to whole units: a width of 405 gives panels of 364 that start at 20.
    const float panelWidth = std::floor(0.9f * float(width)), left = std::floor((float(width) - panelWidth) / 2);
    float y = top + gap;
    for (UnderTitledPanel* const panel : {requirements.Get(), objectives.Get(), restrictions.Get()})
        if (panel->Visible()) {
            // Before Height is read, since the width decides how the rows wrap.
            panel->Layout(panelWidth);
            panel->SetPosition({left, y});
            y += panel->Height() + gap;
        }
    const float bottom = LayoutRewards(y);
    if (isFromTopBar) {
        // Grows if the content needs more but never shrinks: with a bottom of 500 the panel needs
        // 500 + 70 + 40 = 610, so a height of 550 is raised and one of 700 stays. Frame, gradient
        // and button use the result, so they come after it.
        height = std::max(height, std::int32_t(bottom + buttonHeight + 4 * gap));
        frame->SetWidth(float(width));
        frame->SetHeight(float(height));
        // Follows the frame, so the frame needs its final size first.
        flair->SetPositions(*frame);
        constexpr Color light = UIConstants::GlowTints::DivineFavor;
        gradient->SetPosition({5, top});
        // Fades out downwards and stays a little inside the frame.
        gradient->Sprite().SetAsBox(
            width - 10, height - std::int32_t(top) - 6, light.WithAlpha(0.12f), light.WithAlpha(0));
    }
    LayoutButton(bottom);
}

// Returns where they end.
float CampaignObjectiveDetailsPanel::LayoutTexts()
{
    const auto all = float(width);
    float y = 10;
    if (patronName->Visible()) {
        patronName->SetPosition({(all - patronName->TextWidth()) / 2, y});
        y += std::ceil(patronName->TextHeight());
    }
    // In a panel of 400, a title of 100 gets a ribbon of 260, one of 280 is held to 380, and one
    // of 20 is raised to 200. The clamp needs its upper bound to be no less than 200, so the panel
    // has to be at least 220 wide.
    ribbon->SetWidth(std::clamp(title->TextWidth() + 4 * ribbonEnds, 200.f, all - 20));
    ribbon->SetPosition({(all - ribbon->Width()) / 2, y});
    // Centred on the ribbon's face of 52, not on its full height of 64, or it would sit too low.
    PlaceCentred(*title, all, y + (ribbonFace - title->TextHeight()) / 2);
    y += ribbonHeight + 4;
    if (freePlay->Visible()) {
        freePlay->SetPosition({(all - freePlay->TextWidth()) / 2, y});
        y += std::ceil(freePlay->TextHeight());
    }
    PlaceCentred(*description, all, y);
    return y + std::ceil(description->TextHeight());
}

// Returns where they end.
float CampaignObjectiveDetailsPanel::LayoutRewards(float top)
{
    // Only the items in use; the list may hold more from an adventure with more rewards.
    const std::span shown(rewardItems.data(), shownRewards);
    // Starts with the formation's height, as both panels get the same height and it has to suit
    // the highest content of either.
    float itemHeight = formation->Height();
    for (ObjectiveRewardItem* const item : shown) {
        // Scaled before Height is read, so that the panel fits what is really shown.
        item->SetScale(isFromTopBar ? 0.8f : 1);
        itemHeight = std::max(itemHeight, item->Height());
    }
    const float panelWidth = std::floor(0.9f * float(width)), left = std::floor((float(width) - panelWidth) / 2);
    const float rewardsWidth = std::floor(0.67f * panelWidth), formationX = left + rewardsWidth + gap;
    // The larger of the two captions, so that the contents of both panels share one middle line.
    const auto captionHeight = float(std::max(rewards->MinHeight(), formationPanel->MinHeight()));
    const float panelHeight = std::ceil(itemHeight) + captionHeight + 2 * gap + 4;
    rewards->Layout(rewardsWidth, panelHeight);
    rewards->SetPosition({left, top});
    formationPanel->Layout(left + panelWidth - formationX, panelHeight);
    formationPanel->SetPosition({formationX, top});

    const float room = panelHeight - captionHeight + 4; // the light behind rewards is highest
    for (std::size_t i = 0; i < shown.size(); ++i) {
        // Each item is centred in an equal share of the panel: with a left of 20 and a width of
        // 240, two items have their middles at 80 and 200. Without items the loop doesn't run, so
        // nothing is divided by zero.
        const float middle = left + rewardsWidth * (float(i) + 0.5f) / float(shown.size());
        shown[i]->SetPosition({middle - shown[i]->Width() / 2, top + (room - shown[i]->Height()) / 2});
    }
    formation->SetPosition(
        {formationX + (formationPanel->Width() - formation->Width()) / 2, top + (room - formation->Height()) / 2});
    return top + panelHeight;
}

void CampaignObjectiveDetailsPanel::LayoutButton(float top)
{
    // What is left below the rewards. Layout has already settled `height`, and the button is
    // centred in this space.
    const float room = float(height) - top;
    startButton->SetPosition(
        {std::floor((float(width) - buttonWidth) / 2), top + std::floor((room - buttonHeight) / 2)});
    // Takes the same place as the button, since Init shows the button only if this text is empty.
    PlaceCentred(*replacementText, float(width), top + (room - replacementText->TextHeight()) / 2);
    missingTokens->SetPosition({(float(width) - missingTokens->TextWidth()) / 2, startButton->Y() + buttonHeight + 3});
    constexpr float inset = 14;
    // The icon and the cost below it are centred as one block on the button's face.
    const float iconHeight = buttonIcon->MaxHeight() + std::ceil(tokenCost->TextHeight());
    // Relative to the button, whose children they are. The largest width is used, so the place
    // doesn't depend on the picture: a token with one of 32 starts at 210 - 14 - 32 = 164.
    buttonIcon->SetPosition({isFromTopBar ? inset : buttonWidth - inset - buttonIcon->MaxWidth(),
        (float(startButton->FaceHeight()) - iconHeight) / 2});
    tokenCost->SetPosition({buttonIcon->X() + (buttonIcon->MaxWidth() - tokenCost->TextWidth()) / 2,
        buttonIcon->Y() + buttonIcon->MaxHeight()});
}

}
