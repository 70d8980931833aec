/*
 * Asks, once the party has reached the adventure's area goal, whether to complete the adventure or
 * play on. Show fills in the texts before it lays the dialog out, because the height follows from
 * them. Accepting runs the callback given to Show, refusing reports a dismissal to the tutorial
 * events, and both then hide the dialog. When Twitch plays, a timer refuses if nobody answers.
 */
#include "game/dialogs/features/soft_reset_reminder_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "engine/ui/ui_colors.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/widgets/response_buttons_holder.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

using engine::UIConstants::GoldBorder;

namespace
{

constexpr float textWidth = 380, top = 34, gap = 14, bottom = 20;
constexpr float iconSize = 50, frameSize = 70;
constexpr float chatWaits = 10;

}

SoftResetReminderDialog::SoftResetReminderDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "BGThin")),
      flairs(New<FlairContainer>()),
      iconFrame(engine::AddPanel(*this, "BGThin", {0, 0, frameSize, frameSize})),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      headline(engine::AddLabel(*this, "", "Zhavarr20", {.width = textWidth, .align = "center"})),
      question(engine::AddLabel(*this, "", "Zhavarr14", {.width = textWidth, .align = "center"})),
      hint(engine::AddLabel(*this,
          game::Text("SOFTRESETREMINDERDIALOG_COMPLETE_THIS_TEXT"_sym,
              "(Complete this adventure at any time from the top left menu)"),
          "Verdana12", {.width = textWidth, .align = "center"})),
      buttons(New<ResponseButtonsHolder>(
          game::Text("COMPLETE_TEXT"_sym, "Complete"), game::Text("CONTINUE_TEXT"_sym, "Continue"), "Zhavarr20"))
{
    flairs->Init();
    // Index 1 puts the flairs beneath the icon and the texts, which the initializers have already
    // added.
    addChildAt(flairs, 1);
    addChild(buttons);
    buttons->AcceptButton().OnClick = Bind<&SoftResetReminderDialog::Confirm>(this);
    buttons->RefuseButton().OnClick = Bind<&SoftResetReminderDialog::Decline>(this);
    background->SetTint(GoldBorder);
    iconFrame->SetTint(GoldBorder);
    for (const Ref<engine::Drawable>& flair : flairs->AllFlairs())
        flair->SetTint(GoldBorder);
}

void SoftResetReminderDialog::Show(OstvarsGameController& of, AdventureDef& adventure, Callback<void()> whenConfirmed)
{
    // Controller and callback are replaced even if the goal is not met and Show returns without
    // opening anything.
    controller = &of;
    confirmed = std::move(whenConfirmed);
    QuellaneGameInstance& party = of.GameInstance();
    const UserInstancePatronHandler& patrons = party.PatronHandler();
    // Reaching the goal is enough: with a goal of 50, a highest area of 49 returns here and 50
    // goes on. The goal depends on the active patron and tier.
    if (of.ActiveCampaign().HighestAvailableAreaLevel()
        < adventure.GetAreaGoal(patrons.ActivePatron(), patrons.ActiveTier()))
        return;
    icon->SetGraphicByID(adventure.GraphicID);
    engine::ChangeText(*headline,
        game::Text("you_have_completed_adventure"_sym, "You have completed $adventureName!",
            {{"$adventureName", adventure.DisplayName(party)}}));
    const CampaignDef* const campaign = adventure.GetCampaignDef();
    // Without a campaign, or with one that has no reset currency, the question leaves out Divine
    // Favor.
    engine::ChangeText(*question,
        campaign && campaign->GetResetCurrency()
            ? game::Text("SOFTRESETREMINDERDIALOG_WOULD_YOU_TEXT"_sym,
                  "Would you like to complete the adventure now and claim your reward or continue playing to increase "
                  "your earned Divine Favor?")
            : "Would you like to complete the adventure now and claim your reward?");
    Layout();
    ShowDialog();
    if (GameSettings::Instance().IsTwitchPlays)
        declinesItself.Start(chatWaits, Bind<&SoftResetReminderDialog::Decline>(this));
}

void SoftResetReminderDialog::Layout()
{
    // The buttons are arranged first, so that the column measures them at their final size.
    buttons->Layout(width);
    // The empty spaces at both ends are 450 wide and keep the dialog from getting narrower than
    // that. Each is shortened by the gap that the column adds next to it: 34 - 14 = 20 above and
    // 20 - 14 = 6 below.
    const Vector2 size = engine::Column(gap,
        {engine::Space({width, top - gap}), headline, question, buttons, hint, engine::Space({width, bottom - gap})},
        engine::Across::Middle)
                             .PlaceAt({});
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    flairs->SetPositions(*background);
    // The frame rises 45.5 of its 70 above the dialog's top edge, and the icon sits 10 inside it
    // on each side.
    iconFrame->SetPosition({(size.x - frameSize) / 2, -frameSize * 0.65f});
    icon->SetPosition(iconFrame->Position() + Vector2{1, 1} * ((frameSize - iconSize) / 2));
}

void SoftResetReminderDialog::Confirm()
{
    confirmed();
    Hide();
}

void SoftResetReminderDialog::Decline()
{
    // Needs the controller from Show. The timer ends up here too, so an unanswered question counts
    // as dismissed.
    controller->GetTutorialEvents().FireResetReminderDismissed();
    Hide();
}

void SoftResetReminderDialog::Hide(bool instant)
{
    // Stopped here, where both answers pass, so that the timer cannot decline after the dialog was
    // closed.
    declinesItself.Stop();
    Dialog::Hide(instant);
}

}
