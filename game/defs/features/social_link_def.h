/*
 * Holds one social link with its name, target, graphic and type; the numbers start at -1.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class SocialLinkDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Link;
    std::int32_t GraphicId = -1;
    std::int32_t Type = -1; // 1 social media, 2 community
};

}
