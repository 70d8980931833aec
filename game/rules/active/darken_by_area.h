#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Darkness over the formation that grows with the areas. Heroes with certain effects stand in a light.
class DarkenByArea : public base::Object, public IActiveGameChange, public IManualActiveGameChange
{
public:
    explicit DarkenByArea(const Json&); // "darken" is the same everywhere, "darken_by_area" has a beginning and an end

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void HandleAreaChanged(std::int32_t level) override;

private:
    double GetDarkness(std::int32_t level) const; // 0 to 1
    void WatchHeroes();
    void UpdateCutoutSlots();

    std::int32_t startArea = 1;
    std::optional<std::int32_t> endArea; // within the adventure's areas
    std::int32_t everyAreas = 100;
    double baseAmount = 80; // percent
    double growthAmount = 0; // percent
    double maxValue = 80; // percent
    std::vector<Symbol> exceptWithEffects;
    std::string cutoutGraphic;
    bool flicker;
    Vector2 cutoutOffset;
    Vector2 cutoutScale;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
    base::Subscriptions listenToHeroes;
};

}
