/*
 * Shows a sale as a title picture with a description and a countdown beside it. The height depends
 * on the picture, which may arrive after the first Layout, so the width is remembered and the
 * layout repeated once the picture has loaded.
 */
#include "game/dialogs/shop/sale_notice.h"

#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/user/features/user_sale_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float edge = 8, usualWidth = 740; // at which the title has its own size
constexpr float ofWidth = 340 / usualWidth; // for the texts

}

SaleNotice::SaleNotice()
    : frame(engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "BGStandard")),
      title(engine::AddGraphic(*this, "", {edge, edge})),
      description(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      timeLeft(engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true, .color = UIConstants::LightYellow})),
      countdown(*timeLeft)
{
    title->OnGraphicLoaded.Add(Bind<&SaleNotice::TitleLoaded>(this));
    countdown.Format = &CountdownText::InWords;
}

void SaleNotice::Init(const Sale& sale)
{
    title->LoadFromGraphicID(sale.TitleGraphic);
    engine::ChangeText(*description, sale.Description);
    // A sale that is already over counts from 0 instead of a negative time.
    countdown.Init(engine::SimpleTimeRemaining(std::int32_t(std::max<std::int64_t>(0, sale.TimeLeft()))),
        game::Text("SALENOTICEPANEL_TIME_LEFT_TEXT"_sym, "Time Left: ") + "$time");
}

void SaleNotice::TitleLoaded()
{
    // Before the first Layout the width is 0 and there is nothing to repeat; that Layout will then
    // measure the loaded picture itself.
    if (width > 0)
        Layout(width);
}

void SaleNotice::Layout(float to)
{
    width = to;
    // Scaled before its height is read below. At a width of 800 the title grows by about 1.08 and
    // the texts get 367 units; the minimum of 64 keeps room for them while the picture is low or
    // not there yet.
    title->SetScale(width / usualWidth);
    const float textWidth = std::floor(width * ofWidth), height = std::max(title->Height(), 64.f);
    frame->SetWidth(width);
    frame->SetHeight(height + 2 * edge);
    description->SetTextAreaWidth(textWidth);
    // Sets the same text again, this time with the height that the countdown and the gap leave for
    // it: with 100 in all and a countdown 22 high, that is 70.
    description->SetText(description->Text(), {}, height - timeLeft->TextHeight() - edge,
        engine::Utils::GetFontList("Verdana14"), "center");
    engine::Column(edge, {description, timeLeft}, engine::Across::Middle)
        .PlaceInMiddleOf({width - textWidth - edge, edge, textWidth, height});
}

float SaleNotice::Height() const
{
    return frame->Height();
}

}
