/*
 * Runs an attack timed by the frames of one sequence: Start rolls crits and sets frame events,
 * frame 14 puts up the pictures, frames 14 to 28 move them, frame 29 deals the damage, and the end
 * of the sequence completes the attack. The list of scans carries monsters and crits through these
 * steps, with pictures unless the party is headless. Monsters are held weakly, so later steps
 * check that they are still there.
 */
#include "game/visuals/characters/heroes/trabaskin_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

namespace game
{

namespace
{

// The scan moves on frames 14 to 28, since the strike has frame 29 for itself. The two must be at
// least two apart, or MoveScans would divide by zero.
constexpr std::int32_t firstFrame = 14, strikeFrame = 29;
constexpr float gridWidth = 100;

Ref<engine::Drawable> MakeGrid()
{
    // A line is centred on its coordinate: five upright ones from 0 to 100 and 44 level ones from
    // 0 to 1075. That makes 49 rectangles, 196 corners and 98 triangles.
    constexpr float line = 10, apart = 25, height = 1080;
    std::vector<Rect> lines;
    for (float x = 0; x <= gridWidth; x += apart)
        lines.push_back({x - line / 2, 0, line, height});
    for (float y = 0; y <= height; y += apart)
        lines.push_back({0, y - line / 2, gridWidth, line});
    const auto grid = New<engine::Drawable>();
    const auto count = static_cast<std::int32_t>(lines.size());
    grid->StartCustomMesh(4 * count, 2 * count);
    std::int32_t first = 0;
    for (const Rect& one : lines) {
        for (const Vector2 corner : {Vector2{one.x, one.y}, {one.Right(), one.y}, {one.x, one.y + one.height},
                 {one.Right(), one.y + one.height}})
            grid->Vertex({corner.x, -corner.y});
        grid->Triangle(first, first + 1, first + 2);
        grid->Triangle(first + 1, first + 3, first + 2);
        first += 4;
    }
    grid->DoneCustomMesh();
    grid->SetTint({1, 0, 0, 1});
    return grid;
}

Ref<ParticleSystem> MakeSparks()
{
    const auto sparks = New<ParticleSystem>();
    sparks->VelocityJitter = {500, 500};
    sparks->VelocityDamp = 0.1f;
    sparks->SpawnRate = 0;
    for (const float age : {0.f, 0.25f, 0.5f, 0.75f, 1.f}) {
        // Half a cosine wave falls from 1 at birth through 0.5 at half life to 0. The tint takes
        // twice that less one, so a spark is fully red by half its life.
        const float strength = 0.5f + 0.5f * std::cos(std::numbers::pi_v<float> * age);
        sparks->AlphaLerp.Add(strength, age);
        sparks->ScaleLerp.Add({0.3f * strength, 0.3f * strength}, age);
        sparks->TintLerp.Add(Lerp(Color(1, 0, 0, 1), Color::White, std::clamp(2 * strength - 1, 0.f, 1.f)), age);
    }
    return sparks;
}

}

void FormationCharacterAnimationTrabaskinUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    scans.clear();
    // Targets may name the same monster twice; a second entry would damage it twice, so it is
    // dropped.
    for (const Ref<TargetInfo>& one : targets) {
        Monster* const monster = one->Target ? one->Target->GetMonster() : nullptr;
        if (monster && std::ranges::none_of(scans, [monster](const Scan& other) { return other.Target == monster; }))
            scans.push_back(
                {.Target = monster, .Crit = attackInstance->GetHero()->CreateCritInstance(monster, attackDef->ID)});
    }
    const std::int32_t sequence = sequencesDef->Special();
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequence, firstFrame, WhileRunning([this] { ShowScans(); }));
    // The last argument adds to the events of a frame instead of replacing them. Frame 14 needs
    // that, as ShowScans must run before the first move.
    for (std::int32_t frame = firstFrame; frame < strikeFrame; ++frame)
        Graphic().SetFrameEvent(sequence, frame, WhileRunning([this] { MoveScans(); }), true);
    Graphic().SetFrameEvent(sequence, strikeFrame, WhileRunning([this] { Strike(); }));
    PlayWithManagedCallback(Graphic(), sequence, WhileRunning([this] { Complete(); }));
}

// --- Appearance

void FormationCharacterAnimationTrabaskinUltimate::ShowScans()
{
    const OstvarsGameController& party = character->GameController();
    // Without pictures a scan keeps an empty Beam, which MoveScans and Hide take as the sign to
    // leave it alone. The crits are there already, so Strike works as usual.
    if (party.GameInstance().IsHeadless())
        return;
    sparks = MakeSparks();
    party.GameScreen().CharacterLayer().addChild(sparks);
    party.GameScreen().CharacterLayer().addChild(&sparks->ParticleLayer());
    sparks->Activate(&party.GameInstance());
    for (Scan& scan : scans)
        if (scan.Target)
            Show(scan);
}

void FormationCharacterAnimationTrabaskinUltimate::Show(Scan& scan) const
{
    constexpr std::int32_t maskLayer = 420;
    scan.Beam = New<BeamLine>(20032);
    scan.Beam->EndcapGraphicId = 20031;
    scan.Outline = New<engine::Drawable>(scan.Target->MonsterGraphic().GraphicID());
    scan.Outline->SetMask(maskLayer);
    scan.Grid = MakeGrid();
    scan.Grid->SetMaskedBy(scan.Outline);
    for (engine::Drawable* const node :
        {static_cast<engine::Drawable*>(scan.Beam), scan.Outline.Get(), scan.Grid.Get()}) {
        node->SetMouseEnabled(false);
        character->GameController().GameScreen().CharacterLayer().addChild(node);
    }
}

void FormationCharacterAnimationTrabaskinUltimate::MoveScans()
{
    // Frame 14 gives 0, frame 21 gives 0.5 and frame 28 gives 1.
    const float part = static_cast<float>(Graphic().CurrentFrame() - firstFrame) / (strikeFrame - 1 - firstFrame);
    for (const Scan& scan : scans)
        if (scan.Beam && scan.Target)
            Move(scan, part);
        else
            Hide(scan);
}

void FormationCharacterAnimationTrabaskinUltimate::Move(const Scan& scan, float part) const
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    Monster& monster = *scan.Target;
    const Vector2 from = character->Position() + SafeRead::Vector2(data, "shoot_offset"_sym);
    const Vector2 to = monster.Position() + SafeRead::Vector2(data, "hit_offset"_sym);
    sparks->SpawnShape = ParticleSystem::GetLineSpawnShape(from, to);
    sparks->SpawnRate = 0.25f * (to - from).Length();
    scan.Beam->SetPosition(from);
    scan.Beam->SetZ(monster.Y() + 1);
    // Swings between 0.75 and 1 in one and a half waves: 0.875 at the start, 1 at a sixth of the
    // scan, 0.75 at the half.
    scan.Beam->SetAlpha(0.75f + 0.125f * (std::sin(3 * std::numbers::pi_v<float> * part) + 1));
    scan.Beam->SetLine(to - from);
    monster.FlashMonster();

    const engine::Drawable& graphic = monster.MonsterGraphic();
    // The outline copies the place, scale, sequence and frame of the monster's picture anew on
    // each move, or the mask would lag behind its pose.
    scan.Outline->SetPosition(monster.Position());
    scan.Outline->SetZ(monster.Z() + 1);
    scan.Outline->SetScaleX(graphic.ScaleX());
    scan.Outline->SetScaleY(graphic.ScaleY());
    scan.Outline->SetSequence(graphic.GetSequence());
    scan.Outline->gotoAndStop(graphic.CurrentFrame());

    const Rect bounds = graphic.GetBounds();
    // The grid sweeps from the left side of the monster to its right. With bounds from -60 to 80
    // its offset runs from -160 to 80.
    scan.Grid->SetPosition({monster.X() + std::lerp(bounds.x - gridWidth, bounds.Right(), part), 0});
    scan.Grid->SetZ(monster.Y() + 2);
}

void FormationCharacterAnimationTrabaskinUltimate::Hide(const Scan& scan) const
{
    // May run again for the same scan, as MoveScans calls it on each later frame once the monster
    // is gone.
    if (!scan.Beam)
        return;
    scan.Beam->Clear();
    scan.Beam->RemoveFromParent();
    scan.Outline->RemoveFromParent();
    scan.Grid->RemoveFromParent();
}

void FormationCharacterAnimationTrabaskinUltimate::EndScans()
{
    // The members are emptied as they are read, so when Deactivate follows Strike the second call
    // finds nothing to do.
    for (const Scan& scan : std::exchange(scans, {}))
        Hide(scan);
    if (const Ref<ParticleSystem> ended = std::exchange(sparks, nullptr))
        ended->Deactivate();
}

// --- What it does

void FormationCharacterAnimationTrabaskinUltimate::Strike()
{
    // The copy keeps the monsters and crits, which EndScans drops from the member, and stays whole
    // if damage ends the attack.
    std::vector<Scan> scanned = scans;
    EndScans();
    std::uint64_t tags = 0;
    for (Scan& scan : scanned) {
        Monster* const monster = scan.Target;
        if (!attackInstance || !monster || !monster->IsAlive() || monster->Transitioning())
            continue;
        // Read before the damage, which may be the end of the monster. Tags of several monsters
        // gather in one pack and lead to one event after the loop.
        if (scan.Crit->CritHitCount > 0)
            tags = FavoredFoesHandler::TagBitPacker().AddFlagsToPack(tags, monster->Def().Tags());
        monster->DamageMonster(dmg, MonsterDamageCategory::DPS, attackInstance->Source(),
            {.PopDamage = true, .IgnoreDebuffs = true, .Crit = &scan.Crit});
    }
    if (tags != 0)
        character->GameController().ActiveCampaign().EventDispatcher().FireTrabaskinFavoredFoeScanned(tags);
}

void FormationCharacterAnimationTrabaskinUltimate::Deactivate(bool finished)
{
    Graphic().ClearFrameEvents();
    EndScans();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
