#include "game/effects/heroes/kitty/kitty_zerg_rush_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

void KittyZergRushHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    moveTime = SafeRead::Float(Data(), "move_time"_sym, 15);
    impact = EffectDef::GetEffectDefsFromJSONObjectList(SafeRead::ListObject(Data(), "impact_effects"_sym));
}

void KittyZergRushHandler::AddEffect()
{
    listen(campaignEvents->AreaChanged, Bind<&KittyZergRushHandler::RemoveAll>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&KittyZergRushHandler::Update>(this));
    StartTimer(spawnTimer, SafeRead::Float(Data(), "spawn_rate"_sym, 1), Bind<&KittyZergRushHandler::Spawn>(this),
        engine::Repeat::Loop);
}

void KittyZergRushHandler::Spawn()
{
    FormationSlot* const target = formation->GetRandomSlotWithHero(true);
    if (!target)
        return;
    const Rect area = controller->PlayAreaRect().PlayArea();
    Zergling one{.target = target, .start = {area.x + area.width + 50, area.y + engine::LooksPart() * area.height}};
    if (!gameInstance->IsHeadless()) {
        one.node = New<engine::Drawable>(SafeRead::Int(Data(), "graphic_id"_sym, 19466));
        one.node->SetMouseEnabled(false);
        one.node->SetScaleX(-1);
        one.node->SetSequence(SafeRead::Int(Data(), "anim_seq"_sym, 2));
        one.node->SetPosition(one.start);
        CharacterLayer()->addChild(one.node);
    }
    zerglings.push_back(std::move(one));
}

void KittyZergRushHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    std::vector<FormationSlot*> reached;
    std::erase_if(zerglings, [&](Zergling& one) {
        const bool arrived = Run(one, elapsed);
        if (arrived)
            reached.push_back(one.target);
        return arrived;
    });
    for (FormationSlot* const slot : reached)
        if (Hero* const bitten = slot->GetHero())
            for (const Ref<EffectDef>& def : impact)
                Begin(def, *bitten, {.Owner = bitten});
}

bool KittyZergRushHandler::Run(Zergling& one, float elapsed) const
{
    one.seconds += elapsed;
    const bool arrived = one.seconds >= moveTime;
    if (!one.node)
        return arrived;
    if (arrived) {
        one.node->RemoveFromParent();
        return true;
    }
    const Vector2 end = one.target->SlotBasePosition();
    const float part = one.seconds / moveTime;
    const Vector2 place = Lerp(one.start, end, part);
    const float stride = std::max(1.f, SafeRead::Float(Data(), "anim_stride"_sym, 20));
    const float steps = (end - one.start).Length() / stride * part;
    one.node->SetXYUnrounded(place);
    one.node->SetZ(place.y);
    one.node->gotoAndStopByPercentOfSequence(steps - std::floor(steps));
    return false;
}

void KittyZergRushHandler::RemoveAll()
{
    for (const Zergling& one : std::exchange(zerglings, {}))
        if (one.node)
            one.node->RemoveFromParent();
}

}
