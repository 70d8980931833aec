/*
 * Shows randomly picked figures over a still background and lets the pointer move them.
 * CreateFigures runs once on construction and again on a click of the button, and adds to what is
 * there through AddFigure, which hooks MouseDown of the new figure to Grab. From then on Drag
 * follows the mouse until Drop unhooks both handlers. Resize sets the one scale that both layers
 * share, and Grab and Drag divide by it to turn pointer positions into layer coordinates.
 */
#include "game/app/sticker_screen.h"

#include "engine/app/screen_controller.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"

namespace game
{

using engine::Drawable;
using engine::MouseUpdater;

namespace
{

constexpr std::size_t figuresEach = 6;
// Unscaled layer coordinates: heroes land between 200 and 960, monsters between 1160 and 1920.
constexpr float heroesFrom = 200, monstersFrom = 1160, roomEach = 760;
constexpr float top = 450, bottom = 790;

Ref<Drawable> AddLayer(Drawable& to)
{
    const Ref<Drawable> layer = New<Drawable>();
    to.addChild(layer);
    return layer;
}

}

void StickerScreen::Toggle(OstvarsGameController& controller)
{
    if (auto* const shown = dynamic_cast<StickerScreen*>(controller.GetGame().GetScreenController().ActiveScreen())) {
        // The pointer owns nothing, so the screen is hidden before Remove, which may let go of the
        // last reference to it.
        shown->Hide();
        controller.Lingering().Remove(shown);
        return;
    }
    const auto screen = New<StickerScreen>(controller);
    controller.Lingering().Add(screen);
    screen->Show();
}

// Members are initialised in the order the header declares them, so the background is added before
// the figures, and both before the labels and the button.
StickerScreen::StickerScreen(OstvarsGameController& controller)
    : GameScreen(controller.GetGame(), controller.GetGame().GetScreenController()),
      background(AddLayer(*this)),
      figures(AddLayer(*this)),
      title(engine::AddLabel(*this, game::Text("STICKERSCREEN_ENCOUNTER_CREATER_TEXT"_sym, "Encounter Creater:"),
          "Zhavarr36", {.outlined = true})),
      instruction(engine::AddLabel(*this,
          game::Text(
              "STICKERSCREEN_DRAG_THE_TEXT"_sym, "Drag the valdruns and monsters around to make a cool encounter!"),
          "Zhavarr16", {.outlined = true})),
      ageNote(engine::AddLabel(*this,
          game::Text("STICKERSCREEN_YOU_MUST_TEXT"_sym, "You must meet the age requirements to play the full game."),
          "Zhavarr18", {.outlined = true})),
      moreFigures(engine::AddButton(
          *this, "Button_SimpleGreen", game::Text("STICKERSCREEN_MORE_ELEMENTS_TEXT"_sym, "More Elements"), {120, 40}))
{
    SetName("Sticker Screen");
    // The first background defined is used, so the list must not be empty.
    const BackgroundDef& place = *OstvarsGameDataSet::Instance().BackgroundDefines().front();
    for (const std::int32_t layer : {place.FarGraphicID, place.MidGraphicID, place.NearGraphicID}) {
        const auto picture = New<Drawable>();
        picture->LoadFromGraphicID(layer);
        background->addChild(picture);
    }
    background->SetMouseEnabled(false);
    background->SetMouseChildren(false);
    // AddFigure and Drag keep Z equal to Y, so the depth of a figure follows its height on the
    // screen.
    figures->SetContainerSortMode(SortMode::Z);
    moreFigures->OnClick.Add(Bind<&StickerScreen::CreateFigures>(this));
    title->SetPosition({15, 15});
    instruction->SetPosition({title->X(), title->Y() + title->TextHeight() + 5});
    CreateFigures();
}

// --- Figures

void StickerScreen::CreateFigures()
{
    // Nothing is removed first, so a click adds up to six heroes and six monsters more. Heroes
    // differ within one call, as they come from a shuffled copy; monsters are drawn one by one and
    // may repeat.
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<HeroDef*> heroes(definitions.HeroDefines().begin(), definitions.HeroDefines().end());
    engine::Utils::Shuffle(heroes);
    // Without the minimum a list of four heroes would grow to six, with two null pointers at its
    // end.
    heroes.resize(std::min(heroes.size(), figuresEach));
    for (const HeroDef* const hero : heroes)
        AddFigure(hero->Graphic, heroesFrom);
    for (std::size_t i = 0; i < figuresEach; ++i)
        if (const auto monster = engine::Utils::GetRandom(definitions.MonsterDefines()))
            AddFigure((*monster)->Graphic, monstersFrom).SetScaleX(-1); // looks at the heroes
    // Older figures start again too, so that old and new ones begin together.
    for (Drawable* const figure : figures->GetAllChildren())
        figure->gotoAndPlay(0);
}

Drawable& StickerScreen::AddFigure(std::int32_t graphicID, float left)
{
    const auto figure = New<Drawable>();
    figure->LoadFromGraphicID(graphicID);
    // Whole numbers only: a random 0.5 gives 450 + 170 = 620.
    const float y = top + std::floor(engine::Utils::RandomFloat() * (bottom - top));
    figure->SetPosition({left + std::floor(engine::Utils::RandomFloat() * roomEach), y});
    figure->SetZ(y);
    figure->Events().MouseDown.Add(Bind<&StickerScreen::Grab>(this));
    figures->addChild(figure);
    return *figure;
}

void StickerScreen::Grab(Drawable& figure)
{
    // Ends a drag that is still open, so that the handlers are not hooked twice. It clears dragged
    // and so has to come before the next line.
    Drop();
    dragged = &figure;
    // With a scale of 2, a pointer at (600, 900) is (300, 450) in the layer; a figure at (320,
    // 500) then has a grip of (20, 50), which Drag adds back so that it doesn't jump to the
    // pointer.
    grip = figure.Position() - MouseUpdater::Instance().MousePos / scale;
    MouseUpdater::Instance().MouseMove.Add(Bind<&StickerScreen::Drag>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&StickerScreen::Drop>(this));
}

void StickerScreen::Drag(Vector2 pointer)
{
    // The reference is weak and may have become empty since Grab.
    if (!dragged)
        return;
    dragged->SetPosition(grip + pointer / scale);
    dragged->SetZ(dragged->Y());
}

void StickerScreen::Drop()
{
    dragged = nullptr;
    MouseUpdater::Instance().MouseMove.Remove(Bind<&StickerScreen::Drag>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&StickerScreen::Drop>(this));
}

// --- Display

void StickerScreen::Resize(std::int32_t width, std::int32_t height)
{
    GameScreen::Resize(width, height);
    const Vector2 screen{float(width), float(height)};
    // The larger ratio makes the layers cover the screen both ways: of 1.5 and 1.2 it takes 1.5,
    // and what sticks out is lost. Labels and button keep their size.
    scale = std::max(screen.x / GameSettings::DefaultScreenWidth, screen.y / GameSettings::DefaultScreenHeight);
    background->SetScale(scale);
    figures->SetScale(scale);
    ageNote->SetPosition(screen - Vector2{ageNote->TextWidth(), ageNote->TextHeight()} - Vector2{20, 20});
    moreFigures->SetPosition({15, screen.y - moreFigures->Height() - 15});
}

}
