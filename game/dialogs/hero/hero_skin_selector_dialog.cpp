/*
 * Gathers the skins of a hero, spreads their tiles over rows that fit the screen, and puts the
 * chosen skin on the hero. Show filters the skins and hands them to Layout, which sizes the list
 * and fills it; the list gets its tiles ready through FillItem, which ties their callbacks to this
 * dialog. A chosen skin comes back through SkinSelected. The tiles are given up when hiding is
 * over, but the subscription to unlocked skins is made in the constructor and doesn't depend on
 * the dialog being open.
 */
#include "game/dialogs/hero/hero_skin_selector_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/hero/hero_skin_selector_item.h"
#include "game/dialogs/hero/random_skin_game_rule.h"
#include "game/game_text.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float top = 45, topOnConsole = 56; // there the ring round a selected skin reaches further up
constexpr float bottom = 20, side = 20, gap = 10, barRoom = 24, promptRoom = 46;
constexpr std::int32_t maskLayer = 40; // it lies above other lists
constexpr std::int32_t hangingEdge = 22; // of the frame: it doesn't count when the dialog is centred

}

HeroSkinSelectorDialog::HeroSkinSelectorDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("available_skins"_sym, "Available Skins"), {500, 800}),
      list(New<List>(maskLayer))
{
    SetClickBackgroundToClose(false);
    list->MaskExpand = {gap, gap, 0, 0}; // the ring round a selected one
    list->LendFromPool(Bind<&HeroSkinSelectorDialog::FillItem>(this));
    addChild(list);
    UserData::Instance().EventDispatcher().HeroSkinUnlocked.Add(Bind<&HeroSkinSelectorDialog::SkinUnlocked>(this));
}

void HeroSkinSelectorDialog::Show(Hero& shown)
{
    // Has to be set before Layout, because FillItem reads it when the list is filled.
    hero = &shown;
    std::vector<Ref<HeroSkinDef>> skins = GetSkins(hero->Def());
    // GetSkins gives locked skins as well; those that may only be seen by an owner go here.
    std::erase_if(skins, [](const HeroSkinDef* skin) { return !skin->IsSkinUnlocked() && skin->ShowOnlyIfOwned(); });
    Layout(skins);
    // If no entry is the current skin, the list isn't moved.
    if (const auto worn = std::ranges::find_if(skins, [this](HeroSkinDef* skin) { return hero->IsCurrentSkin(*skin); });
        worn != skins.end())
        list->CenterItem(*worn, true);
    ShowDialog();
}

bool HeroSkinSelectorDialog::IsFor(const Hero& hero)
{
    const std::int32_t id = hero.Def().ID;
    // A hero without a controller has no rules that could force a skin on him, so only the second
    // condition below counts for him.
    const GameRules* const rules = hero.Controller() ? hero.Controller()->CurrentRules() : nullptr;
    const auto forcesHim = [id](const ForcedSkinsByArea* rule) {
        const ForcedSkinsInfo* const here = rule->CurrentChange();
        return here && here->ForcedSkins.Contains(id);
    };
    const auto mayBeShown = [](const HeroSkinDef* skin) { return !skin->ShowOnlyIfOwned(); };
    // No active rule may name this hero in its current change, and there must be an unlocked skin
    // or one that may be seen while locked. The default look from GetSkins doesn't count here:
    // alone it gives no choice.
    return !(rules && std::ranges::any_of(rules->GetActiveGameChanges<ForcedSkinsByArea>(), forcesHim))
        && (!UserData::Instance().HeroHandler().GetUnlockedHeroSkins(id).IsEmpty()
            || std::ranges::any_of(OstvarsGameDataSet::Instance().GetHeroSkinDefsByHeroID(id), mayBeShown));
}

std::vector<Ref<HeroSkinDef>> HeroSkinSelectorDialog::GetSkins(const HeroDef& def)
{
    std::vector<Ref<HeroSkinDef>> skins;
    for (const Ref<HeroSkinDef>& skin : OstvarsGameDataSet::Instance().HeroSkinDefines())
        if (skin->HeroID == def.ID)
            skins.push_back(skin);
    // Takes one of the Make methods of HeroSkinDef, so that the built-in entries share their
    // steps. These entries are new objects at each call: to recognise one later, compare its
    // content and not its address.
    const auto add = [&](void (HeroSkinDef::*make)(const HeroDef&)) {
        const auto skin = New<HeroSkinDef>();
        skin->HeroID = def.ID;
        (skin->*make)(def);
        skins.push_back(skin);
    };
    add(&HeroSkinDef::MakeDefault);
    if (RandomSkinGameRule::Instance().IsRandomSkinEnabled) {
        add(&HeroSkinDef::MakeRandom);
        add(&HeroSkinDef::MakeRandomWithDefault);
    }
    return skins;
}

// The tiles come from a pool and may have served another skin, so callbacks and skin are set each
// time.
void HeroSkinSelectorDialog::FillItem(HeroSkinSelectorItem& item, const Ref<HeroSkinDef>& skin)
{
    item.OnSkinSelected = Bind<&HeroSkinSelectorDialog::SkinSelected>(this);
    item.HideDialog = Bind<&HeroSkinSelectorDialog::Hide>(this);
    item.Init(*skin, hero->IsCurrentSkin(*skin));
}

void HeroSkinSelectorDialog::FinishHide()
{
    FramedDialog::FinishHide();
    // Not done in Hide, so that the tiles can still be seen while the dialog goes away.
    list->Clear();
}

// About as many rows as columns, the longer ones first.
std::vector<std::int32_t> HeroSkinSelectorDialog::CalcItemsPerRow(std::int32_t count, std::int32_t mostRows)
{
    // Fewer than 6 stay in one row, and none at all gives one row of 0, so the result always has a
    // front. mostRows must be at least 1, or the division below fails; Layout sees to that.
    const std::int32_t rows = count < 6 ? 1 : std::min(std::int32_t(std::sqrt(float(count))), mostRows);
    std::vector<std::int32_t> counts(std::size_t(rows), count / rows);
    // The remainder goes to the first rows, one each. 11 skins make 3 rows of 3 with 2 left over,
    // hence 4, 4, 3.
    for (std::int32_t i = 0; i < count % rows; ++i)
        ++counts[std::size_t(i)];
    return counts;
}

void HeroSkinSelectorDialog::Layout(std::span<const Ref<HeroSkinDef>> skins)
{
    const float start = engine::IsConsole() ? topOnConsole : top;
    const Vector2 tile = HeroSkinSelectorItem::FixedSize(), step = tile + Vector2{gap, gap};
    const float besides = start + bottom + (engine::IsConsole() ? promptRoom : 0);
    // One gap is given back because the last tile of a row or column has none after it. A screen
    // 1280 wide leaves 1280 - 64 + 10 = 1226; with tiles 155 wide and a step of 165, that is room
    // for 7 columns.
    const Vector2 room
        = engine::EngineSettings::Instance().ScreenSize() - Vector2{2 * side + barRoom, besides} + Vector2{gap, gap};
    const std::int32_t mostColumns = std::max(1, std::int32_t(room.x / step.x));
    const std::int32_t mostRows = std::max(1, std::int32_t(room.y / step.y));
    const std::vector<std::int32_t> rows = CalcItemsPerRow(std::int32_t(skins.size()), mostRows);
    // The first row is the longest, so it decides for all of them. With room for 7 columns and 3
    // rows, 21 skins make 7, 7, 7 and fit, but 22 make 8, 7, 7, and the list scrolls with 7
    // columns.
    const bool scrolls = rows.front() > mostColumns;
    const std::int32_t columns = std::min(rows.front(), mostColumns);
    const float width = float(columns) * step.x - gap;
    const float height = float(scrolls ? mostRows : std::int32_t(rows.size())) * step.y - gap;
    // The dialog is used again for other heroes, so a bar from the last one has to go when it
    // isn't needed.
    if (scrolls)
        list->AddScrollBar();
    else
        list->RemoveScrollBar();
    list->SetPosition({side, start});
    list->Layout(std::int32_t(width), std::int32_t(height), columns, {gap, gap}, false);
    list->SetItems(skins, std::int32_t(tile.x), std::int32_t(tile.y));
    // Must follow SetItems, since it moves the tiles made there. A scrolling list keeps the plain
    // grid.
    if (!scrolls)
        CentreRows(rows, width);
    Resize({float(list->GetScrollWidth()) + 2 * side, start + height + bottom});
    if (!engine::IsConsole())
        DialogHeight -= hangingEdge;
}

void HeroSkinSelectorDialog::CentreRows(std::span<const std::int32_t> rows, float width)
{
    const Vector2 step = HeroSkinSelectorItem::FixedSize() + Vector2{gap, gap};
    const auto entries = list->ScrollPane().Items();
    // Runs on from row to row without starting again, so there must be as many tiles as the rows
    // add up to.
    auto next = entries.begin();
    for (std::size_t row = 0; row < rows.size(); ++row) {
        // The gap after the last tile is taken off the row's length. In a width of 650 with a step
        // of 165, a row of 3 starts at floor((650 - 495 + 10) / 2) = 82.
        const float left = std::floor((width - float(rows[row]) * step.x + gap) / 2);
        for (std::int32_t column = 0; column < rows[row]; ++column, ++next) {
            (*next)->SetX(left + float(column) * step.x);
            (*next)->SetY(float(row) * step.y);
        }
    }
}

void HeroSkinSelectorDialog::SkinSelected(HeroSkinDef& skin)
{
    hero->SetHeroSkinDef(&skin);
    // Hiding starts before the callback, so a listener finds the hero changed and this dialog on
    // its way out.
    Hide();
    OnSkinSelected(skin);
}

void HeroSkinSelectorDialog::SkinUnlocked(std::int32_t id)
{
    // Tiles out of sight need nothing here: FillItem runs Init, which reads the skin's state anew.
    for (HeroSkinSelectorItem* const item : list->ShownRows())
        if (item->Def()->ID == id)
            item->Refresh();
}

engine::IGamepadElement* HeroSkinSelectorDialog::GetDefaultGamepadElement() const
{
    const std::vector<HeroSkinSelectorItem*> items = list->ShownRows();
    // The selection starts on the worn skin if its tile is among the shown rows, else where the
    // base class puts it.
    const auto current = std::ranges::find_if(items, &HeroSkinSelectorItem::IsCurrentSkin);
    return current == items.end() ? FramedDialog::GetDefaultGamepadElement() : *current;
}

}
