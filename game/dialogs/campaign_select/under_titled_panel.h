#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/campaign_select/adventure_rows.h"
#include "game/names.h"

namespace game
{

// A frame of rows with its small title at the bottom.
class UnderTitledPanel : public engine::Drawable
{
public:
    UnderTitledPanel();
    void Init(std::string_view title, std::string_view titleFont, std::string_view rowFont);
    void SetRows(std::span<const AdventureRow> shown);
    void Layout(float width, float height = -1); // −1: as high as its rows
    std::int32_t MinHeight() const; // the height that the title takes
    float Width() const override { return frame->Width() * ScaleX(); }
    float Height() const override { return frame->Height() * ScaleY(); }

private:
    struct Row {
        Ref<engine::Drawable> mark; // or none
        Ref<engine::Drawable> text;
    };

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    std::string rowFont = "Verdana12";
    std::vector<Row> rows;
};

}
