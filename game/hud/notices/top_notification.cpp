/*
 * Builds a tile of 110 by 107 from a notification definition and keeps its token count, remaining
 * time and message up to date. ShowParts takes the parts of the former type off the tile and adds
 * those the new type needs, so having a parent is what marks a part as shown; the count, the dark
 * box behind the texts and the gamepad's close button rely on that. Texts can change at different
 * times, and each change fits the box again. Clicks on the tile, on its message and the A button
 * share one path, which hides the message first.
 */
#include "game/hud/notices/top_notification.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "game/app/game_settings.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"
#include "game/user/features/special_event_handler.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr Vector2 size{TopNotificationBase::FixedWidth, TopNotificationBase::FixedHeight};
constexpr std::int32_t plainBackgroundID = 1145;
constexpr float textWidth = 102;
constexpr Rect countBox{40, 70, 58, 26};
constexpr float chestScale = 0.28f;
constexpr std::int32_t messagePadding = 25;

struct Sticker {
    std::string_view font;
    Vector2 at;
};

// Portuguese leaves the switch and shares the last return with values that have no case, so some
// font and place always come back.
Sticker StickerFor(GameLanguage language)
{
    switch (language) {
    case GameLanguage::English:
    case GameLanguage::German:
        return {"Zhavarr14", {-4, 31}};
    case GameLanguage::Russian:
    case GameLanguage::French:
        return {"Zhavarr9", {-3, 33}};
    case GameLanguage::Spanish:
        return {"Zhavarr11", {-4, 32}};
    case GameLanguage::Chinese:
        return {"Zhavarr16", {-4, 25}};
    case GameLanguage::Portuguese:
        break;
    }
    return {"Zhavarr12", {-4, 32}};
}

// The caller adds it to the notification.
Ref<engine::Drawable> MakeText(float width = 0)
{
    // Without a width the text area is left as it is, as for the token count, which is placed by
    // its left edge.
    const auto text = New<engine::DropShadowText>();
    if (width > 0)
        text->SetTextAreaWidth(width);
    return text;
}

}

TopNotificationBase::TopNotificationBase()
    : Notice("NotificationCloseBox"),
      clickRegion(engine::AddBox(*this, {0, 0, size.x, size.x}, Color::Clear)),
      sticker(MakeText(52)),
      textBackground(New<engine::Drawable>()),
      tokenCount(MakeText()),
      timeTitle(MakeText(textWidth)),
      timeText(MakeText(textWidth))
{
    // Both pictures would otherwise take the mouse from clickRegion, which has the click handler.
    for (engine::Drawable* const picture : {background.Get(), textBackground.Get()})
        picture->SetMouseEnabled(false);
    sticker->SetRotation(45);
    icon->SetSize(32, 32);
    icon->SetPosition({4, 74});
    bigIcon->SetSize(64, 64);
    // Centred, then 7 lower: (110 - 64) / 2 gives x 23 and (107 - 64) / 2 + 7 gives y 28.5.
    bigIcon->SetPosition({(size.x - 64) / 2, (size.y - 64) / 2 + 7});
    textBackground->SetAlpha(0.3f);
    timeTitle->SetX((size.x - textWidth) / 2);
    timeText->SetPosition({(size.x - textWidth) / 2, 85});
    clickRegion->Events().MouseClick.Add(Bind<&TopNotificationBase::TileClicked>(this));
    // A change of this option alters how numbers are written, not the count, so the last count is
    // formatted again.
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&TopNotificationBase::FormatCount>(this));
}

// --- Display

void TopNotificationBase::ShowParts()
{
    // Parts of an earlier type must go, or they would stay beside the new ones and still count as
    // shown. The message stays, since a new definition doesn't end it.
    for (engine::Drawable* const part : GetAllChildren())
        if (part != background && part != clickRegion && part != message)
            part->RemoveFromParent();
    using Type = StackDisplayNotificationType;
    // A blank background, if there is one, wins over the normal one, except for Friend. It is also
    // the condition for the sticker on Golden and Sale tiles.
    const bool isBlank = def->BlankBackgroundGraphicID >= 1 && def->NotificationType != Type::Friend;
    background->LoadFromGraphicID(isBlank   ? def->BlankBackgroundGraphicID
            : def->BackgroundGraphicID >= 1 ? def->BackgroundGraphicID
                                            : plainBackgroundID);
    // Added before the parts of the type, so that those are drawn over the portrait.
    ShowPortrait();
    // Keeps the right edge at 105 whatever the button's width: 20 wide puts it at 85. The button
    // is only placed here; the cases below decide whether it is added.
    closeButton->SetPosition({105 - closeButton->Width(), 0});
    switch (def->NotificationType) {
    case Type::Golden:
        if (isBlank)
            ShowSticker();
        icon->SetGraphicByID(def->IconGraphicID);
        addChild(icon);
        if (def->AllowClose)
            addChild(closeButton);
        break;
    case Type::Event:
        // The box goes in before the count so that it lies behind it. ShowCount fills and places
        // the text.
        addChild(textBackground);
        addChild(tokenCount);
        break;
    case Type::Sale:
        if (isBlank)
            ShowSticker();
        addChild(closeButton);
        break;
    case Type::DynamicDialog:
        if (def->AllowClose)
            addChild(closeButton);
        break;
    case Type::FlashSale:
    case Type::DailyDeal:
        ShowSale();
        break;
    case Type::Offer:
        ShowChests();
        addChild(closeButton);
        break;
    case Type::Friend:
    case Type::EmergenceEvent:
        break;
    }
}

void TopNotificationBase::ShowPortrait()
{
    // Without a known hero the tile has no portrait, as ShowParts has already removed the old one.
    // The portrait is made for the first hero and then used again.
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(def->PortraitHeroID);
    if (!hero)
        return;
    if (!portrait) {
        portrait = New<engine::CroppedConsolePortrait>();
        portrait->SetPosition({7, 3});
        portrait->SetMouseEnabled(false);
        portrait->SetMouseChildren(false);
    }
    portrait->SetGraphicByID(hero->ConsolePortraitGraphic);
    portrait->Layout(92, 101, 0.5f);
    addChild(portrait);
}

void TopNotificationBase::ShowSticker()
{
    const Sticker look = StickerFor(GameSettings::Instance().Language());
    sticker->SetText(base::ToUpper(game::Text("new_sticker"_sym, "New!")), look.font, "center");
    sticker->SetPosition(look.at);
    addChild(sticker);
}

void TopNotificationBase::ShowSale()
{
    bigIcon->SetGraphicByID(def->IconGraphicID);
    foreground->LoadFromGraphicID(def->ForegroundGraphicID);
    timeTitle->SetText(game::Text("TOPNOTIFICATION_TIME_LEFT_TEXT"_sym, "Time Left"), "Zhavarr12", "center");
    // Needs the title's height, so the text is set first. The title ends where the time begins:
    // with a height of 14 it starts at 85 - 14 = 71.
    timeTitle->SetY(timeText->Y() - timeTitle->TextHeight());
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{bigIcon, foreground, closeButton, textBackground, timeText, timeTitle})
        addChild(part);
    // Comes after the parts are added, because texts without a parent are left out of the box.
    FitTextBackground();
}

// --- The chests of an offer

void TopNotificationBase::ShowChests()
{
    if (!def->SpecialEvent || def->SpecialEvent->OfferDetails.IsNothing())
        return;
    std::vector<const ChestTypeDef*> offered;
    // IDs without a chest definition are dropped, so one unknown ID among three also ends in the
    // error below, and the tile shows no chests.
    for (const std::int32_t id : def->SpecialEvent->UserOfferChestIDs)
        if (const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(id))
            offered.push_back(chest);
    if (offered.size() != chests.size())
        return base::Log::Error(
            base::Concat("User event ", def->SpecialEvent->EventID, " is 'offer' type but does not have 3 chests!"));
    // The chests are made once, which also keeps the handler from being added again each time the
    // parts are shown.
    if (!chests.front()) {
        background->OnGraphicLoaded.Add(Bind<&TopNotificationBase::PlaceChests>(this));
        for (Ref<engine::Drawable>& chest : chests) {
            chest = New<engine::Drawable>();
            chest->SetMouseEnabled(false);
            chest->SetScale(chestScale);
        }
    }
    for (std::size_t i = 0; i < chests.size(); ++i) {
        // Shifted by one so that the first chest offered lands in the last slot, the front one:
        // slots 0, 1, 2 take offers 1, 2, 0. It is added last and so covers the others.
        chests[i]->LoadFromGraphicID(offered[(i + 1) % chests.size()]->StoreGraphicID);
        addChild(chests[i]);
    }
    // Places them by the background's present size; the handler does it again when a new picture
    // has loaded.
    PlaceChests();
}

void TopNotificationBase::PlaceChests()
{
    const Vector2 middle = background->Size() / 2;
    chests[0]->SetPosition(middle + Vector2{-32, -16});
    chests[1]->SetPosition(middle + Vector2{16, -24});
    chests[2]->SetPosition(middle + Vector2{-8, 8});
}

// --- Tokens and time

void TopNotificationBase::ShowCount(std::int32_t count)
{
    // Kept even when the count isn't on the tile, so that FormatCount has the latest value.
    lastCount = count;
    if (!tokenCount->HasParent())
        return;
    const std::string text = base::Concat(
        'x', engine::Utils::FormatBigNumber(count, false, GameSettings::MaxEventCurrencyDigitsBeforeScientific));
    tokenCount->SetText(text, "Zhavarr14");
    // A text wider than 58 gets the smaller font. The height is read afterwards, as it depends on
    // the font chosen.
    if (tokenCount->TextWidth() > countBox.width)
        tokenCount->SetText(text, "Zhavarr12");
    tokenCount->SetPosition({countBox.x, countBox.y + (countBox.height - tokenCount->TextHeight()) / 2});
    FitTextBackground();
}

void TopNotificationBase::SetTimeRemainingText(std::string_view text)
{
    if (timeText->SetText(text, "Zhavarr12", "center"))
        FitTextBackground();
}

void TopNotificationBase::FitTextBackground()
{
    // Stays empty when no text is shown, which hides the box instead of drawing an empty one.
    std::optional<Rect> around;
    for (const engine::Drawable* const text : {tokenCount.Get(), timeTitle.Get(), timeText.Get()})
        if (text->HasParent() && text->TextWidth() > 0) {
            // A centred text fills only part of its area, so half the spare room is cut from the
            // left: at x 4, 60 wide in an area of 102, it begins at 4 + 21 = 25. With the margin
            // of 2 on each side, the box is then 64 wide from 23.
            const float room = text->Alignment() == "center" ? text->TextAreaWidth() - text->TextWidth() : 0;
            const Rect bounds{text->X() + room / 2, text->Y(), text->TextWidth(), text->TextHeight()};
            around = around ? around->Around(bounds) : bounds;
        }
    textBackground->SetVisible(around.has_value());
    if (!around)
        return;
    textBackground->Sprite().SetAsBox(std::int32_t(around->width + 4), std::int32_t(around->height + 4), Color::Black);
    textBackground->SetXYUnrounded(around->x - 2, around->y - 2);
}

// --- The message below it

void TopNotificationBase::ShowNotification(std::string_view text, float seconds)
{
    if (!message)
        message = New<ColoredGameToolTip>();
    // An old timer or fade would otherwise hide the new message too early.
    messageFade.Stop();
    messageTimer.Stop();
    ToolTipData data;
    data.BuildFromDescription(text);
    message->Init(data, {.reduceSpacing = true});
    message->SetBackground("BGThin");
    message->SetArrow(true, "ToolTip_AboveArrow");
    message->SetOnClick(Bind<&TopNotificationBase::TileClicked>(this));
    const Vector2 corner = LocalToGlobal({});
    message->Show(*this, {corner.x, corner.y, size.x, size.y}, ToolTipPosition::Below, messagePadding);
    message->SetPosition(message->Position() - corner); // the message moves with the tile
    // A fade that was stopped halfway leaves the message partly transparent.
    message->SetAlpha(1);
    if (seconds > 0)
        messageTimer.Start(
            seconds, Bind<&TopNotificationBase::HideNotification>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void TopNotificationBase::HideNotification()
{
    // A second call during the fade must not start it again. Only when the fade has finished is
    // the message really hidden.
    if (!message || !message->Active() || messageFade.Active())
        return;
    messageTimer.Stop();
    messageFade.Init(
        Bind<&engine::Drawable::SetAlpha>(message.Get()), engine::SimpleTween::EaseLinear, message->Alpha(), 0, 1);
    messageFade.OnFinish = Bind<&ColoredGameToolTip::Hide>(message.Get());
}

// --- Clicks

void TopNotificationBase::TileClicked()
{
    HideNotification();
    Clicked();
}

bool TopNotificationBase::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == engine::GamepadButton::A) {
        TileClicked();
        return true;
    }
    // B is left to others unless the close button is on the tile, so a tile that can't be closed
    // by mouse can't be closed by gamepad either.
    if (button != engine::GamepadButton::B || !closeButton->HasParent())
        return false;
    CloseClicked();
    engine::GamepadManager::Instance().RefreshOwner();
    return true;
}

}
