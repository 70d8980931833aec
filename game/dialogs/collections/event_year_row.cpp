/*
 * Builds and places one row for a year of an event. The constructor makes the fixed parts, Init
 * fills them and makes a box for each known adventure and achievement, and Layout gives everything
 * its size. Layout has to follow Init, because new boxes get their size and position there. It
 * works from the right edge to the left, and the texts take the width that is left over.
 */
#include "game/dialogs/collections/event_year_row.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/hero_rarity_box.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/collections/summaries/event_summary_handler.h"
#include "game/dialogs/collections/titled_group_label.h"
#include "game/dialogs/collections/variant_box.h"
#include "game/game_text.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr float boxShare = 0.56f, largeShare = 0.78f; // of the height
constexpr float boxGap = 10, labelHeight = 18; // at full size

}

EventYearRow::EventYearRow() : background(New<SimpleSquare>())
{
    addChild(background);
    background->SetFillColour(CollectionColors::BoxItemBlue, CollectionColors::Deep);
    icon = engine::AddIcon(*this, "", {});
    title = engine::AddLabel(*this, "", "Zhavarr24");
    progress = New<LabelledProgressBar>();
    addChild(progress);
    highestArea = engine::AddLabel(*this, "", "Verdana12", {.color = CollectionColors::TextOrange});
    hero = New<HeroRarityBox>();
    addChild(hero);
    adventures = AddGroup("collections_label_adventures"_sym, "Adventures");
    achievements = AddGroup("collections_label_achievements"_sym, "Achievements");
}

// Makes the label of a group whose list of boxes is still empty; Init fills that list through
// AddBox.
EventYearRow::Group EventYearRow::AddGroup(Symbol key, std::string_view english)
{
    const auto label = New<TitledGroupLabel>();
    label->Font = "Verdana10";
    label->LineWeight = 1;
    label->LineColour = CollectionColors::Line;
    label->FaceUp = true;
    label->SetTitle(game::Text(key, english));
    addChild(label);
    return {{}, label};
}

// The box is both listed in the group, for PlaceGroup, and added as a child, to be drawn.
VariantBox& EventYearRow::AddBox(Group& group)
{
    const Ref<VariantBox> box = group.boxes.emplace_back(New<VariantBox>());
    addChild(box);
    return *box;
}

void EventYearRow::Init(const EventYear& year)
{
    icon->Clear();
    icon->SetGraphicByID(year.GraphicID);
    engine::ChangeText(*title,
        game::Text("collections_event_title"_sym, "Year $year - $heroName",
            {{"$year", year.Year}, {"$heroName", year.Hero ? year.Hero->Name() : std::string()}}));
    progress->Update(year.Progress().Progress());
    engine::ChangeText(*highestArea,
        game::Text("collections_event_area"_sym, "Highest Area Completed: $area", {{"$area", year.HighestArea()}}));
    // A year without a hero hides the box, and its name in the title is empty.
    hero->SetVisible(year.Hero);
    if (year.Hero)
        hero->Init(*year.Hero);
    if (year.IsHeroRecruited())
        hero->MarkComplete();

    // A row can be filled again for another year. The old boxes leave the display before the lists
    // drop them, or they would remain as children of the row.
    for (Group* const group : {&adventures, &achievements}) {
        for (const Ref<VariantBox>& box : group->boxes)
            box->RemoveFromParent();
        group->boxes.clear();
    }
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Ids without a definition are skipped, so a group can have fewer boxes than the year has ids,
    // or none.
    for (const std::int32_t id : year.AdventureIDs)
        if (const AdventureDef* const adventure = definitions.GetAdventureDefByID(id)) {
            VariantBox& box = AddBox(adventures);
            box.Init(*adventure);
            if (std::ranges::count(year.CompletedAdventureIDs, id) > 0)
                box.MarkComplete();
        }
    for (const std::int32_t id : year.AchievementIDs)
        if (const AchievementDef* const achievement = definitions.GetAchievementDefByID(id)) {
            VariantBox& box = AddBox(achievements);
            box.Init(achievement->Graphic);
            if (UserData::Instance().AchievementHandler().IsAchievementUnlocked(id))
                box.MarkComplete();
        }
}

// Places a group so that it ends at the given right edge, with its label under the boxes. The
// result is the group's left edge, from which Layout goes on.
float EventYearRow::PlaceGroup(const Group& group, float right, float side, float top) const
{
    const float scale = DataSummaryUtils::ElementScale(1), step = side + std::floor(boxGap * scale);
    group.label->SetVisible(!group.boxes.empty());
    // An empty group takes no width: its label is hidden and the edge comes back unchanged.
    if (group.boxes.empty())
        return right;
    // There is one gap fewer than boxes. At full size three boxes of 50 have a step of 60 and a
    // width of 180 - 60 + 50 = 170.
    const float width = step * float(group.boxes.size()) - step + side;
    float x = right - width;
    for (const Ref<VariantBox>& box : group.boxes) {
        box->Layout(std::int32_t(side), std::int32_t(side));
        box->SetPosition({x, top});
        x += step;
    }
    group.label->Layout(std::int32_t(width), std::int32_t(labelHeight * scale));
    group.label->SetPosition({right - width, top + side + 4});
    return right - width;
}

// From the right: achievements, hero, adventures.
void EventYearRow::Layout(float width, float height)
{
    background->SetSize(std::int32_t(width), std::int32_t(height));
    const float large = std::floor(height * largeShare), edge = std::floor((height - large) / 2);
    // The boxes sit half an edge above the middle, as their label goes below them. A height of 110
    // gives large 85, edge 12, small 61 and top 24 - 6 = 18.
    const float small = std::floor(height * boxShare), top = std::floor((height - small) / 2) - edge / 2;
    icon->SetSize(large, large);
    icon->SetPosition({edge, edge});
    // This is the left side of the hero's box. Its space is kept even when the year has no hero,
    // so adventures end at the same place either way.
    float x = PlaceGroup(achievements, width - 2 * edge, small, top) - 2 * edge - large;
    hero->SetSize(std::int32_t(large));
    hero->SetPosition({x, edge});
    x = PlaceGroup(adventures, x - 2 * edge, small, top);

    // Many boxes can use up the width; the texts then keep an area of at least 1 instead of a
    // negative one.
    const float textX = large + 2 * edge, room = std::max(x - 2 * edge - textX, 1.f);
    DataSummaryUtils::ScaleFont(*highestArea, "Verdana12");
    title->SetTextAreaWidth(room);
    title->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr24")));
    progress->SetSize(room, 26 * DataSummaryUtils::ElementScale(1));
    // Stacked after the title is fitted and the bar is sized, since the height of the column
    // decides where its middle lies.
    const engine::Arrangement words = engine::Column(6, {title, progress, highestArea});
    words.PlaceAt({textX, std::floor((height - words.Size().y) / 2)});
}

}
