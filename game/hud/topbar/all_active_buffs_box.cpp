/*
 * Keeps a sorted list of buffs and shows one of them, with a count of the rest. Every change of
 * the list ends in Changed, which picks the buff to show, hands it to the base box through Init
 * and updates the count. Except on consoles, the box also has a tooltip and reacts to clicks.
 */
#include "game/hud/topbar/all_active_buffs_box.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t graphicWithoutBuffs = 730;

std::pair<std::string_view, Rarity> PlaceOf(const BuffDef* buff)
{
    return {buff->BaseEffectKey().Text(), buff->RarityValue};
}

// The rarest; among these the one that lasts longest.
std::pair<Rarity, float> WorthOf(const BuffDef* buff)
{
    return {buff->RarityValue, buff->RemainingTime};
}

}

AllActiveBuffsBox::AllActiveBuffsBox(OstvarsGameController& controller)
    : ActiveBuffBox(controller),
      othersText(AddCountText("Zhavarr18")),
      hint(&controller)
{
    Key = {BuffBoxType::Potions, "all"_sym};
    if (!engine::IsConsole()) {
        hint.BuildFromDescription(game::Text("open_buffs_manager"_sym, "Open Potion Manager"));
        CustomMouseEnter = Bind<&AllActiveBuffsBox::ShowHint>(this);
        CustomMouseExit = Bind<&AllActiveBuffsBox::HideHint>(this);
        OnClicked = [] { GameDialogs::Instance().ShowPotionManagerDialog(); };
    }
    // The list is still empty, so this shows the graphic for no buffs and hides the count.
    Changed();
}

void AllActiveBuffsBox::ShowHint()
{
    GameDialogs::Instance().InitColoredToolTip(hint, {.showArrow = true, .reduceSpacing = true});
    GameDialogs::Instance().ShowColoredToolTip(ScreenBounds(), ToolTipPosition::Below, 20, ToolTipAlignment::Center);
}

void AllActiveBuffsBox::HideHint()
{
    GameDialogs::Instance().HideColoredToolTip(hint);
}

void AllActiveBuffsBox::AddBuff(BuffDef& buff)
{
    if (std::find(buffs.begin(), buffs.end(), &buff) != buffs.end())
        return;
    // This keeps the list sorted and puts the newcomer behind buffs of the same effect and rarity.
    buffs.insert(std::ranges::upper_bound(buffs, PlaceOf(&buff), {}, PlaceOf), &buff);
    Changed();
}

bool AllActiveBuffsBox::TryRemoveBuff(BuffDef& buff)
{
    const auto place = std::find(buffs.begin(), buffs.end(), &buff);
    if (place == buffs.end())
        return false;
    buffs.erase(place);
    Changed();
    return true;
}

void AllActiveBuffsBox::RemoveAllBuffs()
{
    buffs.clear();
    Changed();
}

void AllActiveBuffsBox::Changed()
{
    BuffDef* best = nullptr;
    // With equal rarity and time, >= lets the later one in the list win. The remaining times are
    // read only here, so the choice isn't made anew while they run down.
    for (BuffDef* const buff : buffs)
        if (!best || WorthOf(buff) >= WorthOf(best))
            best = buff;
    // When the best buff is the one already shown, the box isn't initialised again and just the
    // count is updated.
    if (!best)
        Init(graphicWithoutBuffs, {}, {}, {}, {}, {}, false);
    else if (best != GetBuffDef())
        Init(*best);

    othersText->SetVisible(buffs.size() > 1);
    // For an empty list this makes "+-1" and for one buff "+0", but the text is hidden in both
    // cases.
    engine::ChangeText(*othersText, base::Concat("+", BuffCount() - 1));
    const float room = FixedSize - othersText->TextWidth();
    othersText->SetPosition({engine::IsConsole() ? room / 2 : room - 3, FixedSize - othersText->TextHeight() - 3});
}

void AllActiveBuffsBox::Init(BuffDef& buff)
{
    ActiveBuffBox::Init(buff);
    // Both Init overrides set these flags after the base's Init, so they hold whatever it does to
    // them.
    ShowInConsoleActiveBuffs = false;
    ShowHoverHighlight = true;
}

void AllActiveBuffsBox::Init(std::int32_t graphicID, std::string_view name, std::string_view description,
    std::optional<std::int32_t> timeRemaining, std::optional<Rarity> rarity, std::string_view effect,
    bool splitWithCaret)
{
    ActiveBuffBox::Init(graphicID, name, description, timeRemaining, rarity, effect, splitWithCaret);
    ShowInConsoleActiveBuffs = false;
    ShowHoverHighlight = true;
}

}
