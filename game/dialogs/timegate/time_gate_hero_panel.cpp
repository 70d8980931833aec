/*
 * Shows one of two contents in the same area: a row of equipment boxes for an owned hero, or a
 * scroll of swap heroes for one who isn't. Layout places both, so Init only has to pick one, show
 * it and fill it. The boxes move between two parents: Init first gathers them all under
 * `emptySlots`, then takes out those that get an item.
 */
#include "game/dialogs/timegate/time_gate_hero_panel.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/dialogs/timegate/swap_hero_display_scroll.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float padding = 6, titleTop = 2, boxesTop = 22, boxSize = 37;

}

TimeGateHeroPanel::TimeGateHeroPanel()
    : background(engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "ContainerBox1")),
      title(engine::AddLabel(*this, "", "Zhavarr14", {.at = {0, titleTop}, .width = 1, .align = "center"})),
      emptySlots(New<engine::Drawable>()),
      swapHeroes(New<SwapHeroDisplayScroll>())
{
    for (Ref<HeroEquipmentBox>& box : equipment) {
        box = New<HeroEquipmentBox>();
        box->TellsWhenSelected = true;
    }
    addChild(emptySlots);
    addChild(swapHeroes);
    IsGamepadTraversible = swapHeroes->IsGamepadTraversible = true;
}

void TimeGateHeroPanel::Layout(float width)
{
    background->SetWidth(width);
    background->SetHeight(FixedHeight);
    title->SetTextAreaWidth(width);
    // The first and last box keep `padding` to the edges, and the rest spread evenly. A width of
    // 270 gives (270 - 12 - 37) / 5 = 44.2, so the boxes start at 6, 50, 94 and so on.
    const float step = (width - 2 * padding - boxSize) / float(equipment.size() - 1);
    for (std::size_t i = 0; i < equipment.size(); ++i) {
        equipment[i]->Layout(std::int32_t(boxSize), std::int32_t(boxSize));
        equipment[i]->SetPosition({padding + std::floor(step * float(i)), boxesTop});
    }
    swapHeroes->SetPosition({padding, boxesTop});
    swapHeroes->Layout(width - 2 * padding);
}

void TimeGateHeroPanel::Init(const Hero& hero)
{
    engine::ChangeText(*title,
        hero.Owned ? game::Text("HEROLOOTPANEL_CURRENT_EQUIPMENT_TEXT"_sym, "Current equipment:")
                   : game::Text("SWAPHEROPANEL_SWAPS_WITH_TEXT"_sym, "Swaps with:"));
    swapHeroes->SetVisible(!hero.Owned);
    // Undoes the last Init: without this, a box filled for the former hero would keep its item and
    // its place outside `emptySlots`.
    for (const Ref<HeroEquipmentBox>& box : equipment) {
        emptySlots->addChild(box);
        box->SetVisible(hero.Owned);
        box->Init(nullptr);
    }
    if (!hero.Owned)
        return swapHeroes->Init(UserData::Instance().HeroHandler().GetSwapHeroes(hero));
    // Slot 1 goes to box 0 and slot 6 to box 5. Items with another slot are skipped, which also
    // keeps the subtraction below from wrapping at 0.
    for (LootDef* const item : hero.Loot())
        if (item->SlotID >= 1 && std::size_t(item->SlotID) <= equipment.size()) {
            HeroEquipmentBox& box = *equipment[std::size_t(item->SlotID) - 1];
            box.Init(item);
            // Moves the box out of `emptySlots`, so a gamepad can reach it.
            addChild(&box);
        }
}

}
