/*
 * Forges the shown item and plays an effect before its next page opens. Act sends the request, and
 * Forged takes the answer and lets the sparks fly. SparksLanded flashes the card and starts a
 * timer, and Finished then reports the item through OnForged. The player may leave or change items
 * in between, so each late step checks again what is shown.
 */
#include "game/dialogs/legendary/legendary_epic_card_panel.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/legendary/legendary_action_box.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/dialogs/legendary/legendary_secondary_number_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/flying_sparks.h"

namespace game
{

namespace
{

constexpr std::int32_t forgeGraphic = 11084, timeGraphic = 11086;
constexpr float glowTime = 0.5f;

}

LegendaryEpicCardPanel::LegendaryEpicCardPanel()
    : LegendaryCardPanel({.Title = game::Text("legendary_forge_legendary"_sym, "Forge Legendary"),
                             .Action = game::Text("legendary_forge"_sym, "Forge"),
                             .AboutCost = game::Text("legendary_forge_cost_description"_sym,
                                 "Forge cost increases with each use and reduces every 24 hours"),
                             .AboutBonuses = game::Text("legendary_forge_bonuses"_sym,
                                 "Forging a Legendary will randomly add one of the following bonuses")},
          forgeGraphic)
{
}

void LegendaryEpicCardPanel::ShowCosts(LootDef& item)
{
    const UserLegendaryHandler& forge = UserData::Instance().LegendaryHandler();
    const Quad cost = forge.GetCostByHeroID(item.HeroID);
    costs[0]->Init(UserLegendaryHandler::PointsGraphicID,
        game::Text("legendary_current_cost"_sym, "Current Cost") + ":", LegendaryAmount(cost));
    // With no reduction ahead the time is hidden, and only the current cost remains.
    costs[1]->SetVisible(forge.TimeToReduction() > 0);
    costs[1]->InitTime(
        timeGraphic, game::Text("legendary_next_reduction"_sym, "Next reduction") + ":", forge.TimeToReduction());
    // The cost is also the minimum here: with a cost of 200, 200 points are enough and leave 0,
    // while 199 are not.
    action->Init(
        {{UserLegendaryHandler::PointsGraphicID, UserLegendaryHandler::PointsName(), forge.Points(), cost, cost}});
    engine::ChangeText(*bonuses, PossibleBonuses());
}

// --- Forging: sparks fly to the card, it shines, and its next page opens

void LegendaryEpicCardPanel::Act()
{
    // The ID is captured with the request, so that Forged can tell whether the page still shows
    // the same item when the answer arrives.
    if (LootDef* const item = Item(); item && !item->IsLegendary()) // a legendary one was just forged here
        UserData::Instance().LegendaryHandler().CraftLegendaryEquipment(
            *item, Bind(this, [this, id = item->ID] { Forged(id); }));
}

void LegendaryEpicCardPanel::Forged(std::int32_t id)
{
    if (!IsShown())
        return;
    // An item that is gone does not return here. The sparks still fly, and Finished then reports
    // nothing.
    if (LootDef* const item = Item(); item && item->ID != id)
        return OnForged(*item); // the player has gone on to another one: only its costs have changed
    sparksFly = true;
    const auto sparks = New<FlyingSparks>();
    addChild(sparks);
    // The sparks start over the icon of the action box. With the box 96 high that is 48 right and
    // 48 down from its corner, and the icon spans 14 to 70 across and 20 to 76 down.
    sparks->Fly(action->Position() + Vector2{action->Height() / 2, action->Height() / 2}, card->Position(),
        float(engine::EngineSettings::Instance().ScreenHeight), Bind<&LegendaryEpicCardPanel::SparksLanded>(this));
}

void LegendaryEpicCardPanel::SparksLanded()
{
    card->Flash(glowTime, Color::White);
    glow.Start(glowTime, Bind<&LegendaryEpicCardPanel::Finished>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void LegendaryEpicCardPanel::Finished()
{
    // Cleared even if the page is no longer shown, or the gamepad would stay blocked when it is
    // opened again.
    sparksFly = false;
    if (LootDef* const item = Item(); item && IsShown())
        OnForged(*item);
}

// The gamepad waits for the legendary item.
bool LegendaryEpicCardPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Returning true swallows the button, so B can't leave the page during the effect. A hidden
    // page swallows nothing.
    return (sparksFly && IsShown()) || LegendaryCardPanel::OnGamepadOwnerButton(button, mode);
}

}
