#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class SkovvalKobold {
    Benched = -1,
    All,
    Vlorp,
    Tribb,
    Ozzel,
    PleaseStandByVlorp,
    PleaseStandByTribb,
    PleaseStandByOzzel
};

// Skovval fights with three kobolds. His column decides which of them is in charge: that one gives its buff, and he
// gets its figure and its ultimate. Other keys on him add to it: the other two may stand by with buffs of their own,
// heroes of a kind or beside him may strengthen his.
class SkovvalTeamworkHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

    SkovvalKobold TopKobold() const { return top; }
    std::int32_t GetAdjacentValdruns() const;
    Quad GetCarefullyBalancedBuffAmount() const;
    std::string GetStyledTopKoboldName() const;
    std::int32_t GetValdrunCountForHelloFellowHumans() const;
    static std::int32_t GetBackColumns(const Formation&);
    static std::int32_t GetFrontColumns(const Formation&);
    static std::int32_t GetMiddleColumns(const Formation&);
    static std::int32_t GetLawfulValdrunsCount(const Formation&);
    static std::int32_t GetUnaffiliatedValdrunsCount(const Formation&);
    // "none" without heroes; and its count. Skovval himself never counts.
    static std::pair<Symbol, std::int32_t> GetMostPopulousRace(const Formation&);
    static std::string DescribeRace(Symbol race, std::int32_t count);
    static std::string IsInactive(IEffectSource*, OstvarsGameController*, SkovvalKobold); // empty while active
    // Counts the areas that the party has passed with each kobold.
    static void CountAreas(ActiveCampaignData&, const AreaLevel& from, const AreaLevel& to);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class Buff;

    EffectKey* Upgrade(Symbol key) const; // on him, or none
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void Place();
    void ChooseTop();
    bool Helps(SkovvalKobold) const;
    void BeginBuffs();
    void UpgradeChanged(EffectKeyCollection& holder, EffectKey&);
    void AmountChanged(EffectKeyCollection& holder, EffectKey&);
    void CountFellows();
    void CountNeighbors();
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);

    SkovvalKobold top = SkovvalKobold::Benched;
    bool isSecondVersion = false; // Ozzel reaches further
    std::vector<Ref<Buff>> buffs;
    engine::SimpleTimer untilBuffs;
};

}
