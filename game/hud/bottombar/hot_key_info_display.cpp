/*
 * Lists the keyboard shortcuts in a tooltip while the pointer is over an icon. One table of keys
 * and commands is split into two halves and joined into four strings, with a line for each entry,
 * on the first request; later requests share the same strings. The constructor makes the icon and
 * the tooltip once and hooks the pointer events of the icon. Entering fills the tooltip from the
 * four strings and then puts it into the tooltip layer, and leaving takes it out again, so the
 * same tooltip serves every hover.
 */
#include "game/hud/bottombar/hot_key_info_display.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/hud/bottombar/keyboard_shortcut_tooltip.h"

namespace game
{

namespace
{

// Index 0 is the left half of the list and 1 the right half. Line n of keys[c] belongs to line n
// of commands[c]; nothing but the equal number of line breaks keeps the two in step, so a text
// that contains a line break of its own would shift all commands below it.
struct Columns {
    std::array<std::string, 2> keys;
    std::array<std::string, 2> commands;
};

Columns MakeColumns()
{
    const std::string left = Text("left_arrow_text"_sym, "Left Arrow"),
                      right = Text("right_arrow_text"_sym, "Right Arrow"),
                      load = Text("load_formation"_sym, "Load Formation");
    // The order here is the order on screen, read down the left half and then down the right one.
    // Adding an entry can move the border between the halves.
    const std::vector<std::pair<std::string, std::string>> entries{
        {"Esc",
            base::Concat(Text("main_menu_text"_sym, "Main Menu"), " / ",
                Text("close_active_dialog_text"_sym, "Close Active Dialog"))},
        {"J", Text("JOURNAL_TEXT"_sym, "Journal")},
        {"I", Text("INVENTORY_TEXT"_sym, "Inventory")},
        {"M", Text("CAMPAIGNMAPDIALOG_CAMPAIGN_MAP_TEXT"_sym, "Campaign Map")},
        {"S", Text("SHOP_TEXT"_sym, "Shop")},
        {"A", Text("achievement_dialog_title"_sym, "Achievements")},
        {"C", Text("COLLECTIONS_TEXT"_sym, "Collections")},
        {";", Text("collections_quests_short_name"_sym, "Guide / Collection Quests")},
        {"O", Text("chest_screen"_sym, "Chest Screen")},
        {"H", Text("event"_sym, "Event")},
        {"B", Text("BLESSINGS_TEXT"_sym, "Blessings")},
        {"P", Text("patrons"_sym, "Patrons")},
        {"Z", Text("seasons"_sym, "Seasons")},
        {"V", Text("trials"_sym, "Trials")},
        {"L", Text("forge"_sym, "Forge")},
        {"TAB", Text("potion_manager"_sym, "Potion Manager")},
        {"N", Text("OBJECTIVEREWARDITEM_TIKKOR_CORE_TEXT"_sym, "Tikkor Core")},
        {"/", Text("parties"_sym, "Parties")},
        {"K", Text("quest_log"_sym, "Quest Log")},
        {"X", Text("JUKEBOX_TEXT"_sym, "Jukebox")},
        {"R", Text("complete_adventure"_sym, "Complete Adventure")},
        {"Q", load + " 1"},
        {"W", load + " 2"},
        {"E", load + " 3"},
        {"F", Text("show_familiar_slots"_sym, "Show Familiar Slots")},
        {"D", Text("toggle_enemy_details"_sym, "Toggle Enemy Details")},
        {"G", Text("toggle_auto_progress"_sym, "Toggle Auto-Progress")},
        {"T", Text("toggle_top_ui"_sym, "Toggle Top UI")},
        {"Y", Text("toggle_scientific_notation"_sym, "Toggle Scientific Notation")},
        {"U", Text("toggle_mute"_sym, "Toggle Mute")},
        {"`", Text("level_click_damage"_sym, "Level Click Damage")},
        {"F1-F12", Text("level_valdrun"_sym, "Level Valdrun")},
        {"Shift", Text("buy_10_levels"_sym, "Buy 10 Levels at Once")},
        {"Shift+Ctrl", Text("buy_25_levels"_sym, "Buy 25 Levels at Once")},
        {"Ctrl", Text("buy_100_levels"_sym, "Buy 100 Levels at Once")},
        {"Alt", Text("level_to_next_upgrade"_sym, "Level to Next Upgrade")},
        {"1-0", Text("use_valdrun_ultimate"_sym, "Use Valdrun Ultimate")},
        {left, Text("go_to_previous_area"_sym, "Go To Previous Area")},
        {right, Text("go_to_next_area"_sym, "Go To Next Area")},
        {"Alt+" + left, Text("show_previous_5_areas"_sym, "Show Previous 5 Areas in Level List")},
        {"Alt+" + right, Text("show_next_5_areas"_sym, "Show Next 5 Areas in Level List")},
        {Text("space_key_name"_sym, "SPACE"), Text("open_chests_faster"_sym, "Open Chests Faster")},
    };
    Columns columns;
    // Rounded up, so that with an odd number of entries the left half gets the extra one. The 42
    // entries here give 43 / 2 = 21: indices 0 to 20, Esc to R, go left, and 21 to 41, from Q on,
    // go right.
    const std::size_t firstHalf = (entries.size() + 1) / 2;
    for (std::size_t i = 0; i < entries.size(); ++i) {
        const std::size_t column = i < firstHalf ? 0 : 1;
        // The break goes before an entry, except for the first of each half: 0 % 21 and 21 % 21
        // are both 0. So neither string begins or ends with an empty line.
        const std::string_view lineBreak = i % firstHalf == 0 ? "" : "\n";
        columns.keys[column] += base::Concat(lineBreak, entries[i].first);
        columns.commands[column] += base::Concat(lineBreak, entries[i].second);
    }
    return columns;
}

const Columns& AllColumns()
{
    // A local static is built on the first call and lives until the program ends, which is why the
    // four getters can hand out references to its strings.
    static const Columns columns = MakeColumns();
    return columns;
}

}

const std::string& HotKeyInfoDisplay::Column1Keys()
{
    return AllColumns().keys[0];
}

const std::string& HotKeyInfoDisplay::Column1Commands()
{
    return AllColumns().commands[0];
}

const std::string& HotKeyInfoDisplay::Column2Keys()
{
    return AllColumns().keys[1];
}

const std::string& HotKeyInfoDisplay::Column2Commands()
{
    return AllColumns().commands[1];
}

HotKeyInfoDisplay::HotKeyInfoDisplay()
    : icon(engine::AddGraphic(*this, "Icon_Hotkey")),
      tooltip(New<KeyboardShortcutTooltip>())
{
    icon->Events().MouseEnter.Add(Bind<&HotKeyInfoDisplay::MouseEntered>(this));
    icon->Events().MouseExit.Add(Bind<&HotKeyInfoDisplay::MouseLeft>(this));
}

void HotKeyInfoDisplay::MouseEntered()
{
    using Column = KeyboardShortcutTooltip::Column;
    // Two pairs of columns side by side; the separator after the first commands divides the
    // halves. The keys are centred and have a minimum width.
    tooltip->Init(game::Text("hotkeys_text"_sym, "Hotkeys"),
        std::array{Column{.Text = Column1Keys(), .Align = "center", .MinSize = 75},
            Column{.Text = Column1Commands(), .HasSepAfter = true},
            Column{.Text = Column2Keys(), .Align = "center", .MinSize = 75}, Column{.Text = Column2Commands()}});
    engine::DialogManager::Instance().TooltipLayer()->addChild(tooltip);
    // Puts the lower right corner of the panel 10 above the upper left corner of the icon. With
    // the icon at (500, 700) and a panel of 400 by 300, the tooltip goes to (100, 390). The size
    // is asked for after Init has filled in the columns.
    tooltip->SetPosition(Vector2{float(icon->ScreenX()), float(icon->ScreenY() - 10)} - tooltip->PanelSize());
}

void HotKeyInfoDisplay::MouseLeft()
{
    tooltip->RemoveFromParent();
}

}
