#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class DivineCurrencyDisplay;
class TimeGatePieceDisplay;

// The upper part of the time gates' dialogs: what the player has, and Orvannis, who says how things stand.
class TimeGateKeeper : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 285, Margin = 25, Padding = 15;

    TimeGateKeeper();
    void Init(const UserTimeGateHandler& handler, std::string_view words);
    void ShowTime(std::string_view text); // below his words; what stands in braces is stressed; empty: none
    static void ShowFAQ();

private:
    Ref<TimeGatePieceDisplay> pieces;
    Ref<DivineCurrencyDisplay> currency;
    Ref<engine::Drawable> speech;
    Ref<engine::Drawable> countdown;
};

}
