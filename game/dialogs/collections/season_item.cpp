/*
 * Draws a season as a wide tile with its picture on the left, its words beside that, and heroes
 * and currency on the right. Init fills the parts and can be called again for another season;
 * Layout must follow, as it depends on the number of heroes and on whether there is a currency. It
 * works from the right edge leftwards, and the title gets the width that remains.
 */
#include "game/dialogs/collections/season_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/hero_rarity_box.h"
#include "game/dialogs/collections/simple_square.h"

namespace game
{

namespace
{

constexpr float padding = 8; // at full size
constexpr float heroShare = 0.5f; // of the height

}

SeasonItem::SeasonItem() : background(New<SimpleSquare>())
{
    addChild(background);
    background->SetFillColour(CollectionColors::BoxFillTeal, CollectionColors::Deep);
    graphic = engine::AddIcon(*this, "", {});
    title = engine::AddLabel(*this, "", "Zhavarr30");
    description = engine::AddLabel(*this, "", "Verdana18", {.color = CollectionColors::BoxItemHighlightBlue});
    heroesTitle = engine::AddLabel(*this, "Valdruns:", "Verdana18", {.color = CollectionColors::BoxItemHighlightBlue});
    currency = engine::AddIcon(*this, "", {});
    earned = engine::AddLabel(*this, "", "Verdana14", {.align = "center"});
}

void SeasonItem::Init(const SeasonData& season)
{
    graphic->Clear();
    graphic->SetGraphicByID(season.GraphicID);
    engine::ChangeText(*title, season.Name);
    // The braces mark the values that stand out in orange.
    description->SetTextWithHighlightFormating(
        base::Concat("Season Level: {", season.LevelReached, "}\nRewards Claimed: {", season.RewardsClaimed,
            "}\nSeason Pass Purchased: {", season.HasPass ? "Yes" : "No", "}"),
        CollectionColors::TextOrange, "Verdana18");

    currency->Clear();
    // Without a currency both parts are hidden, and Layout checks this to leave out their column.
    currency->SetVisible(season.Currency);
    earned->SetVisible(season.Currency);
    if (season.Currency) {
        currency->SetGraphicByID(season.Currency->GraphicID);
        earned->SetTextWithHighlightFormating(
            base::Concat("{", engine::Utils::FormatBigNumber(season.Currency->AmountEarned), "}\nFavour"),
            CollectionColors::TextOrange, "Verdana14");
    }

    // Clearing the vector alone would leave the old boxes behind as children of the tile.
    for (const Ref<HeroRarityBox>& box : heroes)
        box->RemoveFromParent();
    heroes.clear();
    for (HeroDef* const hero : season.Heroes) {
        const Ref<HeroRarityBox> box = heroes.emplace_back(New<HeroRarityBox>());
        addChild(box);
        box->Init(*hero);
    }
    heroesTitle->SetVisible(!heroes.empty());
}

void SeasonItem::Layout(float width, float height)
{
    const float scale = DataSummaryUtils::ElementScale(1), gap = std::floor(padding * scale);
    background->SetSize(std::int32_t(width), std::int32_t(height));
    const float picture = height - 2 * gap;
    graphic->SetSize(picture, picture, 4);
    graphic->SetPosition({gap, gap});

    const float side = std::floor(height * heroShare), edge = std::floor((height - side) / 2);
    // Begins one gap too far to the right, since each step takes off a side and a gap. At scale 1
    // a tile of 600 by 100 has a side of 50 and an edge of 25: left starts at 583, the boxes stand
    // at 525 and 467, and the first ends at 575, 25 from the border.
    float left = width - edge + gap; // of the boxes, the first of which stands on the right
    for (const Ref<HeroRarityBox>& box : heroes) {
        left -= side + gap;
        box->SetSize(std::int32_t(side));
        box->SetPosition({left, edge});
    }
    DataSummaryUtils::ScaleFont(*heroesTitle, "Verdana18");
    // Lines up with the leftmost box, so it has to come after the loop and before the currency
    // moves left on.
    heroesTitle->SetPosition({left, edge - gap - heroesTitle->TextHeight()});

    if (currency->Visible()) {
        left -= side + gap;
        currency->SetSize(std::floor(side / 2), std::floor(side / 2), 4);
        DataSummaryUtils::ScaleFont(*earned, "Verdana14");
        engine::Column(gap, {currency, earned}, engine::Across::Middle).PlaceInMiddleOf({left, 0, side, height});
    }

    const float textX = picture + 2 * gap;
    DataSummaryUtils::ScaleFont(*description, "Verdana18");
    // Many heroes can push left past the start of the text, and the width must stay positive. In
    // the example above, two heroes and no currency leave 467 - 8 - 100 = 359. The width is set
    // before the text is fitted to it.
    title->SetTextAreaWidth(std::max(left - gap - textX, 1.f));
    title->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr30")));
    const engine::Arrangement words = engine::Column(gap, {title, description});
    // Centred last, because the height of the column depends on the fonts chosen above.
    words.PlaceAt({textX, std::floor((height - words.Size().y) / 2)});
}

}
