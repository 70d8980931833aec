/*
 * Adds up the health and armor of several heads and shows the sums as a single bar. AddHead
 * collects heads and subscribes to their damage and healing, Init sizes the bar from the totals,
 * and later events run UpdateHealth, which sums afresh instead of keeping a running count. The
 * heads are held as plain pointers, so Clear has to be called before they are destroyed.
 */
#include "game/effects/generic/monsters/zhavarr_health_bar.h"

#include "engine/foundation/engine_settings.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/generic/monsters/zhavarr_head.h"
#include "game/game_text.h"
#include "game/hud/monster_health_bar.h"

namespace game
{

ZhavarrHealthBar::ZhavarrHealthBar() : bar(New<MonsterHealthBar>())
{
    addChild(bar);
}

void ZhavarrHealthBar::AddHead(ZhavarrHead& head)
{
    heads.push_back(&head);
    listen(head.OnDamaged, Bind<&ZhavarrHealthBar::UpdateHealth>(this));
    listen(head.OnHealed, Bind<&ZhavarrHealthBar::UpdateHealth>(this));
}

void ZhavarrHealthBar::Init()
{
    Quad health;
    std::int32_t armor = 0;
    for (const ZhavarrHead* const head : heads)
        if (const Monster* const monster = head->GetMonster()) {
            health += monster->MaxHealth();
            armor += monster->ArmorTotal();
        }
    ChunkInfo chunks;
    chunks.NumChunks = armor;
    chunks.OverlayClip = "Icon_HealthShield";
    chunks.Separator = {.ClipName = engine::IsConsole() ? "ConsoleHealthBarBGArmorLine" : "HealthBarBGArmorLine",
        .Width = 6,
        .MinSize = 11};
    constexpr std::int32_t armorOfBar = 25;
    const std::string name = game::Text("zhavarr"_sym, "Zhavarr");
    // The division rounds up: 60 armor gives (60 + 24) / 25 = 3. No armor gives 0, which max lifts
    // to 1.
    bar->Init(nullptr, health, MonsterHealthBar::DefaultBarWidth * 3, armor > 0 ? &chunks : nullptr,
        std::max(1, (armor + armorOfBar - 1) / armorOfBar), nullptr, 1, name);
    bar->Show();
}

// Follows the armor that is left: what breaks it hardly changes the heads' health. Heads without armor show their
// health.
void ZhavarrHealthBar::UpdateHealth()
{
    Quad health, healthLeft;
    std::int32_t armor = 0;
    std::int32_t left = 0;
    for (const ZhavarrHead* const head : heads)
        if (const Monster* const monster = head->GetMonster()) {
            health += monster->MaxHealth();
            healthLeft += Quad::Max(0, monster->Health()); // the last blow may take more than is left
            armor += monster->ArmorTotal();
            // A dead monster still counts in the total but has nothing left, so a kill lowers the
            // bar.
            left += monster->IsAlive() ? monster->ArmorLeft() : 0;
        }
    // With 1000 health and 10 of 40 armor left, the bar is set to 250. The choice depends on the
    // total, not on what is left, so broken armor shows as an empty bar.
    bar->SetHealth(armor > 0 ? health * (double(left) / armor) : healthLeft, true, true);
}

void ZhavarrHealthBar::Clear()
{
    listen.Clear();
    heads.clear();
    bar->ReturnInnerClips();
}

float ZhavarrHealthBar::Width() const
{
    return bar->BarWidth();
}

float ZhavarrHealthBar::Height() const
{
    return bar->BarBottom();
}

}
