/*
 * Answers the calls that name a party and that save, delete and list formations. Input comes from
 * visit.request; what is only read comes through GetAccount, what is written goes through Change.
 * Formations lie in one list for the whole account, each with its campaign and an id of its own.
 */
#include "playserver/calls.h"
#include "playserver/details.h"

namespace playserver
{

Json SaveInstanceName(Visit& visit)
{
    const std::int64_t id = visit.request.Number("game_instance_id", -1);
    // Looked up without Change first, so a refused call doesn't touch the account.
    if (!visit.GetAccount().FindParty(id))
        return Refuse("This party doesn't exist");
    visit.Change().FindParty(id)->details.Set("custom_name"_sym, visit.request.Text("name"));
    return Accept();
}

Json SaveFormation(Visit& visit)
{
    const Request& request = visit.request;
    Json formation;
    // Each part arrives as JSON text inside a parameter. A bare number or string is refused
    // although it is valid JSON, since only lists and dictionaries are stored.
    for (const base::Symbol key : {"formation"_sym, "familiars"_sym, "specializations"_sym, "feats"_sym}) {
        const std::optional<Json> part = Json::Parse(request.Text(key.Text()), nullptr, visit.world.sent);
        if (!part || !(part->AsList() || part->AsDictionary()))
            return Refuse("The formation can't be read");
        formation.Set(key, *part);
    }
    const std::int64_t campaign = request.Number("campaign_id");
    formation.Set("campaign_id"_sym, campaign);
    formation.Set("name"_sym, request.Text("name"));
    formation.Set("favorite"_sym, request.Number("favorite"));

    Json& all = visit.Change().formations;
    Json* place = nullptr;
    std::int64_t id = request.Number("formation_save_id");
    // With an id the save of that id is replaced, and one that is gone is refused, not made anew.
    // Without an id a new save is made.
    if (request.Has("formation_save_id")) {
        place = FindRecord(all, "formation_save_id"_sym, id);
        if (!place)
            return Refuse("This formation was deleted");
    } else {
        std::int64_t stored = 0;
        id = 1;
        // The limit counts this campaign's saves, but ids are unique across all campaigns: with 1,
        // 2 and 5 in use the next is 6, and the first ever is 1.
        for (const Json& one : Items(all)) {
            stored += one.Read("campaign_id"_sym, std::int64_t(0)) == campaign;
            id = std::max(id, one.Read("formation_save_id"_sym, std::int64_t(0)) + 1);
        }
        if (stored >= mostFormations)
            return Refuse("There is no room for another formation");
        // Added only after the check for room, so a refusal leaves no empty entry. The pointer
        // stays good because nothing is added after it.
        all.Append(Json());
        place = &all.AsList()->back();
    }
    formation.Set("formation_save_id"_sym, id);
    *place = std::move(formation);
    Json answer = Accept();
    answer.Set("formation_save_id"_sym, id);
    return answer;
}

// An id that doesn't exist is accepted too, so repeating the call does no harm.
Json DeleteFormationSave(Visit& visit)
{
    const std::int64_t id = visit.request.Number("formation_save_id");
    if (Json::List* all = visit.Change().formations.AsList())
        std::erase_if(*all, [=](const Json& one) { return one.Read("formation_save_id"_sym, std::int64_t(0)) == id; });
    return Accept();
}

Json GetAllFormationSaves(Visit& visit)
{
    Json saves = Json::Dictionary();
    // Groups the saves by campaign, with its id as text for the key; a campaign without saves has
    // no entry.
    for (const Json& one : Items(visit.GetAccount().formations))
        At(saves, one.Read("campaign_id"_sym, std::string())).Append(one);
    Json answer = Accept();
    answer.Set("all_saves"_sym, std::move(saves));
    answer.Set("formation_objects"_sym, Json::Dictionary());
    return answer;
}

}
