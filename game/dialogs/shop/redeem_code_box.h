#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// A line for a code, and the button that sends it once it is long enough. Nothing in the game makes one yet.
class RedeemCodeBox : public engine::Drawable
{
public:
    RedeemCodeBox();
    void Init(OstvarsGameController* controller); // forgets what was typed
    void Layout(float width);
    float Height() const override;
    Callback<void(const ChestLootList&)> OnCodeRedeemed; // what it brought: show and credit it

private:
    void CodeChanged();
    void Submit();
    void Answered(const std::optional<ChestLootList>& loot);

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> message;
    Ref<engine::TextField> code;
    Ref<engine::DrawableButton> button;
    OstvarsGameController* controller = nullptr;
};

}
