#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class UpgradeTip : public engine::Drawable
{
public:
    virtual void Init(UpgradeDef&, Hero*, bool specialization, bool dependsOnPreviousSection);
    virtual void Layout(std::int32_t width, std::int32_t height);
    std::int32_t GetHeight() const;

protected:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> unlockedIcon;
    Ref<engine::Drawable> lockedIcon;
    Ref<engine::Drawable> requirementText;
    Ref<engine::Drawable> descriptionText;
};

}
