#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Stacks of hype, from his fellows, the monsters and his own solo. He has an ability for each of these; without it the
// part is 0.
class ThoskHypeHandler : public BaseActiveEffectKeyHandler
{
public:
    static void PlaySolo(Hero*);

    static std::int32_t GetBackupSingerStacks(Hero*);
    static std::int32_t GetCreamOfTheCropStacks(Hero*);
    static std::int32_t GetCriticalMomentNumMonstersOnScreen(Hero*);
    static std::int32_t GetCriticalMomentStacks(Hero*);
    static std::int32_t GetInspiredBardStacks(Hero*);
    static std::int32_t GetRallyChordSecondsSinceLastKill(Hero*);
    static std::int32_t GetRallyChordStacks(Hero*);

protected:
    void AddEffect() override;

private:
    enum Part { RallyingChord, InspiredBard, CriticalMoment, BackupSinger, CreamOfTheCrop, Solo, PartCount };

    bool Has(Symbol ability) const;
    EffectStacks* Hype() const; // or none
    void Put(Part, std::int32_t);
    void AddUp();
    static std::int32_t Get(Hero*, Part);
    void HypeChanged();
    void AbilitiesChanged();
    void Update(float elapsed);
    void UpdateRallyingChord(float elapsed);
    void MonsterKilled();
    void AttackEnded(ActiveCampaignData&, Hero&);
    void CountAttackers();
    void RallyingChordChanged();
    void HeroesMoved();
    void DamagesChanged() { comparesDamages = true; }
    void CompareDamages();
    void MonstersChanged();
    void SoloEnds() { Put(Solo, 0); }

    std::array<std::int32_t, PartCount> parts{};
    float secondsSinceKill = 0; // at most `drought`
    Set<Weak<Hero>> attackers; // since the drought began
    bool comparesDamages = false; // in the next pass: they change often
    engine::SimpleTimer soloTimer;
    Weak<OverlayGraphic> overlay;
};

}
