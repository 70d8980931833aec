#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Tells of something outside the game, mostly a live stream, with a button that opens it. The owner adds it; it removes
// itself.
class ExternalLinkNotification : public engine::Drawable
{
public:
    ExternalLinkNotification();
    void Init(std::string_view message, std::string_view link, float timeout, std::int32_t notificationID,
        std::string_view thumbnailUrl, const Json& properties);
    void Layout();
    float Height() const override;
};

}
