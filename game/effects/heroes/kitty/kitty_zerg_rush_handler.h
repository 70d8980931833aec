#pragma once

#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Sends small creatures from the right, again and again. Each runs to a hero and does to him what the key says.
class KittyZergRushHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override { RemoveAll(); }

private:
    struct Zergling {
        FormationSlot* target = nullptr;
        Vector2 start;
        float seconds = 0; // on its way
        Ref<engine::Drawable> node; // none in headless parties
    };

    void Spawn();
    void Update(float elapsed);
    bool Run(Zergling&, float elapsed) const; // whether it has arrived
    void RemoveAll();

    float moveTime = 0; // seconds
    std::vector<Ref<EffectDef>> impact;
    engine::SimpleTimer spawnTimer;
    std::vector<Zergling> zerglings;
};

}
