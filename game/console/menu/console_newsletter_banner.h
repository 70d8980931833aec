#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Invites to the newsletter: Y signs up.
class ConsoleNewsletterBanner : public engine::Drawable
{
public:
    ConsoleNewsletterBanner();
    Vector2 BannerSize() const { return size; }

private:
    Vector2 size;
};

}
