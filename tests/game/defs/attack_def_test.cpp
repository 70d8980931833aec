/*
 * Checks how attack records become targets, cooldowns and animation data, and what the copies of
 * an attack share. Read builds an AttackDef straight from one record, so no data set is needed. A
 * copy runs its own cooldown but uses the same animation info as its source until OwnAnimationInfo
 * gives it one to change. The signal for finished cooldowns is static, so the test that listens to
 * it has to clear it.
 */
#include "base/log.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

Ref<AttackDef> Read(std::string_view record)
{
    const auto attack = New<AttackDef>();
    attack->ReadData(Json::Parse(record).value());
    return attack;
}

TEST(AttackDef, ReadsItsTarget)
{
    const auto columns = Read(R"({"target": "front_col,2"})");
    EXPECT_EQ(columns->Target, AttackTarget::FRONT_COL);
    EXPECT_THAT(columns->TargetParams, ElementsAre("2"));
    EXPECT_EQ(
        Read(R"({"target": "gharvo_front_prefer_non_marked"})")->Target, AttackTarget::GHARVO_FRONT_PREF_NON_MARKED);
    // A target name that isn't recognised falls back to FRONT.
    EXPECT_EQ(Read(R"({"target": "behind"})")->Target, AttackTarget::FRONT);
}

TEST(AttackDef, OnlyMonstersAttackFasterThanTheLimit)
{
    const auto hero = Read(R"({"cooldown": 0.1})"), monster = Read(R"({"cooldown": 0.1, "tags": ["monster"]})");
    // The hero's 0.1 is raised to the limit of 0.3, while the tag "monster" lets the same value
    // stand.
    EXPECT_FLOAT_EQ(hero->CooldownTime(), 0.3f);
    EXPECT_FLOAT_EQ(hero->CooldownTimer(), 0.3f);
    EXPECT_FLOAT_EQ(monster->CooldownTime(), 0.1f);
    EXPECT_FLOAT_EQ(Read(R"({"cooldown": 2})")->GetSimpleBuffedCooldownTime(3, 1), 0.5f);
    EXPECT_FLOAT_EQ(Read(R"({"cooldown": 4})")->GetSimpleBuffedCooldownTime(0.5, 0.5), 1.75f);
}

// Stores addresses, so a test can tell which copy of an attack sent the signal.
struct Listener : base::Object {
    std::vector<const AttackDef*> ready;
    void Ready(AttackDef& attack) { ready.push_back(&attack); }
};

TEST(AttackDef, EveryCopyHasItsOwnCooldown)
{
    const auto attack = Read(R"({"id": 5, "cooldown": 4, "graphic_id": 8, "tags": ["ultimate"]})");
    const auto listener = New<Listener>();
    AttackDef::AttackCooldownTimerFinished().Add(Bind<&Listener::Ready>(listener));
    const auto first = attack->Copy(), second = first->Copy();
    // Set after the second copy was made, so the second still queues by itself while the first
    // stays unqueued when activated.
    first->RequiresManualQueue = true;
    first->Activate();
    EXPECT_FALSE(first->Queued);
    EXPECT_EQ(first->CooldownPercent(), 0);
    first->SetCooldownTimer(1);
    // The share of the cooldown that has passed: (4 - 1) / 4 = 0.75.
    EXPECT_EQ(first->CooldownPercent(), 0.75f);
    first->SetCooldownTimer(-0.5f);
    // The timer was below zero already, so lowering it further must not send the signal a second
    // time.
    first->SetCooldownTimer(-1);
    EXPECT_THAT(listener->ready, ElementsAre(first.Get()));
    EXPECT_TRUE(first->Ready());
    EXPECT_FALSE(second->Ready());
    EXPECT_TRUE(second->Queued && second->IsUltimate());
    EXPECT_EQ(second->AttackIconId, 8);
    AttackDef::AttackCooldownTimerFinished().Clear();
}

TEST(AttackAnimationInfo, ReadsOneSequenceOrSeveral)
{
    const auto one = Read(R"({"animations": [{"type": "roundup_ult", "shoot_frame": 7, "damage_frame": 12,
        "hold_for_projectiles_frame": true, "shoot_sound_volume": 0.7, "character": "companion,2", "sequences": []}]})");
    const AttackAnimationInfo& info = *one->AnimationInfo();
    EXPECT_EQ(info.Type, AttackType::HOBBELGRUND_ULT);
    // The flag is given as true rather than as a number, so the frame is taken from shoot_frame,
    // 7.
    EXPECT_EQ(info.HoldForProjectilesFrame, 7);
    EXPECT_THAT(info.HitFrames(), ElementsAre(12));
    EXPECT_FLOAT_EQ(info.ShootSoundVolume, 0.7f);
    EXPECT_EQ(info.Character, AttackCharacter::Companion);
    EXPECT_EQ(info.CompanionIndex, 2);

    const auto several = Read(R"({"animations": [{"unique_final_sequence": true, "projectile_delay": 0.2,
        "projectile_delay_no_pause": 0.1, "unique_hit_cooldown_time": 0.25, "custom_sequences": {"attack": 7},
        "sequences": [{"end_frame": 1}, {"end_frame": 2}, {"end_frame": 3}]}]})");
    const AttackAnimationInfo& three = *several->AnimationInfo();
    std::vector<std::int32_t> ends;
    for (std::int32_t i = 0; i < 3; ++i)
        ends.push_back(three.GetAttackFrameSequence(i, false).EndFrame);
    ends.push_back(three.GetAttackFrameSequence(0, true).EndFrame);
    // The last sequence is reserved for the final attack, so the others take turns: attacks 0, 1
    // and 2 end at frames 1, 2 and 1, and the final one at 3.
    EXPECT_THAT(ends, ElementsAre(1, 2, 1, 3));
    EXPECT_TRUE(three.HoldShootFrame);
    // The delay without a pause, 0.1, wins over projectile_delay. The hit cooldown below is turned
    // from 0.25 seconds into 250 milliseconds.
    EXPECT_FLOAT_EQ(three.ProjectileDelay, 0.1f);
    EXPECT_EQ(three.UniqueHitCooldownTime, 250);
    EXPECT_EQ(three.CustomSequences->Attack(), 7);
    // Custom sequences replace just the ones they name, and the rest keep their defaults.
    EXPECT_EQ(three.CustomSequences->KOed(), 4);
}

TEST(AttackAnimationInfo, OnlyItsOwnerChangesIt)
{
    const auto attack = Read(R"({"animations": [{"damage_frame": 4}]})"), copy = attack->Copy();
    EXPECT_EQ(copy->AnimationInfo(), attack->AnimationInfo());
    // Asking for an owned info separates the copy from its source, so frame 9 doesn't reach the
    // original. An attack without animations has none to own and returns null.
    copy->OwnAnimationInfo()->AttackFrameSequences.front()->DamageFrame = 9;
    EXPECT_EQ(copy->AnimationInfo()->DamageFrame(), 9);
    EXPECT_EQ(attack->AnimationInfo()->DamageFrame(), 4);
    EXPECT_EQ(New<AttackDef>()->OwnAnimationInfo(), nullptr);
}

TEST(AttackFrameSequence, FindsFramesAndOffsets)
{
    const auto sequence = New<AttackFrameSequence>(Json::Parse(R"({"start_frame": 10, "end_frame": 20,
        "attack_seq": "b", "animation_sequence_name": "a"})")
            .value());
    EXPECT_EQ(sequence->SequenceName, "b"_sym);
    EXPECT_EQ(sequence->NumFrames(), 11);
    // Both ends belong to the sequence, and halves go to the even frame: 0.25 lands on 12.5 and
    // gives 12, 0.35 lands on 13.5 and gives 14.
    for (const auto& [percent, frame] : {std::pair(0.f, 10), {1.f, 20}, {0.25f, 12}, {0.35f, 14}})
        EXPECT_EQ(sequence->FrameAtPercent(percent), frame) << percent;

    const auto info = New<AttackAnimationInfo>(Json::Parse(R"({"per_projectile_shoot_offsets":
        [{"shoot_offset_x": 1}, {"shoot_offset_x": 2}]})")
            .value());
    EXPECT_TRUE(info->UsePerProjectileShootOffset());
    // With two offsets, projectile 2 starts again at the first one, whose missing y counts as 0.
    EXPECT_EQ(info->GetShootOffsetByProjectile(2), Vector2(1, 0));
}

}
