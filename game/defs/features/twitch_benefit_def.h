/*
 * Keeps a benefit's text identifier and its rewards as plain JSON values.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class TwitchBenefitDef : public engine::DataDef
{
public:
    std::string BenefitID;
    Json::List Rewards;
};

}
