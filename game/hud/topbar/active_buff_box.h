#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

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
    Ref<engine::Drawable> TooltipPanel;
    void Init(const Json&);
    void Clear();
};

class ActiveBuffBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(const ActiveBuffBoxInfo&);
    virtual void Init(BuffDef&);
    void Init(SpecialEventHandler&);
    void Init(TikkorCoreData&);
    virtual void Init(std::int32_t graphicID, std::string_view name, std::string_view description,
        std::optional<std::int32_t> timeRemaining, std::optional<Rarity>, std::string_view effect, bool splitWithCaret);
    void Clear();
    void SetTime(float remaining, float total);
    void SetPercent(float);
    std::int32_t GraphicID() const;
    void SetGraphicID(std::int32_t to);
    std::int32_t Count() const;
    void SetCount(std::int32_t to);
    std::optional<Rarity> GetRarity() const;
    void SetRarity(Rarity);
    float TimeRemaining() const;
    float TotalTime() const;
    std::string Name;
    std::string Description;
    std::string EffectDescription;
    BuffDef* GetBuffDef() const;
    BuffBoxKey Key;
    void OnMouseEnter();
    void OnMouseExit(); // show and hide the tooltip
    bool TooltipShowing() const;
    Callback<void()> OnClicked;
    Callback<void()> OnUpdated;
    Callback<void()> OnCleared; // (called by Clear(), then emptied)
    Callback<void()> CustomMouseEnter;
    Callback<void()> CustomMouseExit;
    bool ShowHoverHighlight = false;
    bool ShowInConsoleActiveBuffs = false;
    bool HideInTopBuffsBar = false;
    Weak<engine::Drawable> TooltipLayer;
};

}
