/*
 * Keeps the formation saves of one party and carries each change of them to the server. A save is
 * built from the party's present formation or edited in place, then goes through Send, whose
 * answer either files it in `saves` or runs a callback that puts the former state back. Local
 * changes are thus mostly visible before the server has agreed. The saves are shared objects: the
 * list, the callbacks under way and the callers may all hold the same one. Separately, the saves
 * of all campaigns can be fetched, together with the formation layout each campaign uses.
 */
#include "game/user/account/user_instance_formation_save_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/user/account/familiar_placement.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

// Event campaigns of later years have the year in front of their id.
constexpr std::int32_t idsPerYear = 10000;

std::string YearSuffix(std::int32_t campaignID)
{
    // Ids below 10000 carry no year and get no suffix.
    if (campaignID < idsPerYear)
        return {};
    // Integer division leaves just the year: 20019 / 10000 is 2, which gives " Y2" in English and
    // the translated word followed by 2 in other languages.
    if (GameSettings::Instance().Language() == GameLanguage::English)
        return base::Concat(" Y", campaignID / idsPerYear);
    return base::Concat(" ", Text("year"_sym, "Year"), " ", campaignID / idsPerYear);
}

Ref<FormationSaveV2Def> ReadSave(const Json& record)
{
    const auto save = New<FormationSaveV2Def>();
    save->ReadData(record);
    return save;
}

// Takes the field as a pointer to member, so one search serves id, name and favourite number. The
// first match wins. The result is a bare pointer that the list keeps alive, so whoever needs it
// after a removal must hold a Ref.
template <class Field, class Value>
FormationSaveV2Def* Find(const std::vector<Ref<FormationSaveV2Def>>& saves, Field field, const Value& value)
{
    for (const Ref<FormationSaveV2Def>& save : saves)
        if ((*save).*field == value)
            return save;
    return nullptr;
}

}

// --- The saves

void UserInstanceFormationSaveHandler::ReadData(const Json& details)
{
    mostRecent = nullptr;
    saves.clear();
    // Without the key the list stays empty, while the maximum and the campaign keep their earlier
    // values.
    if (!details.Has("formation_saves_v2"_sym))
        return;
    mostSaves = SafeRead::Int(details, "formation_saves_v2_max"_sym);
    // The present campaign is the default, so an absent id does not reset it.
    campaignID = SafeRead::Int(details, "formation_saves_v2_campaign_id"_sym, campaignID);
    // Records without a campaign id of at least 1 are dropped.
    for (const Json& record : details["formation_saves_v2"_sym].Items())
        if (const auto save = ReadSave(record); save->CampaignID >= 1)
            saves.push_back(save);
}

FormationSaveV2Def* UserInstanceFormationSaveHandler::GetFormationDef(std::int32_t saveID) const
{
    return Find(saves, &FormationSaveV2Def::SaveID, saveID);
}

FormationSaveV2Def* UserInstanceFormationSaveHandler::GetFormationDef(std::string_view name) const
{
    return Find(saves, &FormationSaveV2Def::Name, name);
}

FormationSaveV2Def* UserInstanceFormationSaveHandler::GetFavoriteFormation(std::int32_t favorite) const
{
    // 0 marks a save that is no favourite, so asking for 0 gives the first of those, not a
    // favourite.
    return Find(saves, &FormationSaveV2Def::Favorite, favorite);
}

std::int32_t UserInstanceFormationSaveHandler::GetFamiliarCountInSave(std::int32_t saveID) const
{
    const FormationSaveV2Def* const save = GetFormationDef(saveID);
    return save ? save->GetFamiliarCount() : 0;
}

void UserInstanceFormationSaveHandler::Forget(std::int32_t saveID)
{
    // Drops only the list's hold on the save. Callbacks that hold a Ref can still put it back.
    std::erase_if(saves, [saveID](const Ref<FormationSaveV2Def>& save) { return save->SaveID == saveID; });
}

// --- Saving the party's formation

UserInstanceFormationSaveHandler::Choices UserInstanceFormationSaveHandler::CurrentSpecializations() const
{
    Choices choices;
    for (const Hero* const hero : GameInstance().Controller()->GetFormation().GetNonEscortHeroes()) {
        // The brackets create the entry even for a hero with no specialization chosen, who is then
        // saved with an empty list.
        std::vector<std::int32_t>& chosen = choices[hero->Def().ID];
        for (const UpgradeDef* const upgrade : hero->GetChosenSpecializationUpgrades())
            chosen.push_back(upgrade->ID);
    }
    return choices;
}

Dictionary<Symbol, std::vector<std::int32_t>> UserInstanceFormationSaveHandler::CurrentFamiliars() const
{
    const FamiliarDisplay& display = GameInstance().Controller()->GetFamiliarDisplay();
    Dictionary<Symbol, std::vector<std::int32_t>> familiars;
    // Only the types listed here are saved; a new assignment type has to be added by hand.
    for (const AssignmentType type :
        {AssignmentType::Ultimates, AssignmentType::Clicks, AssignmentType::Seat, AssignmentType::UltimateSpecific,
            AssignmentType::BuffType, AssignmentType::BuffSpecific, AssignmentType::AutoProgress}) {
        std::vector<FamiliarPlacement::Place> places;
        for (const FamiliarSlot* const slot : display.GetAllFamiliarSlotsByType(type)) {
            const Familiar* const familiar = slot->GetFamiliar();
            // Empty slots are written as -1 and not skipped, so that every slot is accounted for.
            places.push_back({slot->AssignmentSlot(), familiar ? familiar->Def().ID : -1});
        }
        familiars[FamiliarPlacement::NameOf(type)] = FamiliarPlacement::Write(type, places);
    }
    return familiars;
}

Ref<FormationSaveV2Def> UserInstanceFormationSaveHandler::MakeSave(
    std::int32_t favorite, std::string_view name, bool useCurrentSpecs, bool saveFeats) const
{
    const auto save = New<FormationSaveV2Def>();
    for (const FormationSlot* const slot : GameInstance().Controller()->GetFormation().Slots()) {
        const Hero* const hero = slot->GetHero();
        const bool saved = hero && !hero->IsEscort();
        // Each slot gets an entry, because the position in the list is what identifies the slot.
        // Hero 5, an empty slot and an escort become 5, -1, -1.
        save->Formation.push_back(saved ? hero->Def().ID : -1);
        if (saved && saveFeats)
            save->Feats[hero->Def().ID] = ParentUser().FeatHandler().GetSavedFeatIDs(hero->Def().ID);
    }
    save->CampaignID = campaignID;
    save->Favorite = favorite;
    save->Name = name;
    save->Familiars = CurrentFamiliars();
    if (useCurrentSpecs)
        save->Specializations = CurrentSpecializations();
    return save;
}

void UserInstanceFormationSaveHandler::SaveFormation(
    std::int32_t saveID, std::int32_t favorite, std::string_view name, Saved done, bool useCurrentSpecs, bool saveFeats)
{
    const Ref<FormationSaveV2Def> save = MakeSave(favorite,
        name.empty() ? base::Concat("Save Formation ", saveID) : std::string(name), useCurrentSpecs, saveFeats);
    // Ids start at 1, so 0 or less asks for a new save, which joins the list only when the server
    // has answered with its id.
    const bool overwrite = saveID > 0;
    // Must be fetched before Forget, and held as a Ref, since the list may be its only other
    // owner.
    const Ref<FormationSaveV2Def> former(GetFormationDef(saveID));
    if (overwrite) {
        save->SaveID = saveID;
        Forget(saveID);
        saves.push_back(save);
    }
    if (!GameInstance().InOfflineMode())
        Send(save, overwrite, std::move(done), Bind(this, [this, save, former] {
            // Both have the same id, so Keep removes the new save and puts the former one in its
            // place.
            if (former && std::ranges::find(saves, save) != saves.end()) // else they were read anew meanwhile
                Keep(*former);
        }));
}

void UserInstanceFormationSaveHandler::SaveFavorite(
    std::int32_t favorite, std::string_view name, Saved done, bool useCurrentSpecs, bool saveFeats)
{
    SendFavorite(MakeSave(favorite, name.empty() ? "New Save Formation" : name, useCurrentSpecs, saveFeats), false,
        std::move(done));
}

// --- Changes of a save

void UserInstanceFormationSaveHandler::SaveFavorite(FormationSaveV2Def& save, std::int32_t favorite, Saved done)
{
    // The arguments are evaluated before SendFavorite runs, so the save already has its new number
    // when it is compared and sent, and `former` has the old one for the way back. Renaming and
    // changing specializations or feats work the same way.
    SendFavorite(&save, true, std::move(done),
        Bind(this, [save = Ref(&save), former = std::exchange(save.Favorite, favorite)] { save->Favorite = former; }));
}

void UserInstanceFormationSaveHandler::RenameFormation(FormationSaveV2Def& save, std::string_view name, Saved done)
{
    Send(&save, true, std::move(done),
        Bind(this, [save = Ref(&save), former = std::exchange(save.Name, std::string(name))] { save->Name = former; }));
}

void UserInstanceFormationSaveHandler::ReSpecAndReFeatFormation(
    FormationSaveV2Def& save, Choices specs, Choices feats, Saved done)
{
    // Both fields are swapped and restored together, so a refusal cannot leave new specializations
    // beside old feats.
    Send(&save, true, std::move(done),
        Bind(this,
            [save = Ref(&save), formerSpecs = std::exchange(save.Specializations, std::move(specs)),
                formerFeats = std::exchange(save.Feats, std::move(feats))] {
                save->Specializations = formerSpecs;
                save->Feats = formerFeats;
            }));
}

void UserInstanceFormationSaveHandler::DeleteFormation(std::int32_t saveID, Callback<void()> done)
{
    // Holds the save beyond Forget, so that it can return if the server refuses.
    const Ref<FormationSaveV2Def> deleted(GetFormationDef(saveID));
    std::vector<Ref<TikkorCoreData>> users; // forget it when `done` tells of it
    std::ranges::copy_if(ParentUser().TikkorHandler().TikkorSaves(), std::back_inserter(users),
        [this, saveID](const Ref<TikkorCoreData>& core) { return core->FormationSaves.Get(campaignID) == saveID; });
    // The deletion shows at once and is undone on refusal, so `done` may run twice: now, and again
    // when the save is back. A core that has been given another save for that campaign meanwhile
    // keeps it. The list gets the save back only if the party is still in the save's campaign.
    ServerRequests::Instance().DeleteFormation(Bind(this,
                                                   [this, deleted, users, done](const Json& answer) {
                                                       if (!deleted || SafeRead::Bool(answer, "success"_sym))
                                                           return;
                                                       for (const Ref<TikkorCoreData>& core : users)
                                                           if (!core->FormationSaves.Contains(deleted->CampaignID))
                                                               core->FormationSaves[deleted->CampaignID]
                                                                   = deleted->SaveID;
                                                       if (deleted->CampaignID == campaignID) {
                                                           Keep(*deleted);
                                                           done();
                                                       }
                                                   }),
        saveID);
    Forget(saveID);
    done();
}

// --- Server

void UserInstanceFormationSaveHandler::Send(
    Ref<FormationSaveV2Def> save, bool overwrite, Saved done, Callback<void()> refused)
{
    Choices feats;
    // Heroes whose feat slots are all empty are left out: {0, 0} is dropped, while {0, 12} stays
    // whole, since the position of the 0 counts. The save itself is changed, not just what is
    // sent.
    for (const auto& [hero, chosen] : save->Feats)
        if (std::ranges::any_of(chosen, [](std::int32_t feat) { return feat >= 1; }))
            feats[hero] = chosen;
    save->Feats = std::move(feats);
    ServerRequests::Instance().SaveFormation(Bind(this,
                                                 [this, save, done, refused](const Json& answer) {
                                                     // The id in the answer is the sign of success.
                                                     // Filing or undoing comes before `done`, so `done`
                                                     // finds the final state; SendFavorite depends on
                                                     // this order.
                                                     const bool success = answer.Has("formation_save_id"_sym);
                                                     if (success)
                                                         SaveAnswered(answer, *save);
                                                     else
                                                         refused();
                                                     done(success);
                                                 }),
        *save, overwrite);
}

// The former favourite first, so that the server never has two with one number.
void UserInstanceFormationSaveHandler::SendFavorite(
    Ref<FormationSaveV2Def> save, bool overwrite, Saved done, Callback<void()> refused)
{
    // The save itself is excluded, as it may already be in the list with its new number.
    const auto found = std::ranges::find_if(saves,
        [&save](const Ref<FormationSaveV2Def>& other) { return other->Favorite == save->Favorite && other != save; });
    // Any number of saves may have 0, so that is never a conflict.
    if (save->Favorite == 0 || found == saves.end()) {
        Send(save, overwrite, std::move(done), std::move(refused));
        return;
    }
    base::Log::Info(base::Concat("Found an existing favorite for slot ", save->Favorite));
    const Ref<FormationSaveV2Def> former = *found;
    former->Favorite = 0;
    // Runs as the `done` of the first request. If that was refused, its undo has already given the
    // former favourite its number back, so anything but 0 here means failure and the second
    // request is not sent. Example: A holds 1 and B wants it; A goes out with 0, and only when
    // that is accepted does B go out with 1.
    const auto next = [this, save, former, overwrite, done, refused] {
        if (former->Favorite == 0)
            return Send(save, overwrite, done, refused);
        refused();
        done(false);
    };
    Send(former, true, Bind(this, next),
        Bind(this, [former, favorite = save->Favorite] { former->Favorite = favorite; }));
}

void UserInstanceFormationSaveHandler::SaveAnswered(const Json& answer, FormationSaveV2Def& save)
{
    // A new save has its id only from here on, and Keep needs it to find duplicates and to sort.
    save.SaveID = SafeRead::Int(answer, "formation_save_id"_sym);
    // The party may have changed its campaign since, and saves of all campaigns can be edited.
    if (save.CampaignID != campaignID && !GetFormationDef(save.SaveID))
        return;
    Keep(save);
}

void UserInstanceFormationSaveHandler::Keep(FormationSaveV2Def& save)
{
    // May release the list's hold on this very save, so the caller must hold a Ref of its own.
    Forget(save.SaveID);
    saves.push_back(&save);
    // Restores the order by id after the append: 3, 9, 7 becomes 3, 7, 9.
    std::ranges::stable_sort(saves, {}, [](const Ref<FormationSaveV2Def>& save) { return save->SaveID; });
}

void UserInstanceFormationSaveHandler::FillAllSaveData(Callback<void(bool success)> done, bool byPlayer)
{
    const auto answered = [this, done](const Json& answer) {
        // An empty answer counts as failure and leaves what was fetched earlier untouched.
        if (!answer.IsNothing())
            ReadAllSaves(answer);
        done(!answer.IsNothing());
    };
    ServerRequests::Instance().GetAllSaveFormations(Bind(this, answered), byPlayer);
}

void UserInstanceFormationSaveHandler::ReadAllSaves(const Json& answer)
{
    // Only the saves are cleared; formationLookup keeps its entries until a campaign with the same
    // id overwrites them.
    savesByCampaign.Clear();
    const Json::Dictionary* const all = answer["all_saves"_sym].AsDictionary();
    if (!all)
        return;
    for (const auto& [campaign, records] : *all) {
        for (const Json& record : records.Items())
            if (const auto save = ReadSave(record); save->CampaignID >= 1)
                savesByCampaign[save->CampaignID].push_back(save);
        const Json& object = answer["formation_objects"_sym][campaign.Text()];
        // Keys arrive as text, so one that is not a number is skipped, as is a campaign without a
        // formation object.
        if (const auto id = Json(campaign.Text()).As<std::int32_t>(); id && object.AsDictionary())
            formationLookup[*id] = ReadCampaign(object);
    }
}

// The campaign's formation is that of the adventure if it brings its own.
Ref<TikkorFormationData> UserInstanceFormationSaveHandler::ReadCampaign(const Json& campaign)
{
    const auto data = New<TikkorFormationData>();
    data->CampaignName = SafeRead::GetString(campaign, "campaign_name"_sym);
    data->CampaignID = SafeRead::Int(campaign, "campaign_id"_sym);
    data->PatronID = SafeRead::Int(campaign, "patron_id"_sym);
    data->PatronTier = SafeRead::Int(campaign, "patron_tier"_sym);
    data->IsEventCampaign = SafeRead::Bool(campaign, "is_event_campaign"_sym);
    bool hasFormation = false;
    // This pass has to finish before the rules are read: it decides which list they are read from
    // and completes the name handed to them.
    for (const Json& change : campaign["game_change_data"_sym].Items()) {
        const std::string type = SafeRead::GetString(change, "type"_sym);
        if (type == "formation")
            hasFormation = true;
        else if (type == "formation_saves_campaign_id") {
            // The adventure can direct its saves to another campaign id. With 20019 the name gains
            // " Y2" in English, which tells it from the same event in another year.
            data->CampaignID = SafeRead::Int(change, "id"_sym);
            data->CampaignName += YearSuffix(data->CampaignID);
        }
    }
    // The rules serve only to work out the formation and are let go afterwards.
    const auto rules = New<GameRules>();
    rules->ReadGameChanges(
        campaign[hasFormation ? "game_change_data"_sym : "campaign_changes"_sym].Items(), data->CampaignName);
    data->Formation = rules->Formation;
    return data;
}

}
