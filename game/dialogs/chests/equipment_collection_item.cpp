#include "game/dialogs/chests/equipment_collection_item.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/collections/hero_loot_display.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float gap = 6;
constexpr Vector2 buttonSize{80, 30};

}

EquipmentCollectionItem::EquipmentCollectionItem()
    : equipment(New<HeroLootDisplay>()),
      viewText(engine::AddLabel(*this,
          game::Text("EQUIPMENTCOLLECTIONITEM_VIEW_CURRENTLY_TEXT"_sym,
              "View currently equipped gear on the character sheet:"),
          "Verdana13")),
      viewButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("VIEW_TEXT"_sym, "View"), buttonSize))
{
    addChild(equipment);
    equipment->NameSlots();
}

void EquipmentCollectionItem::Init(Hero& hero, Callback<void(Hero&)> viewSheet)
{
    equipment->Init(hero);
    equipment->OutlineByGild(hero);
    equipment->SetItemLevelText(
        base::Concat(game::Text("average_ilevel"_sym, "Average iLevel"), ": ", hero.GetAverageILevels()));
    // Heroes without a party have no controller; later seats have no sheet yet.
    const UserInstanceHeroHandler* const heroes
        = hero.Controller() ? &hero.Controller()->GameInstance().HeroHandler() : nullptr;
    const bool canView = viewSheet && hero.Owned && heroes && heroes->IsHeroSeated(hero)
        && hero.Def().SeatID <= heroes->LastAvailableSeatID();
    viewText->SetVisible(canView);
    viewButton->SetVisible(canView);
    viewButton->OnGamepadSelectionChanged(false); // it may have been selected when its list took it back
    viewButton->OnClick = Bind(&hero, [&hero, viewSheet] { viewSheet(hero); });
}

void EquipmentCollectionItem::Layout(float width)
{
    equipment->Layout(width);
    const engine::Arrangement row = engine::Row(gap, {viewText, viewButton});
    row.PlaceAt({width - row.Size().x - gap, equipment->Height() + gap});
}

// All items are equally high, whether they have the button or not.
float EquipmentCollectionItem::Height() const
{
    return equipment->Height() + buttonSize.y + 2 * gap;
}

// Also without the button: the stick goes through the list from hero to hero.
bool EquipmentCollectionItem::OnGamepadSelectionChanged(bool selected)
{
    viewButton->OnGamepadSelectionChanged(selected);
    return true; // the usual ring shows it
}

bool EquipmentCollectionItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return viewButton->Visible() && viewButton->OnGamepadButton(button, mode);
}

}
