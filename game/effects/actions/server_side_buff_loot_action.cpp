/*
 * Runs buffs whose effect the server decides, showing one action's dialogs at a time. Execute
 * starts the action, adds a use to the current one if the buff is the same, or queues it. Start
 * leads through an optional hero selection to a single or multi upgrade dialog, whose confirmation
 * goes to the server through Use. The answer returns through Answered to the open dialog and the
 * user's data. Closing the upgrade dialog starts the next action in the queue, while leaving the
 * hero selection drops the whole queue.
 */
#include "game/effects/actions/server_side_buff_loot_action.h"

#include "base/singleton.h"
#include "engine/core/util/utils_text.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/card_upgrade/card_upgrade_dialog.h"
#include "game/dialogs/card_upgrade/multi_card_upgrade_dialog.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

#include <deque>

namespace game
{

// The action whose dialogs are open, and those that wait for it
struct ServerSideBuffLootAction::Shown : base::Object, base::Singleton<Shown> {
    // Also keeps the running action alive between its dialogs; empty when none is shown.
    Ref<ServerSideBuffLootAction> Current;
    std::deque<Ref<ServerSideBuffLootAction>> Waiting;
};

ServerSideBuffLootAction::ServerSideBuffLootAction(std::int32_t buffId, std::optional<ChooseHero> chooseHero,
    std::string_view title, std::string_view upgradeDesc, std::string_view confirmText, CardUpgradeBGMode background,
    std::string_view doAgainText, Callback<bool(LootDef&)> lootFilter)
    : buff(OstvarsGameDataSet::Instance().GetBuffDefByID(buffId)),
      chooseHero(std::move(chooseHero)),
      title(title),
      upgradeDesc(upgradeDesc),
      confirmText(confirmText),
      background(background),
      doAgainText(doAgainText),
      lootFilter(std::move(lootFilter))
{
}

bool ServerSideBuffLootAction::Execute(OstvarsGameController& party, bool)
{
    // An ID without a definition leaves nothing to run, and only this case returns false.
    if (!buff)
        return false;
    controller = &party;
    Shown& shown = Shown::Instance();
    if (!shown.Current) {
        shown.Current = this;
        // Current is set before Start, as Closed ignores actions that aren't the current one.
        Start();
    } else if (shown.Current->buff == buff)
        ++shown.Current->uses;
    else
        shown.Waiting.emplace_back(this);
    return true;
}

void ServerSideBuffLootAction::Start()
{
    hero = nullptr;
    // A hero is asked for only if the buff wants one and the action was given the settings for it.
    if (buff->SelectHero && chooseHero)
        SelectHero();
    else
        ShowUpgrade();
}

void ServerSideBuffLootAction::SelectHero()
{
    std::vector<Hero*> heroes;
    for (Hero* const each : controller->GetUserData().HeroHandler().Heroes())
        if (each->Owned && (!chooseHero->Filter || chooseHero->Filter(*each)))
            heroes.push_back(each);
    std::ranges::stable_sort(heroes, {}, [](const Hero* each) { return each->Def().SeatID; });
    // The first kind that fits decides, so the order of these checks matters for a buff that
    // answers to several.
    const HeroSelectType type = buff->IsPigment() ? HeroSelectType::Pigment
        : buff->IsPolishPotion()                  ? HeroSelectType::PotionOfPolish
        : buff->IsLegendaryPotion()               ? HeroSelectType::LegendaryPotion
        : buff->IsBlacksmithingContract()         ? HeroSelectType::Blacksmith
                                                  : HeroSelectType::Unknown;
    GameDialogs::Instance().ShowHeroSelectorDialog(type, chooseHero->Desc, heroes,
        Bind<&ServerSideBuffLootAction::HeroSelected>(this), chooseHero->HeroDisplay, chooseHero->ShowLoot,
        chooseHero->ShowSpecializations, chooseHero->ShowPigmentFlags);
}

void ServerSideBuffLootAction::HeroSelected(Hero* selected)
{
    if (!selected)
        return Cancel();
    hero = selected;
    // This changes the stored text, so the placeholder is gone once a hero has been filled in.
    upgradeDesc = engine::Utils::Replace(upgradeDesc, "$heroName", hero->Def().Name());
    ShowUpgrade();
}

void ServerSideBuffLootAction::ShowUpgrade()
{
    // The multi dialog needs a hero for its slots, so a buff that shows slots but has no hero
    // falls back to the single one.
    if (buff->ShowSlot && hero)
        return ShowMultiUpgrade();
    CardUpgradeDialog& opened = GameDialogs::Instance().ShowCardUpgradeDialog(controller, title, upgradeDesc,
        confirmText, background, background == CardUpgradeBGMode::Hero ? hero : nullptr,
        Bind<&ServerSideBuffLootAction::Closed>(this), doAgainText);
    dialog = &opened;
    opened.OnConfirm = Bind(this, [this] {
        // The dialog stays in its waiting state until Answered is called on it.
        if (dialog)
            dialog->Waiting = true;
        // Slot 0 and a single use: this dialog spends one buff per confirmation, while the multi
        // dialog spends all collected uses on the chosen slot.
        Use(0, 1);
    });
}

void ServerSideBuffLootAction::ShowMultiUpgrade()
{
    std::string description
        = engine::Utils::Replace(upgradeDesc, "$buffName", uses == 1 ? buff->Name : buff->NamePlural);
    description = engine::Utils::Replace(description, "$amount", uses);
    // The callback reads uses when the player confirms, so uses added while the dialog is open are
    // sent as well.
    multiDialog = &GameDialogs::Instance().ShowMultiCardUpgradeDialog(controller, title, description, confirmText, "",
        *buff, *hero, Bind(this, [this](std::int32_t slotID) { Use(slotID, uses); }), lootFilter,
        Bind<&ServerSideBuffLootAction::Closed>(this));
}

void ServerSideBuffLootAction::Use(std::int32_t slotID, std::int32_t count)
{
    // The answer counts even if the player has closed the dialog meanwhile.
    ServerRequests::Instance().UseServerBuff(buff->ID, hero ? hero->Def().ID : 0, slotID, count,
        Bind(this, [this, kept = Ref(this)](const Json& answer) { Answered(answer); }));
}

void ServerSideBuffLootAction::Answered(const Json& answer)
{
    // The results are handed over first, so the dialogs have them when Answered is called. That
    // call also follows an answer ReadAnswer can't use, which keeps the dialog from waiting on.
    ReadAnswer(answer);
    if (dialog)
        dialog->Answered();
    if (multiDialog)
        multiDialog->Answered();
}

void ServerSideBuffLootAction::ReadAnswer(const Json& answer)
{
    if (!answer.AsDictionary())
        return;
    UserBuffHandler& buffs = controller->GetUserData().BuffHandler();
    if (const auto left = answer["buffs_remaining"_sym].As<std::int32_t>()) {
        buffs.SetBuffInventoryCount(buff->ID, *left);
        const std::int32_t remaining = buffs.GetInventoryAmount(buff->ID);
        if (dialog)
            dialog->SetBuffsRemaining(remaining);
        if (multiDialog) {
            multiDialog->SetUsesRemaining(remaining);
            // Another round spends as many buffs as this one. With 3 uses, 5 remaining allow it
            // and 2 don't.
            multiDialog->MayDoAgain = remaining >= uses;
        }
    }
    // Without a list of actions only the count has changed, and the user's data has nothing to
    // read.
    if (!answer["actions"_sym].AsList())
        return;
    for (const Json& action : answer["actions"_sym].Items()) {
        // The open dialog gets each action before the user's data applies them all together.
        if (dialog)
            dialog->HandleLootAction(action);
        if (multiDialog)
            multiDialog->HandleLootAction(action);
    }
    controller->GetUserData().ReadActions(&controller->GameInstance(), answer);
}

void ServerSideBuffLootAction::Closed()
{
    Shown& shown = Shown::Instance();
    // A late close from an action that is no longer current must not move the queue on.
    if (shown.Current != this)
        return;
    if (shown.Waiting.empty())
        return Cancel();
    // The next action becomes current before it leaves the queue, so a reference to it exists
    // throughout.
    shown.Current = shown.Waiting.front();
    shown.Waiting.pop_front();
    shown.Current->Start();
}

void ServerSideBuffLootAction::Cancel()
{
    dialog = nullptr;
    multiDialog = nullptr;
    uses = 1;
    Shown::Instance().Waiting.clear();
    // Cleared last, because Current may hold the last reference to this action and no member may
    // be touched after that.
    Shown::Instance().Current = nullptr;
}

}
