#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/countdown_text.h"

namespace game
{

// Tells of a sale: its title as a picture, what it is about, and how long it lasts. Nothing in the game makes one yet.
class SaleNotice : public engine::Drawable
{
public:
    SaleNotice();
    void Init(const Sale& sale);
    void Layout(float width); // after Init, and by itself once the picture has loaded
    float Height() const override;

private:
    void TitleLoaded();

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> timeLeft;
    CountdownText countdown;
    float width = 0; // of the last layout
};

}
