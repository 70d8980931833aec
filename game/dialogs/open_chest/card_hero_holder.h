#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A hero's portrait in a round frame.
class CardHeroHolder : public engine::Drawable
{
public:
    void Init(std::int32_t heroID, Callback<void()> doneLoading, std::optional<std::int32_t> maskLayer = {});
    float BackgroundWidth() const;
    void ShowFlash();
    void FlashDone();
};

}
