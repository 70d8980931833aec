/*
 * Draws a strip with an icon, up to two prices and a button that works only if all shown prices
 * can be met. Init decides for each row between the change in the player's amount and a line about
 * what is lacking, or hides both in favour of a refusal. Layout then fits these texts between the
 * icon and the button.
 */
#include "game/dialogs/legendary/legendary_action_box.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/legendary/legendary_number_change_display.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float height = 96, padding = 14, iconSize = 56, rowGap = 8;
constexpr Vector2 buttonSize{120, 46};
const Color red = Color::FromHex(0xFF7A6B);

// Drops the first character of the formatted amount, because the callers put their own sign before
// the number: a minus for the cost, or the "x" that already stands in the text of the minimum.
std::string WithoutTimes(Quad amount)
{
    return LegendaryAmount(amount).substr(1);
}

}

LegendaryActionBox::LegendaryActionBox(std::int32_t iconGraphicID, std::string_view name, Callback<void()> action)
    : background(engine::AddPanel(*this, "ContainerBox2")),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize}, {padding, (height - iconSize) / 2}))
{
    IsGamepadTraversible = true;
    icon->SetGraphicByID(iconGraphicID);
    for (Row& row : rows) {
        row.change = New<LegendaryNumberChangeDisplay>();
        addChild(row.change);
        row.lacking = engine::AddLabel(*this, "", "Verdana14", {.align = "center", .color = red});
    }
    refusal = engine::AddLabel(*this, "", "Verdana14", {.align = "center", .color = red});
    button = engine::AddButton(*this, "Button_SimpleGreen", name, buttonSize);
    button->OnClick = std::move(action);
    button->SetHold(engine::IsConsole());
}

void LegendaryActionBox::Init(std::vector<Price> prices, std::string_view refused)
{
    // Without prices the loop below hides both rows, which leaves the room to the refusal.
    if (!refused.empty())
        prices.clear();
    bool isAffordable = refused.empty();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const Row& row = rows[i];
        // The minimum decides, not the cost. With 220 owned, a cost of 200 and a minimum of 250
        // the row shows what is lacking; with 300 owned it shows 300, -200 and 100.
        const bool isMet = i < prices.size() && prices[i].Owned >= prices[i].Required;
        row.change->SetVisible(isMet);
        row.lacking->SetVisible(i < prices.size() && !isMet);
        if (i >= prices.size())
            continue;
        const Price& price = prices[i];
        isAffordable &= isMet;
        row.change->Init(price.GraphicID, LegendaryAmount(price.Owned), base::Concat("-", WithoutTimes(price.Cost)),
            LegendaryAmount(price.Owned - price.Cost));
        engine::ChangeText(*row.lacking,
            game::Text("legendary_requires_minimum"_sym, "Requires minimum x$points $points_name",
                {{"$points_name", price.Name}, {"$points", WithoutTimes(price.Required)}}));
    }
    engine::ChangeText(*refusal, refused);
    refusal->SetVisible(!refused.empty());
    button->SetEnabled(isAffordable);
}

void LegendaryActionBox::Layout(float width)
{
    background->SetWidth(width);
    background->SetHeight(height);
    button->SetPosition({width - padding - buttonSize.x, (height - buttonSize.y) / 2});
    // The button must be placed first, since its position bounds the texts. At a width of 600 it
    // stands at 466, the texts begin at 84, and 368 is left for them.
    const float from = 2 * padding + iconSize, room = button->X() - padding - from;
    std::vector<engine::Arrangement> shown;
    for (const Row& row : rows) {
        row.change->Layout(room);
        row.lacking->SetTextAreaWidth(room);
        shown.emplace_back(row.change);
        shown.emplace_back(row.lacking);
    }
    refusal->SetTextAreaWidth(room);
    shown.emplace_back(refusal);
    const engine::Arrangement column = engine::Column(rowGap, std::move(shown));
    column.PlaceAt({from, std::floor((height - column.Size().y) / 2)});
}

float LegendaryActionBox::Height() const
{
    return height;
}

}
