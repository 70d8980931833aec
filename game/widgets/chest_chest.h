#pragma once

#include "game/widgets/chest_item.h"

namespace engine
{
class EffectGenericFlash;
class UniformScaledGraphic;
}

namespace game
{

// A chest found in a chest: it flashes once it has appeared, and fades. Nothing in the game makes one yet.
class ChestChest : public ChestItem
{
public:
    ChestChest();
    void Init(std::int32_t chestTypeID);
    void ItemAppeared() override;
    void Dismiss() override;

private:
    void GraphicLoaded();
    void Flashed();
    void Faded();

    Ref<engine::UniformScaledGraphic> chest;
    Ref<engine::Drawable> flashed; // what the flash copies
    Ref<engine::EffectGenericFlash> flash;
    engine::SimpleTween fadeTween;
};

}
