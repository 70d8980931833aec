#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/drawable_button.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/foundation/quad.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "game/app/game_manager.h"

namespace game
{

using engine::Quad;

class ShowcaseFight;

// A small fight that never ends, with everything that the game stands on: places, figures, texts, buttons, a list, a
// map, a text field, sounds. It is where one looks first when something seems broken.
class Showcase : public GameManager
{
public:
    explicit Showcase(std::string server) : server(std::move(server)) { }

    void GameUpdate() override;
    void Gui() override;

protected:
    void StartGame() override;
    void ResolutionChanged() override;

private:
    // A hero in the bar, who can be taught.
    struct Card : base::Object {
        Card(Showcase& showcase, const char* hero, Quad cost, float x, float y);
        void LevelUp();
        void Learn(std::int32_t toLevel, Quad nextCost);

        Showcase& showcase;
        const char* hero;
        std::int32_t level = 0;
        Quad cost;
        base::Ref<engine::Drawable> levelText;
        base::Ref<engine::DrawableButton> button;
    };

    void Build();
    void MakePlace();
    void MakeFight();
    void MakeTop();
    void MakeList();
    void MakeBar();
    void MakeMap();

    void HeroClicked(engine::Drawable& hero);
    void NextAttack();
    void SetGold(Quad to);
    void ListTurned(engine::Drawable& frame, float by);
    void Say(std::string_view text);

    std::string server;
    std::string typed;
    bool started = false;
    base::Ref<ShowcaseFight> fight;
    std::vector<base::Ref<Card>> cards;
    engine::SimpleTimer attacks;
    Quad gold = 400;
    base::Ref<engine::Drawable> goldText;
    base::Ref<engine::Drawable> answer;
    base::Ref<engine::ScrollBar> bar;
    base::Ref<engine::Drawable> mapWindow;
    base::Ref<engine::PanZoomContainer> map;
};

}
