#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TikkorAutomationStatusTooltip : public engine::Drawable
{
public:
    explicit TikkorAutomationStatusTooltip(UserInstanceFormationSaveHandler&);
    void Init(TikkorCoreData&, std::int32_t maxBuffs);
    void Layout(std::int32_t minWidth);
    std::int32_t BoxWidth() const;
    std::int32_t BoxHeight() const;
};

}
