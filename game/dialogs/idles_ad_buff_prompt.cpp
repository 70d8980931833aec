/*
 * Asks the player to choose between a plain amount of idols and a larger one for watching a video.
 * Show stores the callback, fills in both amounts and opens the dialog; either button, or leaving
 * the dialog, goes through Answer, which reports the choice and hides the dialog.
 */
#include "game/dialogs/idles_ad_buff_prompt.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Vector2 buttonSize{110, 40};

std::string Idols(Quad count)
{
    return base::Concat("+", engine::Utils::FormatBigNumber(count));
}

}

// The bonus label is a fixed text and isn't computed from the amounts given to Show; 1000 and 1250
// would agree with it.
IdlesAdBuffPrompt::IdlesAdBuffPrompt(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {400, 280}, .align = "center"}),
      title(engine::AddLabel(*this, game::Text("idol_ad_title"_sym, "More Idols"), "Zhavarr26", {.outlined = true})),
      bonus(engine::AddLabel(*this, "+25%", "Zhavarr26", {.color = UIConstants::LightYellow})),
      watchButton(engine::AddButton(*this, "Button_SimpleGreen", "Watch", buttonSize)),
      skipButton(engine::AddButton(*this, "Button_SimpleRed", "Skip", buttonSize)),
      watchIdols(engine::AddLabel(*this, "", "Zhavarr16")),
      skipIdols(engine::AddLabel(*this, "", "Zhavarr16"))
{
    watchButton->OnClick = Bind(this, [this] { Answer(true); });
    skipButton->OnClick = Bind(this, [this] { Answer(false); });
}

void IdlesAdBuffPrompt::Show(Quad idols, Quad adIdols, Callback<void(bool)> to)
{
    answered = std::move(to);
    engine::ChangeText(*watchIdols, Idols(adIdols));
    engine::ChangeText(*skipIdols, Idols(idols));
    SetMessage(game::Text("idol_ad_text"_sym, "Watch a video, and you get more of them."));
    // Puts each amount under its own button, so the player sees what either choice brings.
    const auto choice = [](engine::Drawable& button, engine::Drawable& count) {
        return engine::Column(4, {button, count}, engine::Across::Middle);
    };
    Layout(engine::Column(8, {title, bonus}, engine::Across::Middle),
        engine::Spread({choice(*watchButton, *watchIdols), choice(*skipButton, *skipIdols)}));
    ShowDialog();
}

void IdlesAdBuffPrompt::Answer(bool watch)
{
    // Input that arrives while the dialog is already hiding is dropped, so a second press can't
    // report another answer.
    if (IsHiding())
        return;
    // The callback runs before Hide is called, with true for watching and false for skipping or
    // leaving.
    answered(watch);
    Hide();
}

}
