/*
 * Draws one entry of the console row and the bubble of text above it. Arrange lays out the open
 * tile from the entry and the tile's state, and runs again when token counts change. The bubble
 * stands in the dialog manager's tooltip layer, so the item must take it away itself.
 * ShowNotification fills it and calls OnNotificationChanged; the owner then calls
 * PlaceNotification, which puts it on the screen.
 */
#include "game/console/menu/console_menu_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_token_info.h"

namespace game
{

namespace
{

constexpr float tileSize = 68, openWidth = 204, pictureSize = 46, edge = 11;
constexpr float nameLeft = 62, badgeSize = 48, besideBadge = 16 /* for the prompt */, promptSize = 26, aboveEntry = 5;
// 204 - 11 - 16 - 48 = 129, so the badge keeps 16 free at its right besides the edge.
constexpr float badgeLeft = openWidth - edge - besideBadge - badgeSize;

}

ConsoleMenuItem::ConsoleMenuItem(ConsoleMenuEntry shown)
    : ConsoleTile({tileSize, tileSize}, openWidth, 1.2f),
      entry(std::move(shown)),
      picture(engine::AddIcon(Above(), entry.Picture, {pictureSize, pictureSize}, {edge, edge})),
      badge(engine::AddIcon(Above(), "", {badgeSize, badgeSize}, {badgeLeft, 10})),
      tokenPicture(engine::AddIcon(Above(), "", {20, 20})),
      name(engine::AddLabel(Above(), "", "Zhavarr20", {.align = "center", .outlined = true})),
      tokenCount(engine::AddLabel(Above(), "", "Zhavarr14", {.outlined = true})),
      prompt(New<engine::ConsoleButton>()),
      bubble(New<ColoredGameToolTip>())
{
    Above().addChild(prompt);
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A, "$", "Zhavarr16", std::int32_t(promptSize)));
    prompt->SetPosition({openWidth - promptSize - 8, tileSize - promptSize - 8});
    SetName(base::Concat("menu ", entry.Name.empty() ? entry.Key : entry.Name));
    // A picture ID wins over the picture's name, which the initialiser has already set.
    if (entry.PictureID > 0)
        picture->SetGraphicByID(entry.PictureID);
    if (entry.BadgeID > 0)
        badge->SetGraphicByID(entry.BadgeID);
    if (entry.Token) {
        tokenPicture->SetGraphicByID(entry.Token->GraphicID);
        UserData::Instance().EventDispatcher().EventDisplayTokensChanged.Add(Bind<&ConsoleMenuItem::Arrange>(this));
    }
    Events().Deactivated.Add(Bind<&ConsoleMenuItem::HideNotification>(this)); // the bubble isn't below it
}

void ConsoleMenuItem::Arrange()
{
    SetHighlighted(InUse());
    prompt->SetVisible(InUse());
    // Width left for the name from x = 62: 129 - 4 - 62 = 63 with a badge, otherwise 134, or 108
    // while the prompt takes its 26.
    const float room = (entry.BadgeID > 0 ? badgeLeft - 4 : openWidth - 8 - (InUse() ? promptSize : 0)) - nameLeft;
    name->SetVisible(Selected());
    badge->SetVisible(Selected() && entry.BadgeID > 0);
    name->SetText(entry.Name, room, 44, {"Zhavarr20", "Zhavarr16", "Zhavarr13", "Zhavarr11"}, "center", 1, false);
    const bool tellsTokens = InUse() && entry.Token;
    tokenPicture->SetVisible(tellsTokens);
    tokenCount->SetVisible(tellsTokens);
    std::vector<engine::Arrangement> rows{name};
    if (tellsTokens) {
        engine::ChangeText(*tokenCount, base::Concat("x", engine::Utils::FormatBigNumber(entry.Token->DisplayCount())));
        rows.push_back(engine::Row(4, {tokenPicture, tokenCount}));
    }
    engine::Column(2, rows, engine::Across::Middle).PlaceInMiddleOf({nameLeft, 0, room, tileSize});
}

Vector2 ConsoleMenuItem::PicturePosition() const
{
    return picture->ScreenBounds().Center();
}

bool ConsoleMenuItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Only the press of A is used up; its release and other buttons return false to the caller.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    HideNotification();
    entry.Open();
    return true;
}

// --- The bubble

void ConsoleMenuItem::ShowNotification(std::string_view text, float seconds, std::int32_t graphicID)
{
    // A fade still running would dim the new text, and an old timer would hide it too early.
    bubbleFade.Stop();
    bubbleTimer.Stop();
    bubbleText.Clear();
    if (graphicID > 0)
        bubbleText.BuildWithFancyGraphic(graphicID, text);
    else
        bubbleText.BuildFromDescription(text);
    bubble->Init(bubbleText, {.reduceSpacing = true});
    bubble->SetAlpha(1);
    bubble->SetActive(true);
    OnNotificationChanged();
    if (seconds > 0)
        bubbleTimer.Start(seconds, Bind<&ConsoleMenuItem::HideNotification>(this));
}

void ConsoleMenuItem::PlaceNotification(float lift)
{
    if (!bubble->Active())
        return;
    engine::Drawable& layer = *engine::DialogManager::Instance().TooltipLayer();
    // The lift comes on top of the usual gap: with a lift of 30 the bubble stands 35 above the
    // entry. Fractions are cut off.
    bubble->Show(layer, ScreenBounds(), ToolTipPosition::Above, std::int32_t(aboveEntry + lift));
    layer.addChildAt(bubble, 0); // it lasts, what else is there is for the moment
}

Rect ConsoleMenuItem::NotificationPlace() const
{
    // A fading bubble is still active and so keeps its place until the fade ends.
    if (!bubble->Active())
        return {};
    return {bubble->X(), bubble->Y(), bubble->BackgroundWidth(), bubble->BackgroundHeight()};
}

void ConsoleMenuItem::HideNotification()
{
    bubbleTimer.Stop();
    // A second call during the fade must not start it anew, or the bubble would jump back to full
    // alpha.
    if (!bubble->Active() || bubbleFade.Active())
        return;
    bubbleFade.Init(
        Bind(this, [this](float alpha) { bubble->SetAlpha(alpha); }), engine::SimpleTween::EaseLinear, 1, 0, 1);
    bubbleFade.OnFinish = Bind(this, [this] {
        // Hidden before the owner is told, so that it can place the remaining bubbles without this
        // one.
        bubble->Hide();
        OnNotificationChanged();
    });
}

void ConsoleMenuItem::RemoveNotification()
{
    // Without a fade and without OnNotificationChanged, so the caller has to place other bubbles
    // itself.
    bubbleTimer.Stop();
    bubbleFade.Stop();
    bubble->Hide();
}

}
