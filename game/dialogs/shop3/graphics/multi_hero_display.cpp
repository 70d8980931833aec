/*
 * Shows heroes as portraits in a strip, with an optional caption above. Init sorts the heroes in
 * the order given into large boxes, small boxes and, once the places are used up, names in the
 * tooltip of a last box. The boxes, clusters and names are lent, and Clear takes them out of the
 * strip and gives them back. Layout reads what Init left behind, so it has to run after it.
 * Pointing at a box reaches the owner through OnItemEnter and OnItemExit.
 */
#include "game/dialogs/shop3/graphics/multi_hero_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/decor/hero_name_display.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t perCluster = 4; // two by two
constexpr Vector2 nameSize{144, 48};
constexpr std::int32_t namesPerRow = 5;

}

MultiHeroDisplay::MultiHeroDisplay()
    : caption(New<engine::ScalingText>()),
      strip(New<MultiItemDisplay<engine::Drawable>>()),
      overflow(New<Box>()),
      nameList(New<MultiItemDisplay<HeroNameDisplay>>())
{
    caption->SetMouseEnabled(false);
    caption->SetMouseChildren(false);
    addChild(caption);
    addChild(strip);
}

void MultiHeroDisplay::ListenTo(Box& box)
{
    box.SetHoverable(true);
    box.DefaultHoverActions = true;
    box.OnEnter.Add(Bind<&MultiHeroDisplay::ItemEntered>(this));
    box.OnExit.Add(Bind<&MultiHeroDisplay::ItemExited>(this));
    box.SetBackgroundGraphicByName("ShopBorder2px");
}

void MultiHeroDisplay::Init(
    std::string_view title, std::span<const std::int32_t> heroIDs, std::int32_t large, std::int32_t places)
{
    Clear();
    caption->SetTint(UIConstants::LighterGrey);
    caption->SetText(title, "Verdana14");
    // The number of portraits that fit: with 3 large ones in 7 places it is 3 + 4 * 4 = 19. The
    // overflow box is not counted here and comes after these places.
    const auto room = std::size_t(large + (places - large) * perCluster);
    for (const std::int32_t id : heroIDs) {
        HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id);
        if (!hero)
            continue;
        // Counts the boxes lent so far, not the IDs read, so an unknown hero leaves no hole and
        // takes no place.
        const std::size_t shown = largeBoxes.All().size() + smallBoxes.All().size();
        if (shown >= room) {
            names.Add().Init(id);
            continue;
        }
        Box& box = shown < std::size_t(large) ? largeBoxes.Add() : smallBoxes.Add();
        ListenTo(box);
        box.SetUniformGraphicByID(hero->PortraitGraphic);
        box.TooltipData.BuildFrom(*hero);
    }
    for (const Ref<Box>& box : largeBoxes.All())
        strip->Add(*box);
    // Small boxes 0, 4, 8 and so on begin a new cluster, and the others join the last one. The
    // final cluster may hold fewer than four.
    for (std::size_t i = 0; i < smallBoxes.All().size(); ++i) {
        if (i % perCluster == 0)
            strip->Add(clusters.Add());
        clusters.All().back()->Add(*smallBoxes.All()[i]);
    }
    if (names.All().empty())
        return;
    nameList->Init(names.All());
    ListenTo(*overflow);
    overflow->SetText(base::Concat("+", names.All().size()), "Zhavarr20", "center", "center");
    overflow->TooltipData.BuildFrom(*nameList);
    strip->Add(*overflow);
}

void MultiHeroDisplay::Layout(float itemSize, float scale, float toWidth)
{
    // Two small boxes and the gap fill one large box: at size 64 and scale 1 they are (64 - 4) / 2
    // = 30 wide. The third then wraps inside its cluster.
    const float gap = 4 * scale, small = (itemSize - gap) / 2;
    caption->LayoutLine(0, scale, 1);
    for (const Ref<Box>& box : largeBoxes.All())
        box->Layout(itemSize, itemSize, scale);
    for (const Ref<Box>& box : smallBoxes.All())
        box->Layout(small, small, scale);
    for (const Ref<MultiItemDisplay<Box>>& cluster : clusters.All())
        cluster->LayoutSize(gap, itemSize);
    overflow->Layout(itemSize, itemSize, scale);
    // The fixed item size gives a cluster that is not full the place of a whole one.
    strip->LayoutSize(gap, toWidth, Vector2{itemSize, itemSize});
    for (const Ref<HeroNameDisplay>& name : names.All())
        name->Layout(nameSize.x * scale, nameSize.y * scale, scale);
    nameList->LayoutSize(gap, namesPerRow * nameSize.x * scale + (namesPerRow - 1) * gap);

    const bool hasCaption = !caption->Text().empty();
    const float captionWidth = hasCaption ? caption->TextWidth() : 0;
    width = std::max(strip->Width(), captionWidth);
    caption->SetX((width - captionWidth) / 2);
    strip->SetPosition({(width - strip->Width()) / 2, hasCaption ? caption->TextHeight() + gap : 0});
}

void MultiHeroDisplay::Clear()
{
    // The strips let go of their nodes before the lists take them back, or they would keep
    // pointers to boxes lent elsewhere.
    strip->Clear();
    for (const Ref<MultiItemDisplay<Box>>& cluster : clusters.All())
        cluster->Clear();
    clusters.Return();
    largeBoxes.Return();
    smallBoxes.Return();
    overflow->Clear();
    nameList->Clear();
    names.Return();
    caption->Clear();
}

}
