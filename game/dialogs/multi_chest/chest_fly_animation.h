#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A small chest that flies along an arc and opens at its top. Reused.
// Nothing in the game makes one yet.
class ChestFlyAnimation : public engine::Drawable
{
public:
    struct Path {
        float angleRange = 75; // to both sides of the top, in degrees
        float radius = 200;
        float vertScale = 0.7f;
        float speed = 350; // degrees a second
    };
    explicit ChestFlyAnimation(const Path& path);
    void Init(std::int32_t graphicID);
    void Update(float elapsed);
    bool InUse = false;
    // Each once in a flight
    Callback<void(ChestFlyAnimation&)> OnGlow; // just before the top
    Callback<void(ChestFlyAnimation&)> OnOpen; // just behind it
    Callback<void(ChestFlyAnimation&)> OnComplete;

private:
    void SetPosition();
    void FitGraphic();

    const Path path;
    Ref<engine::Drawable> holder;
    Ref<engine::Drawable> closedChest;
    Ref<engine::Drawable> openChest;
    float angle = 0; // 0 at the top
    bool sentGlow = false;
    bool isOpen = false;
    bool sentOpen = false;
};

}
