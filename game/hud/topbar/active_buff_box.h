#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_data.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class CroppedEventBuffIcon;
class EventBuffToolTipPanel;
class TikkorInfoBuffBox;

// The contents of a box.
struct ActiveBuffBoxInfo {
    std::string Name;
    std::string Description;
    std::string EffectDescription;
    std::int32_t GraphicID = 1;
    std::int32_t Count = 0;
    std::optional<std::int32_t> TimeRemaining;
    std::optional<std::int32_t> TotalTime;
    std::optional<Rarity> ItemRarity;
    bool HideInTopBuffsBar = false;
    bool ShowInConsoleActiveBuffs = true;
    Ref<engine::Drawable> TooltipPanel; // in place of the texts
    void Init(const Json&); // starts over
    void Clear();
    bool operator==(const ActiveBuffBoxInfo&) const = default;
};

// One square in the bar of active buffs. The lower part of its picture glows as high as there is time left. Each Init
// starts over.
class ActiveBuffBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr std::int32_t FixedSize = 48;

    explicit ActiveBuffBox(OstvarsGameController&);
    void Init(const ActiveBuffBoxInfo&);
    virtual void Init(BuffDef&); // follows its time
    void Init(SpecialEventHandler&);
    void Init(TikkorCoreData&);
    virtual void Init(std::int32_t graphicID, std::string_view name, std::string_view description,
        std::optional<std::int32_t> timeRemaining, std::optional<Rarity>, std::string_view effect, bool splitWithCaret);
    void Clear(); // call when the box goes away

    void SetTime(float remaining, float total);
    void SetPercent(float); // 0 to 1
    std::int32_t GraphicID() const { return graphicID; }
    void SetGraphicID(std::int32_t to);
    std::int32_t Count() const { return count; }
    void SetCount(std::int32_t to); // shown from 2
    std::optional<Rarity> GetRarity() const { return rarity; }
    void SetRarity(Rarity);
    float TimeRemaining() const { return timeRemaining; }
    float TotalTime() const { return totalTime; }
    std::string Name;
    std::string Description;
    std::string EffectDescription;
    BuffDef* GetBuffDef() const { return buff; }
    SpecialEventHandler* GetEvent() const { return event; }
    BuffBoxKey Key;

    void OnMouseEnter();
    void OnMouseExit(); // show and hide the tooltip
    bool TooltipShowing() const;
    Callback<void()> OnClicked;
    Callback<void()> OnUpdated;
    Callback<void()> OnCleared; // by Clear(), which empties it
    Callback<void()> CustomMouseEnter; // in place of the tooltip
    Callback<void()> CustomMouseExit;
    bool ShowHoverHighlight = false;
    bool ShowInConsoleActiveBuffs = true;
    bool HideInTopBuffsBar = false;
    Weak<engine::Drawable> TooltipLayer;

    void UpdateMaskLayer(std::int32_t layer); // boxes that overlap need different ones
    bool OnGamepadSelectionChanged(bool selected) override;

protected:
    Ref<engine::Drawable> AddCountText(std::string_view font);

    OstvarsGameController& controller;

private:
    void StartOver();
    void MakeConsoleFrame();
    void ShowBuff();
    void BuffCooldown();
    void CombineSpeedBuffs();
    void ToolTipChanged();
    void ShowToolTip();
    void Pressed();
    void Released();
    void Clicked() { OnClicked(); }

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> timeMask;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::UniformScaledGraphic> glow;
    Ref<engine::Drawable> countText;
    Ref<engine::Drawable> hoverHighlight;
    Ref<engine::Drawable> consoleMask, consoleBackground, consoleBorder;
    Ref<CroppedEventBuffIcon> eventIcon;
    Ref<EventBuffToolTipPanel> eventPanel;
    Ref<TikkorInfoBuffBox> coreBox;

    std::int32_t graphicID = 0;
    std::int32_t count = 0;
    std::optional<Rarity> rarity;
    float timeRemaining = 0;
    float totalTime = 0;
    Ref<BuffDef> buff;
    SpecialEventHandler* event = nullptr;
    ToolTipData toolTipData;
    Ref<ColoredGameToolTip> toolTip;
    std::int32_t placeInColumn = -1; // while the pointer is over it and it stands in front
};

}
