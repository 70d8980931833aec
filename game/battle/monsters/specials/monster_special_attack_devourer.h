#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/monsters/specials/countdown_bar.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Holds a hero in its maw. If the party doesn't kill the monster in time, he dies and the monster is healed.
class MonsterSpecialAttackDevourer : public MonsterSpecialAttackHandler
{
public:
    bool ActivateRanged(const Json& details, Projectile&) override;
    void Cancel() override { Finish(); }

private:
    float DevourTime(const Json& details) const;
    void ShowPortrait();
    void PortraitReady();
    void FadePortrait(float from, float to, float seconds);
    void FollowMonsterFrame();
    void Update(float elapsed);
    void Finish();

    float timeRemaining = 0;
    CountdownBar progressBar;
    engine::SimpleTween alphaTween;
    Ref<engine::Drawable> devourerOverlay; // these are made when they are first drawn
    Ref<engine::Drawable> portrait;
    Ref<engine::Drawable> portraitHolder;
};

}
