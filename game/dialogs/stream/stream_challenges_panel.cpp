/*
 * Lists the challenges of one week below a title that counts down to their end. Init remembers the
 * week and listens for reloaded challenge sets, and Fill builds a row for each challenge and lets
 * ShowTime choose the title. After a reload the rows are built anew and laid out in the last known
 * size. The countdown writes into the title itself and switches to the expired text when it runs
 * out. Clear ends both the listening and the countdown.
 */
#include "game/dialogs/stream/stream_challenges_panel.h"

#include "engine/core/util/utils_time.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_week_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/challenge_week.h"
#include "game/dialogs/patrons/challenge_list_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_stream_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

// The countdown is built on the title, so the title has to be declared before it.
StreamChallengesPanel::StreamChallengesPanel()
    : title(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center", .outlined = true})),
      timeLeft(*title)
{
    IsGamepadTraversible = true;
    timeLeft.Format = [](std::int32_t seconds) {
        // The flag is set only in the last hour: at 3599 seconds, but not at 3600.
        return engine::Utils::FormatTime(seconds, seconds < engine::Utils::OneHourInSeconds);
    };
    timeLeft.OnOver = Bind<&StreamChallengesPanel::ShowExpired>(this);
}

// Doesn't arrange the rows, so the owner has to call Layout afterwards.
void StreamChallengesPanel::Init(const StreamWeekDef& week)
{
    weekID = week.ID;
    // Ends an earlier subscription, or a second Init would make each reload fill the panel twice.
    listen.Clear();
    listen(
        UserData::Instance().EventDispatcher().ChallengeSetsReloaded, Bind<&StreamChallengesPanel::SetsReloaded>(this));
    Fill();
}

void StreamChallengesPanel::Clear()
{
    listen.Clear();
    timeLeft.Stop();
}

void StreamChallengesPanel::SetsReloaded()
{
    Fill();
    // The rows are new and have neither place nor size yet.
    Layout(size.x, size.y);
}

void StreamChallengesPanel::Fill()
{
    for (const Ref<ChallengeListItem>& row : std::exchange(rows, {}))
        row->RemoveFromParent();
    const ChallengeSet* const set = UserData::Instance().StreamHandler().GetChallengeSet();
    if (set)
        for (ChallengeDef* const challenge : set->GetChallengesByWeek(weekID)) {
            rows.push_back(New<ChallengeListItem>());
            rows.back()->Init(*challenge, nullptr);
            addChild(rows.back());
        }
    // Rows exist only if there was a set, so the set is not touched here when it is null.
    ShowTime(rows.empty() ? nullptr : set->Def().GetWeek(weekID));
}

void StreamChallengesPanel::ShowTime(const ChallengeWeek* time)
{
    // A countdown still running would write over the title chosen below.
    timeLeft.Stop();
    // Takes back the colour that ShowExpired may have left.
    title->SetTint(engine::LabelLook().color);
    if (rows.empty())
        engine::ChangeText(*title, game::Text("STREAMCHALLENGESPANEL_COMING_SOON_TEXT"_sym, "Coming soon"));
    else if (!time)
        engine::ChangeText(*title, "");
    else if (time->TimeUntilEnds.Active())
        timeLeft.Init(
            time->TimeUntilEnds, game::Text("STREAMCHALLENGESPANEL_TIME_LEFT_TEXT"_sym, "Time left:") + " $time");
    else
        ShowExpired();
}

void StreamChallengesPanel::ShowExpired()
{
    title->SetTint(Color::FromHex(0xF07A5A));
    engine::ChangeText(*title, game::Text("STREAMCHALLENGESPANEL_CHALLENGES_EXPIRED_TEXT"_sym, "Challenges expired"));
}

void StreamChallengesPanel::Layout(float width, float height)
{
    size = {width, height};
    constexpr float gap = 8, titleHeight = 32, highest = 90;
    title->SetTextAreaWidth(width);
    // Without rows the title stands alone, halfway down.
    title->SetPosition({0, rows.empty() ? std::floor(height / 2) : 0});
    const float count = float(rows.size());
    // Each row has a gap after it except the last, hence the gap added before dividing. For height
    // 400 and four rows: 376 / 4 - 8 = 86, and the last row ends exactly at 400. Two rows would
    // get 180 and are held at 90. The check for no rows avoids dividing by zero.
    const float each = rows.empty() ? 0 : std::min(std::floor((height - titleHeight + gap) / count) - gap, highest);
    float y = titleHeight;
    for (const Ref<ChallengeListItem>& row : rows) {
        row->SetPosition({0, y});
        row->Layout(std::int32_t(width), std::int32_t(each));
        y += each + gap;
    }
}

}
