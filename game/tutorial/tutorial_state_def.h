#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

enum class BlockerMode { All, Top, Bottom, Formation, Right };

// Others use.
class TutorialStateDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string DialogText;
    std::int32_t Order = 0;
    std::int32_t Index = 0;
    std::int32_t DialogHeroID = 0;
    bool ChangedAreaSinceLastRan = true;
    bool ShowCloseButton = false;
    std::optional<std::int32_t> CloseButtonWaitTimer;
    std::vector<BlockerMode> Blockers;
    float TargetOffsetX = 0;
};

}
