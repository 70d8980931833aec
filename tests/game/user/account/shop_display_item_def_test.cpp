/*
 * Checks how shop items build their look from several layers of JSON, and how a layout gives a
 * size to each position. One display object reads layer after layer, so later values meet earlier
 * ones, while each layout case starts with a fresh object.
 */
#include "game/user/account/shop_display_item_def.h"

#include "game/user/account/shop_layout_def.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

TEST(ShopDisplayItemDef, LayersChangeWhatTheyName)
{
    const auto display = New<ShopDisplayItemDef>();
    for (const std::string_view layer : {
             R"({"top_height": 100, "limited_time_scale": 2, "show_price": true, "border_color": "#FF0000"})",
             R"({"bottom_height": 40, "limited_time_scale": 2, "background_color": "from_rarity"})",
             R"({"size_style": "wide"})",
         })
        display->ReadData(Json::Parse(layer).value());
    // The bottom height of the second layer replaces the top height of the first, while the two
    // scales of 2 combine to 4. What a later layer does not name, such as show_price, stays.
    EXPECT_TRUE(display->TopHeight == 0 && display->BottomHeight == 40);
    EXPECT_EQ(display->LimitedTimeScale, 4);
    EXPECT_TRUE(display->ShowPrice);
    EXPECT_EQ(display->BorderColor(), Color(1, 0, 0, 1));
    EXPECT_EQ(display->BackgroundColor(), Color::White); // without an item
    EXPECT_EQ(display->BackgroundSubColor(), std::nullopt);
    EXPECT_EQ(display->GetSize(), Vector2(480, 384));
    // Switching dynamic height off clears the height set before.
    display->ReadData(Json::Parse(R"({"dynamic_height": false})").value());
    EXPECT_EQ(display->BottomHeight, 0);
}

TEST(ShopLayoutDef, SizesOfPositions)
{
    struct Case {
        std::string_view layout;
        std::int32_t position;
        std::optional<std::string> size;
    };
    for (const Case& c : {
             // Position 5 in a repeated layout of two is 5 % 2 = 1, so "square"; a repeat that
             // names a size gives that size past the end. Without a repeat, position 2 has none,
             // and an empty layout has nothing to repeat.
             Case{R"({"layout": ["tall", "square"], "properties": {"repeat": "layout"}})", 5, "square"},
             Case{R"({"layout": ["tall", "square"], "properties": {"repeat": "wide"}})", 5, "wide"},
             Case{R"({"layout": ["tall", "square"]})", 1, "square"},
             Case{R"({"layout": ["tall", "square"]})", 2, std::nullopt},
             Case{R"({"properties": {"repeat": "layout"}})", 0, std::nullopt},
         }) {
        ShopLayoutDef layout;
        layout.ReadData(Json::Parse(c.layout).value());
        EXPECT_EQ(layout.GetIndexSize(c.position), c.size) << c.layout;
    }
}

}
