#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class DistractionController : public base::Object
{
public:
    explicit DistractionController(Area&);
    const std::vector<Ref<Distraction>>& ActiveDistractions() const;
    void ClickRandomDistraction();
    void AddDistractionsFromEffect(EffectKeyHandler&, std::vector<std::int32_t> ids);
    void RemoveDistractionsFromEffect(EffectKeyHandler&);
    void DistractionSpotAvailable(BackgroundDistractionContainer&);
    void Init(std::span<const BackgroundDistractionDef>);
    void Update(float elapsed);
    void Clear(bool clearingController);
};

}
