/*
 * Declares a named group of collection quests that works out its members whenever asked.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class GuideQuestSetDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::vector<GuideQuestDef*> GetQuestDefs() const;
};

}
