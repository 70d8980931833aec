/*
 * Lets the player pick a hero from a scrolling grid of names. Show keeps the callback, sorts the
 * heroes by name and hands their IDs to the scroll window, which has FillTile dress a tile for an
 * ID. A click on a tile goes through HeroClicked, which closes the dialog and reports the ID.
 */
#include "game/dialogs/shop3/hero_filter_dialog.h"

#include "base/sort_key.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/shop3/decor/hero_name_display.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t columns = 7, tileWidth = 144, tileHeight = 48;
constexpr Vector2 listSize{1056, 525};
constexpr float margin = 24, promptSize = 18; // beside the name
constexpr float ring = 4; // round the tile that is pointed at

}

HeroFilterDialog::HeroFilterDialog(engine::Drawable* parentClip)
    : FramedDialog(
          parentClip, game::Text("filter_hero_title"_sym, "Show heroes"), {listSize.x + 2 * margin, listSize.y}),
      heroes(New<engine::ScrollWindow<std::int32_t, HeroNameDisplay>>())
{
    // The title bar has to exist before its bottom can be read, so the base class gets a
    // provisional height that is corrected here.
    const float top = Frame().BottomOfTitleBar() + margin / 2;
    Resize({listSize.x + 2 * margin, top + listSize.y + margin});
    heroes->LendFromPool(Bind<&HeroFilterDialog::FillTile>(this), [](HeroNameDisplay& tile) { tile.Clear(); });
    heroes->MaskExpand = {ring, ring, 0, 0};
    heroes->Layout(std::int32_t(listSize.x), std::int32_t(listSize.y), columns, {5, 5});
    heroes->SetPosition({margin, top});
    addChild(heroes);
}

void HeroFilterDialog::Show(std::span<const std::int32_t> heroIDs, Callback<void(std::int32_t)> chosen)
{
    onChosen = std::move(chosen);
    std::vector<std::pair<std::string, std::int32_t>> sorted;
    for (const std::int32_t id : heroIDs)
        if (const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id))
            sorted.emplace_back(base::SortKey(hero->Name()), id);
    // Pairs compare by sort key and then by ID, so heroes with equal keys still come in a fixed
    // order. IDs without a definition were dropped above.
    std::ranges::sort(sorted);
    std::vector<std::int32_t> ids;
    for (const auto& [name, id] : sorted)
        ids.push_back(id);
    heroes->SetItems(ids, tileWidth, tileHeight);
    ShowDialog();
}

void HeroFilterDialog::FillTile(HeroNameDisplay& tile, const std::int32_t& heroID)
{
    tile.Init(heroID);
    // The ID is captured by value, because the reference belongs to the caller and the click comes
    // later.
    tile.OnClick = Bind(this, [this, heroID] { HeroClicked(heroID); });
    if (engine::IsConsole())
        tile.SetConsoleButton(engine::GamepadButton::A, promptSize);
    tile.Layout(tileWidth, tileHeight, 1);
}

void HeroFilterDialog::HeroClicked(std::int32_t heroID)
{
    // Hides first, so the callback runs when the dialog is already closed.
    Hide();
    onChosen(heroID);
}

}
