/*
 * Declares a news item and the buttons shown with it.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

/* Has no constructor, since NewsDef::ReadData fills it with designated initialisers, which need an
   aggregate and the fields in this order. */
struct NewsButton {
    std::string Text;
    std::string Action;
    std::string URL;
};

class NewsDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Version;
    std::string Title;
    std::string Content;
    std::string PictureURL;
    std::string StartDate;
    std::string EndDate;
    std::int32_t Timestamp = 0;
    bool IsSticky = false;
    std::vector<std::int32_t> Networks;
    std::vector<NewsButton> Buttons;
};

}
