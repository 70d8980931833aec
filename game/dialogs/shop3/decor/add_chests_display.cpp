/*
 * Shows a line at full alpha, holds it by a timer and then fades it by a tween, both in real time.
 */
#include "game/dialogs/shop3/decor/add_chests_display.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/items/chest_type_def.h"
#include "game/game_text.h"

namespace game
{

AddChestsDisplay::AddChestsDisplay() : ScalingText(Effect::Outline, Color::FromHex(0x35203f))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void AddChestsDisplay::Init(const ChestTypeDef& chest, std::int32_t count)
{
    using engine::Utils::Replace;
    // An earlier message may still be waiting or fading, and would dim the new one too soon.
    Stop();
    const std::string text = game::Text(
        "chests_added_to_inventory"_sym, "$amount $chest_name added to your inventory", {{"$amount", count}});
    // One chest takes the singular name, two or more the plural.
    SetText(Replace(text, "$chest_name", count < 2 ? chest.Name : chest.NamePlural), "Zhavarr36", "center");
    SetAlpha(1);
    timer.Start(2, Bind<&AddChestsDisplay::Fade>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void AddChestsDisplay::Fade()
{
    fade.UseRealTime = true;
    fade.Init(Bind<&Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, 1, 0, 1);
}

void AddChestsDisplay::Stop()
{
    timer.Stop();
    fade.Stop();
    SetAlpha(0);
}

}
