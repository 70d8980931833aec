/*
 * Turns a save into the party's current formation: heroes first, then familiars, then feats. Load
 * runs these steps, and LoadFormation ends them early when monsters have reached the slots or when
 * the player is asked about heroes of other parties; his answer starts a new load by the save's
 * id. Rearrange works out the wanted hero of each slot, then moves, seats and inserts heroes while
 * slot events are held back. Familiars are handed out from familiarsLeft, which shrinks with each
 * placing. Feats come last because they go to the heroes who hold the seats after the moves.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/familiar_placement.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/effects/pop_text.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_display.h"

// A saved formation becomes that of the party.
namespace game
{

namespace
{

constexpr std::int32_t seats = 12;

// Calls `move` while the formation's slots hold back their events.
template <class F>
void WithEventsBlocked(Formation& formation, const F& move)
{
    // The block is lifted on both ways out; otherwise an exception from `move` would leave the
    // formation's events blocked.
    formation.SetTempBlockFormationEvents(true);
    try {
        move();
    } catch (...) {
        formation.SetTempBlockFormationEvents(false);
        throw;
    }
    formation.SetTempBlockFormationEvents(false);
}

template <class List, class Value>
bool Holds(const List& list, const Value& value)
{
    return std::ranges::find(list, value) != std::ranges::end(list);
}

Hero* HeroOf(std::int32_t id)
{
    // Ids of 0 and below, such as the −1 of an empty slot, give null without a lookup.
    return id > 0 ? UserData::Instance().HeroHandler().GetHeroByID(id) : nullptr;
}

}

// --- A whole save

void UserInstanceFormationSaveHandler::LoadFormationSave(std::int32_t saveID, bool allowRecall, bool offlineDebug)
{
    Load(GetFormationDef(saveID), allowRecall, offlineDebug,
        base::Concat("The SaveID provided did not result in a valid Save! ID: ", saveID));
}

void UserInstanceFormationSaveHandler::LoadFavouriteFormationSave(std::int32_t favorite, bool allowRecall)
{
    Load(GetFavoriteFormation(favorite), allowRecall, false,
        base::Concat("The FavoriteID provided did not result in a valid Save! ID: ", favorite));
}

void UserInstanceFormationSaveHandler::Load(
    FormationSaveV2Def* found, bool allowRecall, bool offlineDebug, std::string_view failure)
{
    const Ref<FormationSaveV2Def> save = found;
    // Null ends quietly here; the failure text is logged only after an exception.
    if (!save)
        return;
    try {
        if (LoadFormation(save, allowRecall)) {
            // No kind and no seats to ignore are given, so the familiars on the field are cleared
            // and the whole save is placed.
            LoadFamiliars(save->GetFamiliarsInOrder(), {}, {}, offlineDebug);
            LoadFeats(*save);
        }
        // Also set when LoadFormation returned false, for instance while the recall box waits for
        // an answer. An exception leaves the earlier value.
        mostRecent = save;
    } catch (const std::exception& error) {
        base::Log::Error(error.what());
        base::Log::Error(failure);
    }
}

// --- Heroes

FormationSlot* UserInstanceFormationSaveHandler::FindSlotUnderAttack() const
{
    const OstvarsGameController& controller = *GameInstance().Controller();
    const Monster* const nearest = controller.GetArea().GetNearestMonster(
        {.DestructibleOnly = true, .IncludePushBackMonsters = true, .CheckQueuedDamage = true});
    // Without such a monster no slot counts as attacked, and the slots aren't asked at all.
    if (!nearest)
        return nullptr;
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    // Besides the slot's own report, position counts: a hero at x 300 is under attack from a
    // nearest monster at x 280, while one at x 320 leaves the decision to
    // HaveAttackingMonstersReached.
    const auto found = std::ranges::find_if(slots, [nearest](const FormationSlot* slot) {
        return slot->HaveAttackingMonstersReached()
            || (slot->HasHero() && slot->SlotPosition().x > nearest->Position().x);
    });
    return found == slots.end() ? nullptr : *found;
}

bool UserInstanceFormationSaveHandler::RefuseUnderAttack() const
{
    // Without an attack nothing is shown, and false tells the caller to go on.
    if (!FindSlotUnderAttack())
        return false;
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("formation_under_attack"_sym,
            "Monsters have reached the formation. Once they are gone, another one can be loaded."),
        Text("OK_TEXT"_sym, "OK"));
    return true;
}

bool UserInstanceFormationSaveHandler::RefuseUnderAttackBriefly() const
{
    // The slot found serves twice: as the answer, and as the place that the pop text is played
    // for.
    FormationSlot* const attacked = FindSlotUnderAttack();
    if (attacked)
        PopText::Play(*attacked,
            {.GroupingCategory = PopTextCategory::Refusal,
                .Text = game::Text("under_attack_pop_text"_sym, "Under attack!")});
    return attacked != nullptr;
}

std::vector<Hero*> UserInstanceFormationSaveHandler::HeroesElsewhere(const FormationSaveV2Def& save) const
{
    // Keeps the order of the save. Empty slots yield no hero and are passed over.
    std::vector<Hero*> heroes;
    for (const std::int32_t id : save.Formation)
        if (Hero* const hero = HeroOf(id); hero && !GameInstance().HeroHandler().AvailableOrInInstance(*hero))
            heroes.push_back(hero);
    return heroes;
}

// True when the player decides: his answer loads the save again.
bool UserInstanceFormationSaveHandler::AskForRecall(FormationSaveV2Def& save, std::span<Hero* const> elsewhere)
{
    // Splits the missing heroes in two: those who can change their party are offered for recall,
    // the others are only named in the message.
    const UserHeroHandler& heroes = ParentUser().HeroHandler();
    std::vector<Hero*> recall;
    std::vector<Hero*> blocked;
    for (Hero* const hero : elsewhere)
        (heroes.CanChangeHeroInstance(*hero) ? recall : blocked).push_back(hero);

    std::string message;
    if (!blocked.empty())
        message = OstvarsUtils::NameHeroes(blocked,
            {"valdrun_cant_be_recalled"_sym,
                "Valdrun $valdrunName is not able to be recalled, as they are required in their current Adventure."},
            {"valdruns_cant_be_recalled"_sym,
                "Valdruns $valdrunNameList are not able to be recalled, as they are required in their respective "
                "Adventures."});
    // With nobody to recall there is nothing to ask. The box merely informs, and false lets
    // LoadFormation go on without the blocked heroes.
    if (recall.empty()) {
        GameDialogs::Instance().ShowPrettyMessageBox(message, {}, Text("OK_TEXT"_sym, "OK"));
        return false;
    }
    if (!blocked.empty())
        message += "\n\n";
    message += OstvarsUtils::NameHeroes(recall,
        {"valdrun_not_in_this_party"_sym,
            "Valdrun $valdrunName is not in this Adventuring Party! Would you like to find them and recall them to "
            "this Party? Warning: this may affect progress in this background party!"},
        {"valdruns_not_in_this_party"_sym,
            "Valdruns $valdrunNameList are not in this Adventuring Party! Would you like to find them and recall them "
            "to this Party? Warning: this may affect progress in this background party!"});
    message += "\n\n" + UserHeroHandler::RecallWarning();
    // The answer may come long after this call has returned, so the callbacks keep the id and look
    // the save up again.
    const std::int32_t id = save.SaveID;
    // Both answers load with allowRecall off, so the question can't come up a second time. After a
    // yes the heroes are recalled before the load; after a no, ChooseHeroes leaves out those who
    // are still elsewhere.
    GameDialogs::Instance().ShowLoadFormationRecallMessageBox(message,
        Bind(this,
            [this, recall, id] { // the account's heroes live for the whole run
                ParentUser().HeroHandler().RecallValdrunsQuick(recall, GameInstance());
                LoadFormationSave(id, false);
            }),
        Bind(this, [this, id] { LoadFormationSave(id, false); }));
    return true;
}

bool UserInstanceFormationSaveHandler::LoadFormation(FormationSaveV2Def* save, bool allowRecall)
{
    // Without a save the list is a lone −1, which wants no hero anywhere and so clears each slot
    // that may be cleared. An empty list from a save, by contrast, means that nothing is loaded.
    const std::vector<std::int32_t> heroIDs = save ? save->Formation : std::vector{-1};
    if (heroIDs.empty())
        return false;
    std::vector<Hero*> elsewhere;
    if (save)
        elsewhere = HeroesElsewhere(*save);
    // AskForRecall stands last because it opens a box; the cheaper conditions must hold first.
    if (!elsewhere.empty() && allowRecall && GameSettings::Instance().MultiInstance && AskForRecall(*save, elsewhere))
        return false;
    // The load that follows the recall box passes here too, so monsters that arrived while the box
    // was open still stop it.
    if (FindSlotUnderAttack())
        return false;
    WithEventsBlocked(GameInstance().Controller()->GetFormation(), [&] { Rearrange(heroIDs, elsewhere, allowRecall); });
    // Runs after the block on events is lifted, once for all moves together.
    GameInstance().GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
    return true;
}

// Works in four passes whose order matters: remove heroes who aren't wanted, exchange those
// already standing, seat the missing ones, and put seated heroes from the bench into their slots.
void UserInstanceFormationSaveHandler::Rearrange(
    std::span<const std::int32_t> heroIDs, std::span<Hero* const> elsewhere, bool allowRecall)
{
    Formation& formation = GameInstance().Controller()->GetFormation();
    UserInstanceHeroHandler& party = GameInstance().HeroHandler();
    const std::vector<FormationSlot*> slots = formation.Slots();
    // Noted before anything moves. ChooseHeroes reads this list both by the slot's index and by
    // the SlotID of a hero's present slot, so the two numberings have to agree.
    std::vector<bool> removable;
    for (FormationSlot* const slot : slots)
        removable.push_back(party.SlotCanRemoveHero(*slot));
    const std::vector<Hero*> chosen = ChooseHeroes(heroIDs, elsewhere, removable);

    // Leaving first makes room for the later passes. A hero who can't be removed keeps standing
    // even if he isn't chosen.
    for (FormationSlot* const slot : slots)
        if (Hero* const hero = slot->GetHero();
            hero && !Holds(chosen, hero) && party.HeroCanRemoveFromFormation(hero)) {
            ParentUser().StatHandler().ClearCachedSeasonChallengeStatForHero(*hero);
            slot->Init(nullptr);
        }

    // Each exchange brings one hero to his place, so this ends.
    for (std::size_t at = 0; at < slots.size();) {
        // With A, B, C standing and C, A, B wanted, the index stays at 0 for two exchanges: A goes
        // to slot 1, giving B, A, C, then B goes to slot 2, giving C, A, B. Now slot 0 is right
        // and the index moves on.
        Hero* const hero = slots[at]->GetHero();
        const auto place = hero ? std::ranges::find(chosen, hero) : chosen.end();
        const auto to = static_cast<std::size_t>(place - chosen.begin());
        // The test for the end must come first, since `to` is then no valid slot. A refused
        // exchange also moves on; trying it again would loop forever.
        if (place == chosen.end() || to == at || !slots[to]->SwapIn(*slots[at]))
            ++at;
    }

    // Has to precede the last pass, which takes only heroes who hold their seat.
    SeatHeroes(heroIDs, chosen, allowRecall);
    // Heroes who already stand in the formation aren't benched and are left alone, so this fills
    // slots from the bench only.
    for (std::size_t at = 0; at < slots.size(); ++at)
        if (Hero* const hero = chosen[at];
            hero && hero->Benched() && party.IsHeroSeated(*hero) && party.SlotCanPutHero(*slots[at], hero)) {
            slots[at]->Init(hero);
            hero->SlotUpdated(slots[at]);
        }
}

// The hero that each slot shall have; none for an empty one.
std::vector<Hero*> UserInstanceFormationSaveHandler::ChooseHeroes(
    std::span<const std::int32_t> heroIDs, std::span<Hero* const> elsewhere, const std::vector<bool>& removable) const
{
    const std::vector<FormationSlot*>& slots = GameInstance().Controller()->GetFormation().Slots();
    const GameRules* const rules = GameInstance().GetActiveCampaignData().CurrentRules();
    // One entry for each slot, null at first. Ids beyond the last slot are ignored, and slots
    // beyond the last id stay null.
    std::vector<Hero*> chosen(slots.size());
    std::int32_t placed = 0;
    for (std::size_t at = 0; at < std::min(slots.size(), heroIDs.size()); ++at) {
        Hero* const hero = HeroOf(heroIDs[at]);
        // Heroes listed in `elsewhere` are left out here, which is how a load without recall works
        // around them. They don't count towards the limit either.
        if (!GameInstance().HeroHandler().SlotCanPutHero(*slots[at], hero) || (hero && Holds(elsewhere, hero)))
            continue;
        if (heroIDs[at] != -1)
            ++placed;
        // With a limit of 3, the fourth id that gets this far is left out, and so are those after
        // it. Earlier slots therefore win.
        if (rules && rules->LimitActiveOstvars && placed > *rules->LimitActiveOstvars)
            continue;
        // A hero on the bench is free to take. One who stands in a slot can be moved only if that
        // slot may give him up.
        const FormationSlot* const from = hero ? hero->Slot() : nullptr;
        if (!from || removable[static_cast<std::size_t>(from->SlotID())])
            chosen[at] = hero;
    }
    // Runs last so that it overrides the save: a slot that can't give up its hero keeps him. The
    // loop above has refused to move such a hero, so he isn't chosen for a second slot.
    for (std::size_t at = 0; at < slots.size(); ++at)
        if (!removable[at])
            chosen[at] = slots[at]->GetHero();
    return chosen;
}

// Each saved hero gets its seat, unless another hero of that seat stays in the formation.
void UserInstanceFormationSaveHandler::SeatHeroes(
    std::span<const std::int32_t> heroIDs, std::span<Hero* const> chosen, bool allowRecall)
{
    UserInstanceHeroHandler& party = GameInstance().HeroHandler();
    for (const std::int32_t id : heroIDs) {
        Hero* const hero = HeroOf(id);
        // Passes over empty slots, heroes who already have their seat and heroes who are active in
        // another party. An instance id below 1 counts as belonging to no party.
        if (!hero || party.IsHeroSeated(*hero)
            || (hero->ActiveGameInstanceId >= 1 && hero->ActiveGameInstanceId != GameInstance().GameInstanceId()))
            continue;
        const auto& rivals = ParentUser().HeroHandler().GetHeroesOwnedBySeatID(hero->Def().SeatID);
        const auto seated
            = std::ranges::find_if(rivals, [&party](const Hero* rival) { return party.IsHeroSeated(*rival); });
        // If A holds the seat and isn't among the chosen, B from the save is swapped in for him.
        // If A is chosen, for example because his slot can't release him, B stays out and the last
        // pass of Rearrange skips him.
        if (seated != rivals.end() && !Holds(chosen, *seated))
            party.SwapInHero(*hero, allowRecall);
    }
}

// --- Familiars

AssignmentType UserInstanceFormationSaveHandler::StringToAssignment(std::string_view name)
{
    return FamiliarPlacement::TypeOf(name);
}

void UserInstanceFormationSaveHandler::LogOffline(std::string_view text) const
{
    // Without an offline handler the text is dropped.
    if (OfflineProgressHandlerV2* const offline = GameInstance().OfflineHandler())
        offline->Log(base::Concat("UserInstanceFormationsaveHandler.LoadFamiliars(): ", text));
}

void UserInstanceFormationSaveHandler::LoadFamiliars(std::span<const FamiliarSet> sets,
    std::optional<AssignmentType> only, std::span<const std::int32_t> seatsToIgnore, bool offlineDebug)
{
    // Returns before anything is removed, so familiars already on the field stay where they are.
    if (sets.empty()) {
        base::Log::Info("FamiliarSave was either null or contained zero items.");
        return;
    }
    // When only one kind is loaded, the familiars of the other kinds stay in place, and
    // PlaceFamiliar is told to pass over those already assigned.
    if (!only)
        GameInstance().Controller()->GetFamiliarDisplay().RemoveAllFamiliars(false);
    // PlaceFamiliar takes ids out of this member, so each load has to refill it with the familiars
    // of this party.
    familiarsLeft.clear();
    for (const FamiliarDef* const familiar : ParentUser().FamiliarHandler().FamiliarsInInstance(GameInstance()))
        familiarsLeft.push_back(familiar->ID);
    if (offlineDebug) {
        std::vector<std::string> ids;
        for (const std::int32_t id : familiarsLeft)
            ids.push_back(base::Concat(id));
        LogOffline(base::Concat("valid=[", base::Join(ids, ","), "]"));
    }
    for (const FamiliarSet& set : sets) {
        const AssignmentType type = StringToAssignment(set.FamiliarType.Text());
        // Kinds with an unknown name are skipped, as are those that weren't asked for.
        if (type == AssignmentType::None || (only && type != *only))
            continue;
        // For the other kinds seatsToIgnore has no effect.
        const bool mayIgnore = type == AssignmentType::BuffSpecific || type == AssignmentType::UltimateSpecific;
        // The break ends only the present set. Once familiarsLeft is empty, a later set stops as
        // well at the first familiar it tries to place.
        for (const auto& [slot, familiar] : FamiliarPlacement::Read(type, set.FamiliarList))
            if (!(mayIgnore && Holds(seatsToIgnore, slot))
                && !PlaceFamiliar(familiar, slot, type, only.has_value(), offlineDebug))
                break;
    }
}

// Another familiar takes the place of one that the party lacks. False when none is left.
bool UserInstanceFormationSaveHandler::PlaceFamiliar(
    std::int32_t familiarID, std::int32_t slot, AssignmentType type, bool onlyFree, bool offlineDebug)
{
    if (familiarsLeft.empty()) {
        base::Log::Error("FormationSaveHandler => Ran out of familiars to place in formation");
        if (offlineDebug)
            LogOffline(
                base::Concat("Ran out at ", FamiliarPlacement::NameOf(type), ",", slot, " wanted: ", familiarID));
        return false;
    }
    // With 4, 9 and 12 left, a wanted 9 is placed itself, while a wanted 7 is replaced by 12, the
    // last of the list.
    const std::int32_t id = Holds(familiarsLeft, familiarID) ? familiarID : familiarsLeft.back();
    FamiliarDisplay& display = GameInstance().Controller()->GetFamiliarDisplay();
    Familiar* const familiar = display.GetFamiliarByID(id);
    // Nothing is placed, yet the result is true: only an empty stock shall end the caller's loop.
    if (!familiar || (onlyFree && familiar->Def().IsAssigned()))
        return true;
    // Struck off before placing, so no later slot of this load gets the same familiar.
    std::erase(familiarsLeft, id);
    // When the saved place is refused, an empty slot serves instead. The familiar is used up in
    // both cases.
    if (!display.SetAssignmentFromLoad(familiar->Def(), type, slot))
        display.PlaceInEmptySlot(*familiar);
    return true;
}

// --- Feats

void UserInstanceFormationSaveHandler::LoadFeats(const FormationSaveV2Def& save)
{
    // Goes by seats, not by the save's list, so it reaches heroes who got their seat during this
    // load.
    UserFeatHandler& feats = ParentUser().FeatHandler();
    const GameRules* const rules = GameInstance().GetActiveCampaignData().CurrentRules();
    for (std::int32_t seat = 1; seat <= seats; ++seat) {
        Hero* const hero = GameInstance().HeroHandler().GetHeroInSeat(seat);
        const std::vector<std::int32_t>* const saved = hero ? save.Feats.Find(hero->Def().ID) : nullptr;
        // Feats stay as they are for a hero without saved feats and for one who isn't in the saved
        // formation.
        if (!saved || !Holds(save.Formation, hero->Def().ID))
            continue;
        const std::int32_t id = hero->Def().ID;
        // Remembered before any feat changes, because the hero may lose his slot on the way and
        // has to return to this one.
        FormationSlot* const slot = hero->Slot();
        for (std::int32_t at = 0; at < feats.GetHeroFeatSlotCount(id); ++at) {
            const auto place = static_cast<std::size_t>(at);
            // Slots past the end of the saved list count as empty: with two saved feats and four
            // slots, the last two get cleared.
            HeroFeatDef* const wanted
                = place < saved->size() ? OstvarsGameDataSet::Instance().GetHeroFeatDefByID((*saved)[place]) : nullptr;
            // Covers two cases: the right feat is already there, or the slot is empty and shall be
            // so.
            if (wanted == feats.GetAssignedHeroFeatInSlot(id, at))
                continue;
            if (!wanted) {
                feats.UnassignFeat(id, at);
                continue;
            }
            if (feats.IsFeatAssigned(*wanted))
                feats.UnassignFeat(wanted); // from its other slot
            feats.AssignFeat(*wanted, at);
        }
        // The rules may have sent him to the bench for a moment, while he lacked a feat.
        if (slot && !hero->Slot() && rules && !rules->IsHeroBlockedByStatRestrictionRules(hero))
            slot->Init(hero);
    }
}

}
