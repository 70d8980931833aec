/*
 * Builds the banner once, in its constructor: a frame, a picture on the left, and a column of
 * title, text and button prompt beside it. The arrangement yields the size of the whole, which is
 * kept for BannerSize.
 */
#include "game/console/menu/console_newsletter_banner.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float width = 860, padding = 20;
constexpr std::int32_t postmanID = 3990;
constexpr Vector2 postmanBox{248, 204};
// Three paddings: left of the picture, between it and the texts, and right of them. That leaves
// 860 - 60 - 248 = 552.
constexpr float textWidth = width - 3 * padding - postmanBox.x;

}

ConsoleNewsletterBanner::ConsoleNewsletterBanner()
{
    const Ref<engine::Drawable> frame = engine::AddPanel(*this, "ConsoleBorder");
    const Ref<engine::Drawable> title
        = engine::AddLabel(*this, base::ToUpper(game::Text("newsletter_sign_up"_sym, "Newsletter Sign-Up")),
            "Zhavarr26", {.outlined = true, .color = ConsoleLook::Arrow});
    const Ref<engine::Drawable> text = engine::AddLabel(*this,
        game::Text("CONSOLENEWSLETTERBANNER_KEEP_UP_TEXT"_sym,
            "Keep up to date with exciting new content, events, unlock a new Valdrun and weekly FREE chests!"),
        "Zhavarr18", {.width = textWidth, .align = "center"});
    const auto prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(
        engine::GamepadButton::Y, "$ " + game::Text("sign_up_now"_sym, "SIGN UP NOW!"), "Zhavarr22"));
    addChild(prompt);
    // The empty space holds the column at its full 552 even when title, text and prompt are
    // narrower.
    const engine::Arrangement texts
        = engine::Column(10, {engine::Space({textWidth, 0}), title, text, prompt}, engine::Across::Middle);
    // Has to come before the postman, whose place is reckoned up from size.y. The first space
    // keeps his part of the row free.
    size = engine::Framed(frame, padding, engine::Row(padding, {engine::Space({postmanBox.x, 0}), texts})).PlaceAt({});

    // He stands behind the lower rim, and his hat may rise above the upper one.
    const Ref<engine::UniformScaledGraphic> postman
        = engine::AddIcon(*this, "", postmanBox, {padding, size.y - ConsoleLook::FrameRim - postmanBox.y});
    postman->SetGraphicByID(postmanID);
}

}
