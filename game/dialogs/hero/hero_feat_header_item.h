#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The caption of a section in a list of feats.
class HeroFeatHeaderItem : public engine::Drawable
{
public:
    HeroFeatHeaderItem();
    void Init(std::string_view text);

private:
    Ref<engine::Drawable> headerText;
};

}
