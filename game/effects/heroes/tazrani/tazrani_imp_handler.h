#pragma once

#include "game/battle/heroes/held_attack.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class CompanionWay;

// Two imps accompany the hero, as companions of her figure, and attack on their own: Zibbet and one of three others who
// take turns. One ultimate summons them, the next one sends the other imp to a monster, where it explodes.
class TazraniImpHandler : public BaseActiveEffectKeyHandler
{
public:
    static constexpr std::int32_t Zibbet = 0, First = 1, Last = 3; // companions

    struct Sacrifice {
        HeldAttack Attack;
        Ref<MonsterTarget> Target;
        float Speed = 0; // hundreds of units a second
        float ExplodeDistance = 0;
        float Radius = 0; // of the explosion
        Callback<void()> Done; // once, in any case
    };

    const Set<std::int32_t>& ActiveImps() const { return out; }
    void SetSacrificeUltimate(); // makes the sacrifice the next ultimate, after its cooldown
    void SummonImpsSoon();
    void SacrificeOtherImp(const Sacrifice&);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Flight;
    using Way = CompanionWay;

    void Summon(Way);
    void Dismiss(Way);
    void Appear(std::int32_t imp, Way);
    void Leave(std::int32_t imp);
    void Vanish(std::int32_t imp);
    FormationCharacter* Figure(std::int32_t imp) const; // or none
    void SetScale(std::int32_t imp, float factor); // on the size that her definition gives it
    void ResetCooldown(std::int32_t ultimate);
    void Update(float elapsed);
    void LetAttack(std::int32_t imp, float elapsed);
    void Fly(float elapsed);
    void Explode(Vector2 center);
    void ShowExplosion(Vector2 center);
    void AreaChanged();
    void EndFlight();
    void CountSacrifice();
    void AliveChanged();
    void SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void AdventureReset();
    void UpdateSummonCooldown();

    Set<std::int32_t> out;
    Set<std::int32_t> leaving; // imps that are leaving
    bool summoned = false;
    std::int32_t other = First; // the imp beside Zibbet
    std::int32_t next = First;
    Dictionary<std::int32_t, float> cooldowns; // seconds
    Ref<Effect> sacrificeIsNext; // sets the ultimate
    Ref<Flight> flight;
    double now = 0; // seconds of the party's time
    Dictionary<std::int32_t, double> sacrificed; // when
};

}
