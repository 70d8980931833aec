/*
 * Asks whether to give up a campaign and reports the choice through a callback. Show() stores the
 * callback, arranges the signs and buttons and opens the dialog; both buttons and Leave() then end
 * in Answer(), which passes the choice on and hides the dialog.
 */
#include "game/dialogs/abandon_campaign_dialog.h"

#include "engine/ui/kit.h"
#include "game/dialogs/widgets/response_buttons_holder.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float width = 505;
constexpr Vector2 signSize{72, 72};

}

AbandonCampaignDialog::AbandonCampaignDialog(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {width, 300}, .font = "Zhavarr20", .align = "center"}),
      yieldSign(engine::AddIcon(*this, "ResetYieldSign", signSize)),
      noRewardsSign(engine::AddIcon(*this, "ResetNoRewardsSign", signSize)),
      buttons(New<ResponseButtonsHolder>(
          game::Text("ABANDON_TEXT"_sym, "Abandon"), game::Text("CANCEL_TEXT"_sym, "Cancel"), "Zhavarr16"))
{
    addChild(buttons);
    buttons->AcceptButton().OnClick = Bind(this, [this] { Answer(true); });
    buttons->RefuseButton().OnClick = Bind(this, [this] { Answer(false); });
}

void AbandonCampaignDialog::Show(Callback<void(bool)> to)
{
    // Stored before the dialog opens, so that an answer finds the callback of this showing and not
    // that of an earlier one.
    answered = std::move(to);
    SetMessage(game::Text("abandon_campaign_dialog_desc"_sym,
        "If you leave this campaign now, you get none of its rewards. Do you want to leave it?"));
    // The button row gets its width before the dialog arranges it below the signs.
    buttons->Layout(width);
    Layout(engine::Row(60, {yieldSign, noRewardsSign}), buttons);
    ShowDialog();
}

void AbandonCampaignDialog::Answer(bool abandon)
{
    // While the dialog hides, a further click or a Leave() does nothing, so one showing doesn't
    // report two answers.
    if (IsHiding())
        return;
    // Runs before Hide(), so the callback still finds the dialog open.
    answered(abandon);
    Hide();
}

}
