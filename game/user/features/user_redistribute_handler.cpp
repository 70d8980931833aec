/*
 * Holds one redistribution offer per hero and sends the player's wish to refresh or claim one to
 * the server. Offers are built from JSON records, and one that has run out stays stored but is no
 * longer handed out. Both requests change local state and call `done` only if the answer reports
 * success.
 */
#include "game/user/features/user_redistribute_handler.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

ChestLootList ReadList(const Json& records)
{
    ChestLootList loot;
    for (const Json& record : records.Items())
        loot.push_back(New<ChestLootDetails>(record, true));
    return loot;
}

}

// The server tells the seconds that remain, and they become a fixed end by the local clock. With
// 3600 left at time 1000000, endsAt is 1003600, and 600 seconds later TimeLeft() gives 3000.
RedistributeDef::RedistributeDef(const Json& record)
    : ID(SafeRead::Int(record, "redistribute_id"_sym)),
      HeroID(SafeRead::Int(record, "hero_id"_sym)),
      LegendaryOnly(SafeRead::Bool(record, "legendaries_only"_sym)),
      Losing(ReadList(record["feat_ids_to_remove"_sym])),
      Rewards(ReadList(record["rewards"_sym])),
      endsAt(engine::Utils::NowTimeUnix() + SafeRead::Long(record, "time_remaining"_sym))
{
    if (const Json::Dictionary* const parts = record["reward_breakdown"_sym].AsDictionary())
        for (const auto& [key, records] : *parts)
            breakdowns[std::string(key.Text())] = ReadList(records);
}

std::int64_t RedistributeDef::TimeLeft() const
{
    return endsAt - engine::Utils::NowTimeUnix();
}

const ChestLootList& RedistributeDef::GetBreakdown(std::string_view lootKey) const
{
    // Static, because the caller gets a reference that must outlive this call.
    static const ChestLootList none;
    const ChestLootList* const parts = breakdowns.Find(lootKey);
    return parts ? *parts : none;
}

RedistributeDef* UserRedistributeHandler::GetHeroRedistribute(std::int32_t heroID) const
{
    RedistributeDef* const offer = offers.Get(heroID);
    return offer && offer->TimeLeft() > 0 ? offer : nullptr;
}

void UserRedistributeHandler::ReadData(const Json& details)
{
    if (!details.Has("redistribute_hero"_sym))
        return;
    // The reading replaces the whole set, so a hero whom it doesn't name loses his offer, and
    // offers handed out earlier are no longer held here.
    offers.Clear();
    for (const auto& [hero, record] : SafeRead::DictIntObj(details, "redistribute_hero"_sym))
        offers[hero] = New<RedistributeDef>(*record);
}

void UserRedistributeHandler::RefreshRedistribute(Callback<void()> done)
{
    ServerRequests::Instance().RefreshRedistribute(Bind(this, [this, done](const Json& answer) {
        if (!SafeRead::Bool(answer, "success"_sym))
            return;
        ReadData(answer);
        done();
    }));
}

void UserRedistributeHandler::ClaimRedistribute(RedistributeDef& offer, Callback<void()> done)
{
    // The hero's ID is copied into the callback, since a refresh may drop the offer before the
    // answer comes.
    ServerRequests::Instance().RedistributeHero(
        offer.HeroID, offer.ID, Bind(this, [this, hero = offer.HeroID, done](const Json& answer) {
            if (!SafeRead::Bool(answer, "success"_sym))
                return;
            // The offer goes before the answer's actions are read and `done` runs, so neither
            // finds it still claimable.
            offers.Remove(hero);
            ParentUser().ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
            done();
        }));
}

}
