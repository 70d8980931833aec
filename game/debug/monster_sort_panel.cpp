/*
 * Turns typed words into a list of monsters that carry them as tags and hands that list to the
 * owner's callback. The whole data set is searched on each click, not the previous result, so
 * filters don't add up. The checkbox decides whether all words must match or one is enough. Apart
 * from this, the info icon shows a list of tags while the mouse is over it.
 */
#include "game/debug/monster_sort_panel.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/hud/bottombar/keyboard_shortcut_tooltip.h"

namespace game
{

MonsterSortPanel::MonsterSortPanel()
    : title(engine::AddLabel(*this, "Filter by type/tag (eg. \"ranged undead boss\")", "Verdana8")),
      sortExclusively(New<TitledCheckbox>()),
      words(New<engine::TextField>(100, "", 3)),
      sort(engine::AddButton(*this, "Button_SimpleGreen", "Sort", {60, 26})),
      tagsIcon(engine::AddIcon(*this, "Icon_InfoBubble", {26, 26})),
      tags(New<KeyboardShortcutTooltip>())
{
    sortExclusively->Init("Exclusive (satisfies ALL filters)", "Verdana10");
    sortExclusively->SetTextTint(Color::White);
    sortExclusively->Layout();
    addChild(sortExclusively);
    words->Layout(180, 22);
    addChild(words);
    sort->OnClick = Bind<&MonsterSortPanel::SortClicked>(this);
    tagsIcon->Events().MouseEnter.Add(Bind<&MonsterSortPanel::ShowTags>(this));
    tagsIcon->Events().MouseExit.Add(Bind<&MonsterSortPanel::HideTags>(this));
    // The list is fixed text for the user and plays no part in the filter, so new tags have to be
    // added by hand. The blank line at the end of the second column evens out its 14 names against
    // 15 in the first.
    tags->Init("Valid Tags\n(may not be all)",
        "abberation\nbandit\nbeast\nboss\nconstruct\ndrow\ndwarf\nelemental\nelf\nfey\nfiend\nflying\ngnoll\ngoblin\n"
        "half-orc\n",
        "hobgoblin\nhuman\nhumanoid\nlycanthrope\nmelee\nmonstrosity\nogre\nooze\nplant\nranged\nspawner\nstatic\n"
        "tiefling\nundead\n\n",
        "left", "left");
    tags->Layout(20);
}

void MonsterSortPanel::Layout(std::int32_t width)
{
    // The title sits above the text field, and this pair forms one row with the checkbox; the
    // button and the icon make the row below. The whole is centred in a strip 80 high.
    const auto filter = engine::Column(3, {title, words}, engine::Across::Middle);
    engine::Column(3,
        {engine::Row(5, {sortExclusively, filter}, engine::Across::End), engine::Row(5, {sort, tagsIcon})},
        engine::Across::Middle)
        .PlaceInMiddleOf({0, 0, float(width), 80});
}

void MonsterSortPanel::SortClicked()
{
    std::vector<std::string_view> wanted = base::Split(words->Text(), " ");
    // Two spaces in a row, or one at the end, leave empty words that aren't filters.
    std::erase(wanted, "");
    std::vector<MonsterDef*> found;
    for (const Ref<MonsterDef>& monster : OstvarsGameDataSet::Instance().MonsterDefines())
        if (IsWanted(*monster, wanted))
            found.push_back(monster);
    // Also called when nothing was found; the receiver has to cope with an empty list.
    OnClicked(found);
}

// Whether the monster has all of these tags, or one of them if the box isn't ticked.
bool MonsterSortPanel::IsWanted(const MonsterDef& monster, const std::vector<std::string_view>& wanted) const
{
    const auto has = [&](std::string_view word) {
        // The word is looked up among the symbols there are. One that is unknown can't be the tag
        // of any monster and simply doesn't match.
        const auto tag = Symbol::Existing(word);
        return tag && monster.Tags().Contains(*tag);
    };
    // With no words at all the two ways differ: all_of holds for every monster, so the ticked box
    // brings back the full list, while any_of finds none.
    return sortExclusively->Selected() ? std::ranges::all_of(wanted, has) : std::ranges::any_of(wanted, has);
}

void MonsterSortPanel::ShowTags()
{
    engine::Drawable& layer = *engine::DialogManager::Instance().UILayer();
    layer.addChild(tags);
    const Rect icon = tagsIcon->ScreenBounds();
    // Right of the icon, with its middle level with the icon's top edge. An icon at (300, 400), 26
    // wide, and a list 200 high give (326, 300).
    tags->SetPosition({icon.x + icon.width, icon.y - tags->PanelSize().y / 2});
}

void MonsterSortPanel::HideTags()
{
    // Only taken off the layer; the member keeps it for the next time.
    tags->RemoveFromParent();
}

}
