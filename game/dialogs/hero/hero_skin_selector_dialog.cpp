#include "game/dialogs/hero/hero_skin_selector_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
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

using Items = engine::SharedPool<HeroSkinSelectorItem>;

constexpr float top = 45, topOnConsole = 56; // there the ring round a selected skin reaches further up
constexpr float bottom = 20, side = 20, gap = 10;
constexpr std::int32_t hangingEdge = 22; // of the frame: it doesn't count when the dialog is centred

}

HeroSkinSelectorDialog::HeroSkinSelectorDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("available_skins"_sym, "Available Skins"), {500, 800})
{
    UserData::Instance().EventDispatcher().HeroSkinUnlocked.Add(Bind<&HeroSkinSelectorDialog::SkinUnlocked>(this));
}

void HeroSkinSelectorDialog::Show(Hero& shown)
{
    hero = &shown;
    ReturnItems();
    for (const Ref<HeroSkinDef>& skin : GetSkins(hero->Def()))
        if (skin->IsSkinUnlocked() || !skin->ShowOnlyIfOwned())
            AddItem(*skin);
    Layout();
    ShowDialog();
}

bool HeroSkinSelectorDialog::IsFor(const Hero& hero)
{
    const std::int32_t id = hero.Def().ID;
    const GameRules* const rules = hero.Controller() ? hero.Controller()->CurrentRules() : nullptr;
    const ForcedSkinsInfo* const forced = rules ? rules->ForcedSkinsByArea->CurrentChange() : nullptr;
    const auto mayBeShown = [](const HeroSkinDef* skin) { return !skin->ShowOnlyIfOwned(); };
    return !(forced && forced->ForcedSkins.Contains(id))
        && (!UserData::Instance().HeroHandler().GetUnlockedHeroSkins(id).IsEmpty()
            || std::ranges::any_of(OstvarsGameDataSet::Instance().GetHeroSkinDefsByHeroID(id), mayBeShown));
}

std::vector<Ref<HeroSkinDef>> HeroSkinSelectorDialog::GetSkins(const HeroDef& def)
{
    std::vector<Ref<HeroSkinDef>> skins;
    for (const Ref<HeroSkinDef>& skin : OstvarsGameDataSet::Instance().HeroSkinDefines())
        if (skin->HeroID == def.ID)
            skins.push_back(skin);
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

void HeroSkinSelectorDialog::AddItem(HeroSkinDef& skin)
{
    const Ref<HeroSkinSelectorItem>& item = items.emplace_back(Items::Instance().GetNextObject());
    item->OnSkinSelected = Bind<&HeroSkinSelectorDialog::SkinSelected>(this);
    item->HideDialog = Bind<&HeroSkinSelectorDialog::Hide>(this);
    item->Init(skin, hero->IsCurrentSkin(skin));
    addChild(item);
}

void HeroSkinSelectorDialog::ReturnItems()
{
    for (const Ref<HeroSkinSelectorItem>& item : std::exchange(items, {})) {
        removeChild(item);
        Items::Instance().ReturnObject(item);
    }
}

void HeroSkinSelectorDialog::FinishHide()
{
    FramedDialog::FinishHide();
    ReturnItems();
}

// About as many rows as columns, the longer ones first.
std::vector<std::int32_t> HeroSkinSelectorDialog::CalcItemsPerRow(std::int32_t count, std::int32_t mostRows)
{
    const std::int32_t rows = count < 6 ? 1 : std::min(std::int32_t(std::sqrt(float(count))), mostRows);
    std::vector<std::int32_t> counts(std::size_t(rows), count / rows);
    for (std::int32_t i = 0; i < count % rows; ++i)
        ++counts[std::size_t(i)];
    return counts;
}

void HeroSkinSelectorDialog::Layout()
{
    const float start = engine::IsConsole() ? topOnConsole : top;
    const float room = float(engine::EngineSettings::Instance().ScreenHeight) - start - bottom + gap;
    const std::int32_t mostRows = items.empty() ? 1 : std::max(1, std::int32_t(room / (items.front()->Height() + gap)));
    std::vector<engine::Arrangement> rows;
    auto next = items.begin();
    for (const std::int32_t count : CalcItemsPerRow(std::int32_t(items.size()), mostRows)) {
        rows.push_back(engine::Row(gap, {next, next + count}));
        next += count;
    }
    const Vector2 size = engine::Column(gap, rows, engine::Across::Middle).PlaceAt({side, start});
    Resize(size + Vector2{2 * side, start + bottom});
    if (!engine::IsConsole())
        DialogHeight -= hangingEdge;
}

void HeroSkinSelectorDialog::SkinSelected(HeroSkinDef& skin)
{
    hero->SetHeroSkinDef(&skin);
    Hide();
    OnSkinSelected(skin);
}

void HeroSkinSelectorDialog::SkinUnlocked(std::int32_t id)
{
    for (const Ref<HeroSkinSelectorItem>& item : items)
        if (item->Def()->ID == id)
            item->Refresh();
}

engine::IGamepadElement* HeroSkinSelectorDialog::GetDefaultGamepadElement() const
{
    const auto current = std::ranges::find_if(items, [](const auto& item) { return item->IsCurrentSkin(); });
    return current == items.end() ? FramedDialog::GetDefaultGamepadElement() : current->Get();
}

}
