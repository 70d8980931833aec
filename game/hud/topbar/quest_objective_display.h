#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class QuestObjectiveDisplay : public engine::Drawable
{
public:
    engine::UniformScaledGraphic& QuestIcon();
};

}
