/*
 * Lays a puzzle over the formation by drawing expressions and slots from one seeded random
 * sequence. Rebuild drops the old puzzles and draws again when the area, the effect's data or an
 * unlocking key changes. The order of the draws makes a layout repeatable: basic puzzles come
 * first, then those of the effect's version, each taking a slot from the shared Choice. SetPuzzle
 * begins the slot's effect, labels its overlay and lets Check begin the reward. When a hero moves,
 * SlotChanged runs only Check, so the layout stays.
 */
#include "game/effects/heroes/obuna/obuna_celestial_puzzle_handler.h"

#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Compared with the id of the effect's definition. The version decides how the seed is formed and
// which puzzles follow the basic ones.
constexpr std::int32_t secondVersion = 1784;
// These stand in place of an expression for the locked slot, which shows a lock or nothing.
constexpr std::string_view unknown = "obuna_puzzle_unknown_tag_expr", hidden = "obuna_puzzle_hide_locked_overlay_expr";

// The requirement of a slot
class Label : public engine::Drawable
{
public:
    explicit Label(std::string_view expression)
    {
        constexpr float gap = 4;
        SetMouseEnabled(false);
        const Ref<engine::Drawable> text = engine::AddLabel(*this,
            ObunaCelestialPuzzleHandler::GetTagExpressionDisplayString(expression), "Zhavarr16", {.outlined = true});
        text->SetTint(UIConstants::LightBlue);
        // Text alone is centered on the origin; with a lock, the pair is. For a text 60 wide and a
        // lock 20 wide, left goes from -30 to -42, where the lock stands, and the text then runs
        // from -18 to 42.
        float left = -text->TextWidth() / 2;
        if (expression == unknown) {
            const auto lock = New<engine::Drawable>("Icon_UI_Lock_Outlined");
            lock->SetTint(UIConstants::LightBlue);
            lock->SetScale(0.8f);
            addChild(lock);
            left -= (lock->Width() + gap) / 2;
            lock->SetPosition({left, -lock->Height() / 2});
            left += lock->Width() + gap;
        }
        text->SetPosition({left, -text->TextHeight() / 2});
    }
};

}

void ObunaCelestialPuzzleHandler::AddEffect()
{
    using H = ObunaCelestialPuzzleHandler;
    // Each of these keys feeds a count or a choice in the version methods. One that is read there
    // but not listed here would take effect only at the next rebuild.
    static const Symbol unlocking[]{"obuna_celestial_puzzle_additional_slots_easy"_sym,
        "obuna_celestial_puzzle_additional_slots_medium"_sym, "obuna_celestial_puzzle_additional_slots_hard"_sym,
        "obuna_celestial_puzzle_additional_slot"_sym, "obuna_slot_unlocked_easy"_sym, "obuna_slot_unlocked_medium"_sym,
        "obuna_slot_unlocked_hard"_sym, "obuna_hide_locked_puzzle_slot"_sym};
    if (!hero)
        return;
    Rebuild();
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::Rebuild>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(parentEffectKeyHandler->OnEffectDataChanged, Bind<&H::Rebuild>(this));
    for (const Symbol key : unlocking)
        listen(hero->EffectKeys(), key, Bind<&H::Rebuild>(this));
}

void ObunaCelestialPuzzleHandler::RemoveEffect()
{
    ClearPuzzles();
}

// --- Choosing

bool ObunaCelestialPuzzleHandler::IsSecondVersion() const
{
    return effect->Def().ID == secondVersion;
}

ObunaCelestialPuzzleHandler::Expressions ObunaCelestialPuzzleHandler::Read(Symbol list) const
{
    return SafeRead::ListString(Data(), list);
}

// Also while she is dead, else a puzzle that is set anew would be smaller.
std::int32_t ObunaCelestialPuzzleHandler::CountOf(Symbol key) const
{
    return static_cast<std::int32_t>(hero->EffectKeys().GetEffectKeyValue(
        key, "amount"_sym, 0, EffectKeyCombineMode::Additive, controller->ControllerQueryParamsIncludeDeadHeroes()));
}

std::int32_t ObunaCelestialPuzzleHandler::Seed() const
{
    const double seed
        = SafeRead::Double(Data(), "random_seed_mult"_sym, 1) * gameInstance->StatHandler().StaticRandomSeed
        + SafeRead::Int(Data(), "random_seed_add"_sym);
    // The clamp keeps the conversion and the product with 58 within 64 bits. Narrowing then keeps
    // the low 32 bits: in the first version a seed of 100000000 gives 5800000000, which becomes
    // 1505032704.
    const auto whole = static_cast<std::int64_t>(std::clamp(seed, -1e15, 1e15));
    return static_cast<std::int32_t>(IsSecondVersion() ? whole : whole * 58);
}

void ObunaCelestialPuzzleHandler::Rebuild()
{
    ClearPuzzles();
    Choice choice{base::SeededRandom(Seed()), {}};
    // An open slot has no hero to ask, so Open is tested before IsEscort. The length and order of
    // this list steer the later draws of slots.
    for (FormationSlot* const slot : formation->Slots())
        if (!slot->Locked() && (slot->Open() || !slot->GetHero()->IsEscort()))
            choice.Free.push_back(slot);
    // Unlocked puzzles are drawn after these, so one more of them leaves the basic ones where they
    // are.
    SetPuzzles(choice, Read("easy_expressions"_sym), SafeRead::Count(Data(), "easy_slots"_sym));
    SetPuzzles(choice, Read("medium_expressions"_sym), SafeRead::Count(Data(), "medium_slots"_sym));
    SetPuzzles(choice, Read("hard_expressions"_sym), SafeRead::Count(Data(), "hard_slots"_sym));
    if (IsSecondVersion())
        SetSecondVersion(choice);
    else
        SetFirstVersion(choice);
}

void ObunaCelestialPuzzleHandler::SetFirstVersion(Choice& choice)
{
    constexpr std::size_t mostSingle = 5;
    const Expressions easy = Read("easy_expressions"_sym), medium = Read("medium_expressions"_sym),
                      hard = Read("hard_expressions"_sym);
    SetPuzzles(choice, easy,
        SafeRead::Count(Data(), "additional_easy_slots"_sym)
            + CountOf("obuna_celestial_puzzle_additional_slots_easy"_sym));
    SetPuzzles(choice, medium, CountOf("obuna_celestial_puzzle_additional_slots_medium"_sym));
    SetPuzzles(choice, hard, CountOf("obuna_celestial_puzzle_additional_slots_hard"_sym));

    std::vector<std::pair<std::int32_t, Symbol>> single; // by priority, of equals the last one first
    for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey(
             "obuna_celestial_puzzle_additional_slot"_sym, ParentMode::DontIncludeParents)) {
        // Takes the first five keys as the collection yields them, not the five that lead by
        // priority. A key of an unknown type uses up a place but sets no puzzle.
        if (single.size() >= mostSingle)
            break;
        const std::int32_t priority = SafeRead::Int(key->Data(), "priority"_sym);
        // Keys of easy 2, hard 1 and medium 2, read in this order, end up as hard, medium, easy.
        // The order matters because each puzzle draws from the slots that the earlier ones left.
        single.insert(std::ranges::lower_bound(single, priority, {}, &std::pair<std::int32_t, Symbol>::first),
            {priority, SafeRead::GetSymbol(key->Data(), "type"_sym)});
    }
    for (const auto& [priority, type] : single)
        if (type == "easy"_sym)
            SetPuzzles(choice, easy, 1);
        else if (type == "medium"_sym)
            SetPuzzles(choice, medium, 1);
        else if (type == "hard"_sym)
            SetPuzzles(choice, hard, 1);
}

void ObunaCelestialPuzzleHandler::SetSecondVersion(Choice& choice)
{
    constexpr std::string_view dps = "dps";
    const Expressions medium = Read("medium_expressions"_sym), hard = Read("hard_expressions"_sym);
    // The locked slot's medium expression is not to be "dps" if a puzzle already asks for that.
    // Should the list hold nothing else, it is used whole after all.
    Expressions others = medium;
    if (std::ranges::find(puzzles, dps, &Puzzle::Expression) != puzzles.end())
        std::erase(others, dps);
    // All three are drawn whatever is unlocked, so the later draws, and with them the place of
    // this slot, stay the same when it is unlocked.
    lockedEasy = Pick(choice, Read("easy_expressions"_sym));
    lockedMedium = Pick(choice, others.empty() ? medium : others);
    lockedHard = Pick(choice, hard);
    const auto has = [this](Symbol key) { return hero->CheckHasEffect(key, true); };
    // The first unlock found wins, easy before medium before hard.
    SetPuzzle(choice,
        has("obuna_slot_unlocked_easy"_sym)            ? lockedEasy
            : has("obuna_slot_unlocked_medium"_sym)    ? lockedMedium
            : has("obuna_slot_unlocked_hard"_sym)      ? lockedHard
            : has("obuna_hide_locked_puzzle_slot"_sym) ? hidden
                                                       : unknown);
    // Comes after the locked slot, so that additional hard puzzles don't move it.
    SetPuzzles(choice, hard, CountOf("obuna_celestial_puzzle_additional_slots_hard"_sym));
}

std::string ObunaCelestialPuzzleHandler::Pick(Choice& choice, const Expressions& from)
{
    if (from.empty())
        return "";
    return from[static_cast<std::size_t>(choice.Random.Next(0, static_cast<std::int32_t>(from.size())))];
}

void ObunaCelestialPuzzleHandler::SetPuzzles(Choice& choice, const Expressions& expressions, std::int32_t count)
{
    // Ends early when the slots run out. Each round draws the expression first and the slot
    // second; the other order would give parties different puzzles.
    for (; count > 0 && !expressions.empty() && !choice.Free.empty(); --count)
        SetPuzzle(choice, Pick(choice, expressions));
}

// --- The slots

void ObunaCelestialPuzzleHandler::SetPuzzle(Choice& choice, std::string_view expression)
{
    if (choice.Free.empty())
        return;
    // A taken slot leaves the list, so it can't get two puzzles. It is copied into the puzzle
    // before the erase, which invalidates the iterator.
    const auto chosen = choice.Free.begin() + choice.Random.Next(0, static_cast<std::int32_t>(choice.Free.size()));
    const auto puzzle = New<Puzzle>();
    puzzle->Slot = *chosen;
    puzzle->Expression = expression;
    choice.Free.erase(chosen);
    puzzles.push_back(puzzle);
    puzzle->Given = Begin(EffectDef::GetEffectDefFromJSONObject(Data()[expression == unknown ? "locked_slot_effect"_sym
                                  : expression == hidden ? "locked_slot_effect_no_overlay"_sym
                                                         : "slot_effect"_sym]),
        *puzzle->Slot);
    // The effect must have begun by now, as the label goes on its overlay. Check comes last and
    // rewards a hero who already stands there.
    ShowLabel(*puzzle, true);
    Check(*puzzle);
}

void ObunaCelestialPuzzleHandler::ClearPuzzles()
{
    // The member is emptied before any effect ends, so code that runs meanwhile finds no half
    // removed puzzle. The label goes while the overlay of Given is still there.
    for (const Ref<Puzzle>& puzzle : std::exchange(puzzles, {})) {
        ShowLabel(*puzzle, false);
        End(puzzle->Reward);
        End(puzzle->Given);
    }
}

void ObunaCelestialPuzzleHandler::Check(Puzzle& puzzle)
{
    const Hero* const standing = puzzle.Slot->GetHero();
    // An empty expression, which Pick gives for an empty list, stays unsolved whoever stands
    // there.
    const bool solved
        = standing && !puzzle.Expression.empty() && standing->ParseTagExpression(puzzle.Expression, false, false);
    // Acts only on a change: if the check finds another fitting hero in the slot, the reward runs
    // on and no second one begins.
    if (solved == std::exchange(puzzle.Solved, solved))
        return;
    if (solved)
        puzzle.Reward = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["match_slot_effect"_sym]), *puzzle.Slot);
    else
        End(puzzle.Reward);
}

// Writes the puzzle's expression on the overlay that its effect has put on the slot.
void ObunaCelestialPuzzleHandler::ShowLabel(const Puzzle& puzzle, bool show)
{
    OverlayDef look;
    look.ManualGraphic = "obuna_puzzle";
    Overlay* const overlay = puzzle.Slot->GetOverlay(look);
    if (overlay && show && !puzzle.Expression.empty())
        overlay->SetManualGraphic(*New<Label>(puzzle.Expression));
    else if (overlay)
        overlay->RemoveManualGraphic();
}

void ObunaCelestialPuzzleHandler::SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to)
{
    // Loops over a copy, whose references keep the puzzles alive should a reward lead back into
    // Rebuild. A null slot matches no puzzle, and a move between two puzzle slots checks both.
    for (const Ref<Puzzle>& puzzle : std::vector(puzzles))
        if (puzzle->Slot == from || puzzle->Slot == to)
            Check(*puzzle);
}

void ObunaCelestialPuzzleHandler::AreaCompleted()
{
    if (std::ranges::count_if(puzzles, &Puzzle::Solved) >= 4)
        StatHandlerInstanced().CountForAccount("ObunaMakeEmGlow"_sym);
}

std::string ObunaCelestialPuzzleHandler::GetTagExpressionDisplayString(std::string_view expression)
{
    // Only the part before the first bar is shown. For "male|nonbinary" that is "male", and the
    // second name is added below because of this word, not read from the rest.
    const std::string_view first = expression.substr(0, expression.find('|'));
    if (first.find_first_not_of(' ') == first.npos)
        return "";
    std::string text = Text(Symbol(first), "???");
    if (first.find("male") != first.npos) // "female" too
        text += " / " + Text("non_binary"_sym, "Nonbinary");
    return text;
}

}
