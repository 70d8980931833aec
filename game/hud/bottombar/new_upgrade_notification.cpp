/*
 * A reusable card for an unlocked upgrade, with one look for consoles and one for other platforms.
 * Init fills in the texts and lays the card out; Show then starts the movement, which needs the
 * size from Init. Rise, a wait on the timer and Fade follow one another, each started by the end
 * of the one before. FadeOut cuts the wait short and Clear skips the rest, but both ways end in
 * Finish, which tells the listener.
 */
#include "game/hud/bottombar/new_upgrade_notification.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float riseTime = 0.2f, waitTime = 1.75f, fadeTime = 0.25f;
constexpr float paddingX = 20, paddingY = 5;
constexpr std::size_t longestOnConsoles = 100;

}

NewUpgradeNotification::NewUpgradeNotification(OstvarsGameController& controller)
    : controller(controller),
      contents(New<engine::Drawable>()),
      background(engine::AddPanel(*contents, engine::IsConsole() ? "ConsoleUpgradeUnlockedBG" : "BGThin"))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    addChild(contents);
    const bool console = engine::IsConsole();
    if (console) {
        topSeparator = engine::AddGraphic(*contents, "ConsoleSeperatorLine");
        topIcon = engine::AddGraphic(*contents, "UI_UpgradeIcon");
        midSeparator = engine::AddGraphic(*contents, "ConsoleSeperatorLine");
        arrow = engine::AddGraphic(*contents, "ConsoleUpgradeUnlockArrow");
    } else {
        engine::AddGraphic(*contents, "BorderFlair_4", {-6, -8});
        rightGarnish = engine::AddGraphic(*contents, "BorderFlair_4");
        rightGarnish->SetScaleX(-1);
    }
    const Color yellow{1, 0.92156863f, 0.015686275f};
    title = engine::AddLabel(*contents, "", "Zhavarr12", {.color = console ? UIConstants::LightYellow : Color::White});
    levelText = engine::AddLabel(*contents, "", "Zhavarr12", {.color = console ? Color::White : yellow});
    description = engine::AddLabel(*contents, "", "Verdana10", {.color = UIConstants::GoldBorder});
}

// --- Contents

void NewUpgradeNotification::Init(UpgradeDef& upgrade, std::int32_t width, std::int32_t height)
{
    // Consoles keep this height and fit the text to it; elsewhere Layout replaces it by the height
    // the text needs.
    size = {float(width), float(height)};
    // The width comes before the texts, because their heights depend on where lines wrap. A card
    // 300 wide leaves 260.
    for (engine::Drawable* const text : {title.Get(), levelText.Get(), description.Get()})
        text->SetTextAreaWidth(size.x - 2 * paddingX);
    const std::string heading = game::Text("upgrade_unlocked"_sym, "Upgrade Unlocked");
    const std::string level
        = game::Text("level_level_upgrade"_sym, "LEVEL $level UPGRADE", {{"$level", upgrade.RequiredLevel}});
    const std::string text = DescriptionOf(upgrade);
    const bool large = engine::EngineSettings::Instance().ScreenHeight > 1079;
    if (engine::IsConsole()) {
        title->SetText(base::ToUpper(heading), large ? "Zhavarr26" : "Zhavarr16", "center");
        levelText->SetText(level, large ? "Zhavarr20" : "Zhavarr12", "center");
        LayoutConsole(upgrade, text);
        return;
    }
    title->SetText(heading, "Zhavarr12");
    levelText->SetText(level, "Zhavarr12");
    description->SetText(text, "Verdana10", "left", 0.8f);
    Layout();
}

std::string NewUpgradeNotification::DescriptionOf(const UpgradeDef& upgrade) const
{
    const std::string text = upgrade.GetBaseDescription(&controller);
    const std::size_t longest
        = engine::IsConsole() ? longestOnConsoles : std::size_t(GameSettings::UpgradePopupMaxEffectDescriptionLength);
    // The limit counts characters but end counts bytes, so a character of several bytes is not cut
    // in two. With a limit of 100, a text of 100 characters is returned whole; one of 101 keeps
    // the first 100, trimmed, and gets the dots on top.
    std::size_t end = 0;
    for (std::size_t i = 0; i < longest && end < text.size(); ++i)
        base::NextCharacter(text, end);
    return end == text.size() ? text : base::Concat(base::Trim(std::string_view(text).substr(0, end)), "...");
}

// As high as its text.
void NewUpgradeNotification::Layout()
{
    title->SetPosition({paddingX, 15});
    levelText->SetPosition({paddingX, title->Y() + title->TextHeight()});
    description->SetPosition({paddingX, levelText->Y() + levelText->TextHeight() + 10});
    size.y = description->Y() + description->TextHeight() + 15;
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    // This copy is mirrored, so 6 beyond the right edge answers the -6 of the left one.
    rightGarnish->SetPosition({size.x + 6, -8});
}

void NewUpgradeNotification::LayoutConsole(UpgradeDef& upgrade, std::string_view text)
{
    const std::int32_t screenHeight = engine::EngineSettings::Instance().ScreenHeight;
    // 1 on a screen 1080 high, about 0.67 on one 720 high.
    const float scale = float(screenHeight) / 1080;
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    topIcon->gotoAndStop(upgrade.ConsoleIconSequenceFrame());
    topIcon->SetScale(scale);
    // Parts are stacked downwards from here: the first lies at 10, and if it is 40 high the next
    // lies at 55.
    float top = 2 * paddingY;
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{topIcon, topSeparator, title, midSeparator, levelText}) {
        // A text area already spans the card without its padding and centres its own text;
        // graphics are centred by their width.
        const bool isText = part == title || part == levelText;
        part->SetPosition({isText ? paddingX : (size.x - part->Width()) / 2, top});
        top += (isText ? part->TextHeight() : part->Height()) + paddingY;
    }
    // What the stack leaves for the description. top already includes the gap after the level, so
    // only the lower padding comes off: height 200 and top 120 leave 75.
    const float room = size.y - top - paddingY;
    const std::vector<std::string> fonts = engine::Utils::GetFontList(screenHeight > 1079 ? "Verdana18" : "Verdana12");
    description->SetText(text, {}, room, fonts, "left", 0.8f);
    // A text lower than the room is centred in it.
    description->SetPosition({paddingX, top + (room - description->TextHeight()) / 2});
    arrow->SetPosition({(size.x - arrow->Width()) / 2, size.y - 5});
}

// --- Movement

void NewUpgradeNotification::Show(float from, float to)
{
    startY = from;
    targetY = to;
    // The last use may have left the card faded out with the flag set; without the reset FadeOut
    // would do nothing.
    fading = false;
    contents->SetAlpha(1);
    // Puts the card at its start before the tween takes its first step.
    Rise(0);
    tween.Init(Bind<&NewUpgradeNotification::Rise>(this), engine::SimpleTween::EaseLinear, 0, 1, riseTime);
    tween.OnFinish = Bind(this, [this] { timer.Start(waitTime, Bind<&NewUpgradeNotification::FadeOut>(this)); });
}

void NewUpgradeNotification::Rise(float part)
{
    if (engine::Drawable* const parent = Parent())
        parent->setChildIndex(this, -1);
    // Halfway from 100 to 40 the card is at 70. The clamp keeps it from passing its target.
    SetY(startY + std::clamp(part, 0.f, 1.f) * (targetY - startY));
}

void NewUpgradeNotification::FadeOut()
{
    // An early call must also end the wait, or the timer would call again.
    timer.Stop();
    if (std::exchange(fading, true))
        return;
    // Rise and fade share one tween, so this also takes over from a rise that still runs, along
    // with its OnFinish.
    tween.Init(Bind<&NewUpgradeNotification::Fade>(this), engine::SimpleTween::EaseLinear, 0, 1, fadeTime);
    tween.OnFinish = Bind<&NewUpgradeNotification::Finish>(this);
}

void NewUpgradeNotification::Fade(float part)
{
    // Moves up by one and a half card heights: 120 for a card 80 high.
    SetY(targetY - std::clamp(part, 0.f, 1.f) * 1.5f * size.y);
    contents->SetAlpha(1 - part);
}

void NewUpgradeNotification::Clear()
{
    // Both are stopped before the listener hears of it, so no later step moves a card that may be
    // in use again.
    timer.Stop();
    tween.Stop();
    Finish();
}

void NewUpgradeNotification::Finish()
{
    OnFinished(*this);
}

}
