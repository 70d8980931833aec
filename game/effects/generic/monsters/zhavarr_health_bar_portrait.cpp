/*
 * Draws one head as a picture with a cross, a green light and two heal icons over it, all driven
 * by the head's events. Activity switches the grey, death and revival switch the cross, and
 * healing progress resizes the light. While a living head heals, one icon pulses with the frame
 * events; once it is healed, the other rises and fades. The head is held weakly, so the handlers
 * that read it check first whether it still exists.
 */
#include "game/effects/generic/monsters/zhavarr_health_bar_portrait.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/effects/generic/monsters/zhavarr_head.h"
#include "platform/app/time.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr float edge = 3;
constexpr Vector2 pictureSize = {44, 43};
constexpr Vector2 iconSize = {24, 24};
constexpr double pulseTime = 2; // seconds
constexpr float riseTime = 1;

}

ZhavarrHealthBarPortrait::ZhavarrHealthBarPortrait(ZhavarrHead& shown) : head(&shown)
{
    engine::AddPanel(*this, "BGThin", {0, 0, Size, Size});
    picture = engine::AddIcon(*this, "", pictureSize, {edge, edge});
    picture->SetGraphicByID(SafeRead::Int(shown.Data(), "portrait_graphic_id"_sym));
    const auto icon = [this](std::string_view graphic) {
        const Ref<engine::UniformScaledGraphic> added
            = engine::AddIcon(*this, graphic, iconSize, Vector2{Size - iconSize.x, Size - iconSize.y} / 2);
        added->SetSize(iconSize.x, iconSize.y, 2);
        added->SetVisible(false);
        return added;
    };
    cross = icon("AdventureIncompleteX");
    light = New<engine::Drawable>();
    addChild(light);
    light->SetAlpha(0.25f);
    light->SetAdditive(true);
    light->SetTint({0, 1, 0, 1});
    pulsingHeal = icon("UIPhone_BuffGreen_");
    risingHeal = icon("UIPhone_BuffGreen_");

    listen(shown.OnActivated, Bind<&ZhavarrHealthBarPortrait::HeadActivated>(this));
    listen(shown.OnInactivated, Bind<&ZhavarrHealthBarPortrait::HeadInactivated>(this));
    listen(shown.OnKilled, Bind<&ZhavarrHealthBarPortrait::HeadKilled>(this));
    listen(shown.OnRevived, Bind<&ZhavarrHealthBarPortrait::HeadRevived>(this));
    listen(shown.OnHealed, Bind<&ZhavarrHealthBarPortrait::HeadHealed>(this));
    listen(shown.OnStopHealing, Bind<&ZhavarrHealthBarPortrait::StopPulsing>(this));
    listen(shown.OnHealPercentChanged, Bind<&ZhavarrHealthBarPortrait::HealPercentChanged>(this));
}

void ZhavarrHealthBarPortrait::End()
{
    // Goes first, so that no event of the head can start the pulse or the rise again after they
    // are stopped.
    listen.Clear();
    StopPulsing();
    rise.Stop();
    RemoveFromParent();
}

void ZhavarrHealthBarPortrait::HeadActivated()
{
    picture->SetGreyscale(false);
}

void ZhavarrHealthBarPortrait::HeadInactivated()
{
    picture->SetGreyscale(true);
}

void ZhavarrHealthBarPortrait::HeadKilled()
{
    cross->SetVisible(true);
}

void ZhavarrHealthBarPortrait::HeadRevived()
{
    cross->SetVisible(false);
}

void ZhavarrHealthBarPortrait::HeadHealed()
{
    if (!head || !head->Alive())
        return;
    const float from = (Size - iconSize.y) / 2;
    risingHeal->SetVisible(true);
    // `left` runs from 1 to 0. The icon starts opaque at y = (50 - 24) / 2 = 13 and ends invisible
    // at 13 - 40 = -27.
    const auto move = [this, from](float left) {
        risingHeal->SetAlpha(left);
        risingHeal->SetY(from - 40 * (1 - left));
    };
    rise.Init(Bind(this, move), SimpleTween::QuadEaseOut, 1, 0, riseTime);
    // Applies the starting value at once, so the icon doesn't first appear where an earlier rise
    // left it.
    rise.ForceUpdateCall();
    rise.OnFinish = Bind(this, [this] { risingHeal->SetVisible(false); });
}

void ZhavarrHealthBarPortrait::HealPercentChanged()
{
    if (!head)
        return;
    // The lower edge stays in place while the light grows upwards: at half, the height is 22 and y
    // is 50 - 3 - 22 = 25.
    const auto height = std::int32_t(pictureSize.x * head->HealPercent());
    light->Sprite().SetAsBox(std::int32_t(pictureSize.x), height);
    light->SetPosition({edge, Size - edge - float(height)});
    // A dead head on its way back shows the light alone.
    if (head->Alive())
        StartPulsing();
}

void ZhavarrHealthBarPortrait::StartPulsing()
{
    // Progress events come again and again, so the subscription also serves as the sign that the
    // pulse already runs.
    if (!pulsing.IsEmpty())
        return;
    pulsingHeal->SetVisible(true);
    pulsing(engine::EnterFrameManager::Instance(), Bind<&ZhavarrHealthBarPortrait::Pulse>(this));
    Pulse();
}

// All of them pulse together.
void ZhavarrHealthBarPortrait::Pulse()
{
    // Half a sine wave takes the icon from invisible to opaque and back in two seconds. After 0.5
    // seconds, part is 0.25 and the alpha about 0.71.
    const double part = std::fmod(platform::Time::RealtimeSinceStartup(), pulseTime) / pulseTime;
    pulsingHeal->SetAlpha(float(std::sin(part * std::numbers::pi)));
}

void ZhavarrHealthBarPortrait::StopPulsing()
{
    pulsingHeal->SetVisible(false);
    // Leaves the subscriptions empty, which lets StartPulsing begin again.
    pulsing.Clear();
}

}
