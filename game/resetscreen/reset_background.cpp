/*
 * Covers the screen with a scene and shifts its parts to make the view pan up. Loaded notes where
 * each part rests, Cover works out the scale and the length of the way, and Move places the parts
 * for a share of that way. The flicker of the fires runs on a tween of its own and changes nothing
 * but their alpha.
 */
#include "game/resetscreen/reset_background.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::pair<std::string_view, float> layers[]{
    {"farground", 1.2f}, {"midground", 1.5f}, {"fire", 1.5f}, {"foreground", 2.f}};

float SpeedOf(std::string_view name)
{
    // The first entry found anywhere in the name wins; other names move at speed 1.
    for (const auto& [part, speed] : layers)
        if (name.find(part) != std::string_view::npos)
            return speed;
    return 1;
}

}

ResetBackground::ResetBackground() : scene(New<engine::Drawable>())
{
    SetMouseEnabled(false);
    addChild(scene);
    scene->OnGraphicLoaded.Add(Bind<&ResetBackground::Loaded>(this));
    scene->LoadFromGraphicName("ResetScreenBackground");
    // Collects the parts that are there already. A later load runs it again, which is why it
    // starts by clearing the list.
    Loaded();
}

void ResetBackground::Loaded()
{
    parts.clear();
    for (engine::Drawable* const part : scene->GetAllChildren())
        parts.push_back({part, part->Y(), SpeedOf(part->Name()), part->Name().find("fire") != std::string_view::npos});
    if (screenWidth > 0)
        Cover(screenWidth, screenHeight);
}

void ResetBackground::Cover(std::int32_t width, std::int32_t height)
{
    screenWidth = width;
    screenHeight = height;
    const float shown = panned;
    // Puts the parts at rest before the scene is measured; the pan's share is restored below with
    // the new wayUp.
    Move(0);
    const Vector2 size{scene->BaseWidth(), scene->BaseHeight()};
    if (size.x <= 0 || size.y <= 0)
        return; // not loaded yet
    // The larger ratio fills both directions. A scene of 1000 x 1500 on a 1280 x 720 screen is
    // scaled by 1.28 to a height of 1920, its top stands at -1200, and wayUp is 1200 / 1.28 =
    // 937.5.
    const float scale = std::max(float(width) / size.x, float(height) / size.y);
    scene->SetScale(scale);
    scene->SetPosition({(float(width) - scale * size.x) / 2, float(height) - scale * size.y});
    wayUp = -scene->Y() / scale;
    Move(shown);
}

void ResetBackground::ShowStart()
{
    pan.Stop();
    Move(0);
    constexpr float seconds = 2, times = 10;
    // Ten whole waves in two seconds: the sine ends where it began, so the loop has no visible
    // jump.
    fire.Loop = true;
    fire.Init(Bind<&ResetBackground::Flicker>(this), engine::SimpleTween::EaseLinear, 0,
        times * 2 * std::numbers::pi_v<float>, seconds);
}

void ResetBackground::StopFire()
{
    fire.Stop();
}

void ResetBackground::PanUp(float seconds)
{
    pan.Init(Bind<&ResetBackground::Move>(this), engine::SimpleTween::EaseLinear, 0, 1, seconds);
}

void ResetBackground::FinishPan()
{
    pan.Stop();
    Move(1);
}

void ResetBackground::Move(float share)
{
    panned = share;
    // Counts from the resting place, not the current one, so repeated calls don't add up. With
    // wayUp 900, a part of speed 1.5 is 675 lower at share 0.5.
    for (const Part& part : parts)
        part.node->SetY(part.y + share * wayUp * part.speed);
}

void ResetBackground::Flicker(float phase)
{
    for (const Part& part : parts)
        if (part.burns)
            part.node->SetAlpha(1 - 0.1f * std::sin(phase));
}

}
