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
    struct Strokes { // since the area began
        Symbol IndexKey;
        std::int32_t UsualIndex;
        Symbol MaxKey;
        std::int32_t Count = 0;
    };
    void SetCount(Strokes&, std::int32_t);
    void PaintBy(const TovraSecondaryColour*, PaintColor, Monster&);
    void AreaChanged();
    void OfflineAreaSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void OfflineAreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);

    Strokes onMonsters{"monster_stack_index"_sym, 0, "monster_stack_max"_sym};
    Strokes onBosses{"boss_stack_index"_sym, 1, "boss_stack_max"_sym};
    std::int32_t newMonsters = 0; // in this attack, as is the next
    std::int32_t newStrokes = 0;
    Set<Weak<HeroAttackInstance>> splashes; // attacks whose damage is to come
};

}
