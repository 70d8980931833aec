#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class CompanionWay;

// The figure beside Obrix. It comes and goes with her life, and shows how she fares. Owned by her handler.
class ObrixEcho : public base::Object
{
public:
    enum class Mood { Wander, Alert, Focus, Cautious }; // in the order of its sequences

    explicit ObrixEcho(Hero& obrix);
    void Appear(CompanionWay);
    void Leave();
    void Vanish(); // at once
    void End(); // with the ability
    void PlayColors(); // while the party walks on
    void Update(float elapsed, Mood);

private:
    FormationCharacter* Figure() const; // or none
    void SetMood(FormationCharacter&, std::optional<Mood>);
    static void ShowSequence(FormationCharacter&, std::int32_t);
    void WanderOn(FormationCharacter&);
    void ShowSparks(FormationCharacter&, float rate);
    void RemoveSparks();

    Hero& obrix;
    const Ref<ParticleSystem> sparks;
    std::optional<Mood> mood; // none while all walk on
    bool isHere = false;
    bool wanders = false;
    std::optional<float> colorTime; // seconds of the present one
};

}
