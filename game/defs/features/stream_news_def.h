/*
 * Holds one news entry: its texts, an image and the target of a click on it.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class StreamNewsDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Title;
    std::string NewsTime;
    std::string Details;
    std::string ImageUrl;
    std::string ImageClickUrl;
    bool ClickUrlIsClip = false;
};

}
