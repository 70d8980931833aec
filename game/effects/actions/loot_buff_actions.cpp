/*
 * Runs the loot potions as instant actions. Each exported function takes the buff from the source
 * of the call and does nothing if the source isn't one. Resetting specializations runs at once as
 * an action of its own, while the two loot potions pass through PotionQueue, which opens their
 * dialog or lets them wait until the open one has hidden. When the shiny potion is confirmed, the
 * request goes to the server, and ReadAnswer carries the reply into both the dialog and the user's
 * data.
 */
#include "base/singleton.h"
#include "engine/core/simple_timer.h"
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

// The count is stored first and then read back from the handler, so the dialog shows what the
// inventory holds. An answer without buffs_remaining leaves the count alone. The dialog sees each
// action before the user's data takes them all in, and Answered comes last, when both are up to
// date.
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

void AskWhoseItem(OstvarsGameController&, BuffDef& buff)
{
    GameDialogs::Instance().ShowHeroSelectorDialog(buff);
}

void AskForAnyItem(OstvarsGameController& controller, BuffDef& buff)
{
    // A single Bronze item is enough to go on. Without one the player only gets a message, and no
    // request reaches the server.
    if (std::ranges::none_of(controller.GetUserData().LootHandler().CurrentLoot(),
            [](const Ref<LootDef>& item) { return item->Gild == Shininess::Bronze; })) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            Text("you_have_no_non_shiny_loot"_sym, "You have no non-Shiny loot, so you can't use this item!"), "",
            Text("OK_TEXT"_sym, "OK"));
        return;
    }
    CardUpgradeDialog& dialog = GameDialogs::Instance().ShowCardUpgradeDialog(&controller, buff.Name,
        Text("use_buff_to_turn_into_shiny"_sym,
            "Use a $buffName to turn one random piece of loot into its Shiny version", {{"$buffName", buff.Name}}),
        Text("add_shiny"_sym, "Add Shiny"), Text("add_another_shiny"_sym, "Add Another Shiny"));
    dialog.OnConfirm = Bind(&dialog, [&dialog, party = &controller, id = buff.ID] {
        // The potion names no hero and no slot, hence the two zeros, and each confirmation uses
        // one.
        ServerRequests::Instance().UseServerBuff(id, 0, 0, 1,
            Bind(&dialog, [&dialog, party, id](const Json& answer) { ReadAnswer(*party, id, dialog, answer); }));
    });
}

// Potions that the chat or a familiar uses. One dialog at a time asks for their target; closing it without an answer
// also cancels all potions that wait for theirs.
class PotionQueue : public base::Object, public base::Singleton<PotionQueue>
{
public:
    struct Potion {
        void (*ask)(OstvarsGameController&, BuffDef&);
        Weak<OstvarsGameController> party;
        Ref<BuffDef> buff;
        bool cameAfterClosing = false; // while the dialog before it was still sliding away
    };

    // An open hero selector may take the potion itself; it waits only if UseOneMore refuses. An
    // open upgrade dialog for the same buff needs no second entry, so the potion is dropped,
    // unless that dialog is already hiding and can't offer it any more.
    void Use(const Potion& potion)
    {
        const engine::DialogManager& dialogs = engine::DialogManager::Instance();
        if (auto* const selector = dialogs.GetActiveDialog<HeroSelectorDialog>()) {
            if (!selector->UseOneMore(*potion.buff))
                WaitFor(*selector, potion);
        } else if (auto* const upgrade = dialogs.GetActiveDialog<CardUpgradeDialog>()) {
            if (potion.buff->ID != askedFor || upgrade->IsHiding()) // the open dialog offers another one itself
                WaitFor(*upgrade, potion);
        } else {
            askedFor = potion.buff->ID;
            potion.ask(*potion.party, *potion.buff);
        }
    }

private:
    template <class T>
    void WaitFor(T& dialog, Potion potion)
    {
        // Only the first potion to wait subscribes to the dialog; the later ones share its
        // callback, so Next is started once for the whole list.
        if (waiting.empty())
            dialog.OnHideFinish.Add(Bind(this, [this, &dialog] {
                if (!dialog.WasAnswered())
                    std::erase_if(waiting, [](const Potion& one) { return !one.cameAfterClosing; });
                pause.Start(0, Bind<&PotionQueue::Next>(this)); // by then the dialog can be used again
            }));
        // Say B waits while A's dialog is open and C arrives while it slides away. If A was closed
        // without an answer, B is erased and C still gets its turn.
        potion.cameAfterClosing = dialog.IsHiding();
        waiting.push_back(std::move(potion));
    }

    void Next()
    {
        // The list is emptied before the loop because Use may put potions back into it. With B and
        // C waiting, B opens its dialog and C then waits for that one.
        for (const Potion& potion : std::exchange(waiting, {}))
            if (potion.party)
                Use(potion);
    }

    std::int32_t askedFor = 0; // the potion of the last dialog
    std::vector<Potion> waiting;
    engine::SimpleTimer pause;
};

void Use(const ActionCall& call, void (*ask)(OstvarsGameController&, BuffDef&))
{
    if (BuffDef* const buff = SourceBuff(call))
        PotionQueue::Instance().Use({ask, &call.Controller, buff});
}

}

void ResetSpecializations(const ActionCall& call)
{
    if (BuffDef* const buff = SourceBuff(call))
        New<ResetSpecializationsBuffAction>(*buff)->Execute(call.Controller, call.IsUserAction);
}

// The server knows what the potion does.
void ImproveChosenLoot(const ActionCall& call)
{
    Use(call, &AskWhoseItem);
}

void MakeRandomLootShiny(const ActionCall& call)
{
    Use(call, &AskForAnyItem);
}

}
