#include "game/hud/notices/achievement_notification.h"

#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/fancy_icon_display.h"

namespace game
{

namespace
{

constexpr float shownWithoutClick = 10; // seconds

}

AchievementNotification::AchievementNotification() : card(New<FancyIconDisplay>())
{
    addChild(card);
}

void AchievementNotification::Init(AchievementDef& achievement, Callback<void()> onClick)
{
    card->Init(achievement.Graphic, achievement.Name, achievement.Description(),
        achievement.GetEffectDescription(nullptr, false), onClick);
    card->SetColors({1, 0.8117647f, 0.023529412f, 1}, Color::White, {1, 0.6666667f, 0, 1});
    card->Layout();
    if (engine::EngineSettings::Instance().IsConsole || GameSettings::Instance().IsTwitchPlays)
        dismissTimer.Start(shownWithoutClick, std::move(onClick));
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
