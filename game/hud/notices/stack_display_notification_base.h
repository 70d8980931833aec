#pragma once

#include "game/hud/notices/notice.h"

namespace game
{

// A notice at the side of the battle screen. Nothing in the game makes one yet.
class StackDisplayNotificationBase : public Notice
{
public:
    StackDisplayNotificationBase();

private:
    void ShowParts() override;
    void ShowCount(std::int32_t) override;
    void ShowDescription();
    void PictureLoaded();

    Ref<engine::Drawable> description;
    Ref<engine::Drawable> count;
};

}
