/*
 * Moves one point across the field by elapsed time and hits the monsters it has passed. For the
 * first second the point goes from beside the figure to the start of its path, then for three
 * seconds it sweeps to beyond the right edge. The graphic merely follows, so headless parties get
 * the same hits.
 */
#include "game/visuals/characters/heroes/bazzoon_ultimate_tornado.h"

#include "engine/display/node/drawable.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float growTime = 1, sweepTime = 3; // seconds

class Tornado : public BazzoonSpell
{
public:
    Tornado(HeroAttackInstance& attack, Vector2 figure, Quad damage)
        : BazzoonSpell(attack, "tornado_data"_sym, damage),
          origin(figure + Vector2{50, -70}),
          begin{figure.x + 200, height},
          end{static_cast<float>(Party().PlayAreaRect().PlayAreaRight()) + 300, height}
    {
        if (!IsDrawn())
            return;
        node = New<engine::Drawable>(22059);
        node->SetMouseEnabled(false);
        node->gotoAndPlay(0);
        Place(origin, 0.1f);
        Show(*node, Party().GameScreen().CharacterLayer());
    }

protected:
    void Update(float elapsed) override
    {
        constexpr float waves = 2, waveHeight = 50;
        if (passed == 0)
            BringWeather("rain_effect"_sym, WeatherType::Rain);
        passed += elapsed;
        if (passed < growTime) {
            // Quadratic, for a slow start: after 0.5 seconds a quarter of the way is done, at a
            // quarter of the smallest size.
            const float part = passed / growTime * passed / growTime;
            return Pass(Lerp(origin, begin, part), smallest * part);
        }
        // After 2.5 seconds this is 0.5: halfway along, at size 2.25, with the first of the two
        // waves just completed.
        const float part = std::min(1.f, (passed - growTime) / sweepTime);
        Pass(Lerp(begin, end, part) + Vector2{0, waveHeight * std::sin(2 * std::numbers::pi_v<float> * waves * part)},
            std::lerp(smallest, 3.5f, part));
    }

private:
    void Pass(Vector2 place, float size)
    {
        if (node)
            Place(place, size);
        const ActiveMonstersLoop loop(Party().GetArea());
        for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
            if (monster->IsAlive() && !monster->CurrentlyStatic() && monster->X() < place.x
                && pushed.Add(Weak<Monster>(monster))) {
                Give("knockback_effect"_sym, monster); // first, so that it also counts for the damage
                Strike(*monster);
            }
    }
    void Place(Vector2 place, float size)
    {
        node->SetXYUnrounded(place);
        // Depth follows y, so the wave also moves it before or behind others.
        node->SetZ(place.y);
        node->SetScale(size);
    }

    static constexpr float height = 650, smallest = 1;
    const Vector2 origin, begin, end;
    float passed = 0; // seconds
    Set<Weak<Monster>> pushed;
    Ref<engine::Drawable> node; // none in headless parties
};

}

void FormationCharacterAnimationBazzoonUltimateTornado::Cast()
{
    const auto tornado = New<Tornado>(*attackInstance, character->Position(), dmg);
    WaitFor(*tornado);
    tornado->Begin(growTime + sweepTime, AftermathLimit::Adventure);
}

}
