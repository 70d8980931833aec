/*
 * Keeps a growing set of monster tags as bits in a statistic of the party and begins an effect for
 * each tag in it. When the ability starts with an empty set, it draws one tag from the monsters of
 * the current adventure; later tags come in through the scan event. Discover writes the statistic,
 * while TellCount and MarkFoes read it back, so Discover has to run first. The static questions
 * read the same statistic.
 */
#include "game/effects/heroes/trabaskin/trabaskin_bounty_hunter_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

std::string Describe(std::uint64_t tags)
{
    std::vector<Symbol> names = FavoredFoesHandler::TagBitPacker().UnpackFlags(tags);
    if (names.empty())
        return Text("none"_sym, "None");
    // Sorted by the tag's own name, not by the translated text, so the order is the same in every
    // language.
    std::ranges::sort(names, {}, &Symbol::Text);
    std::vector<std::string> texts;
    for (const Symbol name : names)
        texts.push_back(Text(Symbol(base::Concat("enemy_tag_", name)), engine::Utils::Capitalized(name.Text())));
    return base::Join(texts, ", ");
}

}

void TrabaskinBountyHunterHandler::AddEffect()
{
    // Found once at the start; the first draw and the list of undiscovered foes both rely on it.
    tagsOfAdventure = FindTagsOfAdventure();
    // Nothing is marked yet in this run, so MarkFoes begins the effects of all tags the party
    // already has.
    marked = 0;
    // A party that has tags keeps them and draws no other. If the adventure has no tags there is
    // nothing to draw from, and the set stays empty until a scan.
    if (GetCurrentFavoredFoes(*gameInstance) == 0 && tagsOfAdventure != 0) {
        const engine::BitPacker<Symbol>& packer = FavoredFoesHandler::TagBitPacker();
        Discover(packer.PackFlags(std::array{engine::Utils::GetRandomElement(packer.UnpackFlags(tagsOfAdventure))}));
        TellCount();
    }
    MarkFoes();
    listen(campaignEvents->TrabaskinFavoredFoeScanned, Bind<&TrabaskinBountyHunterHandler::Scanned>(this));
}

std::uint64_t TrabaskinBountyHunterHandler::FindTagsOfAdventure() const
{
    OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const AdventureDef* const adventure = activeCampaign->CurrentObjective();
    // A set, because areas of one adventure may share monsters. Each is then looked up once.
    Set<std::int32_t> monsters;
    // Without a current objective no area matches, and the result is 0.
    for (const AreaDef* const area : definitions.AreaDefines())
        if (adventure && area->AreaSetID == adventure->AreaSetID)
            for (const std::int32_t id : area->UsualMonsters())
                monsters.Add(id);
    std::uint64_t tags = 0;
    for (const std::int32_t id : monsters)
        if (const MonsterDef* const monster = definitions.GetMonsterDefByID(id))
            tags = FavoredFoesHandler::TagBitPacker().AddFlagsToPack(tags, monster->Tags());
    return tags;
}

void TrabaskinBountyHunterHandler::Scanned(ActiveCampaignData&, std::uint64_t tags)
{
    // Only the tags the party lacks: scanning 0110 with 0010 known leaves 0100. If none is left,
    // neither the statistics nor the listeners hear of it.
    const std::uint64_t fresh = tags & ~GetCurrentFavoredFoes(*gameInstance);
    if (fresh == 0)
        return;
    Discover(fresh);
    // Counts tags, not scans, so one scan with two new tags adds 2. The tag drawn at the start
    // isn't counted here.
    StatHandler().AddToStatValue("trabaskin_new_targets_aquired"_sym, std::popcount(fresh), gameInstance);
    TellCount();
    MarkFoes();
}

void TrabaskinBountyHunterHandler::Discover(std::uint64_t tags)
{
    // The old tags are joined in, since setting the value replaces the whole statistic.
    StatHandlerInstanced().SetStatValue(
        "trabaskin_current_bounty_hunter_tags"_sym, GetCurrentFavoredFoes(*gameInstance) | tags);
}

void TrabaskinBountyHunterHandler::TellCount()
{
    campaignEvents->FireTrabaskinFavoredFoeCountChanged(std::popcount(GetCurrentFavoredFoes(*gameInstance)));
}

void TrabaskinBountyHunterHandler::MarkFoes()
{
    const std::uint64_t all = GetCurrentFavoredFoes(*gameInstance);
    // The exchange stores the full set and hands back the former one, so only tags not yet marked
    // remain. With marked 0011 and all 0111 just 0100 gets its effect; without this, each scan
    // would begin the earlier effects again.
    for (const Symbol tag : FavoredFoesHandler::TagBitPacker().UnpackFlags(all & ~std::exchange(marked, all)))
        Begin(EffectDef::GetEffectDefFromString(base::Concat("favored_foe,", tag)), controller->GetArea(),
            {.Owner = hero});
}

// --- Questions of other classes

std::uint64_t TrabaskinBountyHunterHandler::GetCurrentFavoredFoes(QuellaneGameInstance& party)
{
    // The statistic is a Quad, so it is first brought into the range that the cast can hold.
    return static_cast<std::uint64_t>(
        Quad::Clamp(party.StatHandler().GetStatValue("trabaskin_current_bounty_hunter_tags"_sym), 0,
            std::numeric_limits<std::uint64_t>::max()));
}

std::int32_t TrabaskinBountyHunterHandler::GetFavoredFoeCount(Hero* of)
{
    const auto* const hunter = GetHandler<TrabaskinBountyHunterHandler>(of);
    return hunter ? std::popcount(GetCurrentFavoredFoes(*hunter->gameInstance)) : 0;
}

std::string TrabaskinBountyHunterHandler::GetDiscoveredFavoredFoes(Hero* of)
{
    const auto* const hunter = GetHandler<TrabaskinBountyHunterHandler>(of);
    return hunter ? Describe(GetCurrentFavoredFoes(*hunter->gameInstance)) : "";
}

std::string TrabaskinBountyHunterHandler::GetUndiscoveredFavoredFoes(Hero* of)
{
    const auto* const hunter = GetHandler<TrabaskinBountyHunterHandler>(of);
    // The tags of the adventure without the known ones. Tags found elsewhere don't matter here.
    return hunter ? Describe(hunter->tagsOfAdventure & ~GetCurrentFavoredFoes(*hunter->gameInstance)) : "";
}

}
