#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/campaign_map/forward.h"
#include "game/names.h"

namespace game
{

// The map round the place of an adventure. It can't be moved.
class ConsoleAdventureMapPanel : public engine::Drawable
{
public:
    ConsoleAdventureMapPanel();
    // Loads the map anew only for another adventure.
    void Init(QuellaneGameInstance& party, AdventureDef& adventure, std::span<const Ref<CampaignDef>> campaigns);
    void Layout(std::int32_t width, std::int32_t height);

private:
    void ShowPlace();

    const Ref<engine::Drawable> frame;
    const Ref<CampaignMapDisplay> map;
    const LocationDef* place = nullptr;
    std::int32_t shownAdventure = 0;
};

}
