/*
 * Lets the player pay points for a new bonus and deity on one legendary item. Show remembers the
 * item and fills in the costs, Reforge asks the legendary handler for the change, and Reforged
 * reports it and closes the dialog. The same dialog can be opened for another item before the
 * answer arrives, so each request carries the ID it was made for. Whoever opens it sets OnReforged
 * after Show, which clears it.
 */
#include "game/dialogs/legendary/legendary_reforge_dialog.h"

#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/legendary/legendary_action_box.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/dialogs/legendary/legendary_secondary_number_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

namespace
{

constexpr float width = 600, margin = 28, gap = 14;
constexpr std::int32_t reforgeGraphic = 11084, timeGraphic = 11086;
const Color pale = Color::FromHex(0xCDBFE0);

}

// The height of 400 is provisional: Layout resizes the frame to its content.
LegendaryReforgeDialog::LegendaryReforgeDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("legendary_reforge_legendary"_sym, "Reforge Legendary"), {width, 400}),
      cost(New<LegendarySecondaryNumberDisplay>()),
      nextReduction(New<LegendarySecondaryNumberDisplay>()),
      aboutCost(engine::AddLabel(*this,
          game::Text("legendary_reforge_cost_description"_sym,
              "Reforge cost increases with each use and reduces every 24 hours"),
          "Verdana14", {.width = width - 2 * margin, .color = pale})),
      action(New<LegendaryActionBox>(
          reforgeGraphic, game::Text("reforge"_sym, "Reforge"), Bind<&LegendaryReforgeDialog::Reforge>(this))),
      explanation(engine::AddLabel(*this,
          game::Text("legendary_reforge_explain"_sym,
              "- Reforging will re-roll the chosen bonus and deity associated with this equipment\n- Reforging will "
              "maintain the legendary level that the equipment has\n- Equipment can be reforged as many times as you'd "
              "like, but the cost increases each time just like the forging costs"),
          "Verdana14", {.width = width - 2 * margin}))
{
    SetClickBackgroundToClose(false);
    BlockerInfo = engine::DialogBlockerInfo({0, 0, 0, 0.5f}); // the forge behind it stays in sight
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{cost, nextReduction, action})
        addChild(part);
    // Added once in the constructor, so the call also arrives while the dialog is closed;
    // CostReduced then ignores it.
    UserData::Instance().LegendaryHandler().OnCostReduced.Add(Bind<&LegendaryReforgeDialog::CostReduced>(this));
}

void LegendaryReforgeDialog::Show(LootDef& item)
{
    // The ID is kept instead of the item, and Reforge looks the item up again when the button is
    // clicked.
    itemID = item.ID;
    OnReforged = nullptr;
    // The costs are filled before Layout, which measures them, and the dialog appears when both
    // are done.
    ShowCosts();
    Layout();
    ShowDialog();
}

// Shows the general cost, which is the same for every hero.
void LegendaryReforgeDialog::ShowCosts()
{
    const UserLegendaryHandler& forge = UserData::Instance().LegendaryHandler();
    cost->Init(UserLegendaryHandler::PointsGraphicID, game::Text("legendary_current_cost"_sym, "Current Cost") + ":",
        LegendaryAmount(forge.Cost));
    // The countdown is seen just while a reduction is due. Visibility is set anew each time, since
    // the display hides itself when its time is over.
    nextReduction->SetVisible(forge.TimeToReduction() > 0);
    nextReduction->InitTime(
        timeGraphic, game::Text("legendary_next_reduction"_sym, "Next reduction") + ":", forge.TimeToReduction());
    action->Init({{UserLegendaryHandler::PointsGraphicID, UserLegendaryHandler::PointsName(), forge.Points(),
        forge.Cost, forge.Cost}});
}

void LegendaryReforgeDialog::CostReduced()
{
    // A closed dialog needs no update, because Show reads the costs again.
    if (!Active())
        return;
    ShowCosts();
    Layout();
}

void LegendaryReforgeDialog::Layout()
{
    const float room = width - 2 * margin, top = Frame().BottomOfTitleBar() + gap;
    engine::Row(4 * gap, {cost, nextReduction}).PlaceAt({margin, top});
    // The action box must know its width of 600 - 2 * 28 = 544 before the column below is
    // measured, as the dialog's height follows from that column.
    action->Layout(room);
    const engine::Arrangement column = engine::Column(gap, {aboutCost, action, explanation});
    // Both displays in the row are equally high, so the height of the cost, 44, stands for the
    // row: the column begins 44 + 14 = 58 below top.
    const float below = top + cost->Height() + gap;
    Resize({width, below + column.PlaceAt({margin, below}).y + margin});
}

void LegendaryReforgeDialog::Reforge()
{
    // If the item can't be found any more, the click does nothing. The ID is copied into the
    // callback, so a later Show, which changes itemID, doesn't alter what this request stands for.
    if (LootDef* const item = UserData::Instance().LootHandler().GetLootByID(itemID))
        UserData::Instance().LegendaryHandler().ChangeLegendaryEquipment(
            *item, Bind(this, [this, id = itemID] { Reforged(id); }));
}

void LegendaryReforgeDialog::Reforged(std::int32_t id)
{
    OnReforged();
    if (id == itemID) // else it was opened for another one meanwhile
        Hide();
}

}
