#pragma once

#include "engine/core/spline_path.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// The dragon flies over the field, breathes lightning on the monsters below, and comes back from behind.
class FormationCharacterAnimationTrevaskUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    class Trail;

    void MakeTrails();
    void RemoveTrails();
    void FlyOff(float part);
    void FlyOn(float part);
    void Return();
    std::int32_t FrameAt(float x) const;
    void Breathe(Vector2 mouth);
    void Strike(Monster&);
    void ShowBreath(Vector2 mouth, std::int32_t frame);

    engine::SplinePath way{10};
    Rect field;
    Rect below; // what the breath has reached in the last step
    Set<Ref<MonsterTarget>> struck;
    std::vector<Ref<Trail>> trails; // none in headless parties
    Ref<LightningEffect> flashes;
};

}
