/*
 * Asks the player for a review, with a portrait beside the text and two buttons below. The
 * constructor builds the parts once; Show writes the texts, measures them and derives the dialog's
 * height before opening it. One button opens the review address and hides the dialog, while the
 * other and the background's close action only hide it.
 */
#include "game/dialogs/widgets/rate_us_dialog.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Rect portraitFrame{25, 35, 164, 175};
constexpr std::int32_t portraitID = 13;
constexpr float width = 550;
constexpr Vector2 buttonSize{240, 40};

}

// The height of 280 is provisional; Show lays the background out again with the measured one.
RateUsDialog::RateUsDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(New<GenericDialogBackground>(
          game::Text("rate_us"_sym, "Rate Us"), std::int32_t(width), 280, Bind<&RateUsDialog::Close>(this)))
{
    addChild(background);
    engine::AddPanel(*this, "NPCDialogPortrait", portraitFrame);
    // The offset centres the picture in its frame: 164 - 150 leaves 7 at each side, and 175 - 140
    // about 17 above and below.
    engine::AddIcon(*this, "", {150, 140}, portraitFrame.Position() + Vector2{7, 17})->SetGraphicByID(portraitID);
    // Comes to 301: the dialog's 550 less the frame, its left margin twice, and 35 more.
    text = engine::AddLabel(*this, "", "Verdana16", {.width = width - portraitFrame.width - 2 * portraitFrame.x - 35});
    reviewButton = engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize);
    laterButton = engine::AddButton(*this, "Button_SimpleRed", "", buttonSize);
    reviewButton->OnClick = Bind<&RateUsDialog::LeaveReview>(this);
    laterButton->OnClick = Bind<&RateUsDialog::Close>(this);
}

void RateUsDialog::Show()
{
    constexpr float gap = 22;
    engine::ChangeText(*text,
        game::Text("RATEUSDIALOG_YE_SEEM_TEXT"_sym,
            "Ye seem to really be enjoyin' the game!\nWhy not leave us a review and let the world know what they be "
            "missin'?"));
    reviewButton->SetButtonText(game::Text("RATEUSDIALOG_LEAVE_REVIEW_TEXT"_sym, "Leave Review"), "Zhavarr14");
    laterButton->SetButtonText(game::Text("RATEUSDIALOG_MAYBE_LATER_TEXT"_sym, "Maybe Later"), "Zhavarr14");
    const float textLeft = portraitFrame.x + portraitFrame.width + gap;
    // The taller of portrait and text pushes the buttons down. Text up to 175 high puts them at
    // 232 and makes the dialog 294 high; text of 200 moves them to 257.
    const float buttonsTop = portraitFrame.y + std::max(portraitFrame.height, text->TextHeight()) + gap;
    engine::Arrangement(text).PlaceInMiddleOf({textLeft, portraitFrame.y, text->TextWidth(), portraitFrame.height});
    engine::Spread({reviewButton, laterButton}).PlaceIn({0, buttonsTop, width, buttonSize.y});
    DialogWidth = std::int32_t(width);
    DialogHeight = std::int32_t(buttonsTop + buttonSize.y + gap);
    background->Layout(DialogWidth, DialogHeight);
    ShowDialog();
}

void RateUsDialog::LeaveReview()
{
    Game::Instance().OpenURL(GameSettings::Instance().RateURLAndroid);
    Hide();
}

}
