/*
 * Builds a tool box of switches, sliders and buttons that bend the battle of one party. The
 * constructor makes the rows once, and Layout stacks them in that order. Some settings go to
 * static fields and so count for all parties at once: game speed, the damage modifiers, the
 * pushback limiter and the background catch-up time. The others stay in this object and act
 * through its controller. Init and Closed are a pair: area changes and right clicks are followed
 * only between them, while the pushback ticker and the buffs don't depend on the box being open.
 */
#include "game/debug/debug_utils.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/debug_context_box.h"
#include "game/debug/tool_box.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/widgets/slider.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "platform/app/application.h"
#include "platform/input/input.h"

namespace game
{

using engine::DialogManager;
using engine::Drawable;
using platform::Application;

namespace
{

constexpr std::int32_t rowHeight = 25;
constexpr std::int32_t mostSpeed = 30, mostPushback = 50;
constexpr std::int32_t shortCatchup = 60; // seconds
// A buff's slider moves over the positions of this table, so its steps may be uneven: position 4
// gives 100, position 9 gives 2500. The first entry must stay 0, because the sliders start there
// with the buff not applied, and SetBuff takes 0 as "off".
constexpr std::int32_t buffPercents[]{0, 25, 50, 75, 100, 150, 200, 500, 1000, 2500};
constexpr std::int32_t rightButton = 1;

}

void DebugUtils::Show(OstvarsGameController& controller)
{
    ShowTool<DebugUtils>(controller, *DialogManager::Instance().OverLayer(), "Debug Utils", {185, 460});
}

void DebugUtils::SetGameSpeed(float times)
{
    GameManager::AdminTimeScale = times;
    const std::int32_t usualRate = GameSettings::Instance().TargetFramerate;
    // At any speed but 1 the rate goes up to 400 and vsync goes off, since vsync would hold the
    // frames back to the display's rate. Back at 1, a usual rate of 60 brings vsync back; a usual
    // rate of 30 sets 30 without it. The slider hands over whole numbers, so comparing the float
    // with 1 is exact.
    Application::SetTargetFrameRate(times == 1 ? usualRate : 400);
    Application::SetVSync(times == 1 && usualRate == 60);
}

DebugUtils::DebugUtils(OstvarsGameController& controller) : controller(controller)
{
    // Has Clear called before the party ends; the ticker and the handlers below use the
    // controller.
    controller.RegisterClearable(*this);
    AddSwitch("Repeat Area", [](DebugUtils& self, bool on) { self.RepeatArea(on); });
    // The modifier is static: this switch changes the heroes of all parties, though each party has
    // a box of its own.
    AddSwitch("Unkillable Heroes", [](DebugUtils&, bool on) { Hero::AdminHeroTakeDamageModifier = on ? 0 : 1; });
    AddSwitch(
        "Unkillable Monsters", [](DebugUtils&, bool on) { Monster::AdminMonsterTakeDamageModifier = on ? 0 : 1; });
    AddSlider("Game Speed", 1, 1, mostSpeed, [](std::int32_t times) { SetGameSpeed(float(times)); });
    // PushBack reads the amount at each tick, so a move of this slider counts from the next tick
    // on, without a restart of the ticker. Only the rate slider starts and stops it.
    AddSlider("Auto Pushback Amount", 0, 0, mostPushback, Bind(this, [this](std::int32_t to) { pushbackAmount = to; }));
    AddSlider("Auto Pushback Rate", 0, 0, mostPushback, Bind<&DebugUtils::SetPushbackRate>(this));
    AddSwitch("Pushback Limiter", [](DebugUtils&, bool on) { Monster::ReducePushbackWhenPowerboosting = on; });
    const auto loot = engine::AddButton(*this, "Button_SimpleGreen", "Remove All Loot", {170, rowHeight});
    loot->OnClick = &DebugUtils::RemoveAllLoot;
    rows.push_back(loot);
    AddSwitch("Short BG Catchup",
        [](DebugUtils&, bool on) { overrideBGCatchupTime = on ? std::optional(shortCatchup) : std::nullopt; });
    AddBuff("Crit Rate Buff %", "buff_base_crit_chance,0");
    AddBuff("Crit Damage Buff %", "buff_base_crit_damage,0");
}

// `changed` is a plain function pointer, so the lambdas given here can't capture anything and get
// the tool as their argument instead.
void DebugUtils::AddSwitch(std::string_view title, void (*changed)(DebugUtils&, bool on))
{
    const auto box = New<TitledCheckbox>();
    box->Init(title, "Verdana12");
    // The handler is kept by the box itself. A strong reference to the box in it would keep the
    // box alive for good, hence the weak one.
    box->OnClick = Bind(this, [this, changed, shown = Weak(box.Get())] { changed(*this, shown->Selected()); });
    addChild(box);
    rows.push_back(box);
}

void DebugUtils::AddSlider(std::string_view title, std::int32_t value, std::int32_t min, std::int32_t max,
    Callback<void(std::int32_t)> changed)
{
    // The title is a row of its own, so a slider takes two rows: 25 for the label and 25 for
    // itself.
    rows.push_back(engine::AddLabel(*this, title, "Verdana12"));
    const auto slider = New<Slider>();
    slider->OnChange = std::move(changed);
    slider->Init(value, min, max);
    addChild(slider);
    rows.push_back(slider);
}

void DebugUtils::Layout(std::int32_t, std::int32_t)
{
    // Row n, counted from 0, stands at y = 25 * n. The sixteen rows of the constructor end at 400;
    // whoever adds more should compare that with the 460 in Show.
    float y = 0;
    for (const Ref<Drawable>& row : rows) {
        row->SetPosition({5, y});
        y += rowHeight;
        if (auto* const slider = dynamic_cast<Slider*>(row.Get()))
            slider->Layout(145, rowHeight);
        else if (auto* const box = dynamic_cast<TitledCheckbox*>(row.Get()))
            box->Layout(170, rowHeight);
    }
}

// --- While it is open

void DebugUtils::Init()
{
    // Closed removes this handler by an equal Bind, so both places must name the same method and
    // object.
    controller.ActiveCampaign().EventDispatcher().PostAreaChanged.Add(Bind<&DebugUtils::AreaChanged>(this));
    engine::EnterFrameManager::Instance().Add(this, Bind<&DebugUtils::Update>(this));
}

void DebugUtils::Closed()
{
    // The context box is a child of the layer, not of this box, and would stay on the screen
    // without this. The pointer is weak and is empty if that box has gone already.
    if (contextBox)
        contextBox->RemoveFromParent();
    engine::EnterFrameManager::Instance().Remove(this);
    controller.ActiveCampaign().EventDispatcher().PostAreaChanged.Remove(Bind<&DebugUtils::AreaChanged>(this));
}

void DebugUtils::Clear()
{
    // Closing the box leaves the ticker running, so it has to be stopped here, or PushBack would
    // reach for the area of a party that is ending.
    pushbackTicker.Stop();
    if (draggableUIBox->Parent())
        draggableUIBox->CloseUIBox();
}

void DebugUtils::Update()
{
    const bool held = platform::Input::PointerHeld(rightButton);
    // The exchange comes first so that it runs in every frame. Only the frame in which the button
    // goes down passes: held in three frames in a row, the click counts in the first. A press that
    // begins outside the world is used up and doesn't count when the pointer moves in later.
    if (std::exchange(rightButtonHeld, held) || !held || !controller.GameScreen().MouseOverWorld())
        return; // what lies over the battle is meant
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    Monster* monster = nullptr;
    // The pointer may be over a part of a monster, so the search climbs through the parents up to
    // the nearest monster.
    for (Drawable* node = pointer.MouseOverTarget(); node && !monster; node = node->Parent())
        monster = dynamic_cast<Monster*>(node);
    // Heroes don't react to the pointer. They stand in one layer with the monsters, the highest Z in front.
    const Drawable* front = monster;
    // A hero wins only if it stands in front of all that was found so far. With a monster at Z 3
    // and heroes at Z 2 and 5 under the pointer, the first hero is passed over and the second is
    // meant. At equal Z the earlier find stays.
    FormationSlot* meant = nullptr;
    for (FormationSlot* const slot : controller.GetFormation().Slots())
        if (slot->GetHero() && slot->HeroGraphic().ScreenBounds().Contains(pointer.MousePos)
            && (!front || slot->HeroGraphic().Z() > front->Z())) {
            meant = slot;
            front = &slot->HeroGraphic();
        }
    if (meant)
        OfferToKill(*meant);
    else if (monster)
        OfferToKill(*monster);
}

void DebugUtils::OfferToKill(Monster& monster)
{
    const auto actions = New<DebugContextBox>();
    // The monster may be gone by the time the button is clicked; then the click just closes the
    // box. The box is held by a raw pointer, because its own button keeps this callback.
    actions->AddAction("Kill", Bind(actions, [box = actions.Get(), target = Weak(&monster)] {
        if (target)
            target->KillMonster({.PopDamage = true, .ForceKillNow = true});
        box->Close();
    }));
    ShowActions(actions, monster.Def().Name, monster);
}

void DebugUtils::OfferToKill(FormationSlot& slot)
{
    const auto actions = New<DebugContextBox>();
    const auto act = [&](std::string_view label, auto action) {
        // The hero is looked up at the click, not now: by then the slot may hold another hero or
        // none. These actions leave the box open, so they can be used repeatedly.
        actions->AddAction(label, Bind(&slot, [place = &slot, action] {
            if (Hero* const hero = place->GetHero())
                action(*place, *hero);
        }));
    };
    act("Kill", [](FormationSlot&, Hero& hero) { hero.KillHero(true); });
    act("Revive", [](FormationSlot& place, Hero&) { place.RestoreHeroHealth(false); });
    act("Hurt", [](FormationSlot& place, Hero& hero) {
        // Half of the health at the time of the click: with 100 left it asks for 50 damage, at the
        // next click with 50 left for 25.
        if (hero.Alive())
            place.DamageHero(hero.Health() / 2, nullptr, HeroDamageType::Other, {.HeroPopDamage = true});
    });
    // The slot must hold a hero at this point; Update offers only such slots.
    ShowActions(actions, slot.GetHero()->Def().Name(), slot.HeroGraphic());
}

void DebugUtils::ShowActions(const Ref<DebugContextBox>& actions, std::string_view name, const Drawable& at)
{
    if (contextBox)
        contextBox->RemoveFromParent();
    Drawable& layer = *DialogManager::Instance().OverLayer();
    const Ref<DraggableUIBox> box = MakeToolBox(actions, name);
    contextBox = box;
    // Turns the origin of the clicked object into the layer's coordinates. This is done once, so
    // the box doesn't follow an object that walks on.
    OpenToolBox(*box, layer, {100, 110}, layer.GlobalToLocal(at.LocalToGlobal({})));
}

// --- Areas

void DebugUtils::RepeatArea(bool on)
{
    repeatsArea = on;
    UserOptions::Instance().AdminForceAutoProgress = on;
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    if (!on || !campaign.CurrentArea())
        return;
    // Lowers the highest area to the current one, then starts that area anew: with 120 reached and
    // the party in 100, the highest becomes 100. Switching off returns before this and doesn't
    // bring the 120 back.
    campaign.SetHighestAvailableAreaLevel(campaign.CurrentAreaID());
    controller.SetActiveAreaByID(campaign.HighestAvailableAreaLevel(), true);
}

// The party goes on by itself, and is sent back at once. All others have heard of the new area by then.
void DebugUtils::AreaChanged(ActiveCampaignData& campaign, AreaLevel& from, AreaLevel& to)
{
    if (!repeatsArea)
        return;
    // From 100 to 101, the highest level becomes 100 and the party goes back to 100. If that
    // raises the event again, it runs from 101 to 100, fails the test below and ends there. A step
    // back from 100 to 99 is left alone, and 99 is then the area that repeats.
    campaign.SetHighestAvailableAreaLevel(std::min(from.Level(), to.Level())); // or its quest is done already
    if (to.Level() > from.Level())
        controller.SetNewArea(from, true);
}

// --- Monsters

void DebugUtils::SetPushbackRate(std::int32_t timesASecond)
{
    // An unchanged rate leaves the ticker as it is, since a new start would begin its interval
    // again.
    if (std::exchange(pushbackRate, timesASecond) == timesASecond)
        return;
    // Zero has to be caught before the division. A rate of 4 ticks every 0.25 seconds, the highest
    // rate of 50 every 0.02.
    if (timesASecond < 1)
        pushbackTicker.Stop();
    else
        pushbackTicker.Start(1.f / float(timesASecond), Bind<&DebugUtils::PushBack>(this), engine::Repeat::Loop);
}

void DebugUtils::PushBack() const
{
    Area& area = controller.GetArea();
    const ActiveMonstersLoop loop(area);
    for (Monster* const monster : area.ActiveMonsters())
        monster->PushBack(float(pushbackAmount), true);
}

// --- Heroes

void DebugUtils::AddBuff(std::string_view title, std::string_view effect)
{
    Json data;
    data.Set("targets"_sym, Json::List{"all_slots"});
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    // Made here but not applied; that waits for SetBuff. The slider's callback holds the reference
    // that keeps the effect alive.
    const auto buff = New<Effect>(&controller, &campaign, EffectDef::GetEffectDefFromString(effect, data), &campaign);
    buff->RequiresActiveOwner = false;
    rows.push_back(engine::AddLabel(*this, title, "Verdana12"));
    const auto slider = New<Slider>();
    slider->OnChange = Bind(this, [buff](std::int32_t percent) { SetBuff(*buff, percent); });
    const Callback<std::int32_t(std::int32_t)> percentAt = [](std::int32_t index) { return buffPercents[index]; };
    slider->Init(0, percentAt, std::int32_t(std::size(buffPercents)));
    addChild(slider);
    rows.push_back(slider);
}

void DebugUtils::SetBuff(Effect& buff, std::int32_t percent)
{
    if (percent == 0) {
        if (buff.EffectActive())
            buff.UnApply();
        return;
    }
    // The amount is set first, so that a buff never starts with the one from its definition. From
    // 0 to 100 sets and applies; from 100 to 200 only sets, because applying an active effect
    // again is avoided.
    buff.BaseEffectKey().SetAmount(percent);
    if (!buff.EffectActive())
        buff.CheckRequirementsAndApply();
}

// Only here: the server still has it.
void DebugUtils::RemoveAllLoot()
{
    UserData& user = UserData::Instance();
    for (const Ref<LootDef>& item : OstvarsGameDataSet::Instance().LootDefines())
        if (const Hero* const hero = user.HeroHandler().GetHeroByID(item->HeroID); hero && hero->Owned) {
            user.LootHandler().RemoveLoot(*item, UpdateMode::FullUpdateWithEvents);
            user.EventDispatcher().FireLootChanged(*item);
        }
    // Runs after all items are gone, and for heroes that aren't owned too. No item is named, as
    // the news is about the hero's loot as a whole.
    for (const Hero* const hero : user.HeroHandler().Heroes())
        user.EventDispatcher().FireHeroLootGained(hero->Def().ID, nullptr, true);
}

}
