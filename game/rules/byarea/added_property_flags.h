#pragma once

#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

struct AddedPropertyFlags {
    std::string TagExpr;
    AddedPropertyControlFlag AffectsBosses{};
    AddedPropertyControlFlag BossLevels{};
};

}
