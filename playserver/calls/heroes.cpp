#include "playserver/calls.h"
#include "playserver/rewards.h"

namespace playserver
{

Json PurchaseFeat(Visit& visit)
{
    const Json& feat = visit.GetRecord("hero_feat", "feat_id");
    const Json::List& sources = Items(feat["sources"_sym]);
    const auto gems = std::find_if(
        sources.begin(), sources.end(), [](const Json& one) { return one["source"_sym] == Json("gems"); });
    if (gems == sources.end())
        throw Denial("This isn't sold for gems");
    Account& account = visit.Change();
    Json* const hero
        = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, feat.Read("hero_id"_sym, std::int64_t(0)));
    if (!hero)
        throw Refusal("This hero doesn't exist");
    Json::List& unlocked = ListAt(*hero, "unlocked_feats"_sym);
    if (std::find(unlocked.begin(), unlocked.end(), feat["id"_sym]) != unlocked.end())
        throw Denial("You have this already");
    unlocked.push_back(feat["id"_sym]);
    Spend(At(account.details, "red_rubies"_sym), GemPrice((*gems)["cost"_sym]));
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    return answer;
}

// Heroes leave their parties for another. Whoever has no party yet may come as well.
Json MoveValdrunInstance(Visit& visit)
{
    Account& account = visit.Change();
    const Party* const to = account.FindParty(visit.GetNumber("new_instance_id"));
    if (!to)
        throw Refusal("This party doesn't exist");
    const std::string ids = visit.request.Text("hero_ids");
    for (std::size_t from = 0; from < ids.size();) {
        const std::size_t end = std::min(ids.find(',', from), ids.size());
        const Json id = ids.substr(from, end - from);
        from = end + 1;
        Json* const hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, id.To<std::int64_t>(-1));
        if (!hero || !hero->Read("owned"_sym, false))
            throw Refusal("This hero isn't yours");
        if (hero->Read("game_instance_id"_sym, std::int64_t(0)) == to->id)
            continue;
        if (Party* const left = account.FindParty(hero->Read("game_instance_id"_sym, std::int64_t(0)))) {
            for (Json& slot : ListAt(left->details, "formation"_sym))
                if (slot == (*hero)["hero_id"_sym])
                    slot = -1;
            Json::Dictionary seats = Entries(left->details["hero_in_seats"_sym]);
            for (const auto& [seat, seated] : seats)
                if (seated == (*hero)["hero_id"_sym])
                    seats.Remove(seat);
            left->details.Set("hero_in_seats"_sym, std::move(seats));
        }
        hero->Set("game_instance_id"_sym, to->id);
        hero->Set("level"_sym, 0);
        hero->Set("upgrades"_sym, Json::List());
        hero->Set("specialization_choices"_sym, Json::List());
    }
    return Accept();
}

}
