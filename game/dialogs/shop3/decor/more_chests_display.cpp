/*
 * Presents a sale in a box with a flair: its name, its description and a countdown, one below the
 * other. The height is found from the texts, so LayoutWidth is called after Init. The box hides
 * itself when the countdown ends, and Clear stops the countdown.
 */
#include "game/dialogs/shop3/decor/more_chests_display.h"

#include "engine/display/scaling_text.h"
#include "game/dialogs/widgets/border_flair.h"
#include "game/game_text.h"
#include "game/user/features/user_sale_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Color yellow = UIConstants::Rgb(255, 235, 4);

Ref<engine::ScalingText> AddText(engine::Drawable& to, const Color& tint)
{
    const auto text = New<engine::ScalingText>();
    text->SetTint(tint);
    to.addChild(text);
    return text;
}

}

MoreChestsDisplay::MoreChestsDisplay()
    : flair(New<BorderFlair>()),
      title(AddText(Content(), yellow)),
      description(AddText(Content(), Color::White)),
      timeText(AddText(Content(), yellow)),
      countdown(*timeText)
{
    addChild(flair);
    timeText->SetText("", "Zhavarr20", "center");
    countdown.OnOver = Bind(this, [this] { SetVisible(false); });
}

void MoreChestsDisplay::Init(const Sale& sale)
{
    SetBackgroundTint(yellow);
    title->SetText(sale.Name, "Zhavarr26", "center");
    description->SetText(sale.Description, "Zhavarr20", "center");
    // A sale that is over counts as 0 seconds left, not as a negative time.
    countdown.Init(engine::SimpleTimeRemaining(std::int32_t(std::max<std::int64_t>(0, sale.TimeLeft()))),
        game::Text("shop_limited_time"_sym, "Only for a while") + " $time");
}

void MoreChestsDisplay::LayoutWidth(float width, float scale)
{
    const float margin = 4 * scale;
    // The height is not known yet; this pass is for ContentWidth, which decides how the texts
    // wrap.
    Box::Layout(width, 0, scale);
    const float room = ContentWidth - 2 * margin;
    float y = margin;
    const auto place = [&](engine::ScalingText& text, std::int32_t lines) {
        text.LayoutLine(room, scale, lines, "center");
        text.SetPosition({margin, y});
        y += text.TextHeight() + margin;
    };
    place(*title, 1);
    place(*description, 2);
    place(*timeText, 1);
    // Now with the height: texts 26, 40 and 20 high at scale 1 bring y to 102, and a ContentY of 5
    // makes 112.
    Box::Layout(width, y + 2 * ContentY, scale);
    flair->Layout(Width(), Height());
}

void MoreChestsDisplay::Clear()
{
    Box::Clear();
    countdown.Stop();
}

}
