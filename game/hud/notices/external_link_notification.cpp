/*
 * Shows a message with an optional link and an optional picture from the web, and removes itself
 * after a time or a click. Init prepares it for one notification, clears the state of the last,
 * and starts the timer and the loading of the picture. It doesn't lay out, so the owner has to
 * call Layout; when a load ends, ThumbnailLoaded does so again, with room for the picture if it
 * came. Clicks are reported to the server through Tell, and each way out ends in TimedOut.
 */
#include "game/hud/notices/external_link_notification.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_web_graphic.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/game_text.h"
#include "game/hud/notices/external_link_rewards_box.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

constexpr float height = 100, leastWidth = 300, padding = 9, buttonGap = 5;
constexpr std::int32_t mostLines = 3, pictureKeptFor = 60; // seconds
constexpr Vector2 frameSize{110, height - 2 * padding}, buttonSize{80, 30}; // two buttons fit beside the frame

bool InEnglish()
{
    return GameSettings::Instance().Language() == GameLanguage::English;
}

}

ExternalLinkNotification::ExternalLinkNotification()
    : background(engine::AddPanel(*this, "BGStandard", {0, 0, leastWidth, height})),
      message(engine::AddLabel(*this, "", "Verdana12", {.align = "center", .color = Color::White})),
      linkButton(engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize)),
      closeButton(engine::AddButton(*this, "Button_SimpleRed", "", buttonSize)),
      thumbnail(New<engine::Drawable>()),
      rewards(New<ExternalLinkRewardsBox>())
{
    background->SetMouseEnabled(false);
    linkButton->SetButtonText(game::Text("EXTERNALLINKNOTIFICATION_CHECK_IT_TEXT"_sym, "Check it Out"), "Zhavarr12");
    closeButton->SetButtonText(game::Text("CLOSE_TEXT"_sym, "Close"), "Zhavarr12");
    linkButton->OnClick = Bind<&ExternalLinkNotification::OpenLink>(this);
    closeButton->OnClick = Bind<&ExternalLinkNotification::CloseClicked>(this);
    addChild(thumbnail);
    addChild(rewards);
    thumbnailFrame = engine::AddPanel(*thumbnail, "ContainerBox1", {padding, padding, frameSize.x, frameSize.y});
    thumbnailFrame->Events().MouseClick.Add(Bind<&ExternalLinkNotification::OpenLink>(this));
    thumbnailFrame->Events().MouseEnter.Add(Bind<&ExternalLinkNotification::PointerOnThumbnail>(this));
    thumbnailFrame->Events().MouseExit.Add(Bind<&ExternalLinkNotification::PointerLeftThumbnail>(this));
    picture = New<engine::DrawableWebGraphic>();
    thumbnail->addChild(picture);
    playSymbol = engine::AddGraphic(*thumbnail, "Stream_PlayButton");
    playSymbol->SetAlpha(0.8f);
    liveSymbol = engine::AddGraphic(*thumbnail, "Stream_LiveIndicator", {padding + 6, padding + 6});
    statusBox = engine::AddPanel(*thumbnail, "circle_14", {padding + 4, padding + 4});
    statusBox->SetTint({1, 0, 0, 1});
    status = engine::AddLabel(*thumbnail, "", "Verdana12", {.at = {padding + 8, padding + 3}, .color = Color::White});
    // The frame beneath these takes the click and the hovering, so they have to let the pointer
    // through. The cast gives the list a single pointer type, without which it wouldn't compile.
    for (engine::Drawable* const part :
        {static_cast<engine::Drawable*>(picture.Get()), playSymbol.Get(), liveSymbol.Get(), statusBox.Get()})
        part->SetMouseEnabled(false);
}

void ExternalLinkNotification::Init(std::string_view text, std::string_view opens, float timeout,
    std::int32_t notificationID, std::string_view thumbnailUrl, const Json& properties)
{
    link = opens;
    id = notificationID;
    // Lets the new notification report an action of its own.
    told = false;
    // The picture is hidden until its load ends, so that an earlier one doesn't appear beside the
    // new text.
    hasPicture = false;
    isRerun = SafeRead::Bool(properties, "rebroadcast"_sym);
    engine::ChangeText(*message, text);
    rewards->Init(properties);
    engine::ChangeText(*status,
        isRerun ? game::Text("stream_status_rerun"_sym, "RERUN") : game::Text("stream_status_live"_sym, "LIVE"));
    timer.Start(timeout, Bind<&ExternalLinkNotification::TimedOut>(this));
    wantsPicture = !thumbnailUrl.empty();
    if (wantsPicture)
        picture->LoadFromURL(
            std::string(thumbnailUrl), Bind<&ExternalLinkNotification::ThumbnailLoaded>(this), pictureKeptFor);
}

void ExternalLinkNotification::ThumbnailLoaded(bool success)
{
    // A load begun by an earlier Init can end after an Init that has no picture; wantsPicture
    // keeps that one hidden. A failed load is laid out as well, without the thumbnail.
    hasPicture = success && wantsPicture;
    Layout();
}

// --- Layout

void ExternalLinkNotification::Layout()
{
    thumbnail->SetVisible(hasPicture);
    if (hasPicture)
        PlaceThumbnail();
    // With a picture, message and buttons share the part to the right of the frame, which ends at
    // 9 + 110 = 119.
    const float left = hasPicture ? padding + frameSize.x : 0;
    // The text starts with the width that the narrowest box offers, 300 - 119 - 18 = 163 beside a
    // picture and 282 without one. If it is then widened to 243 beside a picture, the box becomes
    // 119 + 243 + 18 = 380 wide.
    message->SetTextAreaWidth(leastWidth - left - 2 * padding);
    message->IncreaseTextAreaWidthToFitTextOnLines(mostLines, 20);
    const float width = std::max(leastWidth, left + message->TextAreaWidth() + 2 * padding);
    background->SetWidth(width);

    linkButton->SetVisible(!link.empty());
    const engine::Arrangement buttons = engine::Row(buttonGap, {linkButton, closeButton});
    const float buttonsY = height - padding - buttons.Size().y;
    buttons.PlaceAt({left + (width - left - buttons.Size().x) / 2, buttonsY});
    // Centres the message in the space above the buttons. Buttons 30 high stand at 100 - 9 - 30 =
    // 61, so a text 45 high starts at (61 + 4 - 45) / 2 = 10.
    message->SetPosition({left + padding, (buttonsY + 4 - message->TextHeight()) / 2});
    // The rewards stand on top of the box, hence the negative y. They keep to the right edge, but
    // start at 0 if they are too wide for that.
    rewards->SetPosition({std::max(0.f, width - rewards->Width() - padding), -ExternalLinkRewardsBox::FixedHeight});
}

void ExternalLinkNotification::PlaceThumbnail()
{
    const Vector2 middle = thumbnailFrame->Position() + frameSize / 2;
    // Size follows the scale and Layout can run more than once, so the scale goes back to 1 before
    // the natural size is read.
    picture->SetScale(1);
    const Vector2 natural = picture->Size();
    // The smaller ratio fits the whole picture into the frame: one of 320 by 180 gets min(106 /
    // 320, 77 / 180), about 0.33. A picture without a size is left alone, as it would divide by
    // zero.
    if (natural.x > 0 && natural.y > 0)
        picture->SetScale(std::min((frameSize.x - 4) / natural.x, (frameSize.y - 5) / natural.y));
    picture->SetPosition(middle - picture->Size() / 2);
    playSymbol->SetPosition(middle - playSymbol->Size() / 2);
    // The live graphic serves only a live stream in English. A rerun, or another language, gets
    // the red box with the translated status instead.
    const bool showsSymbol = !isRerun && InEnglish();
    liveSymbol->SetVisible(showsSymbol);
    statusBox->SetVisible(!showsSymbol);
    status->SetVisible(!showsSymbol);
    // The box starts 4 to the left of the label, so 8 more than the text leaves 4 on either side.
    statusBox->SetWidth(status->TextWidth() + 8);
    statusBox->SetHeight(status->TextHeight());
}

float ExternalLinkNotification::Height() const
{
    return height;
}

// --- The player's actions

void ExternalLinkNotification::OpenLink()
{
    // A click on the thumbnail comes here too, even without a link; it is then reported and closes
    // the notification, but opens nothing.
    Tell("notification_clicked");
    if (!link.empty())
        Game::Instance().OpenURL(link);
    TimedOut();
}

void ExternalLinkNotification::CloseClicked()
{
    Tell("notification_closed");
    TimedOut();
}

void ExternalLinkNotification::TimedOut()
{
    RemoveFromParent();
    // After a click the timer is still running and would otherwise fire later.
    timer.Stop();
}

void ExternalLinkNotification::Tell(std::string_view action)
{
    // The exchange sets the flag and returns its old value, so the first action passes and later
    // ones stop here until Init clears it. Running out of time reports nothing.
    if (std::exchange(told, true))
        return;
    Json event = Json::Dictionary();
    event.Set("action"_sym, action);
    event.Set("notification_id"_sym, id);
    ServerRequests::Instance().RecordEvent(event);
}

}
