#pragma once

#include "game/hud/topbar/active_buff_box.h"

namespace game
{

// All potions that act on the party, in one box: it shows the rarest and how many others there are. A click opens the
// potion manager.
class AllActiveBuffsBox : public ActiveBuffBox
{
public:
    explicit AllActiveBuffsBox(OstvarsGameController&);
    void AddBuff(BuffDef&); // once
    bool TryRemoveBuff(BuffDef&); // false: it wasn't there
    void RemoveAllBuffs();
    std::int32_t BuffCount() const { return std::int32_t(buffs.size()); }

    using ActiveBuffBox::Init;
    void Init(BuffDef&) override;
    void Init(std::int32_t graphicID, std::string_view name, std::string_view description,
        std::optional<std::int32_t> timeRemaining, std::optional<Rarity>, std::string_view effect,
        bool splitWithCaret) override;

private:
    void Changed();
    void ShowHint();
    void HideHint();

    std::vector<Ref<BuffDef>> buffs; // by effect, then by rarity
    Ref<engine::Drawable> othersText;
    ToolTipData hint;
};

}
