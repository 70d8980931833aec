#include "engine/core/util/utils_text.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/card_upgrade/card_upgrade_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero_selector/hero_selector_dialog.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/actions/reset_specializations_buff_action.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_loot_handler.h"

namespace game::InstantActions
{

namespace
{

BuffDef* SourceBuff(const ActionCall& call)
{
    return OstvarsObjects::GetThisAs<BuffDef>(call.Source());
}

void ReadAnswer(OstvarsGameController& controller, std::int32_t buffID, CardUpgradeDialog& dialog, const Json& answer)
{
    UserData& user = controller.GetUserData();
    if (const auto left = answer["buffs_remaining"_sym].As<std::int32_t>()) {
        user.BuffHandler().SetBuffInventoryCount(buffID, *left);
        dialog.SetBuffsRemaining(user.BuffHandler().GetInventoryAmount(buffID));
    }
    for (const Json& action : answer["actions"_sym].Items())
        dialog.HandleLootAction(action);
    if (answer["actions"_sym].AsList())
        user.ReadActions(&controller.GameInstance(), answer);
    dialog.Answered();
}

}

void ResetSpecializations(const ActionCall& call)
{
    if (BuffDef* const buff = SourceBuff(call))
        New<ResetSpecializationsBuffAction>(*buff)->Execute(call.Controller, call.IsUserAction);
}

// The player says whose item it is, one potion after the other. The server knows what the potion does.
void ImproveChosenLoot(const ActionCall& call)
{
    BuffDef* const buff = SourceBuff(call);
    if (buff && !engine::DialogManager::Instance().GetActiveDialog<HeroSelectorDialog>())
        GameDialogs::Instance().ShowHeroSelectorDialog(*buff);
}

void MakeRandomLootShiny(const ActionCall& call)
{
    const BuffDef* const buff = SourceBuff(call);
    if (!buff || engine::DialogManager::Instance().GetActiveDialog<CardUpgradeDialog>())
        return;
    if (std::ranges::none_of(call.Controller.GetUserData().LootHandler().CurrentLoot(),
            [](const Ref<LootDef>& item) { return item->Gild == Shininess::Bronze; })) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            Text("you_have_no_non_shiny_loot"_sym, "You have no non-Shiny loot, so you can't use this item!"),
            Text("OK_TEXT"_sym, "OK"));
        return;
    }
    CardUpgradeDialog& dialog = GameDialogs::Instance().ShowCardUpgradeDialog(&call.Controller, buff->Name,
        Text("use_buff_to_turn_into_shiny"_sym,
            "Use a $buffName to turn one random piece of loot into its Shiny version", {{"$buffName", buff->Name}}),
        Text("add_shiny"_sym, "Add Shiny"), Text("add_another_shiny"_sym, "Add Another Shiny"));
    dialog.OnConfirm = Bind(&dialog, [&dialog, controller = &call.Controller, id = buff->ID] {
        ServerRequests::Instance().UseServerBuff(id, 0, 0, 1,
            Bind(&dialog,
                [&dialog, controller, id](const Json& answer) { ReadAnswer(*controller, id, dialog, answer); }));
    });
}

}
