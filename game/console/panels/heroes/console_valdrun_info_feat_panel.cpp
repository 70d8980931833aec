/*
 * Lists a hero's feats in three groups, or tells at which level he gets feats when they aren't
 * enabled for him yet. Init fills one flat list of rows, group after group, and counts the rows of
 * each. Layout and the selection methods find a group's rows by these counts alone, so the order
 * of filling has to match the order of groups. Layout must follow Init, as it places the rows and
 * sets the height.
 */
#include "game/console/panels/heroes/console_valdrun_info_feat_panel.h"

#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/console/menu/console_look.h"
#include "game/console/panels/heroes/console_hero_feat_item.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t rowHeight = 100;
// The gap has to equal the one that ColumnWidth leaves between the columns, or the second column
// would miss the right margin.
constexpr float headHeight = 38, gap = 10, groupGap = 20, markSize = 36;

}

ConsoleValdrunInfoFeatPanel::ConsoleValdrunInfoFeatPanel()
    : ConsoleValdrunInfoPanel(game::Text("FEATS_TEXT"_sym, "Feats")),
      mark(engine::AddIcon(*this, "Shop2Exclamation", {markSize, markSize}, {Side + title->Width() + gap, 4})),
      locked(engine::AddLabel(*this, "", "Zhavarr22", {.at = {0, TitleHeight}, .align = "center"}))
{
    // In the order of the section values, which index the groups.
    const std::array titles{game::Text("CONSOLEVALDRUNINFOFEATPANEL_ACTIVE_FEATS_TEXT"_sym, "Active Feats"),
        game::Text("CONSOLEVALDRUNINFOFEATPANEL_UNLOCKED_FEATS_TEXT"_sym, "Unlocked Feats"),
        game::Text("CONSOLEVALDRUNINFOFEATPANEL_LOCKED_FEATS_TEXT"_sym, "Locked Feats")};
    for (std::size_t i = 0; i < groups.size(); ++i)
        groups[i].title = engine::AddLabel(*this, titles[i], "Zhavarr26", {.outlined = true});
}

bool ConsoleValdrunInfoFeatPanel::IsFor(const Hero& hero)
{
    // Both are needed: feats without a slot, or slots without feats, give no section.
    const UserFeatHandler& feats = UserData::Instance().FeatHandler();
    return feats.HeroHasAnyFeatSlot(hero.Def().ID) && feats.HeroHasAnyFeat(hero.Def().ID);
}

void ConsoleValdrunInfoFeatPanel::Init(OstvarsGameController& party, Hero& hero)
{
    controller = &party;
    const UserFeatHandler& feats = UserData::Instance().FeatHandler();
    const std::int32_t id = hero.Def().ID, nextSlot = feats.GetHeroFirstFeatSlotLevel(id);
    const bool isEnabled = feats.IsHeroFeatsEnabled(id);
    mark->SetVisible(feats.HeroHasAssignableFeat(id));
    locked->SetVisible(!isEnabled);
    engine::ChangeText(*locked,
        game::Text("get_hero_to_level_unlock_feats"_sym, "Get $heroName to level $level to unlock Feats!",
            {{"$heroName", hero.Def().Name()}, {"$level", nextSlot}}));
    // Rows are reused from the first on. When feats aren't enabled none is filled, and RemoveRest
    // takes them all off the page.
    rows.Restart();
    for (Group& group : groups) {
        group.title->SetVisible(isEnabled);
        group.count = 0;
    }
    if (isEnabled) {
        Fill(FeatSection::Active, feats.GetHeroFeatSlots(id));
        // One more row without a feat stands for the slot still to come; it counts among the
        // active ones, so RowsBelowSlots skips it too.
        if (nextSlot >= 0)
            AddRow(nullptr, FeatSection::Active, id);
        for (const auto& [section, its] : {std::pair(FeatSection::Unlocked, feats.GetHeroUnlockedFeats(id)),
                 std::pair(FeatSection::Locked, feats.GetHeroLockedFeats(id))}) {
            // Sorts a copy; feats of equal order keep the sequence in which the handler gave them.
            std::vector<HeroFeatDef*> sorted = its;
            std::ranges::stable_sort(sorted, {}, &HeroFeatDef::Order);
            Fill(section, sorted);
        }
    }
    rows.RemoveRest();
}

void ConsoleValdrunInfoFeatPanel::Fill(FeatSection section, std::vector<HeroFeatDef*> feats)
{
    for (HeroFeatDef* const feat : feats)
        AddRow(feat, section);
}

void ConsoleValdrunInfoFeatPanel::AddRow(HeroFeatDef* feat, FeatSection section, std::int32_t promisedTo)
{
    // Goes with the row below: a row that isn't counted would shift those of the later groups in
    // Layout.
    ++groups[std::size_t(section)].count;
    rows.Next(*this).Init(controller, feat, section, OnChanged, promisedTo);
}

const HeroFeatDef* ConsoleValdrunInfoFeatPanel::SelectedFeat() const
{
    for (const Ref<ConsoleHeroFeatItem>& row : RowsBelowSlots())
        if (row->Selected())
            return row->Feat();
    // Also when the selection is on a slot or outside this section.
    return nullptr;
}

void ConsoleValdrunInfoFeatPanel::SelectFeat(const HeroFeatDef& feat)
{
    for (const Ref<ConsoleHeroFeatItem>& row : RowsBelowSlots())
        if (row->Feat() == &feat) {
            // Added before it is selected, as a row that was only just made may be new to the
            // manager. A feat without a row leaves the selection alone.
            engine::GamepadManager::Instance().AddElement(row);
            engine::GamepadManager::Instance().SelectElement(row);
        }
}

void ConsoleValdrunInfoFeatPanel::Layout(std::int32_t width)
{
    locked->SetTextAreaWidth(float(width));
    height = TitleHeight + (locked->Visible() ? locked->TextHeight() : 0);
    if (locked->Visible())
        return;
    // Runs on through all groups, since the rows lie in one list.
    auto row = rows.Shown().begin();
    for (const Group& group : groups) {
        group.title->SetPosition({Side, height});
        height += headHeight;
        const float column = ColumnWidth(width);
        for (std::size_t i = 0; i < group.count; i += 2) {
            float tallest = 0;
            // An odd last row stands alone on the left: with three rows the second pass has min(2,
            // 3 - 2) = 1.
            for (std::size_t side = 0; side < std::min<std::size_t>(2, group.count - i); ++side, ++row) {
                (*row)->Layout(std::int32_t(column), rowHeight, 1);
                (*row)->SetPosition({Side + float(side) * (column + gap), height});
                tallest = std::max(tallest, (*row)->Height());
            }
            height += tallest + gap;
        }
        // Turns the gap after the last row into the wider one between groups. Rows 100 high under
        // a title at 55 lie at 93 and 203, and the next title at 323.
        height += groupGap - gap;
    }
    height -= groupGap;
}

}
