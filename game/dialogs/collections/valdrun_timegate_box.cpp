/*
 * Shows one hero's time gate results as a portrait with the name and four lines of figures beside
 * it. Init fills in the content and Layout sizes and places it. Layout measures the texts, so it
 * has to follow Init and run again when the figures change.
 */
#include "game/dialogs/collections/valdrun_timegate_box.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/hero_rarity_box.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"

namespace game
{

ValdrunTimegateBox::ValdrunTimegateBox() : background(New<SimpleSquare>()), hero(New<HeroRarityBox>())
{
    addChild(background);
    background->SetFillColour(CollectionColors::BoxFillTeal, CollectionColors::Deep);
    addChild(hero);
    name = engine::AddLabel(*this, "", "Zhavarr24");
    figures = engine::AddLabel(*this, "", "Verdana12", {.color = CollectionColors::BoxItemHighlightBlue});
}

void ValdrunTimegateBox::Init(const TimegateData& data)
{
    hero->Init(*data.Hero);
    engine::ChangeText(*name, data.Hero->Name());
    // Builds one translated line with its number in braces, which mark the part to highlight: 12
    // opened gates give "Time Gates Opened: {12}". The mark must match the placeholder in the
    // text, or the number is not filled in.
    const auto line = [](Symbol key, std::string_view english, std::string_view mark, std::int32_t value) {
        return game::Text(key, english, {{mark, base::Concat("{", value, "}")}});
    };
    figures->SetTextWithHighlightFormating(
        base::Join(
            std::vector{line("collections_timegate_gates_opened"_sym, "Time Gates Opened: $count", "$count",
                            data.TimegatesOpened),
                line("collections_timegate_highest_area"_sym, "Highest Area Reached: $area", "$area", data.HighestArea),
                line("collections_timegate_gold_chest"_sym, "Total Gold Chests Obtained: $count", "$count",
                    data.GoldChests),
                line("collections_timegate_silver_chest"_sym, "Total Silver Chests Obtained: $count", "$count",
                    data.SilverChests)},
            "\n"),
        CollectionColors::TextOrange, "Verdana12");
}

void ValdrunTimegateBox::Layout(float width, float height)
{
    background->SetSize(std::int32_t(width), std::int32_t(height));
    // The portrait takes four fifths of the height with an equal margin: at height 100, side is 80
    // and edge 10, so the words start at x = 100.
    const float side = std::floor(height * 0.8f), edge = std::floor((height - side) / 2);
    hero->SetSize(std::int32_t(side));
    hero->SetPosition({edge, edge});
    // The fonts are scaled before the column is built, because its measured height centres the
    // words vertically.
    DataSummaryUtils::ScaleFont(*name, "Zhavarr24");
    DataSummaryUtils::ScaleFont(*figures, "Verdana12");
    const engine::Arrangement words = engine::Column(4, {name, figures});
    words.PlaceAt({side + 2 * edge, std::floor((height - words.Size().y) / 2)});
}

}
