#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/console/console_tile.h"
#include "game/console/forward.h"
#include "game/user/forward.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// The entries' order in the row.
enum class ConsoleMenuType {
    Inventory,
    Shop,
    Familiars,
    Timegate,
    Patron,
    MultiParty,
    Trials,
    Forge,
    Jukebox,
    Seasons,
    Event,
    Sale,
    Custom,
    Challenge,
    PackageDeal,
    FlashSale,
    Stream,
    DailyDeal
};

// An entry of the menu.
struct ConsoleMenuEntry {
    ConsoleMenuType Type{};
    std::string Key; // distinguishes entries of one type
    std::string Name;
    std::string Picture; // or:
    std::int32_t PictureID = 0;
    std::int32_t BadgeID = 0; // at the right end while it is selected; 0: none
    Callback<void()> Open;
    Ref<SpecialEventTokenInfo> Token; // token whose count the item shows, or none
};

// One entry of the console menu: a picture, and its name while it is selected. A opens it. Its row owns it.
class ConsoleMenuItem : public ConsoleTile
{
public:
    explicit ConsoleMenuItem(ConsoleMenuEntry);
    ConsoleMenuType MenuType() const { return entry.Type; }
    const std::string& Key() const { return entry.Key; }
    // A text above the entry; 0 seconds: until hidden, graphic −1: a plain text.
    void ShowNotification(std::string_view text, float seconds, std::int32_t graphicID = -1);
    void HideNotification(); // fades
    void RemoveNotification();
    void SetNotificationVisible(bool to) { bubble->SetVisible(to); }
    Callback<void()> OnNotificationChanged; // its row places it
    void PlaceNotification(float lift);
    Rect NotificationPlace() const; // on the screen; empty: none is shown
    Rect GetCurrRect() const { return {0, 0, TileSize().x, TileSize().y}; }
    Vector2 PicturePosition() const; // middle of the picture, on the screen
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);

private:
    void Arrange() override;

    const ConsoleMenuEntry entry;
    const Ref<engine::UniformScaledGraphic> picture, badge, tokenPicture;
    const Ref<engine::Drawable> name, tokenCount;
    const Ref<engine::ConsoleButton> prompt; // the A that opens it
    const Ref<ColoredGameToolTip> bubble;
    ToolTipData bubbleText;
    engine::SimpleTimer bubbleTimer;
    engine::SimpleTween bubbleFade;
};

}
