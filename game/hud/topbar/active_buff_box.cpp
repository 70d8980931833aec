/*
 * Draws one square for a running effect and fills the tooltip that belongs to it. Each Init of the
 * box first calls StartOver, then sets picture, rarity and tooltip data for its kind of content.
 * Time runs from SetTime to SetPercent, which sizes a mask over a brighter copy of the icon. On a
 * console a separate set of frame graphics takes the place of the plain background and of that
 * mask. Pointer and gamepad both end in OnMouseEnter and OnMouseExit. Clear has to be called when
 * a box goes away, since it removes the listener on the buff's cooldown.
 */
#include "game/hud/topbar/active_buff_box.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/topbar/cropped_event_buff_icon.h"
#include "game/hud/topbar/event_buff_tool_tip_panel.h"
#include "game/hud/topbar/tikkor_info_buff_box.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/widgets/colored_game_tool_tip.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

constexpr float iconSize = 44;
// Centres the icon: (48 - 44) / 2 is 2 across, and the background is one higher than it is wide,
// so (49 - 44) / 2 is 2.5 down.
constexpr Vector2 iconPlace{2, 2.5f};

std::string WithLines(std::string_view text)
{
    return base::Replace(text, "^", "\n");
}

// Decides both which box shows the combined text and which running buffs compete for its time, so
// the two can't disagree.
bool IsCombinedSpeed(const BuffDef& buff)
{
    return buff.CombineRestedTooltips && buff.BaseEffectKey() == "time_scale"_sym;
}

}

// --- What a box shows

void ActiveBuffBoxInfo::Clear()
{
    *this = {};
}

void ActiveBuffBoxInfo::Init(const Json& details)
{
    // Keys that the details lack must not keep the values of an earlier call.
    Clear();
    // Only the two descriptions turn bars into line breaks; the name is taken as it is.
    const auto text = [&details](Symbol key) { return base::Replace(SafeRead::GetString(details, key), "|", "\n"); };
    Name = SafeRead::GetString(details, "name"_sym);
    GraphicID = SafeRead::Int(details, "graphic_id"_sym, GraphicID);
    Description = text("description"_sym);
    EffectDescription = text("effect_description"_sym);
    // Without a number the rarity stays empty: the tooltip receives it that way, while the box
    // itself falls back to Common.
    if (const std::optional<std::int32_t> number = SafeRead::NullableInt(details, "rarity"_sym))
        ItemRarity = game::GetRarity(*number, Rarity::Common);
}

// --- The box

ActiveBuffBox::ActiveBuffBox(OstvarsGameController& controller)
    : TooltipLayer(engine::DialogManager::Instance().TooltipLayer()),
      controller(controller),
      background(engine::AddPanel(*this, "BGThin", {0, 0, FixedSize, FixedSize + 1})),
      timeMask(New<engine::Drawable>()),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize}, iconPlace)),
      glow(engine::AddIcon(*this, "", {iconSize, iconSize}, iconPlace)),
      countText(AddCountText("Zhavarr12")),
      toolTipData(&controller),
      toolTip(New<ColoredGameToolTip>())
{
    SetName("buff box");
    // Index 1 is right above the background and behind the icon.
    addChildAt(timeMask, 1);
    // These lie over the background, which holds the pointer listeners, so they must let the
    // pointer through.
    const std::array<engine::Drawable*, 3> behindPointer{timeMask, icon, glow};
    for (engine::Drawable* const node : behindPointer) {
        node->SetMouseEnabled(false);
        node->SetMouseChildren(false);
    }
    // The glow is the icon's picture again, added on top at 35 percent, so the masked part looks
    // brighter than the rest.
    glow->SetAlpha(0.35f);
    glow->SetAdditive(true);
    engine::DrawableEventDispatcher& pointer = background->Events();
    // A press counts like entering, so the tooltip also opens when no MouseEnter came before it.
    pointer.MouseDown.Add(Bind<&ActiveBuffBox::Pressed>(this));
    pointer.MouseEnter.Add(Bind<&ActiveBuffBox::Pressed>(this));
    pointer.MouseExit.Add(Bind<&ActiveBuffBox::Released>(this));
    if (engine::IsConsole())
        MakeConsoleFrame();
    else
        pointer.MouseClick.Add(Bind<&ActiveBuffBox::Clicked>(this));
    // Has to follow MakeConsoleFrame, because it picks the console's mask if there is one.
    UpdateMaskLayer(1);
    SetPercent(0);
}

// The constructor calls this from its initializer list after icon and glow have been added, so the
// number is drawn above both.
Ref<engine::Drawable> ActiveBuffBox::AddCountText(std::string_view font)
{
    return engine::AddLabel(*this, "", font, {.outlined = true});
}

void ActiveBuffBox::MakeConsoleFrame()
{
    // Both only leave the tree. SetPercent goes on sizing timeMask, but on a console nothing is
    // masked by it.
    background->RemoveFromParent();
    timeMask->RemoveFromParent();
    const auto add = [](std::string_view graphic, float width) {
        const auto node = New<engine::Drawable>(graphic);
        // Scales to the wanted width: a graphic 96 wide gets 0.5 for 48. The lower limit of 1
        // prevents a division by zero for a graphic without width.
        node->SetScale(width / std::max(node->Width(), 1.f));
        node->SetPosition({FixedSize / 2, FixedSize / 2});
        return node;
    };
    // Two smaller than the background, which leaves a rim of one on each side.
    consoleMask = add("ConsoleActiveBuffBackground", FixedSize - 2);
    consoleBackground = add("ConsoleActiveBuffBackground", FixedSize);
    consoleBorder = add("ConsoleActiveBuffBorder", FixedSize);
    // Both go to index 0, so the mask ends up below the background. The final order is mask,
    // background, icon, glow, border, count.
    addChildAt(consoleBackground, 0);
    addChildAt(consoleMask, 0);
    addChildAt(consoleBorder, getChildIndex(countText));
}

void ActiveBuffBox::UpdateMaskLayer(std::int32_t layer)
{
    // The console's mask has a fixed size, so there the glow doesn't follow the time, and the
    // icons are cut to the frame as well.
    engine::Drawable& mask = consoleMask ? *consoleMask : *timeMask;
    mask.SetMask(layer);
    glow->SetMaskedBy(&mask);
    if (consoleMask)
        icon->SetMaskedBy(&mask);
    if (consoleMask && eventIcon)
        eventIcon->SetMaskedBy(&mask);
}

void ActiveBuffBox::SetGraphicID(std::int32_t to)
{
    graphicID = to;
    icon->SetGraphicByID(to);
    glow->SetGraphicByID(to);
}

void ActiveBuffBox::SetCount(std::int32_t to)
{
    count = to;
    countText->SetVisible(count > 1);
    engine::ChangeText(*countText, base::Concat("x", count));
    // Measured after the text has changed, since the number is aligned to the lower right: a text
    // of 20 by 12 goes to 25, 34.
    countText->SetPosition({FixedSize - 3 - countText->TextWidth(), FixedSize + 1 - 3 - countText->TextHeight()});
}

void ActiveBuffBox::SetRarity(Rarity to)
{
    rarity = to;
    // Frames start at 0 and the lowest two rarities share it: values 0 and 1 give frame 0, value 3
    // gives frame 2.
    if (consoleBorder)
        consoleBorder->gotoAndStop(std::max(std::int32_t(to) - 1, 0));
}

void ActiveBuffBox::SetTime(float remaining, float total)
{
    timeRemaining = remaining;
    totalTime = total;
    // A total of zero means no time is known and leaves the box unlit instead of dividing by it.
    SetPercent(total > 0 ? remaining / total : 0);
}

void ActiveBuffBox::SetPercent(float part)
{
    // Whole pixels, rounded down. A quarter lights 11 of 44, and the mask then starts at 2.5 + 33
    // = 35.5, so it grows from the bottom up. Less than 1/44 lights nothing.
    const auto lit = std::int32_t(iconSize * std::clamp(part, 0.f, 1.f));
    timeMask->Sprite().SetAsBox(std::int32_t(iconSize), lit, Color::White);
    timeMask->SetPosition(iconPlace + Vector2{0, iconSize - float(lit)});
    glow->SetVisible(lit > 0 || consoleMask);
}

void ActiveBuffBox::Clear()
{
    // Must come first: it hides the tooltip and puts the box back in its place among its siblings
    // while it still has its parent.
    OnMouseExit();
    StartOver();
    toolTipData.Clear();
    // Emptied before it runs, so a handler that calls Clear again isn't called twice.
    std::exchange(OnCleared, nullptr)();
}

void ActiveBuffBox::StartOver()
{
    // Needs the old buff, so it stands before the reset; a set buff means that Init has
    // subscribed.
    if (buff)
        controller.GetUserData().EventDispatcher().BuffCooldown.Remove(Bind<&ActiveBuffBox::BuffCooldown>(this));
    buff = nullptr;
    event = nullptr;
    SetRarity(Rarity::Common);
    ShowInConsoleActiveBuffs = true;
    HideInTopBuffsBar = false;
    ShowHoverHighlight = false;
    background->SetVisible(true);
    icon->SetVisible(true);
    SetCount(1);
    SetTime(0, 0);
    // The event icon and the core's box only leave the tree; a later Init uses the same objects
    // again.
    if (eventIcon)
        eventIcon->RemoveFromParent();
    if (coreBox) {
        // The core's box has a tooltip of its own, which the one hidden in OnMouseExit doesn't
        // cover.
        coreBox->HideToolTip();
        coreBox->RemoveFromParent();
    }
}

void ActiveBuffBox::Init(const ActiveBuffBoxInfo& info)
{
    StartOver();
    Name = info.Name;
    SetGraphicID(info.GraphicID);
    Description = info.Description;
    EffectDescription = info.EffectDescription;
    SetCount(info.Count);
    SetRarity(info.ItemRarity.value_or(Rarity::Common));
    HideInTopBuffsBar = info.HideInTopBuffsBar;
    ShowInConsoleActiveBuffs = info.ShowInConsoleActiveBuffs;
    // Missing times count as 1 of 1, so a box without a time is fully lit. The tooltip still gets
    // the empty value.
    SetTime(float(info.TimeRemaining.value_or(1)), float(info.TotalTime.value_or(1)));
    toolTipData.Clear();
    if (info.TooltipPanel)
        toolTipData.BuildFrom(*info.TooltipPanel);
    else
        toolTipData.BuildFrom(Name, Description, info.TimeRemaining, info.ItemRarity, EffectDescription);
    ToolTipChanged();
}

void ActiveBuffBox::Init(std::int32_t graphic, std::string_view name, std::string_view description,
    std::optional<std::int32_t> time, std::optional<Rarity> ofRarity, std::string_view effect, bool splitWithCaret)
{
    StartOver();
    Name = std::string(name);
    SetGraphicID(graphic);
    // Without a rarity this one falls back to Trash, unlike the Init that takes an
    // ActiveBuffBoxInfo.
    SetRarity(ofRarity.value_or(Rarity::Trash));
    const std::string text = splitWithCaret ? WithLines(description) : std::string(description);
    const std::string effectText = splitWithCaret ? WithLines(effect) : std::string(effect);
    // The box keeps one text, preferably the effect, while the tooltip receives both. The time
    // goes to the tooltip only, so the glow stays off as StartOver left it.
    Description = effectText.empty() ? text : effectText;
    EffectDescription.clear();
    toolTipData.Clear();
    toolTipData.BuildFrom(Name, text, time, ofRarity, effectText);
    ToolTipChanged();
    OnUpdated();
}

// --- Buffs

void ActiveBuffBox::Init(BuffDef& shown)
{
    StartOver();
    buff = &shown;
    // StartOver has removed the subscription for the previous buff, so there is one at a time
    // however often a box is reused.
    controller.GetUserData().EventDispatcher().BuffCooldown.Add(Bind<&ActiveBuffBox::BuffCooldown>(this));
    Name = buff->Name;
    SetGraphicID(buff->InventoryGraphic);
    Description = buff->Description;
    EffectDescription = buff->GetEffectDescription(&controller);
    SetRarity(buff->RarityValue);
    ShowBuff();
}

void ActiveBuffBox::BuffCooldown()
{
    if (buff)
        ShowBuff();
}

void ActiveBuffBox::ShowBuff()
{
    // Needs a buff: Init sets it just before, and BuffCooldown checks for it.
    SetTime(buff->RemainingTime, float(buff->TotalDuration));
    toolTipData.Clear();
    toolTipData.BuildFrom(*buff, false, true, false);
    // Comes after BuildFrom, because it overwrites parts of what that filled in.
    if (IsCombinedSpeed(*buff))
        CombineSpeedBuffs();
    ToolTipChanged();
    OnUpdated();
}

// Buffs of the game's speed share one icon, with the party's speed and the time of the one that lasts longest.
void ActiveBuffBox::CombineSpeedBuffs()
{
    QuellaneGameInstance& party = controller.GameInstance();
    const std::vector<Ref<BuffDef>>& running = party.BuffHandler().ActiveBuffs();
    const BuffDef* longest = nullptr;
    // Starting from 0 leaves out buffs without time left. Of 40, 90 and 15 the one with 90 wins,
    // and of equal ones the first.
    for (const BuffDef* const one : running)
        if (IsCombinedSpeed(*one) && one->RemainingTime > (longest ? longest->RemainingTime : 0))
            longest = one;
    // If none qualifies, the message that BuildFrom made for this buff stays.
    if (longest)
        toolTipData.BuffTimeRemainingMessage = longest->GetLastsUntilString(true);

    // The description needs a source, so this one stands in when no buff runs.
    const auto none = New<SimpleEffectSource>("No Buffs");
    // The word `class` is needed: in here the plain name means the box's own string member.
    class EffectDescription text(&controller, running.empty() ? static_cast<IEffectSource*>(none) : running.front());
    Json values;
    values.Set("mult"_sym, party.CurrentTimeScaleMultiplier());
    text.InitFromDescriptionString(OstvarsGameDataSet::Instance()
                                       .GetEffectKeyDefByKey("time_scale"_sym)
                                       .GetDescriptionWithConditions(EffectDescriptionType::Normal),
        values);
    Description = text.GetDescription();
    EffectDescription.clear();
    toolTipData.Effect = Description;
}

// --- Events and automation

void ActiveBuffBox::Init(SpecialEventHandler& shown)
{
    StartOver();
    event = &shown;
    Name = event->Name;
    SetRarity(Rarity::Legendary);
    ShowInConsoleActiveBuffs = false;
    // An offer shows the picture of its first chest, or none if there is no such chest. Other
    // events use the cropped icon in place of the normal one.
    if (event->IsUserOffer) {
        const ChestTypeDef* const chest = event->UserOfferChestIDs.empty()
            ? nullptr
            : OstvarsGameDataSet::Instance().GetChestTypeDefByID(event->UserOfferChestIDs.front());
        icon->SetVisible(chest);
        SetGraphicID(chest ? chest->InventoryGraphicID : -1);
    } else {
        if (!eventIcon) {
            eventIcon = New<CroppedEventBuffIcon>();
            eventIcon->SetPosition(consoleMask ? Vector2() : Vector2{3, 3});
            if (consoleMask)
                eventIcon->SetMaskedBy(consoleMask);
        }
        icon->SetVisible(false); // may be that of another life
        // Outside a console 48 - 6 = 42, which with the offset of 3 leaves the same margin on each
        // side.
        eventIcon->SetGraphicByID(event->ConsoleTabGraphic, consoleMask ? FixedSize : FixedSize - 6);
        addChildAt(eventIcon, getChildIndex(countText));
    }
    if (!eventPanel)
        eventPanel = New<EventBuffToolTipPanel>();
    eventPanel->Init(*event, controller);
    toolTipData.Clear();
    toolTipData.BuildFrom(*eventPanel);
    ToolTipChanged();
    OnUpdated();
}

void ActiveBuffBox::Init(TikkorCoreData& core)
{
    StartOver();
    // The core's box brings its own look, so the normal parts are hidden until StartOver shows
    // them again.
    background->SetVisible(false);
    icon->SetVisible(false);
    ShowInConsoleActiveBuffs = false;
    if (!coreBox)
        coreBox = New<TikkorInfoBuffBox>(controller);
    coreBox->Init(core);
    addChild(coreBox);
}

// --- Pointer and gamepad

void ActiveBuffBox::Pressed()
{
    OnMouseEnter();
    // MouseDown usually follows MouseEnter, so the listener may already be there; removing it
    // first avoids a second one. It listens to the global MouseUp, so letting go outside the box
    // also ends the tooltip.
    MouseUpdater::Instance().MouseUp.Remove(Bind<&ActiveBuffBox::Released>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&ActiveBuffBox::Released>(this));
}

void ActiveBuffBox::Released()
{
    MouseUpdater::Instance().MouseUp.Remove(Bind<&ActiveBuffBox::Released>(this));
    OnMouseExit();
}

void ActiveBuffBox::OnMouseEnter()
{
    // Moves the box in front of its neighbours once. On a second call the index would be that of
    // the front, and the real place would be lost.
    if (Parent() && placeInColumn < 0) {
        placeInColumn = Parent()->getChildIndex(this);
        Parent()->setChildIndex(this, -1);
    }
    if (ShowHoverHighlight && !engine::IsConsole()) {
        if (!hoverHighlight) {
            hoverHighlight = engine::AddBox(*this, {0, 0, FixedSize, FixedSize}, Color::White);
            hoverHighlight->SetAlpha(0.05f);
            hoverHighlight->SetAdditive(true);
            hoverHighlight->SetMouseEnabled(false);
        }
        addChild(hoverHighlight);
    }
    if (CustomMouseEnter)
        CustomMouseEnter();
    else
        ShowToolTip();
}

void ActiveBuffBox::OnMouseExit()
{
    // Siblings may have gone in the meantime: place 5 with four children left becomes 3. The
    // stored place is reset even without a parent.
    if (const std::int32_t place = std::exchange(placeInColumn, -1); Parent() && place >= 0)
        Parent()->setChildIndex(this, std::min(place, Parent()->NumChildren() - 1));
    if (hoverHighlight)
        hoverHighlight->RemoveFromParent();
    if (CustomMouseExit)
        CustomMouseExit();
    else
        toolTip->Hide();
}

bool ActiveBuffBox::TooltipShowing() const
{
    return toolTip->HasParent();
}

void ActiveBuffBox::ToolTipChanged()
{
    // The tooltip copies the data only in ShowToolTip, so an open one has to be built again.
    if (TooltipShowing())
        ShowToolTip();
}

void ActiveBuffBox::ShowToolTip()
{
    // The layer is held weakly and may be gone.
    if (!TooltipLayer)
        return;
    toolTip->Init(toolTipData, {.reduceSpacing = true});
    // On a console the normal background isn't in the tree, so the tooltip is placed by the
    // frame's.
    toolTip->Show(*TooltipLayer, (consoleBackground ? *consoleBackground : *background).ScreenBounds(),
        ToolTipPosition::Left, 15, ToolTipAlignment::Top);
}

bool ActiveBuffBox::OnGamepadSelectionChanged(bool selected)
{
    if (consoleBorder)
        consoleBorder->SetTint(selected ? Color{0, 1, 0, 1} : Color::White);
    // Selection counts as hovering, so a gamepad opens the same tooltip.
    selected ? OnMouseEnter() : OnMouseExit();
    return true;
}

}
