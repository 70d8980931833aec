#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// Tells of an achievement that the player has reached.
class AchievementNotification : public engine::Drawable
{
public:
    AchievementNotification();
    void Init(AchievementDef&, Callback<void()> onClick);
    float Width() const override;
    float Height() const override;

private:
    Ref<FancyIconDisplay> card;
    Ref<engine::Drawable> caption; // beside the icon
    Ref<engine::DrawableButton> closeButton; // beside the icon
};

}
