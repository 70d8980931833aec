/*
 * Keeps a monster's health, its maximum and the bar that shows them in step as the monster goes
 * through its ranges. Entering a range has a fixed order: CalculateMaxHealth gives the maximum,
 * ResetHealth fills health from it, and InitHealthBar rounds armor to whole segments and sets up
 * the bar. Heals are capped by the maximum, and changes of the maximum adjust health and
 * maxHealthShare. Bars are borrowed from a shared pool, and a headless monster has none, so
 * methods that touch the bar check for it first.
 */
#include "engine/core/util/looks_random.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/hud/monster_health_bar.h"
#include "game/hud/ui_settings.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_options.h"

// A monster's health is a row of ranges, one after the other: points, hits, segments of armor or favor.
namespace game
{

namespace
{

using BarPool = engine::SharedPool<MonsterHealthBar, Monster>;

// The most hits or armor segments in one bar, with bars rounded up: 60 segments need ceil(60 / 25)
// = 3 bars.
constexpr double hitsPerBar = 25;
constexpr float fadeTime = 1.2f;
constexpr float fadeWay = 40;

}

// The index isn't checked, and the result points into def->HealthRanges, so don't hold it across
// AddHealthRange, whose insertion can move the elements.
const HealthRange& Monster::CurrentHealthRange() const
{
    return def->HealthRanges[static_cast<std::size_t>(currentHealthRange)];
}

bool Monster::IsInFinalHealthRange() const
{
    return currentHealthRange + 1 >= static_cast<std::int32_t>(def->HealthRanges.size());
}

// Needs the armorTotal that InitArmor stored for this range. Other types count as one chunk, the
// whole maximum.
Quad Monster::ArmorChunkSize() const
{
    const HealthRange& range = CurrentHealthRange();
    if (range.HealthType != MonsterHealthType::ArmorBased)
        return maxHealth;
    return range.MaxHealth.value_or(1) / std::max(armorTotal, 1);
}

// Unlike ArmorChunkSize, starts from the present maxHealth and counts the segments afresh, without
// rounding them up to even bars.
Quad Monster::GetArmorSegmentHealth() const
{
    const HealthRange& range = CurrentHealthRange();
    return maxHealth / std::max(GetArmorTotal(range, range.MaxHealth.value_or(1), false), 1);
}

// Only works the value out; callers store it. Favor ignores health effects, and a range without
// MaxHealth counts as 1.
Quad Monster::CalculateMaxHealth()
{
    const HealthRange& range = CurrentHealthRange();
    const Quad base = range.MaxHealth.value_or(1);
    if (range.HealthType == MonsterHealthType::Favor)
        return base;
    return effects.GetEffectChainValue("monster_dynamic_health_mod"_sym, base, Query());
}

// Needs a freshly calculated maxHealth, since it copies it to health and may then scale it. The
// starting percentage counts only in the first range; later ones start full.
void Monster::ResetHealth()
{
    health = maxHealth;
    maxHealthShare = 1;
    SetHealthDelayed(health, false);
    if (currentHealthRange != 0 || def->StartingHealthPercent == 1)
        return;
    // All bars but the last are full.
    const double bars = NumHealthBars(maxHealth, CurrentHealthRange());
    // The floor avoids a division by zero. Health stays and the maximum grows: with 2 bars and a
    // start of 0.5 the share is (2 / 0.5) / (1 / 0.5 + 1) = 4/3, so 300 health gets a maximum of
    // 400, which is one and a half bars of 200.
    const double filled = std::max(0.00001, def->StartingHealthPercent);
    maxHealthShare = (bars / filled) / ((bars - 1) / filled + 1);
    maxHealth *= maxHealthShare;
    if (CurrentHealthRange().HealthType == MonsterHealthType::HitsBased)
        health = Quad::Ceiling(health);
}

std::int32_t Monster::NumHealthBars(Quad max, const HealthRange& range) const
{
    switch (range.HealthType) {
    case MonsterHealthType::Normal:
        return def->Boss && !SafeRead::Bool(def->Properties, "no_boss_health_bars"_sym) ? 2 : 1;
    case MonsterHealthType::HitsBased:
        return static_cast<std::int32_t>(Quad::Ceiling(max / hitsPerBar));
    case MonsterHealthType::ArmorBased:
        // Must ask for the unrounded total: GetArmorTotal calls this method when it rounds, so
        // asking for the rounded one would recurse without end.
        return static_cast<std::int32_t>(std::ceil(GetArmorTotal(range, max, false) / hitsPerBar));
    case MonsterHealthType::Favor:
        break;
    }
    return 1;
}

// Each effect works on the count that the one before it left, so the additive key has to come
// before the multiplicative one.
std::int32_t Monster::GetArmorTotal(const HealthRange& range, Quad max, bool roundEven) const
{
    const double multiplier = def->OverrideHealthMultiplier.value_or(def->HealthMultiplier);
    std::int32_t count = range.ArmorChunks.value_or(static_cast<std::int32_t>(Quad(multiplier)));
    const auto changedBy = [this, &count](Symbol key, EffectKeyCombineMode mode) {
        count = static_cast<std::int32_t>(effects.GetEffectKeyValue(key, "amount"_sym, count, mode, Query()));
    };
    changedBy("decrease_monster_armor_health_per_point_diff"_sym, EffectKeyCombineMode::Additive);
    changedBy("monster_armor_increase"_sym, EffectKeyCombineMode::Multiplicative);
    if (!roundEven)
        return count;
    const std::int32_t bars = NumHealthBars(max, range);
    // Rounds up until all bars hold the same number: 61 segments need 3 bars, and (61 + 2) / 3 * 3
    // = 63 gives 21 to each.
    return bars <= 0 ? 0 : (count + bars - 1) / bars * bars;
}

// Makes health a whole number of segments, counting a partly used one as full: 250 of 1000 with 10
// segments gives ceil(2.5) = 3, so health becomes 300. With a maximum of 0, armorLeft keeps its
// value.
void Monster::InitArmor()
{
    if (CurrentHealthRange().HealthType != MonsterHealthType::ArmorBased)
        return;
    armorTotal = GetArmorTotal(CurrentHealthRange(), maxHealth, true);
    if (maxHealth > Quad())
        armorLeft = static_cast<std::int32_t>(Quad::Ceiling(health / maxHealth * armorTotal));
    if (armorTotal > 0)
        health = maxHealth * armorLeft / armorTotal;
}

// Armor is set before the headless check, so a monster without a bar gets it too. With fadeOldBar
// the old bar drifts off while a new one takes its place; otherwise the present bar is set up
// again.
void Monster::InitHealthBar(bool fadeOldBar)
{
    const HealthRange& range = CurrentHealthRange();
    InitArmor();
    if (IsHeadless())
        return RemoveHealthBar();
    if (fadeOldBar && healthBar)
        FadeHealthBar();
    if (!healthBar) {
        healthBar = BarPool::Instance().GetNextObject();
        if (active)
            addChild(healthBar);
        // A new bar takes over the attached overlays, except those sorted at the bottom.
        // RemoveHealthBar hands the same ones back to the monster.
        for (const auto& [name, overlay] : overlays)
            if (overlay->HasParent() && !overlay->Def.SortBottom)
                healthBar->AddOverlay(*overlay);
    }
    healthBar->SetAlpha(1);
    healthBar->SetVisible(!invisible); // the name is a part of it

    const bool console = engine::IsConsole();
    const auto clip = [console](std::string_view name) { return (console ? "Console" : "") + std::string(name); };
    const bool isFavor = range.Bar == HealthRangeBar::Favor
        || (range.Bar == HealthRangeBar::Default && range.HealthType == MonsterHealthType::Favor);
    const InnerBarGraphics favor = {clip("HealthBarPurple"), clip("HealthBarLightPurple"), {1, 0, 1, 1}};
    if (isFavor && !console)
        healthBar->SetOuterBarClip("FavorHealthBarBG", {8.4f, 15.425f});
    else
        healthBar->SetOuterBarClip({}, {});

    const bool manyBars = !SafeRead::Bool(def->Properties, "no_boss_health_bars"_sym);
    std::optional<float> width;
    // The boss width wins over the multiplier. A boss with no_boss_health_bars can still get the
    // double width if its range is normal and its multiplier is above 30.
    if (def->Boss && manyBars)
        width = MonsterHealthBar::DefaultBarWidth * 3;
    else if (range.HealthType == MonsterHealthType::Normal
        && def->OverrideHealthMultiplier.value_or(def->HealthMultiplier) > 30)
        width = MonsterHealthBar::DefaultBarWidth * 2;

    std::optional<ChunkInfo> chunks;
    if (range.HealthType == MonsterHealthType::HitsBased)
        chunks = {.Separator = {clip("HealthBarBGLine"), 0, 9}};
    else if (range.HealthType == MonsterHealthType::ArmorBased)
        chunks = {.Separator = {clip("HealthBarBGArmorLine"), 6, 11},
            .NumChunks = armorTotal,
            .OverlayClip = "Icon_HealthShield"};
    healthBar->Init(def, maxHealth, width, chunks ? &*chunks : nullptr, NumHealthBars(maxHealth, range),
        isFavor ? &favor : nullptr, 0);
    healthBar->SetHealth(health, false, false);

    // The bar stays hidden only in a first range that started full, and then only if the range is
    // normal or one of the waiting flags is set.
    const bool untouched = currentHealthRange == 0 && def->StartingHealthPercent >= 1;
    const bool waits = range.HealthType == MonsterHealthType::Normal || waitingMonsterKilled || waitingMonsterSpawned;
    HideHealthBar(); // it may come from the pool with all its parts
    if (!untouched || !waits)
        ShowHealthBar();
    if (active && (isMouseOn || (UserOptions::Instance().EnemyInfoAlwaysOn && !transitioning)))
        healthBar->FadeTag(true);
    // Drawn here and kept, so that later calls of PositionHealthBar don't make the bar jump.
    healthBarRandomOffset = def->HealthBarRangeY * engine::LooksPart();
    PositionHealthBar();
}

// Call it only while IsInFinalHealthRange is false. Damage beyond the old range isn't carried
// over, as ResetHealth starts from the new maximum.
void Monster::NextHealthRange()
{
    ++currentHealthRange;
    maxHealth = CalculateMaxHealth();
    ResetHealth();
    InitHealthBar(true);
}

// Changes def itself. With first and current the new range becomes the active one, and
// DefaultHealthRangeIndex grows because ranges shift back. With next and last the active range
// stays, but its health is reset as well.
void Monster::AddHealthRange(Symbol position, const HealthRange& range)
{
    base::SlabVector<HealthRange>& ranges = def->HealthRanges;
    if (position == "first"_sym) {
        ranges.insert(ranges.begin(), range);
        ++def->DefaultHealthRangeIndex;
        currentHealthRange = 0;
    } else if (position == "current"_sym) {
        ranges.insert(ranges.begin() + currentHealthRange, range);
        ++def->DefaultHealthRangeIndex;
    } else if (position == "next"_sym)
        ranges.insert(ranges.begin() + currentHealthRange + 1, range);
    else if (position == "last"_sym)
        ranges.push_back(range);
    maxHealth = CalculateMaxHealth();
    ResetHealth();
    InitHealthBar(true);
}

// Health is cut to the new maximum, not scaled: 400 of 1000 with factor 0.5 becomes 400 of 500.
// The share records the change after minHealth was applied, so RecalculateMaxHealth keeps the
// reduction.
void Monster::ReduceMaxHealth(double factor, std::optional<Quad> minHealth)
{
    const Quad before = maxHealth;
    maxHealth *= factor;
    if (minHealth)
        maxHealth = Quad::Max(maxHealth, *minHealth);
    if (before > Quad())
        maxHealthShare *= maxHealth / before;
    health = Quad::Min(health, maxHealth);
    if (!healthBar || IsHeadless())
        return;
    healthBar->SetMaxHealth(maxHealth, health);
    PositionHealthBar();
}

// Health moves by the same amount as the maximum, not by the same ratio: 300 of 1000 becomes 500
// of 1200. At least 1 is left, so losing an effect doesn't use up the health.
void Monster::RecalculateMaxHealth()
{
    const Quad now = CalculateMaxHealth() * maxHealthShare;
    const Quad change = now - maxHealth;
    if (change == Quad())
        return;
    maxHealth = now;
    health = Quad::Max(1, health + change);
    SetHealthDelayed(health, false);
    if (!healthBar || IsHeadless())
        return;
    // The number of bars in a hits range follows from maxHealth, so a new maximum alone isn't
    // enough.
    if (CurrentHealthRange().HealthType == MonsterHealthType::HitsBased)
        InitHealthBar(false);
    healthBar->SetMaxHealth(maxHealth, health);
    healthBar->PulseHealthBar();
}

void Monster::SetHealthDelayed(Quad value, bool tween)
{
    delayedHealthBarUpdate = value;
    delayedHealthBarUpdateTween = tween;
}

void Monster::PositionHealthBar()
{
    if (!healthBar || IsHeadless())
        return;
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const auto height = static_cast<float>(screen.ScreenHeight);
    Vector2 place = {-healthBar->BarWidth() / 2 + def->HealthBarOffsetX, healthBarRandomOffset + def->HealthBarOffsetY};
    if (def->HealthBarBottomOffsetY)
        place.y += GlobalToLocal(
            {0, height - static_cast<float>(UISettings::BottomBarHeight) + *def->HealthBarBottomOffsetY})
                       .y;
    else
        place.y += 25;
    float z = def->HealthBarOffsetZ;
    // A bar that shares the monster's parent uses the parent's coordinates, so the monster's
    // position must be added.
    const bool besideIt = healthBar->Parent() == Parent() && Parent();
    if (besideIt) {
        place += Position();
        z += height;
    }
    // Keeps a static monster's bar on the screen while the area stands still: with a screen of
    // 1280 and a bar of 100, x stops at 1160 before the offset is added.
    if (isStatic && !def->UnlockHealthBarWhenStatic && !parentArea->IsScrolling() && healthBar->Parent()) {
        engine::Drawable& parent = *healthBar->Parent();
        const float most = static_cast<float>(screen.ScreenWidth) - healthBar->BarWidth() - 20;
        const Vector2 global = parent.LocalToGlobal(place);
        if (global.x > most)
            place.x = parent.GlobalToLocal({most, global.y}).x + def->HealthBarOffsetX;
    }
    healthBar->SetPosition(place);
    healthBar->SetZ(z);
}

// Needs a bar. The member is emptied at once so that InitHealthBar can fetch another, while the
// callbacks hold the old one until the fade ends and it returns to the pool.
void Monster::FadeHealthBar()
{
    const Ref<MonsterHealthBar> bar = std::exchange(healthBar, nullptr);
    bar->HideName();
    const float y = bar->Y();
    const auto tween = New<engine::SimpleTween>();
    const auto fade = [bar, y](float part) {
        bar->SetY(y + fadeWay * part);
        bar->SetAlpha(1 - part);
    };
    tween->Init(Bind(bar, fade), engine::SimpleTween::QuadEaseOut, 0, 1, fadeTime);
    tween->OnFinish = Bind(bar, [bar] {
        bar->Hide();
        bar->RemoveFromParent();
        bar->ReturnInnerClips();
        BarPool::Instance().ReturnObject(bar);
    });
}

// A pooled monster may still have the bar of its earlier life.
void Monster::RemoveHealthBar()
{
    const Ref<MonsterHealthBar> bar = std::exchange(healthBar, nullptr);
    if (!bar)
        return;
    // The overlays must leave the bar before it is returned, or they would go to the pool with it.
    for (const auto& [name, overlay] : overlays)
        if (overlay->HasParent() && !overlay->Def.SortBottom)
            addChild(overlay);
    bar->RemoveFromParent();
    bar->ReturnInnerClips();
    BarPool::Instance().ReturnObject(bar);
}

void Monster::HideHealthBar()
{
    if (healthBar)
        healthBar->Hide();
}

void Monster::ShowHealthBar()
{
    if (healthBar && !healthBarHidden.HasAnyTrue())
        healthBar->Show();
}

// A true answer starts the timeout again, so ask only when the click will be used.
bool Monster::CheckAndSetClickThroughHealthChunks()
{
    if (clickThroughChunksTimeout > 0)
        return false;
    const GameRules* rules = controller.CurrentRules();
    clickThroughChunksTimeout = rules ? rules->ClickThroughHealthChunksTime : 5;
    return true;
}

// The checks don't exclude each other, because one key can belong to several chains.
void Monster::EffectKeyAmountChanged(EffectKeyCollection&, EffectKey& key)
{
    if (EffectKeyCollection::EffectInChain(key.Key(), "monster_speed_mod"_sym))
        UpdateBaseMoveSpeed();
    if (EffectKeyCollection::EffectInChain(key.Key(), "monster_attack_speed_mod"_sym))
        UpdateAttackTimerMult();
    if (EffectKeyCollection::EffectInChain(key.Key(), "monster_attack_timer_mod"_sym))
        UpdateAttackTimer();
    if (EffectKeyCollection::EffectInChain(key.Key(), "monster_dynamic_health_mod"_sym))
        RecalculateMaxHealth();
    if (const Weak<Overlay>* overlay = effectOverlays.Find(&key);
        overlay && *overlay && key.Data().Has("active_graphic_amount_frame_range"_sym))
        UpdateOverlayFrame(**overlay, key);
}

bool Monster::CanHeal() const
{
    return IsAlive() && !effects.HasEffect("vicious_debuff"_sym, ParentMode::DontIncludeParents);
}

// Force opens hits and armor ranges, but not favor. The popup shows what was gained after the cap,
// so a full monster shows nothing.
void Monster::HealMonster(Quad amount, bool popText, bool force)
{
    const MonsterHealthType type = CurrentHealthRange().HealthType;
    if (!CanHeal() || type == MonsterHealthType::Favor || (type != MonsterHealthType::Normal && !force))
        return;
    const Quad before = health;
    health = Quad::Min(maxHealth, health + amount);
    SetHealthDelayed(health, false);
    if (popText)
        ShowHealed(health - before);
}

void Monster::HealMonsterPercent(double percent, bool popText, bool force)
{
    const MonsterHealthType type = CurrentHealthRange().HealthType;
    if (!CanHeal() || type == MonsterHealthType::Favor || (type == MonsterHealthType::HitsBased && !force))
        return;
    const Quad before = health;
    if (type == MonsterHealthType::ArmorBased) {
        // Heals whole segments, rounded up: 25 percent of 10 gives 3. Both armorLeft and health
        // must rise, or the two would disagree.
        const auto segments = static_cast<std::int32_t>(std::ceil(armorTotal * percent / 100));
        armorLeft = std::min(armorTotal, armorLeft + segments);
        health = Quad::Min(maxHealth, health + maxHealth / std::max(armorTotal, 1) * segments);
    } else {
        // A heal that starts below half stops at half: 300 of 1000 healed by 30 percent gives 500,
        // not 600. From 500 the same heal gives 800.
        const Quad half = maxHealth / 2;
        health = Quad::Min(health < half ? half : maxHealth, health + maxHealth * percent / 100);
    }
    if (healthBar && !IsHeadless())
        healthBar->SetHealth(health, false, !healthBarHidden.HasAnyTrue());
    if (popText)
        ShowHealed(health - before);
}

void Monster::ShowHealed(Quad amount)
{
    if (amount > Quad())
        PopMonsterText({.GroupingCategory = PopTextCategory::Healing, .Amount = amount});
}

// Call it only if def has HealsAllMonstersPercent, which is read without a check.
void Monster::HealOtherMonsters()
{
    parentArea->HealAllMonstersPercent(*def->HealsAllMonstersPercent / 100);
}

}
