/*
 * Shows the hotkeys as two pairs of columns, keys beside their commands. The constructor does all
 * the work: it makes the labels, arranges them and fits the dialog around them, so the texts are
 * those of the moment of construction.
 */
#include "game/dialogs/info/hotkeys_dialog.h"

#include "engine/ui/kit.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/hud/bottombar/hot_key_info_display.h"

namespace game
{

HotkeysDialog::HotkeysDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("hotkeys_uppercase"_sym, "HOTKEYS"), {})
{
    const auto half = [this](const std::string& keys, const std::string& commands) {
        constexpr std::string_view font = "Verdana14";
        // The label is made first without a width, to learn how wide its text is. Only with that
        // width set can the text be aligned to the right, towards the commands.
        const Ref<engine::Drawable> keyColumn = engine::AddLabel(*this, keys, font);
        keyColumn->SetTextAreaWidth(std::ceil(keyColumn->TextWidth()));
        keyColumn->SetText(keys, font, "right");
        return engine::Row(30, {keyColumn, engine::AddLabel(*this, commands, font)}, engine::Across::Start);
    };
    const engine::Arrangement columns = engine::Row(50,
        {half(HotKeyInfoDisplay::Column1Keys(), HotKeyInfoDisplay::Column1Commands()),
            half(HotKeyInfoDisplay::Column2Keys(), HotKeyInfoDisplay::Column2Commands())},
        engine::Across::Start);
    constexpr float edge = 40, belowTitle = 25;
    const Vector2 place{edge, Frame().BottomOfTitleBar() + belowTitle};
    // PlaceAt returns the size it took up. With columns of 500 by 300 placed at (40, 65) the
    // dialog becomes 580 by 405.
    Resize(place + columns.PlaceAt(place) + Vector2{edge, edge});
}

}
