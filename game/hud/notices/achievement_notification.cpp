/*
 * Puts an achievement on a card with a fixed caption and a close button over it. The constructor
 * builds the parts, Init fills the card for one achievement and places the button, and the notice
 * takes its size from the card.
 */
#include "game/hud/notices/achievement_notification.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/fancy_icon_display.h"
#include "game/game_text.h"

namespace game
{

AchievementNotification::AchievementNotification()
    : card(New<FancyIconDisplay>()),
      closeButton(New<engine::DrawableButton>("NotificationCloseBox"))

{
    addChild(card);
    caption
        = engine::AddLabel(*this, game::Text("achievement_notice"_sym, "Achievement"), "Zhavarr12", {.at = {14, 10}});
    caption->SetMouseEnabled(false);
    closeButton->SetScale(0.75f);
    closeButton->SetVisible(!engine::IsConsole()); // there the notice goes by itself
    addChild(closeButton);
}

void AchievementNotification::Init(AchievementDef& achievement, Callback<void()> onClick)
{
    // Copied here and moved into the card below, so this line has to come first: the button would
    // otherwise get a moved-from callback.
    closeButton->OnClick = onClick;
    card->Init(achievement.Graphic, achievement.Name, achievement.Description(),
        achievement.GetEffectDescription(nullptr, false), std::move(onClick));
    card->SetColors({1, 0.8117647f, 0.023529412f, 1}, Color::White, {1, 0.6666667f, 0, 1});
    card->Layout();
    // Uses the card's width, so it follows the card's Init and Layout.
    closeButton->SetPosition({card->Width() - closeButton->Width() - 10, 10});
}

float AchievementNotification::Width() const
{
    return card->Width();
}

float AchievementNotification::Height() const
{
    return card->Height();
}

}
