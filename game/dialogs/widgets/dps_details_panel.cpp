/*
 * Shows the damage of each hero on the field and of the whole party in a panel that slides in from
 * the left. Changes of the heroes ask for a new layout, which is put off so that several in one
 * frame cost one; changes of damage have a handler of their own. Show, Hide and the pin button
 * change the states showing and isPoppedOut, which decide what the pointer does. While docked, the
 * content moves under a mask and hides when the pointer leaves; popped out, it has no mask and can
 * be dragged.
 */
#include "game/dialogs/widgets/dps_details_panel.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/transition_type.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/hero_dps_details_entry.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/widgets/counting_text.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

namespace
{

constexpr float width = 420, border = 14, inside = width - 2 * border, gap = 4;
// The inside is 420 - 28 = 392. A square of 36 for the portrait leaves two columns of 178, which
// start at 50 and 228 and end at 406, at the right border.
constexpr float rowHeight = 36, columnWidth = (inside - rowHeight) / 2;
constexpr float pinSize = 26;
constexpr float slideSeconds = 0.5f; // for the whole width
constexpr float maskEdge = 10;
constexpr std::int32_t maskLayer = 2;
constexpr float reach = 40; // around the panel, over the gap to the readout
constexpr float keptOnScreen = 0.05f; // of the screen, while it is dragged

std::vector<Hero*> HeroesOnField(ActiveCampaignData& party)
{
    const UserInstanceHeroHandler& handler = party.GameInstance().HeroHandler();
    // Takes only heroes who are seated and not benched, ordered by seat. The stable sort keeps the
    // handler's order for heroes with the same seat id.
    std::vector<Hero*> heroes;
    for (Hero* const hero : handler.HeroesInInstance())
        if (handler.IsHeroSeated(*hero) && !hero->Benched())
            heroes.push_back(hero);
    std::ranges::stable_sort(heroes, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    return heroes;
}

}

DPSDetailsPanel::DPSDetailsPanel(std::span<engine::Drawable* const> additionalHoverAreas)
    : hoverAreas(additionalHoverAreas.begin(), additionalHoverAreas.end()),
      mask(engine::AddBox(*this, {}, Color::White)),
      content(New<engine::Drawable>()),
      frame(engine::AddPanel(*content, "BGStandard")),
      flair(New<FlairContainer>()),
      title(engine::AddLabel(*content, game::Text("dps_breakdown"_sym, "DPS Breakdown"), "Zhavarr22",
          {.at = {border, border}, .width = inside, .align = "center", .outlined = true})),
      pinButton(
          engine::AddButton(*content, "Button_TinyBlue", "", {pinSize, pinSize}, {width - border - pinSize, border})),
      pinArrow(engine::AddGraphic(*pinButton, "Icon_DockChat", {pinSize / 2, pinSize / 2})),
      baseHeader(engine::AddLabel(
          *content, game::Text("base"_sym, "Base"), "Zhavarr14", {.width = columnWidth, .align = "center"})),
      averageHeader(engine::AddLabel(*content, game::Text("running_average"_sym, "Running Average"), "Zhavarr14",
          {.width = columnWidth, .align = "center"})),
      totalHeader(engine::AddLabel(*content, game::Text("total"_sym, "Total"), "Zhavarr14")),
      baseTotal(New<CountingText>()),
      averageTotal(engine::AddLabel(*content, "", "Zhavarr18", {.width = columnWidth, .align = "center"})),
      baseTip(*baseHeader, ToolTipPosition::Below),
      averageTip(*averageHeader, ToolTipPosition::Below)
{
    SetVisible(false);
    slide.UseRealTime = true;
    mask->SetMask(maskLayer);
    mask->SetMouseEnabled(false);
    content->SetMaskedBy(mask);
    addChild(content);
    flair->Init();
    content->addChildAt(flair, 1); // below the texts
    baseTotal->SetTextAreaWidth(columnWidth);
    baseTotal->SetText("", "Zhavarr18", "center");
    content->addChild(baseTotal);
    pinArrow->SetMouseEnabled(false);
    pinButton->OnClick = Bind<&DPSDetailsPanel::PinClicked>(this);
    frame->Events().MouseDown.Add(Bind<&DPSDetailsPanel::Pressed>(this));
    // The whole width of a column reacts to the pointer, not just the centred word.
    for (engine::Drawable* const header : {baseHeader.Get(), averageHeader.Get()})
        header->SetAdditionalMouseRect(Rect{0, 0, columnWidth, header->TextHeight()});
    baseTip.SetText(game::Text("dps_details_base_dps_desc"_sym,
        "A static version of your Base DPS. Base DPS is not dynamically affected by timed or random events, stacking, "
        "or enemy debuffs. Instead, static modifiers are used to represent those upgrades' contribution to your DPS. "
        "Useful to compare formations, but may not fully reflect total damage done to enemies."));
    averageTip.SetText(game::Text("dps_details_avg_dps_desc"_sym,
        "Your average DPS, computed as a running average of recent attacks from each Valdrun. Will more accurately "
        "reflect the damage you are doing, but could increase or decrease for reasons that are not immediately "
        "apparent and may not instantly update when you purchase upgrades, move Valdruns, etc."));
    AddToolTip(*baseHeader, baseTip);
    AddToolTip(*averageHeader, averageTip);
    // These stay subscribed while the panel is hidden, which is why Layout and PointerMoved look
    // at showing first.
    engine::MouseUpdater::Instance().MouseMove.Add(Bind<&DPSDetailsPanel::PointerMoved>(this));
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&DPSDetailsPanel::Released>(this));
    engine::DialogManager::Instance().DialogOpenOrClosed.Add(Bind<&DPSDetailsPanel::DialogMoves>(this));
    UserData::Instance().EventDispatcher().HeroChanged.Add(Bind<&DPSDetailsPanel::Layout>(this));
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&DPSDetailsPanel::NotationChanged>(this));
}

void DPSDetailsPanel::Init(ActiveCampaignData& shown)
{
    // The same party again changes nothing and keeps its subscriptions. For another one the old
    // subscriptions have to go first, or events of both would arrive.
    if (std::exchange(party, &shown) == &shown)
        return;
    listen.Clear();
    ActiveCampaignEventDispatcher& events = shown.EventDispatcher();
    listen(events.AvailableHeroesChanged, Bind<&DPSDetailsPanel::Layout>(this));
    listen(events.HeroBenched, Bind<&DPSDetailsPanel::Layout>(this));
    listen(events.HeroSlotChanged, Bind<&DPSDetailsPanel::Layout>(this));
    listen(events.StaticDPSChanged, Bind<&DPSDetailsPanel::DamageChanged>(this));
    listen(events.AveragedDPSChanged, Bind<&DPSDetailsPanel::DamageChanged>(this));
}

// --- Rows

void DPSDetailsPanel::Layout()
{
    // Only the first call in a row adds the callback; the flag swallows the others until LayoutNow
    // has run. A hidden panel skips this altogether, as Show makes a layout of its own.
    if (showing && !std::exchange(layoutWaits, true))
        engine::EnterFrameManager::Instance().AddPostFrame(this, Bind<&DPSDetailsPanel::LayoutNow>(this));
}

void DPSDetailsPanel::LayoutNow()
{
    // Makes the callback run once. When Show calls this directly, it also cancels a layout that
    // was still waiting.
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    layoutWaits = false;
    const std::vector<Hero*> heroes = HeroesOnField(*party);
    // Rows are added but not removed. With fewer heroes the surplus rows are hidden below and used
    // again later.
    while (rows.size() < heroes.size())
        AddRow();
    float y = border + std::ceil(title->TextHeight()) + 2 * gap;
    const float left = border + rowHeight;
    baseHeader->SetPosition({left, y});
    averageHeader->SetPosition({left + columnWidth, y});
    y += std::ceil(baseHeader->TextHeight()) + gap;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetVisible(i < heroes.size());
        if (i >= heroes.size())
            continue;
        rows[i]->Init(*heroes[i]);
        rows[i]->SetPosition({border, y});
        y += rowHeight + gap;
    }
    y += gap;
    totalHeader->SetPosition({border, y});
    baseTotal->SetPosition({left, y});
    averageTotal->SetPosition({left + columnWidth, y});
    // The total row is 4 lower than the others: if it starts at y 300, the panel ends at 300 + 36
    // - 4 + 14 = 346.
    size = {width, y + rowHeight - gap + border};
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    flair->SetPositions(*frame);
    for (engine::Drawable* const top : {&flair->TopLeft(), &flair->TopRight()})
        top->SetY(0); // the panel stands at the edge of the screen
    // The mask is 10 larger on each side, 440 wide for the panel's 420, and is moved back by the
    // same 10. It must follow each change of the height, or lower rows would be cut off.
    mask->Sprite().SetAsBox(std::int32_t(size.x + 2 * maskEdge), std::int32_t(size.y + 2 * maskEdge), Color::White);
    mask->SetPosition({-maskEdge, -maskEdge});
    // Rows may have got another hero, so the numbers are set without counting up from those of the
    // former one.
    UpdateDPSNumbers(false);
}

void DPSDetailsPanel::AddRow()
{
    const Ref<HeroDPSDetailsEntry> row = rows.emplace_back(New<HeroDPSDetailsEntry>(Vector2{inside, rowHeight}));
    content->addChild(row);
    AddToolTip(row->Portrait(), row->NameTip());
}

void DPSDetailsPanel::UpdateDPSNumbers(bool animate)
{
    if (!showing)
        return;
    // The highest figures come from living heroes in visible rows. Hidden rows may still hold a
    // former hero and must not count. A missing average enters as 0, so one living hero is enough
    // to give highest an average.
    DamageFigures highest;
    for (const HeroDPSDetailsEntry* const row : rows)
        if (row->Visible() && row->AssignedHero()->Alive()) {
            const DamageFigures own = DamageFigures::Of(*row->AssignedHero());
            highest.Base = Quad::Max(highest.Base, own.Base);
            highest.Average = Quad::Max(highest.Average.value_or(0), own.Average.value_or(0));
        }
    const DamageFigures total = DamageFigures::Of(*party);
    for (HeroDPSDetailsEntry* const row : rows)
        if (row->Visible())
            row->UpdateDPSNumbers(total, highest, animate);
    // The exchange stands first so that the new total is remembered in either case. An animated
    // update with the same total leaves the counting text alone, while one without animation sets
    // it again.
    if (std::exchange(shownBaseTotal, total.Base) != total.Base || !animate)
        baseTotal->SetValue(total.Base, animate);
    engine::ChangeText(*averageTotal, total.Average ? engine::Utils::FormatBigNumber(*total.Average, true) : "--");
}

// --- Showing and hiding

void DPSDetailsPanel::Show()
{
    if (showing || !party)
        return;
    // Must be set before LayoutNow, because UpdateDPSNumbers does nothing while it is false. The
    // layout in turn has to come before the slide, which needs size.x.
    showing = true;
    SetVisible(true);
    engine::DialogManager::Instance().TooltipLayer()->addChild(this);
    LayoutNow();
    if (!slide.Active()) // else it comes back from where it is
        content->SetX(-size.x);
    SlideTo(0, nullptr);
}

void DPSDetailsPanel::Hide(bool animate)
{
    if (!showing && animate) // sliding out, it still has to make way for a dialog
        return;
    // Has to happen while showing is still true, or PinClicked would return at once. It docks the
    // content again under the mask at x 0, where the slide out begins.
    if (isPoppedOut)
        PinClicked();
    showing = isDragged = false;
    if (animate)
        SlideTo(-size.x, Bind<&DPSDetailsPanel::Remove>(this));
    else
        Remove();
}

void DPSDetailsPanel::SlideTo(float x, Callback<void()> done)
{
    // The time depends on the way left, so the speed is alike after a turn: from -210 to 0 is half
    // of 420 and takes 0.25 seconds.
    const float from = content->X();
    slide.Init(Bind<&engine::Drawable::SetX>(content.Get()), engine::SimpleTween::QuadEaseOut, from, x,
        slideSeconds * std::abs(x - from) / size.x);
    // Show passes nullptr, which replaces the Remove of a slide out that it has turned back.
    // Otherwise the panel would vanish on arrival.
    slide.OnFinish = std::move(done);
}

void DPSDetailsPanel::Remove()
{
    // Needed when the panel is removed without animation in the middle of a slide, so the tween
    // doesn't go on moving the content.
    slide.Stop();
    SetVisible(false);
    RemoveFromParent();
}

void DPSDetailsPanel::DialogMoves(engine::Dialog&, engine::TransitionType type)
{
    // Goes at once, even when popped out, since Hide docks it first.
    if (type == engine::TransitionType::Shown)
        Hide(false);
}

// The part still moves the panel, as its frame does.
void DPSDetailsPanel::AddToolTip(engine::Drawable& part, HoverTip& tip)
{
    tip.HasArrow = true;
    tip.MayShow = Bind(this, [this] { return !isDragged && !slide.Active(); }); // it would stay behind
    part.Events().MouseClick.Add(Bind<&HoverTip::Show>(&tip));
    part.Events().MouseDown.Add(Bind<&DPSDetailsPanel::Pressed>(this));
}

// --- The pointer

void DPSDetailsPanel::PinClicked()
{
    if (!showing)
        return; // it slides away
    isPoppedOut = !isPoppedOut;
    isDragged = false;
    // A running slide would go on setting x against the position given here.
    slide.Stop();
    content->SetPosition(isPoppedOut ? Vector2{10, 10} : Vector2());
    // Popped out, the content leaves the area of the mask and would be cut off by it.
    if (isPoppedOut)
        content->ClearMasked();
    else
        content->SetMaskedBy(mask);
    pinArrow->SetRotation(isPoppedOut ? 180 : 0);
}

void DPSDetailsPanel::Pressed()
{
    if (!isPoppedOut)
        return;
    isDragged = true;
    // Drag works with differences, so it needs the place where the press began.
    lastPointer = engine::MouseUpdater::Instance().MousePos;
    GameDialogs::Instance().HideColoredToolTip();
}

void DPSDetailsPanel::PointerMoved(Vector2 to)
{
    if (isDragged)
        Drag(to);
    if (!showing || isPoppedOut)
        return;
    // In the node's own coordinates, which don't move with the sliding content. The area runs from
    // -40 to 460 across, so the pointer can cross the gap to the hover areas. Areas that no longer
    // exist are passed over.
    const Rect around{-reach, -reach, size.x + 2 * reach, size.y + 2 * reach};
    if (!around.Contains(GlobalToLocal(to))
        && std::ranges::none_of(
            hoverAreas, [to](const Weak<engine::Drawable>& over) { return over && over->ScreenBounds().Contains(to); }))
        Hide(true);
}

void DPSDetailsPanel::Drag(Vector2 to)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // Adds the way of the pointer since the last call to the present place on the screen and
    // remembers the new pointer for the next one.
    const Vector2 wanted = LocalToGlobal(content->Position()) + to - std::exchange(lastPointer, to);
    const auto keep = [](float at, float length, float room) {
        // Keeps a strip of 5 percent of the screen in view on either side. On a screen 1000 wide
        // the panel of 420 may stand from -370 to 950.
        return std::clamp(at, keptOnScreen * room - length, (1 - keptOnScreen) * room);
    };
    content->SetPosition(GlobalToLocal({keep(wanted.x, size.x, screen.x), keep(wanted.y, size.y, screen.y)}));
}

}
