/*
 * Keeps the account's guide quests by ID, with their progress, notice, claims and page. ReadData
 * rebuilds them from an answer, and the queries by ID reach them through Existing, so callers need
 * no handler of their own. Claim sends a request; Claimed then updates the account, the quests and
 * the page before it shows the rewards. The page is made when first needed and kept by the
 * handler.
 */
#include "game/user/completion/guidequest/guide_quest_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/defs/features/guide_quest_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/guide_quest_page.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/menu_notice.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_time_gate_handler.h"

namespace game
{

namespace
{

std::string DateText(std::int64_t seconds)
{
    return engine::Utils::DateTimeToFormattedString(
        engine::Utils::GetDateTimeFromEpochTime(seconds), GameSettings::Instance().Language() != GameLanguage::English);
}

}

// The dates are read only if their flag is set and are 0 otherwise. The flags must be declared
// before the dates, since members are initialised in the order of declaration and not of this
// list. QuestDef is null for an unknown ID.
UserGuideQuestData::UserGuideQuestData(const Json& record)
    : QuestDef(OstvarsGameDataSet::Instance().GetGuideQuestDefByID(SafeRead::Int(record, "id"_sym))),
      Completed(SafeRead::Int(record, "complete"_sym) > 0),
      CompleteDate(Completed ? SafeRead::Long(record, "complete_date"_sym) : 0),
      Claimed(SafeRead::Int(record, "rewards_claimed"_sym) > 0),
      ClaimDate(Claimed ? SafeRead::Long(record, "rewards_claimed_date"_sym) : 0),
      RawProgress(SafeRead::Int(record, "progress"_sym))
{
}

// Needs a QuestDef, which ReadData ensures for each quest it keeps. 3 of 12 gives 0.25, and the
// share isn't capped, so 15 of 12 gives 1.25. A quest without a required amount is either 0 or 1.
float UserGuideQuestData::Progress() const
{
    return QuestDef->RequiredAmount > 0 ? float(RawProgress) / float(QuestDef->RequiredAmount) : float(Completed);
}

std::string UserGuideQuestData::CompletedString() const
{
    return Completed ? DateText(CompleteDate) : "Quest not completed!";
}

std::string UserGuideQuestData::ClaimedString() const
{
    return Claimed ? DateText(ClaimDate) : "Quest not claimed!";
}

GuideQuestHandler::GuideQuestHandler() : DataSummaryHandler(StatType::Server)
{
    BoxBaseColour = CollectionColors::GuideQuestOrange;
    BoxHighlightColour = CollectionColors::GuideQuestHighlightOrange;
}

SummaryBoxLook GuideQuestHandler::BoxLook() const
{
    return {.IconGraphicID = 21802, .IsGolden = true};
}

// The queries below check for null and then answer as if the account had no quests.
GuideQuestHandler* GuideQuestHandler::Existing()
{
    return UserData::Instance().CompletionHandler().GetHandler<GuideQuestHandler>();
}

std::string GuideQuestHandler::PanelName() const
{
    return Text("collections_quests_panel_name"_sym, "Guide / Collection Quests");
}

std::string GuideQuestHandler::ShortName() const
{
    return Text("collections_quests_short_name"_sym, "Guide / Collection Quests");
}

void GuideQuestHandler::ReadData(const Json& all)
{
    // Starts from nothing, so a quest that the answer leaves out is gone afterwards. Records
    // without a definition are logged and dropped, which lets the other methods use QuestDef
    // unchecked.
    quests.Clear();
    for (const Json& record : all["guidequest"_sym].Items())
        if (const UserGuideQuestData quest(record); quest.QuestDef)
            quests[quest.QuestDef->ID] = quest;
        else
            base::Log::Warning(
                base::Concat("the account has an unknown guide quest: ", SafeRead::Int(record, "id"_sym)));
    // The total counts the defined quests and not the account's records: with 40 defined, 5
    // recorded and 3 of these completed, the progress is 3/40.
    const auto completed = std::ranges::count_if(quests, [](const auto& entry) { return entry.value.Completed; });
    AddProgressStat("total"_sym, {}, std::int32_t(completed),
        std::int32_t(OstvarsGameDataSet::Instance().GuideQuestDefines().size()), false);
    // Needs the quests filled above. While the collections are open, a notice isn't raised for
    // unclaimed quests, but it is still hidden once none are left.
    if (!UserHasUnclaimedQuests())
        HideQuestClaimNotice();
    else if (!engine::DialogManager::Instance().IsOpen("UserCollectionDialog"_sym))
        ShowQuestClaimNotice();
    // Comes last, so that whatever it runs finds the new quests, their total and the notice up to
    // date.
    QuestsRead();
}

// The pointer leads into `quests`, which ReadData clears, so it mustn't be kept beyond the next
// answer. Null means no handler or no such quest, which the queries turn into false or 0.
const UserGuideQuestData* GuideQuestHandler::Find(std::int32_t id)
{
    const GuideQuestHandler* const handler = Existing();
    return handler ? handler->quests.Find(id) : nullptr;
}

bool GuideQuestHandler::GetHasUserCompletedQuest(std::int32_t id)
{
    const UserGuideQuestData* const quest = Find(id);
    return quest && quest->Completed;
}

bool GuideQuestHandler::GetHasUserClaimedQuest(std::int32_t id)
{
    const UserGuideQuestData* const quest = Find(id);
    return quest && quest->Claimed;
}

float GuideQuestHandler::GetQuestProgress(std::int32_t id)
{
    const UserGuideQuestData* const quest = Find(id);
    return quest ? quest->Progress() : 0;
}

std::int32_t GuideQuestHandler::GetQuestRawProgress(std::int32_t id)
{
    const UserGuideQuestData* const quest = Find(id);
    return quest ? quest->RawProgress : 0;
}

bool GuideQuestHandler::UserHasUnclaimedQuests()
{
    const GuideQuestHandler* const handler = Existing();
    return handler && std::ranges::any_of(handler->quests, [](const auto& entry) {
        return entry.value.Completed && !entry.value.Claimed;
    });
}

// --- Claiming

void GuideQuestHandler::Claim(std::int32_t id)
{
    // Nothing is marked as claimed here; the quest changes only when Claimed reads the answer.
    ServerRequests::Instance().ClaimGuideQuest(id, Bind<&GuideQuestHandler::Claimed>(this));
}

void GuideQuestHandler::Claimed(const Json& answer)
{
    if (!SafeRead::Bool(answer, "success"_sym)) // the call has told why
        return;
    // The account and the time gates take their part of the answer first, so that the page and the
    // dialog below meet the new state.
    UserData::Instance().ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
    UserData::Instance().TimeGateHandler().ReadData(answer);
    // ReadData clears the quests before reading, so an answer without this key would leave none.
    if (answer.Has("guidequest"_sym))
        ReadData(answer);
    // There is no page until it is first asked for, and a claim can be answered before that. The
    // refresh follows ReadData so that it shows the quests as claimed.
    if (page)
        page->Refresh();
    ChestLootList rewards;
    for (const Json& reward : answer["awarded_items"_sym]["loot_details"_sym].Items())
        rewards.push_back(New<ChestLootDetails>(reward, true));
    // A missing "okay" counts as true here, so only an explicit false keeps the dialog from
    // opening.
    if (SafeRead::Bool(answer, "okay"_sym, true)) // also without rewards: it tells that the quests are done
        GameDialogs::Instance().ShowGuideQuestRewardDialog(std::move(rewards));
}

// --- The page

GuideQuestPage& GuideQuestHandler::Page()
{
    if (!page)
        page = New<GuideQuestPage>(*this);
    return *page;
}

void GuideQuestHandler::ShowRewards()
{
    Page().ShowRewards();
}

void GuideQuestHandler::PopulateStatPanel(StatPanel& panel)
{
    // Page() makes the page if need be, so this has to come before the next line, which binds to
    // `page` directly.
    panel.addChild(&Page());
    panel.OnPageButton = Bind<&GuideQuestPage::ButtonPressed>(page);
}

void GuideQuestHandler::InitStatPanel(StatPanel&, bool) { } // each layout shows them anew

void GuideQuestHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    // Uses `page` without making it, and so relies on PopulateStatPanel having run before.
    page->Layout(width, height);
}

}
