#pragma once

#include "game/effects/heroes/tovra/tovra_painter.h"

namespace game
{

class TovraSecondaryColour;

// The hero grows stronger with each stroke in an area, separately by those on bosses. Abilities of their own add
// colours by chance: green ones spread damage and paint, blue ones stun.
class TovraPaintThemRedHandlerV2 : public TovraPainter
{
protected:
    void AddEffect() override;
    const Look& GetLook() const override;
    void Paint(Monster&) override;
    void StrokesChanged(Monster&, std::int32_t change) override;
    void ForgetHits() override;
    void AttackEnded() override;
    void HitDirectly(Monster&, HeroAttackInstance&) override;
    void Damaged(Monster&, HeroAttackInstance&, Quad) override;

private:
    EffectStacks* StrokesOnMonsters() const; // since the area began; or none
    EffectStacks* StrokesOnBosses() const;
    void PaintBy(const TovraSecondaryColour*, PaintColor, Monster&);
    void AreaChanged();
    void OfflineAreaSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void OfflineAreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);

    std::int32_t newMonsters = 0; // in this attack, as is the next
    std::int32_t newStrokes = 0;
    Set<Weak<HeroAttackInstance>> splashes; // attacks whose damage is to come
};

}
