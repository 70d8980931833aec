#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A speech about an area's quest, above the bottom bar. UIController adds it, and removes it after a click. With a
// gamepad, which can't click it, it goes by itself.
class QuestDialogPopup : public engine::Drawable
{
public:
    explicit QuestDialogPopup(UIController&);
    void Init(const QuestDef&);
    void Layout(std::int32_t width, std::int32_t height);
    void FadeIn();
    void FadeOut(Callback<void()> done);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void Clicked();

    UIController& ui;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> portraitBackground;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> description;
    Vector2 size;
    engine::SimpleTween fade;
    engine::SimpleTimer hideTimer; // consoles only
};

}
