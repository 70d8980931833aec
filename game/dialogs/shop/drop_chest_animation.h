#pragma once

#include "engine/display/multi_transform_tweener.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class EffectGenericFlash;
}

namespace game
{

// A chest that falls to its place, and may flash. Its bonus banner hangs on its upper right corner.
class DropChestAnimation : public engine::Drawable
{
public:
    DropChestAnimation();
    enum class Turn : bool { Upright, Anyhow };
    void SetChestGraphic(std::int32_t graphicID, float scale, Turn turn = Turn::Upright);
    void SetBannerGraphic(std::int32_t graphicID);
    void Go();
    void GoNoBounce();
    void GoToEnd(); // the chest lies there already
    void Flash(Callback<void(DropChestAnimation&)> done);
    void Clear();

private:
    void FlashChestLoaded();
    void Flashed();

    Ref<engine::Drawable> chestHolder; // falls
    Ref<engine::Drawable> chest;
    Ref<engine::Drawable> banner;
    Ref<engine::Drawable> flashChest; // what the flash copies; never shown
    Ref<engine::EffectGenericFlash> flash;
    engine::MultiTransformTweener fall;
    Callback<void(DropChestAnimation&)> whenFlashed;
};

}
