/*
 * Covers the right part of the play area with two boxes, a solid black one at the edge and a
 * gradient to its left. Show subscribes to changes of the play area, so that Resize builds both
 * boxes anew each time, and Hide undoes this and forgets the controller. ReadData only stores
 * settings and redraws nothing, so it should come before Show.
 */
#include "game/rules/active/gradient_darkness_overlay.h"

#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

GradientDarknessOverlay::GradientDarknessOverlay()
    : darkness(New<engine::Drawable>()),
      gradient(New<engine::Drawable>())
{
    darkness->SetMouseEnabled(false);
    gradient->SetMouseEnabled(false);
}

void GradientDarknessOverlay::ReadData(const Json& details)
{
    // The data has percentages and the fields have fractions, so 60 is kept as 0.6. The present
    // value is the default, so an absent key changes nothing.
    partOfMonsterArea = SafeRead::Float(details, "percent_of_monster_area"_sym, partOfMonsterArea * 100) / 100;
    partAsGradient = SafeRead::Float(details, "percent_gradient"_sym, partAsGradient * 100) / 100;
    alpha = SafeRead::Float(details, "alpha"_sym, alpha * 100) / 100;
}

void GradientDarknessOverlay::Show(OstvarsGameController& inParty)
{
    // Ends an earlier Show first, or its subscription would stay and Resize would be called twice.
    Hide();
    controller = &inParty;
    controller->PlayAreaRect().OnRectChanged.Add(Bind<&GradientDarknessOverlay::Resize>(this));
    Resize();
}

void GradientDarknessOverlay::Hide()
{
    darkness->RemoveFromParent();
    gradient->RemoveFromParent();
    if (controller)
        controller->PlayAreaRect().OnRectChanged.Remove(Bind<&GradientDarknessOverlay::Resize>(this));
    controller = nullptr;
}

void GradientDarknessOverlay::Resize()
{
    const OstvarsGameScreen& screen = controller->GameScreen();
    const float scale = screen.PlayAreaScale();
    const Rect formation = controller->GetFormation().FormationBounds();
    const auto right = static_cast<float>(controller->PlayAreaRect().PlayAreaRight());
    // A share of the space between the formation and the right edge. With the edge at 1000, the
    // formation ending at 400, a scale of 1 and both parts at 0.5, the width is 300, split into
    // 150 solid and 150 gradient.
    const float width = partOfMonsterArea * (right - (formation.x + formation.width)) / scale;
    const auto height
        = static_cast<std::int32_t>(static_cast<float>(engine::EngineSettings::Instance().ScreenHeight) / scale);
    const auto darkWidth = static_cast<std::int32_t>(width * (1 - partAsGradient));
    const auto gradientWidth = static_cast<std::int32_t>(width * partAsGradient);
    darkness->Sprite().SetAsBox(darkWidth, height, Color::Black);
    gradient->Sprite().SetAsBox(gradientWidth, height, Color{0, 0, 0, 0}, Color::Black, true);
    screen.AreaForegroundLayer().addChild(darkness);
    screen.AreaForegroundLayer().addChild(gradient);
    // The solid box reaches one unit past the edge: with the edge at 1000 and a width of 150 it
    // starts at 851. The gradient then ends exactly where the solid box starts.
    darkness->SetX(right - static_cast<float>(darkWidth) + 1);
    gradient->SetX(darkness->X() - static_cast<float>(gradientWidth));
    darkness->SetAlpha(alpha);
    gradient->SetAlpha(alpha);
}

}
