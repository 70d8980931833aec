#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

enum class MultiPartyBannerMode { Banner, Icon };

// Tells that a hero plays in another party. A click should call him back.
class MultiPartyBanner : public engine::Drawable
{
public:
    // The tooltip shows while the pointer is over that node, or over the banner itself.
    explicit MultiPartyBanner(MultiPartyBannerMode, engine::Drawable* hoverNode = nullptr);
    void Init(Hero&); // shows whether he stands in that party's formation
    Callback<void()> OnClick;

private:
    void Clicked() { OnClick(); }
    void MouseEntered();
    void MouseLeft();
    void GrowTo(float height);

    const MultiPartyBannerMode mode;
    Ref<engine::Drawable> icon;
    Ref<ColoredGameToolTip> tooltip;
    ToolTipData tooltipData;
    Hero* hero = nullptr;
    float originalHeight;
    engine::SimpleTween iconGrow;
};

}
