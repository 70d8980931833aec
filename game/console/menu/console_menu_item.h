#pragma once

#include "engine/display/node/drawable.h"
#include "game/console/forward.h"
#include "game/names.h"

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

// One entry of the console menu. Its row owns it.
class ConsoleMenuItem : public engine::Drawable
{
public:
    ConsoleMenuType MenuType() const;
    // A text above the entry; 0 seconds: until hidden, graphic −1: a plain text.
    void ShowNotification(std::string_view text, float seconds, std::int32_t graphicID = -1);
    void HideNotification();
    Rect GetCurrRect() const;
};

}
