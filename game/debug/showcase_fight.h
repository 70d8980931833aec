#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/quad.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class HeroRings;

// Seven heroes and four monsters on a road, with all that a battle shows: blows, projectiles, health, numbers and gold.
// Nobody wins.
class ShowcaseFight : public engine::Drawable
{
public:
    explicit ShowcaseFight(float spread); // the road grows with the screen, the figures don't

    void NextAttack();
    void Strike(engine::Drawable& hero);
    void StrikeTogether();

    Callback<Quad(std::string_view hero)> DamageOf;
    Callback<void(engine::Drawable& hero)> OnClicked;
    Callback<void(Quad)> OnGold; // when it has reached the counter
    Vector2 GoldCounter; // on the screen

private:
    struct Fighter {
        Ref<engine::Drawable> figure;
        Ref<HeroRings> rings;
        float rest = 0; // seconds since the last blow
    };
    struct Foe {
        Ref<engine::Drawable> figure;
        Ref<MonsterHealthBar> bar;
    };

    void Update(float elapsed);
    void Clicked(engine::Drawable& hero) { OnClicked(hero); }
    void Blow(engine::Drawable& hero);
    void Hit(Foe&, Quad damage);
    void ShowNumber(Vector2, Quad);
    void DropGold(Vector2, Quad);
    void FlyToCounter(Ref<engine::Drawable> coin, Quad worth);

    std::vector<Fighter> heroes;
    std::vector<Foe> foes;
    std::size_t turn = 0;
};

}
