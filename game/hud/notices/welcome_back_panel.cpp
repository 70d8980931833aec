#include "game/hud/notices/welcome_back_panel.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/features/notification_def.h"
#include "game/game_text.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr Color highlight{1, 0.80784315f, 0, 1};
const Color dark = Color::FromHex(0x2a1f40);
constexpr float padding = 7, iconPadding = 25, chainGap = 8, underGap = 5;
constexpr float plainIcon = 64, largeIcon = 72;
constexpr float filledHeight = 64, chainHeight = 100;

std::string Range(std::int32_t from, std::int32_t to)
{
    return game::Text("start_to_end"_sym, "$start to $end", {{"$start", from}, {"$end", to}});
}

std::string Resets(std::int32_t count)
{
    return TextIf(count == 1, {"1_reset"_sym, "1 Reset"}, {"num_resets"_sym, "$num Resets"}, {{"$num", count}});
}

}

WelcomeBackPanel::WelcomeBackPanel()
    : background(engine::AddGraphic(*this, "")),
      icon(engine::AddIcon(*this, "", {plainIcon, plainIcon})),
      text(engine::AddLabel(*this, "", "Zhavarr20", {.color = Color::White})),
      underText(engine::AddLabel(*this, "", "Verdana12", {.color = Color::White}))
{
}

void WelcomeBackPanel::Init(std::string_view graphic, std::string_view line, Style look, std::string_view under)
{
    for (Drawable* const part : std::exchange(chain, {}))
        part->RemoveFromParent();
    style = look;
    icon->SetGraphicByName(graphic);
    text->SetTextWithHighlightFormating(line, highlight, style == Style::Filled ? "Zhavarr22" : "Zhavarr20", "center");
    underText->SetVisible(!under.empty());
    underText->SetTextWithHighlightFormating(under, highlight, "Verdana12", "center");
}

void WelcomeBackPanel::InitTikkorResets(const NotificationDef& won)
{
    Init("Icon_WelcomeBackArea",
        TextIf(won.AreasCompleted == 1, {"progressed_1_area"_sym, "Progressed {1 Area}"},
            {"progressed_num_areas"_sym, "Progressed {$num Areas}"},
            {{"$num", engine::Utils::FormatNumber(std::int64_t(won.AreasCompleted))}}),
        Style::Filled, won.StoppedReason);
    const auto add = [this](const std::string& line) {
        chain.push_back(engine::AddLabel(*this, line, "Zhavarr18", {.color = highlight}));
    };
    const auto addArrow = [this] { chain.push_back(engine::AddIcon(*this, "CompleteAdventureArrow", {18, 18})); };
    add(Range(won.StartArea, std::max(won.StartArea, won.TikkorResetArea)));
    addArrow();
    chain.push_back(engine::AddIcon(*this, "Icon_TikkorCore", {38, 38}));
    add(Resets(won.ResetsDone));
    addArrow();
    add(Range(1, won.EndArea));
}

void WelcomeBackPanel::Layout(std::int32_t fullWidth)
{
    const auto width = float(fullWidth);
    const bool isFilled = style == Style::Filled;
    const float iconSize = isFilled ? largeIcon : plainIcon, textLeft = isFilled ? 0 : iconSize + 2 * padding;
    icon->SetSize(iconSize, iconSize, 1.5f);
    text->SetTextAreaWidth(width - textLeft - (isFilled ? 0 : padding));
    const float underLeft = isFilled ? iconPadding + iconSize : textLeft; // a long line must not run into the icon
    underText->SetTextAreaWidth(width - underLeft - (isFilled ? underLeft : padding));
    const float under = underText->Visible() ? underText->TextHeight() + underGap : 0;
    height = !chain.empty() ? std::max(chainHeight, text->TextHeight() + 38 + under + 3 * padding)
        : isFilled          ? std::max(filledHeight, text->TextHeight() + under + 2 * padding)
                            : 2 * padding + std::max(iconSize, text->TextHeight() + under);

    background->ClearSprite();
    if (isFilled) {
        background->Sprite().SetAsBox(fullWidth, std::int32_t(height), dark);
    } else {
        background->LoadFromGraphicName(engine::IsConsole() ? "ConsoleBorder" : "BGThin");
        background->SetNineRect(DefaultNineRect);
        background->SetWidth(width);
        background->SetHeight(height);
    }
    icon->SetPosition({isFilled ? iconPadding : padding, (height - iconSize) / 2});
    const float top = chain.empty() ? (height - text->TextHeight() - under) / 2 : padding;
    text->SetPosition({textLeft, top});
    const float bottom = chain.empty() ? top + text->TextHeight() : LayoutChain(width, top + text->TextHeight());
    underText->SetPosition({underLeft, bottom + underGap});
}

// Returns where it ends.
float WelcomeBackPanel::LayoutChain(float width, float top)
{
    const engine::Arrangement row = engine::Row(chainGap, {chain.begin(), chain.end()});
    row.PlaceAt({(width - row.Size().x) / 2, top + chainGap});
    return top + chainGap + row.Size().y;
}

}
