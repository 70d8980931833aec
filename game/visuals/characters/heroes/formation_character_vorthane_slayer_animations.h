#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// Vorthane dashes to a place on the battlefield, where he becomes the slayer; or changes back there and dashes home.
class FormationCharacterVorthaneSlayerAnimations : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    // `change` gives him the other figure. `done` comes in any case; `change` doesn't if he is interrupted before.
    void TransformInStart(Vector2 place, Callback<void()> change, Callback<void(bool finished)> done);
    void TransformOutStart(Vector2 place, Callback<void()> change, Callback<void(bool finished)> done);

    // In a tenth of a second, with a streak behind him. The result ends it early.
    static FormationCharacterAnimation& Dash(FormationCharacter&, Vector2 to, Callback<void()> arrived);

protected:
    void Deactivate(bool finished) override;

private:
    void Begin(Callback<void()> change, Callback<void(bool finished)> done);
    void DashTo(Vector2, Callback<void()> arrived);
    void Play(std::int32_t sequence, void (FormationCharacterVorthaneSlayerAnimations::*next)(),
        engine::Drawable::PlayMode = engine::Drawable::PlayMode::Forwards);
    void ChangeIn();
    void ChangeOut();
    void DashHome();
    void Finish() { Complete(); }

    Callback<void()> change;
    Vector2 place;
    std::int32_t attacking = 0; // token: nothing else moves him meanwhile
    Weak<FormationCharacterAnimation> dash;
};

}
