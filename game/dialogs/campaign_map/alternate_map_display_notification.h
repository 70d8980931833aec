#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A hint beside the box of another map that there is more to do; an arrow bounces towards the box. Once for each
// campaign.
class AlternateMapDisplayNotification : public engine::Drawable
{
public:
    AlternateMapDisplayNotification();
    void Show(const CampaignDef&);
    void Hide(const CampaignDef&); // for good
    bool HasShown(const CampaignDef&) const;
    float TotalWidth() const { return totalWidth; }

private:
    void PulseOut();
    void PulseIn();
    void MoveArrow(float by);

    Ref<engine::Drawable> arrow;
    float arrowStartX = 0;
    float arrowWay; // how far it bounces
    float totalWidth = 0;
    engine::SimpleTween bounce;
    Set<std::int32_t> shownCampaigns;
    bool showing = false;
};

}
