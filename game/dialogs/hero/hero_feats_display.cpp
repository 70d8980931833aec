/*
 * Fills a scrolling list with a hero's active, unlocked and locked feats, or shows the level that
 * opens the first slot. Refresh adds plain row data with measured heights; the scroll window
 * fetches the drawables through GetRow and gives them back through ReturnRow to shared pools. A
 * change made in a row calls Refresh again. Layout has to come before Init, since rows are
 * measured with itemWidth.
 */
#include "game/dialogs/hero/hero_feats_display.h"

#include "base/text.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/hero/hero_feat_header_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t headerHeight = 22, itemHeight = 60, gap = 2;
constexpr float lockedWidth = 200, lockedY = 100;

std::string Caption(FeatSection section)
{
    switch (section) {
    case FeatSection::Active:
        return game::Text("CONSOLEVALDRUNINFOFEATPANEL_ACTIVE_FEATS_TEXT"_sym, "Active Feats");
    case FeatSection::Unlocked:
        return game::Text("CONSOLEVALDRUNINFOFEATPANEL_UNLOCKED_FEATS_TEXT"_sym, "Unlocked Feats");
    default:
        return game::Text("CONSOLEVALDRUNINFOFEATPANEL_LOCKED_FEATS_TEXT"_sym, "Locked Feats");
    }
}

using Headers = engine::SharedPool<HeroFeatHeaderItem>;
using Items = engine::SharedPool<HeroFeatDisplayItem>;

}

HeroFeatsDisplay::HeroFeatsDisplay()
    : scrollWindow(New<engine::ScrollWindow<Row>>()),
      lockedText(engine::AddLabel(*this, "", "Zhavarr20", {.width = lockedWidth, .align = "center"})),
      measured(New<HeroFeatDisplayItem>())
{
    addChild(scrollWindow);
    scrollWindow->DisplayItemSource = Bind<&HeroFeatsDisplay::GetRow>(this);
    scrollWindow->DisplayItemReturn = Bind<&HeroFeatsDisplay::ReturnRow>(this);
}

void HeroFeatsDisplay::Init(OstvarsGameController* party, std::int32_t hero)
{
    controller = party;
    heroID = hero;
    Refresh();
    // Only here does the list go to its top. Refresh, which also runs after each change, merely
    // makes the position valid.
    scrollWindow->SetScrollPercent(0, true);
}

void HeroFeatsDisplay::Layout(std::int32_t width, std::int32_t height)
{
    lockedText->SetPosition({std::floor((float(width) - lockedWidth) / 2), lockedY});
    scrollWindow->Layout(width, height);
    scrollWindow->SetEnabled(true);
    // Leaves 4 between the rows and the scroll bar. Rows already added keep their old width until
    // the next Refresh.
    itemWidth = width - scrollWindow->ScrollBarWidth() - 4;
}

// After each change of a feat too.
void HeroFeatsDisplay::Refresh()
{
    const UserFeatHandler& feats = UserData::Instance().FeatHandler();
    const std::int32_t nextSlot = feats.GetHeroFirstFeatSlotLevel(heroID);
    const bool hasSlots = feats.IsHeroFeatsEnabled(heroID);
    scrollWindow->Clear();
    lockedText->SetVisible(!hasSlots);
    scrollWindow->SetVisible(hasSlots);
    if (!hasSlots) {
        const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID);
        const std::string words
            = game::Text("get_hero_to_level_unlock_feats"_sym, "Get $heroName to level $level to unlock Feats!");
        engine::ChangeText(*lockedText,
            base::Replace(
                base::Replace(words, "$heroName", hero ? hero->Name() : ""), "$level", base::Concat(nextSlot)));
        return;
    }
    AddHeader(FeatSection::Active);
    for (HeroFeatDef* const feat : feats.GetHeroFeatSlots(heroID))
        AddFeat({.section = FeatSection::Active, .feat = feat});
    // A negative level means that no further slot is to come. Otherwise a row without a feat but
    // with the hero's ID makes HeroFeatDisplayItem show the lock and the level.
    if (nextSlot >= 0)
        AddFeat({.section = FeatSection::Active, .heroID = heroID});
    AddFeats(FeatSection::Unlocked, feats.GetHeroUnlockedFeats(heroID));
    AddFeats(FeatSection::Locked, feats.GetHeroLockedFeats(heroID));
    scrollWindow->Refresh();
    scrollWindow->ScrollPane().EnsureScrollPositionValid(); // their texts may be shorter
}

void HeroFeatsDisplay::AddHeader(FeatSection section)
{
    scrollWindow->AddHeader({.section = section, .isHeader = true}, itemWidth, headerHeight);
}

// Takes the list by value because it sorts it. Feats that compare equal keep the order in which
// they came, and the header appears even above an empty section.
void HeroFeatsDisplay::AddFeats(FeatSection section, std::vector<HeroFeatDef*> feats)
{
    AddHeader(section);
    std::ranges::stable_sort(feats, [](const HeroFeatDef* a, const HeroFeatDef* b) { return SortFeats(*a, *b) < 0; });
    for (HeroFeatDef* const feat : feats)
        AddFeat({.section = section, .feat = feat});
}

// Measures with a row that is never added to the display, hence the empty callback. It must be set
// up and laid out just as in GetRow, or the reserved space won't fit: a height of 64 reserves 66.
void HeroFeatsDisplay::AddFeat(const Row& row)
{
    measured->Init(controller, row.feat, row.section, {}, row.heroID);
    measured->Layout(itemWidth, itemHeight, 1);
    scrollWindow->AddItem(row, itemWidth, std::int32_t(measured->Height()) + gap);
}

Ref<engine::Drawable> HeroFeatsDisplay::GetRow(const Row& row)
{
    if (row.isHeader) {
        const Ref<HeroFeatHeaderItem> header = Headers::Instance().GetNextObject();
        header->Init(Caption(row.section));
        return header;
    }
    const Ref<HeroFeatDisplayItem> item = Items::Instance().GetNextObject();
    item->Init(controller, row.feat, row.section, Bind<&HeroFeatsDisplay::Refresh>(this), row.heroID);
    item->Layout(itemWidth, itemHeight, 1);
    return item;
}

// Each kind has to go back to its own pool. GetRow lends only these two, so whatever isn't a feat
// is a header.
void HeroFeatsDisplay::ReturnRow(engine::Drawable* lent)
{
    if (auto* const item = dynamic_cast<HeroFeatDisplayItem*>(lent))
        Items::Instance().ReturnObject(item);
    else
        Headers::Instance().ReturnObject(static_cast<HeroFeatHeaderItem*>(lent));
}

// Negative puts `a` first. The order of the first effect decides, 0 if there is none, and then the
// lower rarity: orders 3 and 5 give −2, while equal orders with rarities 4 and 2 give 2, so `b`
// leads.
std::int32_t HeroFeatsDisplay::SortFeats(const HeroFeatDef& a, const HeroFeatDef& b)
{
    const auto order = [](const HeroFeatDef& feat) {
        return feat.FeatEffects.empty() ? 0 : feat.FeatEffects.front()->FeatEffectsOrder();
    };
    return order(a) == order(b) ? a.Rarity - b.Rarity : order(a) - order(b);
}

}
