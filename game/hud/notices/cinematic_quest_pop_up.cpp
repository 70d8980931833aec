/*
 * Announces a quest on a band that grows across the screen, followed by an icon and text that
 * bounce into place. Show starts the band's tween, Opened starts the timers for the contents and
 * for closing, and Close runs the band out until Closed detaches the popup and calls back. isOpen
 * holds from Opened to Close, so input outside that span closes nothing. Show reuses the size last
 * given to Layout and doesn't attach the popup to a parent.
 */
#include "game/hud/notices/cinematic_quest_pop_up.h"

#include "base/text.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/features/quest_def.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr Color bandColor{0, 0, 0, 0.6f};
constexpr float bandTime = 0.3f, textDelay = 0.15f, fadeTime = 0.1f, moveTime = 0.06f; // seconds
constexpr float shownTime = 4, bounce = 15;
// Parts of the screen's width. The text covers no hero of the formation on the left.
constexpr float heroes = 0.31f, margin = 0.02f;

bool OnConsole()
{
    return engine::IsConsole();
}

}

CinematicQuestPopUp::CinematicQuestPopUp()
    : band(OnConsole() ? engine::AddPanel(*this, "ConsoleQuestAnnounceBanner") : engine::AddBox(*this, {}, bandColor))
{
    if (OnConsole())
        iconBackground = engine::AddGraphic(*this, "ConsoleQuestAnnounceIconBackground");
    icon = engine::AddGraphic(*this, OnConsole() ? "ConsoleQuestAnnounceIconCurrent" : "QuestNotificationIcon");
    text = engine::AddLabel(*this, "", "Zhavarr20", {.color = Color::White});
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void CinematicQuestPopUp::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = float(toWidth);
    // Kept apart from height so that Show can pass it to Layout again, without the height that a
    // long text of the last quest had needed. A text 100 high makes the band 110 high, a short one
    // leaves it at leastHeight.
    leastHeight = std::max(float(toHeight), OnConsole() ? 94.f : 80.f);
    text->SetTextAreaWidth(width * 0.625f);
    height = std::floor(std::max(leastHeight, text->TextHeight() + 10));
    // Once open, the band is set to the new full width and the contents go straight to their
    // resting place, since a running bounce would still aim at the old one.
    if (isOpen) {
        SetBand(0, 1);
        moveTween.Stop();
        contentsX = ContentsStart();
    }
    MoveContents(contentsX);
}

std::string CinematicQuestPopUp::TextOf(const QuestDef& quest)
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const AreaLevel* const level = party ? party->GetActiveCampaignData().CurrentArea() : nullptr;
    // The level's own wording is used when this is the quest of the current area; for another
    // quest, or with no party or area, the default text serves.
    return level && level->GetAreaDef().GetQuestDef() == &quest ? level->QuestDesc() : quest.DefaultQuestDesc();
}

// --- Opening

void CinematicQuestPopUp::Show(const QuestDef& quest, Callback<void()> finished)
{
    onFinish = std::move(finished);
    // Close does nothing until Opened sets this again, so a click can't end the popup while the
    // band is growing.
    isOpen = false;
    textTimer.Stop();
    hideTimer.Stop();
    fadeTween.Stop();
    moveTween.Stop();
    for (Drawable* const part : {icon.Get(), text.Get(), iconBackground.Get()})
        if (part)
            part->SetVisible(false);
    engine::ChangeText(*text, TextOf(quest));
    Layout(std::int32_t(width), std::int32_t(leastHeight));
    SetBand(0, 0);
    bandTween.Init(Bind(this, [this](float part) { SetBand(0, part); }), SimpleTween::QuadEaseIn, 0, 1, bandTime);
    bandTween.OnFinish = Bind<&CinematicQuestPopUp::Opened>(this);
    if (OnConsole()) {
        engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
        gamepads.PushOwner(*this);
        AddPrompt();
        listen.Clear();
        listen(gamepads.EventDispatcher.ChangeFocus, Bind<&CinematicQuestPopUp::FocusChanged>(this));
    }
}

// Takes both ends as parts of the width, so a resize is picked up by the next step of a tween.
// With a width of 1000, 0 to 0.5 covers 0 to 500, and 0.3 to 1.3 covers 300 to 1300, running off
// the right edge. An empty span hides the band.
void CinematicQuestPopUp::SetBand(float from, float to)
{
    const float left = std::floor(width * from), right = std::floor(width * to);
    band->SetX(left);
    band->SetVisible(right > left);
    if (OnConsole()) {
        band->SetWidth(right - left);
        band->SetHeight(height);
    } else
        band->Sprite().SetAsBox(std::int32_t(right - left), std::int32_t(height), bandColor);
}

void CinematicQuestPopUp::Opened()
{
    isOpen = true;
    // Show may be called while the popup is open and still subscribed; removing first leaves one
    // subscription.
    engine::MouseUpdater::Instance().MouseClick.Remove(Bind<&CinematicQuestPopUp::Close>(this));
    engine::MouseUpdater::Instance().MouseClick.Add(Bind<&CinematicQuestPopUp::Close>(this));
    textTimer.Start(textDelay, Bind<&CinematicQuestPopUp::ShowContents>(this));
    const UserOptions& options = UserOptions::Instance();
    // Runs from the moment the band is open, so the delay of the text is part of it. At manual
    // speed it stays until a click or B.
    if (options.CinematicSpeed() != CinematicSpeeds::Manual)
        hideTimer.Start(options.CinematicSpeedModifier() * shownTime, Bind<&CinematicQuestPopUp::Close>(this));
}

void CinematicQuestPopUp::ShowContents()
{
    const auto fade = [this](float alpha) {
        for (Drawable* const part : {icon.Get(), text.Get(), iconBackground.Get()})
            if (part) {
                part->SetVisible(true);
                part->SetAlpha(alpha);
            }
    };
    // Makes the parts visible, though still transparent. FocusChanged asks whether the text is
    // visible, so it must come after this.
    fade(0);
    if (prompt)
        FocusChanged();
    fadeTween.Init(Bind(this, fade), SimpleTween::EaseLinear, 0, 1, fadeTime);
    const float start = ContentsStart();
    MoveContents(start);
    moveTween.Init(
        Bind<&CinematicQuestPopUp::MoveContents>(this), SimpleTween::QuadEaseIn, start, start + bounce, moveTime);
    moveTween.OnFinish = Bind<&CinematicQuestPopUp::BounceBack>(this);
}

float CinematicQuestPopUp::ContentsStart() const
{
    // room is what the contents leave free, and half of it centres them. With a width of 1000, an
    // icon of 50 and a text of 300, room is 600 and the start is 310, clear of the heroes. A text
    // of 100 is centred at 400, and one of 600 is held at 280 by the right margin. The inner max
    // keeps the upper bound from falling below the lower one, which std::clamp requires.
    const float room = width - icon->Width() - width * 0.05f - text->TextWidth();
    return std::floor(std::clamp(width * heroes, room / 2, std::max(room / 2, room - width * margin)));
}

void CinematicQuestPopUp::BounceBack()
{
    // contentsX has reached start + bounce by now, so this returns to the start.
    moveTween.Init(Bind<&CinematicQuestPopUp::MoveContents>(this), SimpleTween::QuadEaseIn, contentsX,
        contentsX - bounce, moveTime);
    // Ends the chain; with BounceBack still set, the contents would move another 15 to the left
    // each time.
    moveTween.OnFinish = nullptr;
}

void CinematicQuestPopUp::MoveContents(float x)
{
    contentsX = x;
    icon->SetPosition({x, (height - icon->Height()) / 2});
    // Centred on the icon: a background of 60 behind an icon of 40 starts 10 further left and
    // higher.
    if (iconBackground)
        iconBackground->SetPosition(icon->Position() + (icon->Size() - iconBackground->Size()) / 2);
    text->SetPosition({x + icon->Width() + width * 0.05f, (height - text->TextHeight()) / 2});
}

void CinematicQuestPopUp::AddPrompt()
{
    if (!prompt) {
        prompt = New<engine::GamepadBottomContextMenu>("ConsoleContextBG", true);
        prompt->Init(std::vector{engine::ConsoleButtonData(
            engine::GamepadButton::B, base::Concat('$', game::Text("CLOSE_TEXT"_sym, "Close")), "Zhavarr20", 0)});
    }
    addChild(prompt);
    prompt->Layout();
    prompt->SetPosition({width * 0.75f - prompt->Width(), height + 6});
    FocusChanged();
}

// It comes with the text. While somebody speaks B closes the speech, which has a prompt of its own.
void CinematicQuestPopUp::FocusChanged()
{
    prompt->SetVisible(text->Visible() && engine::GamepadManager::Instance().ActiveOwner() == this);
}

// --- Closing

bool CinematicQuestPopUp::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Swallows all buttons while the band is still opening.
    if (!isOpen)
        return true;
    if (button != engine::GamepadButton::B || mode != engine::GamepadButtonMode::Down)
        return false;
    Close();
    return true;
}

void CinematicQuestPopUp::Close()
{
    // A click, B and the timer can all arrive here; the first one closes and the others return.
    if (!std::exchange(isOpen, false))
        return;
    engine::MouseUpdater::Instance().MouseClick.Remove(Bind<&CinematicQuestPopUp::Close>(this));
    hideTimer.Stop();
    textTimer.Stop();
    // The closing tween sets the alpha of the same parts, so the fade-in must not go on beside it.
    fadeTween.Stop();
    bandTween.Init(Bind(this,
                       [this](float part) {
                           SetBand(part, OnConsole() ? 1 + part : 1); // the banner keeps its ends, and slides away
                           for (Drawable* const shown : {icon.Get(), text.Get(), iconBackground.Get()})
                               if (shown)
                                   shown->SetAlpha(std::max(0.f, 1 - part * (OnConsole() ? 3 : 1)));
                       }),
        SimpleTween::QuadEaseIn, 0, 1, bandTime);
    bandTween.OnFinish = Bind<&CinematicQuestPopUp::Closed>(this);
    if (OnConsole()) {
        listen.Clear();
        prompt->RemoveFromParent();
        // Given up when closing begins, so the buttons are free while the banner slides away.
        engine::GamepadManager::Instance().RemoveOwner(*this);
    }
}

void CinematicQuestPopUp::Closed()
{
    // Detached before the callback, which may then add and show the popup again.
    RemoveFromParent();
    onFinish.CallOnce();
}

}
