#pragma once

#include "game/app/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Marks his favored foes: the monsters with the tags that he has discovered. He begins with one of those that the
// adventure has; his ultimate finds others. The party's statistics keep them, packed as by
// FavoredFoesHandler::TagBitPacker.
class TrabaskinBountyHunterHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDiscoveredFavoredFoes(Hero*); // both empty without the ability
    static std::string GetUndiscoveredFavoredFoes(Hero*); // foes that the adventure has
    static std::int32_t GetFavoredFoeCount(Hero*); // 0 without the ability
    static std::uint64_t GetCurrentFavoredFoes(QuellaneGameInstance&); // packed tags

protected:
    void AddEffect() override;

private:
    std::uint64_t FindTagsOfAdventure() const;
    void Scanned(ActiveCampaignData&, std::uint64_t tags);
    void Discover(std::uint64_t tags); // new ones
    void TellCount();
    void MarkFoes();

    std::uint64_t tagsOfAdventure = 0;
    std::uint64_t marked = 0;
};

}
