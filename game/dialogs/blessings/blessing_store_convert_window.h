#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class BlessingConvertPanel;

// The conversion of a favor of limited time: when that is allowed, and how long the player may wait. The party pauses
// while it must be done at once.
class BlessingStoreConvertWindow : public engine::Drawable
{
public:
    explicit BlessingStoreConvertWindow(Vector2 size);
    void Init(OstvarsGameController* controller, ResetCurrencyDef& favor);
    void Update(float elapsed); // in each pass while it is shown
    void UnPauseAfterConvert(); // also when it is left without a conversion
    // Its owner asks the player, and converts. No target: into all.
    void SetOnConvert(Callback<void(ResetCurrencyDef& from, ResetCurrencyDef* to)> to);

    engine::GamepadElements GamepadElements() const; // none while there is nothing to convert
    void FlashNote(); // when the player tries to leave without the conversion that he must make

    // The last conversion is shown until there is something new to convert.
    static const ConvertData* RecordToShow(const ResetCurrencyDef& favor);

private:
    void SetNoteTextAndConvertButton();

    Vector2 size;
    Ref<BlessingConvertPanel> panel;
    Ref<engine::Drawable> nothingToShow;
    OstvarsGameController* controller = nullptr;
    ResetCurrencyDef* favor = nullptr; // none unless it can be converted
    float untilRefresh = 0;
    bool unPauseAfterConvert = false;
};

}
