/*
 * Builds one row of a picture beside a text on a tinted panel, and recycles such rows through a
 * shared pool. A row comes from Take, is filled by one of the two Init overloads, is sized by
 * Layout and goes back through GiveBack. Width and Height read the panel, so they follow the
 * latest Layout and not the latest Init.
 */
#include "game/hud/topbar/season_buff_item.h"

#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/progress/season_buff_def.h"

namespace game
{

namespace
{

constexpr float padding = 6;
const Color yellow = Color::FromHex(0xffe9b0);

using Pool = engine::SharedPool<SeasonBuffItem>;

}

SeasonBuffItem::SeasonBuffItem(float pictureSize)
    : pictureSize(pictureSize),
      background(engine::AddPanel(*this, "circle_14")),
      picture(engine::AddIcon(*this, "", {pictureSize, pictureSize})),
      text(engine::AddLabel(*this, "", "Verdana10", {.color = yellow}))
{
    background->SetNineRect(CenterNineRect);
    SetMouseChildren(false);
}

void SeasonBuffItem::Init(SeasonBuffDef& buff, std::string_view font, const Color& tint)
{
    // Without an active party the effect is described with a null controller; a buff without an
    // effect gets an empty text.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const EffectDef* const effect = buff.GetEffectDef();
    Init(buff.GraphicID, effect ? effect->GetEffectDescription(party ? party->Controller() : nullptr, &buff) : "", font,
        tint);
}

void SeasonBuffItem::Init(
    std::int32_t graphicID, std::string_view description, std::string_view font, const Color& tint)
{
    picture->SetGraphicByID(graphicID);
    text->SetText(description, font);
    background->SetTint(tint);
}

void SeasonBuffItem::Layout(std::int32_t width, std::int32_t height)
{
    // The wrap width must be set before the text is measured below. At width 320 with a picture of
    // 32 the text gets 320 - 32 - 18 = 270; if it is then 20 high, the panel is 32 + 12 = 44 high.
    text->SetTextAreaWidth(float(width) - pictureSize - 3 * padding);
    const float full = height < 0 ? std::max(pictureSize, text->TextHeight()) + 2 * padding : float(height);
    background->SetWidth(float(width));
    background->SetHeight(full);
    picture->SetPosition({padding, (full - pictureSize) / 2});
    text->SetPosition({pictureSize + 2 * padding, (full - text->TextHeight()) / 2});
}

float SeasonBuffItem::Width() const
{
    return background->Width();
}

float SeasonBuffItem::Height() const
{
    return background->Height();
}

Ref<SeasonBuffItem> SeasonBuffItem::Take()
{
    return Pool::Instance().GetNextObject();
}

void SeasonBuffItem::GiveBack(SeasonBuffItem* item)
{
    // Greyscale and position are reset here because neither Init nor Layout touches them, and the
    // next taker would inherit them.
    item->RemoveFromParent();
    item->SetGreyscale(false);
    item->SetPosition({});
    Pool::Instance().ReturnObject(item);
}

}
