#include "game/hud/notices/achievement_notification.h"

#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/fancy_icon_display.h"

namespace game
{

AchievementNotification::AchievementNotification() : card(New<FancyIconDisplay>())
{
    addChild(card);
}

void AchievementNotification::Init(AchievementDef& achievement, Callback<void()> onClick)
{
    card->Init(achievement.Graphic, achievement.Name, achievement.Description(),
        achievement.GetEffectDescription(nullptr, false), std::move(onClick));
    card->SetColors({1, 0.8117647f, 0.023529412f, 1}, Color::White, {1, 0.6666667f, 0, 1});
    card->Layout();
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
