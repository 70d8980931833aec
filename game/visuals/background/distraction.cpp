/*
 * Holds what every clickable distraction shares: its area, its definition, the callback for its
 * end, and the dropping of its reward. Init must come first, because the rest reaches the game
 * through the area and definition stored there. A click goes through TellClicked to listeners; a
 * subclass then calls DropReward, which finds the node's place among the drops and gives gold or
 * monsters. Complete hands the object back to whoever passed the callback.
 */
#include "game/visuals/background/distraction.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/distraction_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t ClickSound = 51;
constexpr std::int32_t DropWidth = 25;
constexpr std::int32_t DropHeight = 70;
constexpr float LeastWayForMonsters = 100; // between the formation and where they jump out
constexpr float TimeBetweenMonsters = 0.5f;
constexpr float JumpSpeed = 350;
constexpr float JumpTime = 0.75f;
constexpr float BehindParty = -100;

// Cuts both coordinates towards zero, so (12.7, -3.7) becomes (12, -3).
Vector2 Whole(Vector2 place)
{
    return {std::trunc(place.x), std::trunc(place.y)};
}

// The upper bound is left out: Between(-50, 50) gives whole numbers from -50 to 49.
float Between(std::int32_t from, std::int32_t below)
{
    return float(engine::LooksRandom().Next(from, below));
}

// The monster jumps out, then turns to the party.
void SpawnMonster(Area& area, Ref<MonsterDef> monsterDef, Vector2 from, Vector2 to)
{
    // No monster may come of this, and then there is nothing to steer.
    Monster* const monster = area.ActivateMonster(std::move(monsterDef), nullptr, from, true);
    if (!monster)
        return;
    monster->DoneTransitioning();
    monster->SetTarget(to, JumpSpeed, "walk"_sym);
    // The monster can be gone before the 0.75 seconds are over, hence the weak reference. It keeps
    // the height it jumped to and runs level to the left, past the party.
    New<engine::SimpleTimer>(JumpTime, Bind(&area, [monster = Weak<Monster>(monster), y = to.y] {
        if (monster)
            monster->SetTarget({BehindParty, y}, {}, "walk"_sym);
    }));
}

}

Distraction::Distraction() : graphic(New<engine::Drawable>())
{
    graphic->SetName("Distraction");
}

// Needs the area from Init; before that there is nothing to dereference.
OstvarsGameController& Distraction::Controller() const
{
    return parentArea->GameController();
}

bool Distraction::InOfflineMode() const
{
    return Controller().GameInstance().InOfflineMode();
}

void Distraction::Init(Area& area, DistractionDef& of, Callback<void(Distraction&)> completed)
{
    parentArea = &area;
    def = &of;
    onComplete = std::move(completed);
    active = true;
}

void Distraction::Complete()
{
    onComplete.CallOnce(*this);
}

void Distraction::OnMouseClick()
{
    OnClickedEvent();
}

bool Distraction::SimulateClick()
{
    return false;
}

// The listeners of this one distraction hear of the click first, then those of the whole campaign.
// Offline mode drops the sound but still fires both events.
void Distraction::TellClicked()
{
    OnClickedEvent();
    if (!InOfflineMode())
        engine::SoundPlayer::Instance().PlaySound(ClickSound, 0.5f);
    Controller().ActiveCampaign().EventDispatcher().FireDistractionClicked(*this);
}

// --- Rewards

// The node's place in the space of the drops. None if they share no parent.
std::optional<Vector2> Distraction::DropPlace(engine::Drawable& from) const
{
    // Climbs from the node to the parent of the goober layer and adds up the positions on the way;
    // scale and rotation of the nodes between don't count. With the node at (0, 0), an offset of
    // (0, -10), its parent at (300, 200) and a layer at (0, 50) below the shared parent, the place
    // is (300, 240).
    const engine::Drawable* const space = Controller().GameScreen().GooberLayer().Parent();
    Vector2 place = from.Position() + def->AdditionalProperties.GooberOffset;
    for (const engine::Drawable* node = from.Parent(); node; node = node->Parent()) {
        if (node == space)
            return place;
        place += node->Position();
    }
    return {};
}

// Without a place it returns early and the distraction stays active. Otherwise it is used up, even
// if the reward is of a type that drops nothing here.
void Distraction::DropReward(engine::Drawable& from, double draw)
{
    const std::optional<Vector2> place = DropPlace(from);
    if (!place)
        return;
    const DistractionReward reward = def->GetReward();
    if (reward.RewardType == DistractionRewardType::Monster)
        DropMonsters(reward, *place, draw);
    else if (reward.RewardType == DistractionRewardType::Gold)
        DropGold(reward, *place, draw);
    active = false;
}

void Distraction::DropGold(const DistractionReward& reward, Vector2 place, double draw)
{
    // One draw serves both the amount of gold and the number of goobers, so it must be settled
    // before either is asked for.
    if (draw < 0)
        draw = engine::LooksPart();
    OstvarsGameController& controller = Controller();
    const Quad gold = controller.ActiveCampaign().CalculateIdleGoldRateModified(true) * reward.GetRandomDouble(draw);
    const Quad more = parentArea->EffectKeys().GetEffectKeyValue(
        "distraction_gold_mult"_sym, {}, 1, EffectKeyCombineMode::Multiplicative, controller.ControllerQueryParams());
    const bool atOnce = place.x > float(controller.PlayAreaRect().PlayAreaRight());
    GooberManager& goobers = controller.GetGooberManager();
    // The bonus falls as 2 goobers of its own, on top of the plain gold. Both parts are rounded up
    // separately: gold of 10.2 with a multiplier of 1.5 gives 6 extra and 11 plain. A multiplier
    // of 1 or less adds nothing.
    if (more > 1)
        goobers.AddGoldGoobers(
            Quad::Ceiling(gold * (more - 1)), Whole(place), 2, DropWidth, DropHeight, 0, true, atOnce);
    goobers.AddGoldGoobers(
        Quad::Ceiling(gold), Whole(place), reward.GetRandomGooberAmount(draw), DropWidth, DropHeight, 0, false, atOnce);
}

void Distraction::DropMonsters(const DistractionReward& reward, Vector2 place, double draw)
{
    AreaLevel& level = *parentArea->GetAreaLevel();
    const Rect formation = Controller().GetFormation().FormationBounds();
    // Monsters need room to jump out. With a formation at 200 that is 300 wide, a place left of
    // 600 gives gold instead, as does a boss area that isn't complete yet. The gold comes from the
    // definition's own gold rewards; if it has none, nothing drops.
    if (place.x < formation.x + formation.width + LeastWayForMonsters || (level.IsBossArea() && !level.IsComplete())) {
        std::vector<DistractionReward> gold;
        std::ranges::copy_if(def->Rewards, std::back_inserter(gold),
            [](const DistractionReward& other) { return other.RewardType == DistractionRewardType::Gold; });
        if (!gold.empty())
            DropGold(DistractionDef::GetReward(gold), place, draw);
        return;
    }
    const std::int32_t count = reward.GetRandomInt(draw);
    const float top = Controller().PlayAreaRect().PlayArea().y;
    // The play area's top is measured in a layout 1080 high: a top of 200 on a screen 540 high
    // becomes 100.
    const float screenTop = std::trunc(top * float(engine::EngineSettings::Instance().ScreenHeight) / 1080);
    for (std::int32_t i = 0; i < count; ++i) {
        Ref<MonsterDef> monster;
        if (reward.Monster_IDs.empty())
            monster = parentArea->StandardMonsterWaves().GetRandomMonster();
        else {
            const std::int32_t id
                = reward
                      .Monster_IDs[std::size_t(engine::LooksRandom().Next(0, std::int32_t(reward.Monster_IDs.size())))];
            monster = level.CreateMonsterDef(id);
            if (!monster) {
                // Ends the whole loop, but monsters queued in earlier rounds still come.
                base::Log::Error(base::Concat("Monster from distraction is not available. ID: ", id));
                return;
            }
        }
        if (!monster)
            return;
        const Vector2 from = Whole(place);
        // The height is chosen on the screen, then shifted into the space of the drops by the
        // difference between the place and the graphic's screen height. With screenTop 100, a draw
        // of 80, from.y 300 and ScreenY 320, it lands at 160.
        const Vector2 to{from.x + Between(-50, 50), screenTop + Between(50, 150) + from.y - float(graphic->ScreenY())};
        // The monsters follow at 0, 0.5, 1 seconds and so on. The timer holds copies and the area,
        // not this distraction, which may be back in its pool by then.
        New<engine::SimpleTimer>(float(i) * TimeBetweenMonsters,
            Bind(parentArea, [area = parentArea, monster, from, to] { SpawnMonster(*area, monster, from, to); }));
    }
}

}
