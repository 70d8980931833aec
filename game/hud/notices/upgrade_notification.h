#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Tells of an upgrade that a hero has reached, beside a picture of the hero.
class UpgradeNotification : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 250;
    static constexpr std::int32_t FixedHeight = 120;

    UpgradeNotification();
    void Init(const UpgradeDef&, Callback<void()> onClick);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void Clicked() { onClick(); }
    void Layout();
    void PlaceHero();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> mask; // of the hero
    Ref<engine::Drawable> hero;
    Ref<engine::Drawable> shade; // behind the texts
    std::array<Ref<engine::Drawable>, 4> garnishes; // in the corners: above, then below
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> level;
    Ref<engine::Drawable> description;
    Callback<void()> onClick;
    Vector2 size;
};

}
