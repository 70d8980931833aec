/*
 * Shows one buff as a framed card, with the picture at the left and a column of name, effect and
 * time beside it. HeightFor wraps the texts to the card's width and returns the height they need.
 * Layout only places the parts and relies on that wrapping, so HeightFor has to run first with the
 * same width. The texts are read once, in the constructor, so a card doesn't follow later changes
 * of its buff.
 */
#include "game/hud/topbar/active_buffs_panel_item.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/items/buff_def.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 4, border = 2;
constexpr std::int32_t clockGraphic = 15456;
const Color yellow{1, 0.92156863f, 0.015686275f, 1}, ground{0.14f, 0.14f, 0.14f, 1};

// A speed buff's paragraphs stand in one line.
std::string EffectOf(const BuffDef& buff, OstvarsGameController& controller)
{
    const std::string text = buff.GetEffectDescription(&controller);
    if (!buff.IsTimeScaleBuff())
        return text;
    return base::Replace(text, "\n\n", GameSettings::Instance().Language() == GameLanguage::Chinese ? "。" : ". ");
}

}

ActiveBuffsPanelItem::ActiveBuffsPanelItem(BuffDef& buff, OstvarsGameController& controller, bool isCompact)
    : frame(engine::AddPanel(*this, "circle_14")),
      background(engine::AddPanel(*this, "circle_14")),
      picture(engine::AddIcon(*this, "", isCompact ? Vector2{32, 32} : Vector2{42, 42})),
      name(engine::AddLabel(*this, buff.Name, "Zhavarr13")),
      effect(
          engine::AddLabel(*this, EffectOf(buff, controller), isCompact ? "Verdana9" : "Verdana10", {.color = yellow})),
      clock(engine::AddIcon(*this, "", isCompact ? Vector2{16, 16} : Vector2{18, 18})),
      time(engine::AddLabel(
          *this, buff.GetLastsUntilString(true), isCompact ? "Zhavarr11" : "Zhavarr12", {.color = yellow}))
{
    frame->SetNineRect(CenterNineRect);
    // The background covers the frame except for a rim as wide as the border, so this tint shows
    // as a coloured edge.
    frame->SetTint(UIConstants::RarityColors::GetRarityColor(std::int32_t(buff.RarityValue)));
    background->SetNineRect(CenterNineRect);
    background->SetTint(ground);
    picture->SetGraphicByID(buff.Graphic);
    clock->SetGraphicByID(clockGraphic);
    name->SetVisible(!isCompact);
}

float ActiveBuffsPanelItem::TextsHeight() const
{
    return (name->Visible() ? name->TextHeight() : 0) + effect->TextHeight()
        + std::max(time->TextHeight(), clock->MaxHeight()) + 2 * padding;
}

float ActiveBuffsPanelItem::HeightFor(float width)
{
    // The three paddings stand left of the picture, between it and the texts, and right of the
    // texts. A card 340 wide with a picture 42 wide leaves 340 - 4 - 42 - 12 = 282.
    const float textWidth = width - 2 * border - picture->MaxWidth() - 3 * padding;
    name->SetTextAreaWidth(textWidth);
    effect->SetTextAreaWidth(textWidth);
    time->SetTextAreaWidth(textWidth - clock->MaxWidth() - border);
    return std::max(picture->MaxHeight(), TextsHeight()) + 2 * padding + 2 * border;
}

void ActiveBuffsPanelItem::Layout(float width, float height)
{
    frame->SetWidth(width);
    frame->SetHeight(height);
    background->SetPosition({border, border});
    background->SetWidth(width - 2 * border);
    background->SetHeight(height - 2 * border);
    picture->SetPosition({border + padding, (height - picture->MaxHeight()) / 2});
    const float x = picture->X() + picture->MaxWidth() + padding;
    float y = (height - TextsHeight()) / 2;
    for (engine::Drawable* const text : {name.Get(), effect.Get()}) {
        // A hidden name is placed too but takes no height, so in a compact card the effect starts
        // at the top of the column.
        text->SetPosition({x, y});
        if (text->Visible())
            y += text->TextHeight() + padding;
    }
    const float line = std::max(time->TextHeight(), clock->MaxHeight());
    clock->SetPosition({x, y + (line - clock->MaxHeight()) / 2});
    time->SetPosition({x + clock->MaxWidth() + border, y + (line - time->TextHeight()) / 2});
}

}
