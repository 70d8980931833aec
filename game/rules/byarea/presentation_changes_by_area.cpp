/*
 * Turns dictionaries about input, display, speed, skins and hats into typed settings. Most classes
 * are entries of a schedule by area: the base constructor reads the area range, the entry its own
 * fields. Two schedules also act on the game, one by having the time scale recomputed, the other
 * by putting override skins on heroes and taking them off again, so both keep the controller they
 * got in ApplyEffects. The hat rule stands apart and moves two yearly dates into the current year.
 */
#include "game/rules/byarea/presentation_changes_by_area.h"

#include "base/log.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

// --- Switches

FormationRemovalInfo::FormationRemovalInfo(const Json& details)
    : MinAreaChange(details),
      Block(SafeRead::Bool(details, "block"_sym))
{
}

ForceCinematicsInfo::ForceCinematicsInfo(const Json& details)
    : MinAreaChange(details),
      Force(SafeRead::Bool(details, "force"_sym))
{
}

// Passes true as the fallback, so an entry with nothing but an area range has Enabled set.
DisableHotkeysInfo::DisableHotkeysInfo(const Json& details)
    : MinAreaChange(details),
      Enabled(SafeRead::Bool(details, "enabled"_sym, true))
{
}

HideUIInfo::HideUIInfo(const Json& details) : MinAreaChange(details), Hide(SafeRead::Bool(details, "hide"_sym)) { }

SkipBossLootInfo::SkipBossLootInfo(const Json& details)
    : MinAreaChange(details),
      Skip(SafeRead::Bool(details, "skip"_sym))
{
}

BlockGamepadInputInfo::BlockGamepadInputInfo(const Json& details)
    : MinAreaChange(details),
      Blocked(SafeRead::Bool(details, "blocked"_sym))
{
    // A name that FindButton doesn't know is dropped without a message. The lists are filled
    // whatever Blocked says.
    for (const Symbol name : SafeRead::ListSymbol(details, "buttons"_sym))
        if (const auto button = engine::GamepadUtils::FindButton(name))
            BlockedGamepadButtons.push_back(*button);
    for (const Symbol name : SafeRead::ListSymbol(details, "axes"_sym))
        if (const auto axis = engine::GamepadUtils::FindAxis(name))
            BlockedGamepadAxes.push_back(*axis);
}

// --- Speed

// A cap of 0 would stop the party's time, so one that is missing means the usual speed.
CapTimeScaleInfo::CapTimeScaleInfo(const Json& details)
    : MinAreaChange(details),
      ShouldCapTimeScale(SafeRead::Bool(details, "should_cap"_sym)),
      TimeScaleCap(SafeRead::Float(details, "time_scale_cap"_sym, 1))
{
}

void CapTimeScaleByArea::ApplyEffects(OstvarsGameController& party)
{
    // Kept because RemoveEffects gets no controller of its own.
    controller = &party;
    controller->GameInstance().RecalculateTimeScale();
}

void CapTimeScaleByArea::RemoveEffects()
{
    // Without an earlier ApplyEffects there is nothing to recompute.
    if (controller)
        controller->GameInstance().RecalculateTimeScale();
}

// --- Skins

// Without a skin for each hero all get their base look.
ForcedSkinsInfo::ForcedSkinsInfo(const Json& details) : MinAreaChange(details)
{
    // A single hero_id wins: the two lists aren't read then, even if they are present.
    if (details.Has("hero_id"_sym)) {
        ForcedSkins.Add(SafeRead::Int(details, "hero_id"_sym), SafeRead::Int(details, "hero_skin_id"_sym));
        return;
    }
    const std::vector<std::int32_t> heroes = SafeRead::ListInt(details, "hero_ids"_sym);
    const std::vector<std::int32_t> skins = SafeRead::ListInt(details, "hero_skin_ids"_sym);
    // Heroes and skins pair up by position: heroes 5, 7, 9 with skins 31, 32 give 31 to 5, 32 to 7
    // and -1 to 9.
    for (std::size_t i = 0; i < heroes.size(); ++i)
        ForcedSkins.Add(heroes[i], skins.size() > 1 && i < skins.size() ? skins[i] : -1);
}

void ForcedSkinsByArea::ApplyEffects(OstvarsGameController& party)
{
    controller = &party;
    // The entry itself is kept, as the schedule may have moved on when RemoveEffects runs. Call
    // that before applying anew, or the heroes of the old entry keep their skins.
    applied = CurrentChange();
    if (!applied)
        return;
    for (const auto& [heroID, skinID] : applied->ForcedSkins)
        if (Hero* const hero = party.GetUserData().HeroHandler().GetHeroByID(heroID))
            hero->OverrideSkinDef(
                "force_skins_by_area_rule"_sym, OstvarsGameDataSet::Instance().GetHeroSkinDefByID(skinID));
}

void ForcedSkinsByArea::RemoveEffects()
{
    // The exchange makes a second call do nothing. An entry in applied also means that controller
    // was set, so it needs no check.
    if (const Ref<ForcedSkinsInfo> ended = std::exchange(applied, nullptr))
        for (const auto& [heroID, skinID] : ended->ForcedSkins)
            if (Hero* const hero = controller->GetUserData().HeroHandler().GetHeroByID(heroID))
                hero->ClearOverrideSkinDef("force_skins_by_area_rule"_sym);
}

// --- Hats

FamiliarHatGameRule::FamiliarHatGameRule(const Json& details)
{
    const std::int32_t thisYear = engine::Utils::GetDateTimeFromEpochTime(engine::Utils::NowTimeUnix()).year;
    const auto read = [&](Symbol key) -> std::optional<base::Date> {
        const std::string text = SafeRead::GetString(details, key);
        const base::Date date = engine::Utils::DefinitionDateToDateTime(text);
        if (date == base::Date())
            return {};
        // Only month and day of the data count: 10 March 2019 read in 2024 becomes 10 March 2024.
        base::Date thisOne{thisYear, date.month, date.day};
        if (!thisOne.IsValid())
            --thisOne.day; // 29 February becomes the 28th
        return thisOne;
    };
    // Both are read before either is stored, so one missing date leaves both fields untouched.
    const std::optional<base::Date> start = read("start_date"_sym), end = read("end_date"_sym);
    if (!start || !end) {
        base::Log::Warning("Hats of familiars need a start and an end date"); // the dates stay in the year 1
        return;
    }
    StartDate = *start;
    EndDate = *end;
}

}
