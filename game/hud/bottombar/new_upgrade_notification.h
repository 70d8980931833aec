#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A card that tells of an unlocked upgrade: it rises, waits, and fades upwards. Its manager reuses it.
class NewUpgradeNotification : public engine::Drawable
{
public:
    explicit NewUpgradeNotification(OstvarsGameController& controller);
    void Init(UpgradeDef&, std::int32_t width, std::int32_t height);
    void Show(float startY, float targetY);
    void FadeOut(); // once
    void Clear(); // at once
    float CardWidth() const { return size.x; }
    Callback<void(NewUpgradeNotification&)> OnFinished;
    std::int32_t Key = -1; // column on the screen

private:
    void Rise(float part);
    void Fade(float part);
    void Finish();
    std::string DescriptionOf(const UpgradeDef&) const;
    void Layout();
    void LayoutConsole(UpgradeDef&, std::string_view description);

    OstvarsGameController& controller;
    Ref<engine::Drawable> contents;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> levelText;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> rightGarnish; // this one not on consoles, the rest only there
    Ref<engine::Drawable> topIcon;
    Ref<engine::Drawable> topSeparator;
    Ref<engine::Drawable> midSeparator;
    Ref<engine::Drawable> arrow;
    Vector2 size;
    float startY = 0;
    float targetY = 0;
    bool fading = false;
    engine::SimpleTimer timer;
    engine::SimpleTween tween;
};

}
