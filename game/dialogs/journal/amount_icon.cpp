/*
 * Builds a row with an icon and its amount, once, in the constructor. Without a second value the
 * row ends after one gain text; otherwise it shows the old amount, an arrow, the new amount and
 * the difference. The texts come from the journal entry helpers, and the row's extent becomes the
 * size of the whole drawable.
 */
#include "game/dialogs/journal/amount_icon.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_def.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/journal/journal_entry.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float gap = 6;

}

AmountIcon::AmountIcon(const PlayHistoryIconInfo& info) : toolTip(info.Tooltip)
{
    const bool onConsole = engine::IsConsole();
    const float side = onConsole ? 48 : 32;
    const char* const font = onConsole ? "Zhavarr16" : "Zhavarr14";
    const auto icon = engine::AddIcon(*this, "", {side, side});
    if (info.Graphic && info.Graphic->ID > 0)
        icon->SetGraphicByID(info.Graphic->ID);
    else if (info.Graphic) // pictures of the interface only have names
        icon->SetGraphicByName(info.Graphic->Name());
    // The handlers are added only if there is a tooltip, which is why both can dereference it
    // without a check.
    if (toolTip) {
        icon->Events().MouseEnter.Add(Bind<&AmountIcon::ShowToolTip>(this));
        icon->Events().MouseExit.Add(Bind<&AmountIcon::HideToolTip>(this));
    }
    // A present second value decides, even if it is equal to the first or 0.
    if (!info.Value2) {
        size = engine::Row(gap, {icon, engine::AddLabel(*this, GainText(info), font)}).PlaceAt({});
        return;
    }
    const ChangeTexts texts = TextsOfChange(info);
    const auto arrow = engine::AddIcon(*this, "Icon_UI_ArrowHorz", {16, 16});
    arrow->SetMouseEnabled(false);
    // A change from 3 to 5 reads x3, arrow, x5, (+2), with the difference in its own colour.
    size = engine::Row(gap,
        {icon, engine::AddLabel(*this, texts.Before, font), arrow, engine::AddLabel(*this, texts.After, font),
            engine::AddLabel(*this, texts.Difference, font, {.color = Color::FromHex(0xffd98a)})})
               .PlaceAt({});
}

void AmountIcon::ShowToolTip()
{
    GameDialogs::Instance().InitShowColoredToolTip(*toolTip, ScreenBounds(), ToolTipPosition::Above);
}

void AmountIcon::HideToolTip()
{
    GameDialogs::Instance().HideColoredToolTip(*toolTip);
}

}
