#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/display_tree.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/visuals/movement/line_movement.h"

namespace game
{

// Pesk's ultimate calls Selvhara to his side for a while. Meanwhile the keys of "buff_indicies" count, and his base
// attack deals more. It also counts the areas that the party completes while it has enough heroes of a kind.
class PeskSelvharaHandler : public BaseActiveEffectKeyHandler
{
public:
    PeskSelvharaHandler() : move(true) { }
    static bool IsSelvharaActive(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void SlotChanged(ActiveCampaignData&, Hero&);
    void HeroesLeave() const;
    void HeroesArrive() const;
    Vector2 BesideHim() const;
    void Call();
    void Follow();
    void Stay();
    void Leave();
    void Vanish();

    void AreaCompleted();
    void OfflineAreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t total);
    void CountAreas(std::int32_t);
    std::int32_t CountHeroes() const;

    Ref<engine::Drawable> selvhara; // none while she is away
    LineMovement move;
    engine::SimpleTimer visit;
};

}
