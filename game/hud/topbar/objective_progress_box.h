#pragma once

#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class ObjectiveProgressBox : public engine::Drawable
{
public:
    AreaLevelBar& GetAreaLevelBar();
    QuestObjectiveDisplay& QuestDisplay();
};

}
