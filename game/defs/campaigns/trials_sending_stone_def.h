/*
 * Holds one campaign message; Campaign must be set before TimeAgo, which reaches the handler's
 * ReadTime through it.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TrialsSendingStoneDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    TrialsCampaignDef* Campaign = nullptr;
    std::int32_t SecondsAgo = 0;
    std::int32_t PlayerIndex = 0;
    std::string Message;
    std::string TimeAgo() const;
};

}
