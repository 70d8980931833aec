/*
 * Gives an event's effects to the parties, shows its notice at the top, opens its dialog and takes
 * all of this down at the end. A party enters through InstanceActivated and leaves through
 * InstanceDeactivated; in between, its entry in `effects` holds what was applied, and later hero
 * moves touch only parties with such an entry. The notice lives in the active party's stack alone.
 * CheckStopEvent spots the moment the time runs out, then StopActiveEvent clears every party,
 * tells the listeners and leaves a timer to replace an open map.
 */
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/features/layout_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/core/effect.h"
#include "game/hud/notices/top_notification.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

// A hero in no party is treated as standing in this one, see BelongsTo.
constexpr std::int32_t partyOfFreeHeroes = 1;

// Null whenever the party, its screen or its UI is absent, so callers may pass a null party but
// have to check the result.
TopNotificationStackDisplay* StackOf(const QuellaneGameInstance* party)
{
    const OstvarsGameScreen* const screen = party ? party->Screen() : nullptr;
    UIController* const ui = screen ? screen->GetUIController() : nullptr;
    return ui ? &ui->GetTopBar().NotificationDisplay() : nullptr;
}

}

// Does nothing for an event that isn't active. The quests are walked last because QuestCompleted
// has to catch up on those already complete.
void SpecialEventHandler::InitActive()
{
    if (!Active)
        return;
    ResumeTokenTimer();
    RefreshConsoleMenu();
    // The server may not have counted today's quest when the account was read.
    if (const ChallengeSet* const quests = EventChallengeSet())
        for (const auto& [id, quest] : quests->ChallengesByID)
            if (quest->Complete)
                QuestCompleted(*quest);
}

// The dialog's name is the only check before the static_cast, so it must stay tied to
// ConsoleModalMenuDialog.
void SpecialEventHandler::RefreshConsoleMenu() const
{
    if (engine::Dialog* const menu = engine::DialogManager::Instance().GetActiveDialog("ConsoleModalMenuDialog"_sym))
        static_cast<ConsoleModalMenuDialog*>(menu)->RefreshActiveEvents();
}

void SpecialEventHandler::InstanceActivated(QuellaneGameInstance& party)
{
    // One or the other: with a buff id only the buff is started here, not the effects themselves.
    if (hasEffects) {
        if (BuffInfo && BuffInfo->BuffID)
            ActivateBuff(party);
        else
            ActivateEventEffects(party);
    }
    if (party.IsActiveInstance())
        LoadNotification(party);
}

// Must run while the party still counts as the active one: ClearNotification finds the stack
// through the game's active party, not through this argument.
void SpecialEventHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    DeactivateEventEffects(party);
    if (!party.IsActiveInstance())
        return;
    // Tokens still on the ground become visible in the count now, as they were already added to
    // UserCount.
    if (EventToken)
        EventToken->UnBufferAllTokens();
    ClearNotification();
}

// --- Effects on its heroes. An event with a buff has them while the buff runs: its key "event_buff" asks for them.

void SpecialEventHandler::ActivateBuff(QuellaneGameInstance& party) const
{
    // BuffInfo and its BuffID must be set, which InstanceActivated checks. The full duration and
    // the seconds left are passed separately, since a party may be entered midway. An id without a
    // definition is reported and starts nothing.
    if (BuffDef* const buff = OstvarsGameDataSet::Instance().GetBuffDefByID(*BuffInfo->BuffID))
        party.BuffHandler().ActivateNonInventoryBuff(
            *buff, TotalDuration, std::int32_t(TimeLeft()), false, false, false);
    else
        ServerRequests::Instance().ReportException("invalid_event_buff",
            base::Concat(
                "Could not find def for event buff [id: ", *BuffInfo->BuffID, ", title: ", BuffInfo->Title, "]"),
            {});
}

bool SpecialEventHandler::BelongsTo(const Hero& hero, const QuellaneGameInstance& party) const
{
    // An id of 0 or below becomes 1, so such a hero matches party 1 only; a hero with id 3 matches
    // party 3.
    const std::int32_t id = hero.ActiveGameInstanceId < 1 ? partyOfFreeHeroes : hero.ActiveGameInstanceId;
    return id == party.GameInstanceId();
}

// Adds to what the party has and removes nothing; callers wanting a fresh start go through
// ReapplyEffects.
void SpecialEventHandler::ActivateEventEffects(QuellaneGameInstance& party)
{
    if (!hasEffects)
        return;
    // Creates the entry even if none of the heroes is in this party. ReapplyEffects needs it to
    // serve a hero who joins later.
    std::vector<Ref<Effect>>& applied = effects[&party];
    for (const HeroDef* const def : Heroes()) {
        const std::vector<std::string>* const texts = effectsByHero.Find(def->ID);
        Hero* const hero = texts ? UserData::Instance().HeroHandler().GetHeroByID(def->ID) : nullptr;
        if (!hero || !BelongsTo(*hero, party))
            continue;
        // A text that yields no definition is skipped and the rest still apply.
        for (const std::string& text : *texts)
            if (const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromString(text)) {
                const auto effect = New<Effect>(party.Controller(), this, effectDef.Get(), hero, true);
                // The owner is set before applying, and HeroInstanceChanged later finds the hero's
                // effects by it.
                effect->SetOwner(hero);
                applied.push_back(effect);
                effect->CheckRequirementsAndApply();
            }
    }
    party.Events().FireEventEffectsAdded(*this);
}

void SpecialEventHandler::DeactivateEventEffects(QuellaneGameInstance& party)
{
    if (!effects.Contains(&party))
        return;
    // The list is taken out and the entry removed before anything is undone, so code reacting to
    // UnApplyDestroy already finds the party without event effects. The event follows once all are
    // gone.
    const std::vector<Ref<Effect>> removed = std::move(effects[&party]);
    effects.Remove(&party);
    for (const Ref<Effect>& effect : removed)
        effect->UnApplyDestroy();
    party.Events().FireEventEffectsRemoved(*this);
}

// A party without an entry is left alone, so a hero's move can't bring effects to a party the
// event wasn't activated in.
void SpecialEventHandler::ReapplyEffects(QuellaneGameInstance& party)
{
    if (!effects.Contains(&party))
        return;
    DeactivateEventEffects(party);
    ActivateEventEffects(party);
}

// Rebuilds the effects of both the party the hero left and the one joined. The former party is
// recognised by an effect owned by this hero, since the hero's own id may already name the new
// one.
void SpecialEventHandler::HeroInstanceChanged(Hero& hero, QuellaneGameInstance* party, bool isInitTime)
{
    if (isInitTime || hero.ActiveGameInstanceId == 0 || !effectsByHero.Contains(hero.Def().ID))
        return;
    for (const auto& [former, applied] : effects)
        if (former != party
            && std::ranges::any_of(applied, [&hero](const Ref<Effect>& effect) { return effect->Owner() == &hero; })) {
            // Reapplying removes and recreates an entry of the map being walked, so the loop has
            // to end right after it.
            ReapplyEffects(*former);
            break;
        }
    if (party)
        ReapplyEffects(*party);
}

// The better effects come on top of the others until the party is left.
void SpecialEventHandler::RefreshOfferBuff(QuellaneGameInstance& party, std::optional<bool> setPremium)
{
    const Json& sets = OfferDetails["effects_by_ostvar"_sym];
    if (!sets.Has("premium"_sym) || !sets.Has("base"_sym))
        return;
    // Without a value the last known state stays: after a call with true, a later call with none
    // still picks "premium".
    offerPurchased = setPremium.value_or(offerPurchased);
    effectsByHero = SafeRead::DictIntListStr(sets, offerPurchased ? "premium"_sym : "base"_sym);
    // Both sets land in the same list of the party, so one DeactivateEventEffects removes them
    // together.
    ActivateEventEffects(party);
}

// --- The notice at the top, and what it opens

bool SpecialEventHandler::HasNotification() const
{
    if (notificationBackground == 0)
        return false;
    // An offer depends on its details alone, not on the time left.
    if (notificationType == "offer")
        return !OfferDetails.IsNothing();
    // With no time left, "event" and an emergence event's "emergence" get no notice, while a type
    // such as "dynamic" still does. An "emergence" type on another kind of event isn't held back
    // by the time either.
    return TimeLeft() >= 1 || !(notificationType == "event" || (notificationType == "emergence" && IsEmergenceEvent));
}

void SpecialEventHandler::LoadNotification(QuellaneGameInstance& party)
{
    TopNotificationStackDisplay* const stack = StackOf(&party);
    if (!stack || !HasNotification())
        return;
    // Fills notificationDef, which Init then reads, so it has to come first.
    DescribeNotification();
    if (!notification)
        notification = New<Notification>();
    notification->Init(notificationDef, this);
    notification->OnClick = Bind<&SpecialEventHandler::OpenDialog>(this);
    stack->AddNotification(*notification);
    // DisplayCount leaves out tokens still on the ground. Tokens win over gems if an event has
    // both.
    if (EventToken)
        notificationDef.SetCount(EventToken->DisplayCount());
    else if (EventGem)
        GemsChanged(EventGem->InventoryCount());
}

void SpecialEventHandler::DescribeNotification()
{
    using Type = StackDisplayNotificationType;
    // These defaults remain for an unlisted type whose buff has no definition: golden, icon −1, no
    // description, closable.
    Type type = Type::Golden;
    std::int32_t icon = -1;
    std::string description;
    bool allowClose = true;
    if (notificationType == "event") {
        type = Type::Event;
        icon = EventToken ? EventToken->MiniGraphicID : -1;
        allowClose = false;
    } else if (notificationType == "dynamic") {
        type = Type::DynamicDialog;
        allowClose = false;
    } else if (notificationType == "offer") {
        type = Type::Offer;
    } else if (notificationType == "emergence") {
        type = Type::EmergenceEvent;
        icon = EventGem ? EventGem->GraphicID : -1;
        allowClose = false;
    } else if (const BuffDef* const buff
        = BuffInfo && BuffInfo->BuffID ? OstvarsGameDataSet::Instance().GetBuffDefByID(*BuffInfo->BuffID) : nullptr) {
        // Any other type borrows the buff's picture and shows the event's name.
        icon = buff->Graphic;
        description = Name;
    }
    notificationDef.SetData(
        type, notificationBackground, icon, description, true, notificationPriority, blankNotificationBackground, this);
    notificationDef.AllowClose = allowClose;
}

// Only takes the notice off the stack; the object is kept for the next LoadNotification.
void SpecialEventHandler::ClearNotification()
{
    TopNotificationStackDisplay* const stack = StackOf(Game::Instance().ActiveValdrunsInstance());
    if (stack && notification)
        stack->RemoveNotification(notification, false);
}

void SpecialEventHandler::OpenDialog()
{
    // A dialog described by the server takes precedence over the event's kind. It opens later,
    // when the answer arrives.
    if (!dynamicDialog.empty())
        ServerRequests::Instance().GetDynamicDialog(
            dynamicDialog, Bind<&SpecialEventHandler::DynamicDialogArrived>(this));
    else if (IsMiniEvent || IsUserOffer)
        GameDialogs::Instance().ShowPromoDialog(*this);
    else if (IsEmergenceEvent)
        GameDialogs::Instance().ShowEmergenceDialog(*this);
    else
        GameDialogs::Instance().ShowSpecialEventDialog(*this);
}

void SpecialEventHandler::DynamicDialogArrived(const Json& answer) const
{
    // Looked up on arrival, as the active party may have changed or gone since the request. An
    // answer without "dialog_data" opens nothing.
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (!party || !answer.Has("dialog_data"_sym))
        return;
    const auto layout = New<LayoutDef>();
    layout->ReadData(answer["dialog_data"_sym]);
    GameDialogs::Instance().ShowCustomMessageDialog(party->Controller(), *layout);
}

// --- The end

void SpecialEventHandler::CheckStopEvent()
{
    const std::int64_t left = TimeLeft();
    // Acts only on a change of the time left: going from 1 to 0 stops the event, while the next
    // call compares 0 with 0 and returns. The exchange stores the new value even for an inactive
    // event.
    if (left == std::exchange(lastTimeLeft, left) || left >= 1 || !Active)
        return;
    StopActiveEvent();
}

void SpecialEventHandler::StopActiveEvent()
{
    Active = false; // first: the menu asks for it
    // Effects, buffs and the notice are gone before listeners hear of the end.
    ResetActiveEvent();
    UserData::Instance().EventDispatcher().FireEventEnded();
    reopenTimer.Start(5, Bind<&SpecialEventHandler::ReopenMap>(this));
}

// Leaves Active as it is; StopActiveEvent clears that beforehand. Every party is visited, as each
// may hold effects or the buff, not just the active one.
void SpecialEventHandler::ResetActiveEvent()
{
    ClearNotification();
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances()) {
        DeactivateEventEffects(*party);
        if (BuffInfo && BuffInfo->BuffID)
            party->BuffHandler().ExpireBuff(*BuffInfo->BuffID);
    }
    RefreshConsoleMenu();
}

// A map that is open still shows the event's adventures. A new one would cover what the player has opened from it.
void SpecialEventHandler::ReopenMap()
{
    constexpr std::string_view ofMap[]{
        "CampaignMapDialog", "LocationAdventuresDialog", "ConsoleLocationAdventuresDialog"};
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    const std::vector<engine::Dialog*> maps = dialogs.GetAllActiveDialogs("CampaignMapDialog"_sym);
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // With no map open there is nothing to renew, and the timer isn't started again.
    if (maps.empty() || !party)
        return;
    const engine::Dialog* const top = dialogs.GetTopDialog();
    // Something else lies on top, so try again later. This repeats until the player is back at the
    // map or has closed it.
    if (top && std::ranges::find(ofMap, top->DialogName().Text()) == std::end(ofMap))
        return reopenTimer.Restart();
    const auto& map = static_cast<const CampaignMapDialog&>(*maps.front());
    // Taken from the first map before any is hidden, so that the new one behaves the same when
    // closed.
    UserInstanceObjectiveHandler* const objectives = map.ObjectiveHandler();
    const Callback<void()> onClose = map.OnClose();
    const bool allowClose = map.AllowClose;
    for (engine::Dialog* const open : maps)
        open->Hide();
    GameDialogs::Instance().ShowCampaignMapDialog(party->Controller(), objectives, onClose, allowClose);
    // The adventure lists opened from the old map go last, after the new map is up.
    for (const Symbol name : {"LocationAdventuresDialog"_sym, "ConsoleLocationAdventuresDialog"_sym})
        for (engine::Dialog* const open : dialogs.GetAllActiveDialogs(name))
            open->Hide();
}

}
