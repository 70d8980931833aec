#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/campaign_map/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Leads to another map of the campaign. Small marks tell of the adventures that are still to be done there.
class AlternateMapDisplay : public engine::Drawable
{
public:
    static constexpr float FixedWidth = 276;
    static constexpr float FixedHeight = 245;

    AlternateMapDisplay();
    // Offers the map that comes so many places after the active one.
    void Init(CampaignDef&, QuellaneGameInstance&, const MapDef* active, std::size_t next);
    void FitScreen(float scale); // the button keeps its size, and texts stay readable
    void OnGoClicked();
    Callback<bool()> CanGo;
    Callback<void(CampaignDef&, const MapDef*)> GotoNewMap;

private:
    void ShowHint(QuellaneGameInstance&, bool isFirst);
    void PlaceHint();
    void ShowMarks(QuellaneGameInstance&);

    Ref<engine::Drawable> nameText;
    Ref<engine::UniformScaledGraphic> minimap;
    Ref<engine::Drawable> goButton; // a prompt on consoles
    std::vector<Ref<engine::Drawable>> marks;
    Ref<AlternateMapDisplayNotification> hint;
    Ref<CampaignDef> campaign;
    const MapDef* map = nullptr;
    float textScale = 1;
};

}
