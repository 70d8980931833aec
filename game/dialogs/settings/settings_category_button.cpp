/*
 * A button made of a clear box that takes the pointer, a glow with two bright edges, and a label.
 * The state lies in the selected flag and the glow's alpha: SetSelected sets both, while the
 * pointer changes only the alpha, and only if the button isn't selected. A click calls OnClick and
 * leaves the selecting to the owner.
 */
#include "game/dialogs/settings/settings_category_button.h"

#include "engine/core/sound_player.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float padding = 16, selectedAlpha = 0.6f, hoveredAlpha = 0.3f, fadeTime = 0.07f;
constexpr std::int32_t edgeHeight = 3;
const Color light = Color::FromHex(0x8a68b4), brass = Color::FromHex(0xffd24a);

// Keeps the hue and drops only the opacity, so a blend towards the full color doesn't pass through
// another tint.
Color Faint(Color color)
{
    color.a = 0;
    return color;
}

}

SettingsCategoryButton::SettingsCategoryButton(std::string_view title)
    : region(engine::AddBox(*this, {}, Color::Clear)),
      glow(New<engine::Drawable>()),
      edges{engine::AddBox(*glow, {}, brass), engine::AddBox(*glow, {}, brass)},
      label(engine::AddLabel(*this, title, "Zhavarr16", {.outlined = true}))
{
    SetName(std::string(title));
    // Index 1 places the glow over the region and under the label.
    addChildAt(glow, 1);
    // The glow covers the region, and would otherwise take the pointer events meant for it.
    glow->SetMouseEnabled(false);
    glow->SetAlpha(0);
    region->Events().MouseEnter.Add(Bind<&SettingsCategoryButton::PointerEntered>(this));
    region->Events().MouseExit.Add(Bind<&SettingsCategoryButton::PointerLeft>(this));
    region->Events().MouseClick.Add(Bind<&SettingsCategoryButton::Clicked>(this));
}

void SettingsCategoryButton::SetSelected(bool to)
{
    selected = to;
    // A fade still running from PointerLeft would go on to pull the alpha down to 0.
    fade.Stop();
    glow->SetAlpha(selected ? selectedAlpha : 0);
}

void SettingsCategoryButton::PointerEntered()
{
    if (selected)
        return;
    fade.Stop();
    glow->SetAlpha(hoveredAlpha);
}

void SettingsCategoryButton::PointerLeft()
{
    // Starts from the present alpha, so leaving during a change makes no jump.
    if (!selected)
        fade.Init(Bind<&engine::Drawable::SetAlpha>(glow), engine::SimpleTween::EaseLinear, glow->Alpha(), 0, fadeTime);
}

void SettingsCategoryButton::Clicked()
{
    OnClick();
    engine::SoundPlayer::Instance().PlaySound(engine::DrawableButton::Style().ClickSound);
}

void SettingsCategoryButton::Layout(std::int32_t width, std::int32_t height)
{
    region->Sprite().SetAsBox(width, height, Color::Clear);
    glow->Sprite().SetAsBox(width, height, Faint(light), light, true);
    for (const Ref<engine::Drawable>& edge : edges)
        edge->Sprite().SetAsBox(width, edgeHeight, Faint(brass), brass, true);
    edges[1]->SetY(float(height - edgeHeight));
    // Sets the label against the right side: with a width of 172 and a text of 80, it starts at
    // 76.
    label->SetPosition({float(width) - label->TextWidth() - padding, (float(height) - label->TextHeight()) / 2});
}

}
