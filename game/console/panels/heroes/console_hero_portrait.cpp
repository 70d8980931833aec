/*
 * Fills a selector row with a hero's portrait and name, and hangs a drawable in it that keeps the
 * portrait and its effects current. The portrait handler calls back into that drawable, either to
 * set the row's picture or to fit an overlay to it.
 */
#include "game/console/panels/heroes/console_hero_portrait.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/heroes/hero.h"
#include "game/console/menu/console_selector_row.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/portrait_handler.h"

namespace game
{

namespace
{

// Goes with the row's hero.
class Overlays : public engine::Drawable
{
public:
    explicit Overlays(engine::UniformScaledGraphic& portrait)
        : portrait(portrait),
          handler(New<PortraitHandler>(portrait, *this, Bind<&Overlays::Place>(this), Bind<&Overlays::ShowHero>(this),
              Bind<&Overlays::Place>(this)))
    {
    }
    void Init(QuellaneGameInstance& party, Hero& hero) { handler->Init(&party, &hero); }

private:
    void ShowHero(Hero& hero, engine::GraphicDef*) { portrait.SetGraphicByID(hero.HeroPortraitGraphic()); }
    void Place(engine::Drawable& overlay)
    {
        const Vector2 room{portrait.MaxWidth(), portrait.MaxHeight()};
        // Overlays shrink to the portrait's height but are not enlarged: in a room 80 high, one of
        // 160 by 100 gets scale 0.5 and one of 40 by 40 keeps 1. The 1 in the maximum prevents a
        // division by zero for an empty overlay.
        overlay.SetScale(std::min(1.f, room.y / std::max({overlay.BaseWidth(), overlay.BaseHeight(), 1.f})));
        overlay.SetPosition(portrait.Position() + room / 2);
    }

    engine::UniformScaledGraphic& portrait;
    const Ref<PortraitHandler> handler;
};

}

void ShowHeroIn(ConsoleSelectorRow& row, QuellaneGameInstance& party, Hero& hero, std::optional<std::string> prompt)
{
    row.Init({.GraphicID = hero.HeroPortraitGraphic(), .Name = hero.Def().Name(), .Prompt = std::move(prompt)});
    const auto overlays = New<Overlays>(row.Picture());
    row.Extra = overlays;
    row.addChild(overlays);
    // Comes last, when the picture has its graphic and the overlays hang in the row, because Place
    // measures the picture.
    overlays->Init(party, hero);
}

}
