/*
 * Scrolls the credits in an endless round. Layout builds the labels from one marked-up text and
 * leaves their total extent in end, which Rise uses as distance and for its duration. Start waits
 * on a timer before the first Rise; after that Rise and FadeIn start each other through the one
 * tween's OnFinish, until Stop. Layout must run before Start, or there is nothing to scroll.
 */
#include "game/dialogs/info/credits_panel.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/hud/ui_settings.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr std::int32_t maskLayer = 9;
constexpr float pixelsPerSecond = 80, secondsBefore = 3, fadeSeconds = 3;
constexpr float textShare = 0.8f, titleScale = 0.5f, aboveHeading = 20, belowText = 40;
const Color gold = Color::FromHex(0xffdf7e);

}

CreditsPanel::CreditsPanel()
    : window(New<engine::Drawable>()),
      contents(New<engine::Drawable>()),
      title(engine::AddGraphic(*contents, "LoadScreen_Ostvars")),
      texts(New<engine::Drawable>())
{
    addChild(window);
    addChild(contents);
    contents->addChild(texts);
    title->SetScale(titleScale);
    // The window is a sibling of the contents, not their parent's moving part: it stands still
    // while they slide behind it.
    window->SetMask(maskLayer);
    contents->SetMaskedBy(window);
}

void CreditsPanel::Layout(std::int32_t newWidth, std::int32_t height)
{
    width = float(newWidth);
    window->Sprite().SetAsBox(newWidth, height);
    title->SetPosition({width / 2, float(height) / 2});
    contents->SetY(0);
    // Labels of an earlier Layout would otherwise stay beneath the new ones.
    texts->RemoveAllChildren();
    end = float(height); // the first text begins below the title

    constexpr std::string_view opening = "<h1>", closing = "</h1>";
    const std::string credits = game::Text("credits"_sym);
    std::string_view rest = credits;
    // Splits the text at its h1 pairs. "Intro", a heading "Art" and then "Ann" give a text, a
    // heading and a text. Without a complete pair the remainder is added as plain text, and the
    // loop ends.
    while (!rest.empty()) {
        const std::size_t heading = rest.find(opening), headingEnd = rest.find(closing, heading);
        if (headingEnd == rest.npos) {
            AddText(rest, false);
            break;
        }
        AddText(rest.substr(0, heading), false);
        AddText(rest.substr(heading + opening.size(), headingEnd - heading - opening.size()), true);
        rest.remove_prefix(headingEnd + closing.size());
    }
}

// Appends a label at end and moves end below it. A heading gets 20 above and nothing below, so it
// stays close to its names; a text gets 40 below. At a width of 600 the label is 480 wide and
// begins at 60.
void CreditsPanel::AddText(std::string_view text, bool isHeading)
{
    if (text.empty())
        return;
    const bool isLarge = UISettings::LargeCreditsDialog, isConsole = engine::IsConsole(); // read from a sofa
    if (isHeading)
        end += aboveHeading;
    const float textWidth = width * textShare;
    const auto label = engine::AddLabel(*texts, text,
        isLarge || (isConsole && isHeading) ? "Zhavarr26"
            : isConsole || isHeading        ? "Zhavarr20"
                                            : "Verdana14",
        {.at = {(width - textWidth) / 2, end},
            .width = textWidth,
            .align = "center",
            .color = isHeading ? gold : engine::LabelLook().color});
    end += std::ceil(label->TextHeight()) + (isHeading ? 0 : belowText);
}

// --- Its round: the title stands, the texts rise, the title comes back

void CreditsPanel::Start()
{
    // Lets Start be called during a round: neither an old delay nor an old tween can interfere.
    Stop();
    contents->SetAlpha(1);
    contents->SetY(0);
    delay.Start(secondsBefore, Bind<&CreditsPanel::Rise>(this));
}

void CreditsPanel::Stop()
{
    delay.Stop();
    animation.Stop();
}

void CreditsPanel::Rise()
{
    // The duration grows with the distance, so the speed stays at 80 pixels per second: an end of
    // 2000 takes 25 seconds.
    animation.Init(Bind<&engine::Drawable::SetY>(contents), engine::SimpleTween::EaseLinear, contents->Y(), -end,
        end / pixelsPerSecond);
    animation.OnFinish = Bind<&CreditsPanel::FadeIn>(this);
}

void CreditsPanel::FadeIn()
{
    contents->SetAlpha(0); // the animation begins with the next pass
    contents->SetY(0);
    animation.Init(Bind<&engine::Drawable::SetAlpha>(contents), engine::SimpleTween::EaseLinear, 0, 1, fadeSeconds);
    animation.OnFinish = Bind<&CreditsPanel::Rise>(this);
    // Fires after each complete rise, so listeners hear it again in every round.
    UserData::Instance().EventDispatcher().FireCreditsSeen();
}

}
