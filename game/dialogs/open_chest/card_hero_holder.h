#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A hero's portrait in a round frame, whose middle is at its position.
class CardHeroHolder : public engine::Drawable
{
public:
    CardHeroHolder();
    // Tells whenever portrait or frame have loaded; at once if that portrait is shown already.
    void Init(std::int32_t heroID, Callback<void()> doneLoading, std::optional<std::int32_t> maskLayer = {});
    void Clear(); // leaves its card, and tells nothing more
    void Layout();
    float BackgroundWidth() const;
    void ShowFlash();
    void FlashDone();

private:
    void PictureLoaded();
    void FadeFlash();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> mask;
    Ref<engine::Drawable> portrait;
    Ref<engine::Drawable> glowHolder;
    Ref<engine::Drawable> glow;
    HeroDef* hero = nullptr;
    Callback<void()> whenLoaded;
    engine::SimpleTween flash;
};

}
