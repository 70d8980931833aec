/*
 * Declares a music album; its tracks refer to it by id.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class MusicAlbumDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::int32_t Order = -1;
};

}
