/*
 * Provides the measures and shared parts of console menus, which lay themselves out in units of a
 * 1920 x 1080 screen. Scale turns such units into pixels, ScreenSize turns the screen into such
 * units, and the functions that add parts take their sizes in them. Nothing is stored here, so
 * results follow the current screen size.
 */
#include "game/console/menu/console_look.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_blocker.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"

namespace game
{

float ConsoleLook::Scale()
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    return engine::Utils::FindScaleToFit(1920, 1080, screen.x, screen.y);
}

Vector2 ConsoleLook::ScreenSize()
{
    // At 1280 x 800 the width decides: the scale is 2/3 and the result 1920 x 1200, so the layout
    // gets the spare height.
    return engine::EngineSettings::Instance().ScreenSize() / Scale();
}

engine::DialogBlockerInfo ConsoleLook::Backdrop(float alpha)
{
    // Has to be asked before the menu itself is shown, or the menu would count as the open dialog.
    const bool overDialog = engine::DialogManager::Instance().GetTopDialog() != nullptr;
    return engine::DialogBlockerInfo(Color::FromHex(0x150d24, overDialog ? 0.98f : alpha));
}

Ref<engine::Drawable> ConsoleLook::AddSectionTitle(engine::Drawable& to, std::string_view title, Vector2 at)
{
    constexpr float arrowSize = 34, gap = 10;
    const auto line = New<engine::Drawable>();
    line->SetPosition(at);
    to.addChild(line);
    const auto arrow = engine::AddIcon(*line, "ConsoleModalSectionArrow", {arrowSize, arrowSize});
    arrow->SetTint(Arrow);
    const auto text = engine::AddLabel(*line, title, "Zhavarr34", {.outlined = true, .color = Title});
    engine::Row(gap, {arrow, text}).PlaceAt({});
    return line;
}

Ref<engine::ConsoleButton> ConsoleLook::AddPrompt(engine::Drawable& to, const engine::ConsoleButtonData& shown)
{
    const auto prompt = New<engine::ConsoleButton>();
    prompt->Init(shown);
    to.addChild(prompt);
    return prompt;
}

void ConsoleLook::FillFrame(engine::Drawable& ground, Vector2 size, const Color& bottom, const Color& top)
{
    // For 400 x 300 the ground is 390 x 290 at (5, 5), just inside the rim.
    const Vector2 inside = size - Vector2{2 * FrameRim, 2 * FrameRim};
    ground.SetPosition({FrameRim, FrameRim});
    ground.Sprite().SetAsBox(std::int32_t(inside.x), std::int32_t(inside.y), bottom, top);
}

Ref<engine::UniformScaledGraphic> ConsoleLook::AddPicture(engine::Drawable& to, const Rect& area)
{
    constexpr float edge = 6;
    // The order in which the three parts are added is the order of drawing: background, picture,
    // then the border over the edges of both.
    engine::AddPanel(to, "UI_ValdrunBG", {area.x + 2, area.y + 2, area.width - 4, area.height - 4});
    const Vector2 size = area.Size() - Vector2{2 * edge, 2 * edge};
    const auto picture = engine::AddIcon(to, "", size, area.Position() + Vector2{edge, edge});
    picture->SetSize(size.x, size.y, 8);
    engine::AddPanel(to, "UI_ValdrunBorder", area);
    return picture;
}

}
