/*
 * Draws the card of one boost, which comes either from a box of the top bar or from an event that
 * favors one hero. Init remembers the source and fills in name, effect, picture and frame.
 * ShowTime then reads the source again for whatever changes, and is meant to be called repeatedly
 * while the card is visible. It also arranges the texts, so it has to follow each change to them.
 */
#include "game/console/panels/buffs/console_buff_item.h"

#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/rarity.h"
#include "game/game_text.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/event_buff_tool_tip_panel.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

// With a height of 180 the frame measures 180 - 24 = 156 and the picture 156 - 10 = 146.
constexpr float edge = 12, side = ConsoleBuffItem::FixedHeight - 2 * edge, rim = 5, pictureSize = side - 2 * rim;
// The texts start at 12 + 156 + 12 = 180, which leaves 540 - 180 - 12 = 348 for them.
constexpr float textX = edge + side + edge, textWidth = ConsoleBuffItem::FixedWidth - textX - edge;
constexpr float lineWidth = 270, gap = 8, mostEffect = 70;
constexpr std::int32_t hour = 3600;

// Falls back on the general description if the box has none for its effect. The result refers to a
// string inside the box and must not outlive it.
const std::string& EffectOf(const ActiveBuffBox& box)
{
    return box.EffectDescription.empty() ? box.Description : box.EffectDescription;
}

Ref<engine::Drawable> AddCentred(engine::Drawable& to, std::string_view font, const Color& color)
{
    return engine::AddLabel(to, "", font, {.width = textWidth, .align = "center", .outlined = true, .color = color});
}

}

ConsoleBuffItem::ConsoleBuffItem()
    : pictureGround(engine::AddPanel(*this, "UI_ValdrunBG", {edge + 2, edge + 2, side - 4, side - 4})),
      pictureFrame(engine::AddPanel(*this, "UI_EquipmentBox", {edge, edge, side, side})),
      picture(engine::AddIcon(*this, "", {pictureSize, pictureSize}, {edge + rim, edge + rim})),
      shade(engine::AddBox(*this, {}, Color::Black)),
      name(AddCentred(*this, "Zhavarr22", ConsoleLook::Title)),
      line(engine::AddPanel(*this, "ConsoleSeperatorLine", {0, 0, lineWidth, 0})),
      effect(AddCentred(*this, "Zhavarr18", ConsoleLook::Value)),
      timeTitle(AddCentred(*this, "Zhavarr14", ConsoleLook::Pale)),
      time(AddCentred(*this, "Zhavarr18", Color::White))
{
    // The initializers have already added the other parts, so the border goes in at index 0 to lie
    // behind them.
    addChildAt(engine::AddPanel(*this, "ConsoleBorder", {0, 0, FixedWidth, FixedHeight}), 0);
    picture->SetSize(pictureSize, pictureSize, 3);
    shade->SetAlpha(0.5f);
    // The shade starts at the picture's top left corner, so it covers the picture from above as it
    // grows.
    shade->SetPosition(picture->Position());
    engine::ChangeText(*timeTitle, game::Text("DURATION_TEXT"_sym, "DURATION"));
}

void ConsoleBuffItem::Init(const ConsoleBuff& shown, OstvarsGameController& controller)
{
    buff = shown;
    // The box goes before the event. One without a rarity gets the frame of the lowest case used
    // here, Trash, and an event gets frame 0.
    if (const ActiveBuffBox* const box = buff.Box)
        Show(box->Name, EffectOf(*box), box->GraphicID(), std::int32_t(box->GetRarity().value_or(Rarity::Trash)));
    else if (buff.Event)
        Show(buff.Event->Name, EventBuffToolTipPanel::DescribeEffects(*buff.Event, *buff.Hero, controller),
            buff.Hero->PortraitGraphic, 0);
    // Comes after Show, because it arranges the texts that were just set.
    ShowTime();
}

void ConsoleBuffItem::Show(
    std::string_view newName, std::string_view newEffect, std::int32_t graphicID, std::int32_t rarity)
{
    engine::ChangeText(*name, newName);
    ShowEffect(newEffect);
    picture->Clear();
    picture->SetGraphicByID(graphicID);
    // The number of the rarity is also the number of the frame's picture.
    pictureFrame->gotoAndStop(rarity);
}

void ConsoleBuffItem::ShowEffect(std::string_view text)
{
    // ShowTime comes here again and again, mostly with the same words. Comparing first avoids
    // fitting the font anew each time.
    if (effect->Text() != text)
        effect->SetText(text, textWidth, mostEffect, engine::Utils::GetFontList("Zhavarr18", "Zhavarr9"), "center");
}

void ConsoleBuffItem::ShowTime()
{
    // 1 means no shade. It stays so without a source, or if the total time is 0 and there is
    // nothing to divide by.
    float partLeft = 1;
    std::string text;
    if (const ActiveBuffBox* const box = buff.Box) {
        ShowEffect(EffectOf(*box)); // the text of an ability changes as it grows
        if (box->TotalTime() > 0)
            partLeft = box->TimeRemaining() / box->TotalTime();
        // The text comes from the definition, so a box without one may be shaded but shows no
        // time.
        if (const BuffDef* const def = box->GetBuffDef())
            text = def->GetLastsUntilString(true);
    } else if (buff.Event) {
        const std::int64_t left = buff.Event->TimeLeft();
        if (buff.Event->TotalDuration > 0)
            partLeft = float(left) / float(buff.Event->TotalDuration);
        // The flag is set only below an hour: for 3599 seconds, but not for 3600.
        text = engine::Utils::FormatTime(left, left < hour);
    }
    // With a quarter of the time left the shade is 146 * 0.75 = 109.5, cut to 109 high. Clamping
    // keeps it between nothing and the whole picture, even if the time left is negative or above
    // the total.
    shade->Sprite().SetAsBox(
        std::int32_t(pictureSize), std::int32_t(pictureSize * (1 - std::clamp(partLeft, 0.f, 1.f))), Color::Black);
    engine::ChangeText(*time, text);
    timeTitle->SetVisible(!text.empty());
    time->SetVisible(!text.empty());
    // Arranged on each call, since the effect may have changed its height and the time its width.
    const engine::Arrangement texts = engine::Column(gap,
        {name, line, effect, engine::Column(0, {timeTitle, time}, engine::Across::Middle)}, engine::Across::Middle);
    texts.PlaceInMiddleOf({textX, 0, textWidth, FixedHeight});
}

}
