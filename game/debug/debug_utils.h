#pragma once

#include "engine/core/simple_timer.h"
#include "engine/foundation/i_clearable.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/notices/draggable_ui_box_content.h"

namespace game
{

class DebugContextBox;

// Bends the battle of a party, for administrators. Settings stay when the box closes; each party has its own, kept
// until the game ends. While it is open, a right click on a monster or hero offers to kill it.
class DebugUtils : public DraggableUIBoxContent, public engine::IClearable
{
public:
    static void Show(OstvarsGameController&);
    static void SetGameSpeed(float times); // 1: as fast as usual
    // Seconds that a background party plays at a time, if set here.
    static std::optional<std::int32_t> OverrideBGCatchupTime() { return overrideBGCatchupTime; }

    explicit DebugUtils(OstvarsGameController&);
    base::Object& AsObject() override { return *this; }
    Color GetBackgroundColor() const override { return {0.1f, 0.1f, 0.1f, 1}; }
    void Init() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Closed() override;
    void Clear() override; // before its party ends

private:
    void AddSwitch(std::string_view title, void (*changed)(DebugUtils&, bool on));
    void AddSlider(std::string_view title, std::int32_t value, std::int32_t min, std::int32_t max,
        Callback<void(std::int32_t)> changed);
    void AddBuff(std::string_view title, std::string_view effect); // in percent
    static void SetBuff(Effect&, std::int32_t percent);
    void SetPushbackRate(std::int32_t timesASecond);
    void PushBack() const;
    void RepeatArea(bool on);
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    static void RemoveAllLoot();
    void Update();
    void OfferToKill(Monster&);
    void OfferToKill(FormationSlot&);
    void ShowActions(const Ref<DebugContextBox>&, std::string_view name, const engine::Drawable& at);

    static inline std::optional<std::int32_t> overrideBGCatchupTime;

    OstvarsGameController& controller;
    std::vector<Ref<engine::Drawable>> rows;
    Weak<DraggableUIBox> contextBox; // of what was clicked last
    engine::SimpleTimer pushbackTicker;
    std::int32_t pushbackRate = 0;
    std::int32_t pushbackAmount = 0;
    bool repeatsArea = false;
    bool rightButtonHeld = false;
};

}
