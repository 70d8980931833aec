#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class DrawableWebGraphic;
}

namespace game
{

class ExternalLinkRewardsBox;

// Tells of something outside the game, mostly a live stream, with a button that opens it. The owner adds it; it removes
// itself. The server hears what the player does with it.
class ExternalLinkNotification : public engine::Drawable
{
public:
    ExternalLinkNotification();
    // No link: only the message. No thumbnail: an empty address. The properties may tell a reward.
    void Init(std::string_view message, std::string_view link, float timeout, std::int32_t notificationID,
        std::string_view thumbnailUrl, const Json& properties);
    void Layout();
    float Height() const override;

private:
    void ThumbnailLoaded(bool success);
    void OpenLink();
    void CloseClicked();
    void TimedOut();
    void Tell(std::string_view action);
    void PlaceThumbnail();
    void PointerOnThumbnail() { playSymbol->SetAlpha(1); }
    void PointerLeftThumbnail() { playSymbol->SetAlpha(0.8f); }

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> message;
    Ref<engine::DrawableButton> linkButton;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::Drawable> thumbnail; // with all that belongs to the picture
    Ref<engine::Drawable> thumbnailFrame;
    Ref<engine::DrawableWebGraphic> picture;
    Ref<engine::Drawable> playSymbol;
    Ref<engine::Drawable> liveSymbol; // English only
    Ref<engine::Drawable> statusBox; // in place of it
    Ref<engine::Drawable> status;
    Ref<ExternalLinkRewardsBox> rewards;
    engine::SimpleTimer timer;

    std::string link;
    std::int32_t id = 0;
    bool told = false; // one event for each
    bool isRerun = false;
    bool wantsPicture = false;
    bool hasPicture = false;
};

}
