#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Raises the dead at a steady rate. They walk off to the right, each with an aura that hurts the monsters around it.
// Under the symbol of the hero's ultimate they rise in pairs.
class VorzakRiseMyMinionsHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    static float GetBuffedSpawnRate(Hero*); // seconds between two; 0 without the ability
    static std::int32_t GetActiveZombieCount(Hero*); // 0 without the ability

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Minion {
        Vector2 start;
        float age = 0; // seconds
        Vector2 place;
        Ref<engine::Drawable> body; // none in headless parties
        Ref<engine::Drawable> aura; // none in headless parties
    };

    void SpawnRateKeyChanged(EffectKeyCollection&, EffectKey&);
    void UpdateSpawnRate(const EffectKey* changed = nullptr);
    void Raise();
    void RaiseOne();
    void CountChanged();
    void StrikeWithAuras();
    void Update(float elapsed);
    void Walk(float elapsed);
    Vector2 EndOfWay(const Minion&) const;
    void Show(Minion&) const;
    void ShowStep(const Minion&) const;
    void ShowTransition() const;
    static void Hide(const Minion&);
    void SymbolSummoned(ActiveCampaignData&, float seconds);
    void ShowSymbol(float elapsed);
    void HideSymbol();
    void TransitionStarts(ActiveCampaignData&, AreaLevel& next);

    float auraRadius = 0;
    float auraScale = 1;
    float baseSpawnRate = 0; // seconds
    float minSpawnRate = 0; // seconds
    float spawnRate = 0; // seconds
    float walkTime = 0; // seconds
    engine::SimpleTimer spawnTimer;
    engine::SimpleTimer auraTimer;
    engine::SimpleTimer symbolTimer;
    std::vector<Minion> minions;
    bool inLowerHalf = false; // the half in which the last minion rose
    float transitionDirection = 1; // −1: the heroes go back
    Ref<engine::Drawable> symbol; // or none
    float symbolAge = 0;
};

}
