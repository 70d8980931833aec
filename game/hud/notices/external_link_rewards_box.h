#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The strip above an external link that names a reward for following it.
class ExternalLinkRewardsBox : public engine::Drawable
{
public:
    ExternalLinkRewardsBox();
    void Init(const Json& properties); // of the link; hides itself when they name no reward
    void Layout();
    float Width() const override { return width; }
    static constexpr float FixedHeight = 30;

private:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> message;
    Ref<engine::UniformScaledGraphic> reward;
    Ref<engine::Drawable> amountBox;
    Ref<engine::Drawable> amount;
    float width = 0;
};

}
