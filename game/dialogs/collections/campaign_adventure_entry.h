#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// An adventure with its variants, journal and monsters.
class CampaignAdventureEntry : public engine::Drawable
{
public:
    void Init(AdventureDef& adventure);
    void Layout(std::int32_t width, std::int32_t height);
};

class VariantBox : public engine::Drawable
{
public:
    void Init(AdventureDef& adventure);
    void Init(std::int32_t graphicID);
    void Layout(std::int32_t width, std::int32_t height);
    void MarkComplete();
};

}
