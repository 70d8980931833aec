#include "game/debug/screen_facts.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"

namespace game
{

ScreenFacts::ScreenFacts()
    : safeSpace(engine::AddBox(*this, {}, {})),
      framesPerSecond(engine::AddLabel(*this, "", "Zhavarr26", {.at = {15, 15}, .outlined = true})),
      pointer(engine::AddLabel(*this, "", "Zhavarr26", {.at = {15, 160}, .outlined = true}))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void ScreenFacts::Toggle()
{
    if (Parent()) {
        engine::EnterFrameManager::Instance().Remove(this);
        RemoveFromParent();
        return;
    }
    const GameSettings& settings = GameSettings::Instance();
    safeSpace->Sprite().SetAsBox(settings.SafeScreenWidth(), settings.SafeScreenHeight(), {1, 1, 1, 0.2f});
    safeSpace->SetPosition({float(settings.UnsafeSpaceSide()), float(settings.UnsafeSpaceEnd())});
    engine::DialogManager::Instance().OverLayer()->addChild(this);
    engine::EnterFrameManager::Instance().Add(this, Bind<&ScreenFacts::Update>(this), engine::FrameTime::Real);
}

void ScreenFacts::Update(float elapsed)
{
    if (elapsed <= 0) // all but one pass of a frame
        return;
    frames += (1 / elapsed - frames) * 0.05f;
    engine::ChangeText(*framesPerSecond, base::Concat(std::lround(frames), " FPS"));
    const engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    engine::ChangeText(*pointer,
        base::Concat("Pointer: ", std::lround(mouse.MousePos.x), ", ", std::lround(mouse.MousePos.y),
            "\nCurSpeed: ", std::lround(mouse.LastFrameMouseVelocity()),
            " AVGSpeed: ", std::lround(mouse.AvgMouseVelocity()), " distance: ", std::lround(mouse.TotalTravel())));
}

}
