#include "playserver/calls.h"

#include "base/text.h"

namespace playserver
{

namespace
{

constexpr Call calls[] = {
    {"getPlayServerForDefinitions", GetPlayServerForDefinitions, Needs::Nobody},
    {"getDefinitions", GetDefinitions, Needs::Nobody},
    {"getuserdetailsfromplatformid", GetUserDetailsFromPlatformId, Needs::Nobody},
    {"initializemobilesession", InitializeMobileSession, Needs::Account},
    {"getuserdetails", GetUserDetails, Needs::Account},
    {"getusergameinstance", GetUserGameInstance},

    {"saveuserdetails", SaveUserDetails},
    {"getunseenofflineprogress", GetUnseenOfflineProgress},
    {"setseenofflineprogress", SetSeenOfflineProgress},

    {"softreset", SoftReset},
    {"getcampaigndetails", GetCampaignDetails},
    {"seenresetdetails", SeenResetDetails},
    {"setcurrentobjective", SetCurrentObjective},

    {"saveinstancename", SaveInstanceName},
    {"SaveFormation", SaveFormation},
    {"DeleteFormationSave", DeleteFormationSave},
    {"getallformationsaves", GetAllFormationSaves},

    {"purchaseresetupgrade", PurchaseResetUpgrade},
    {"resetresetupgrades", ResetResetUpgrades},

    {"termsofserviceaccept", Noted},
    {"setlastchangelogseen", Noted},
    {"newsletterdialogshown", Noted},
    {"seenratingsdialog", Noted},
    {"reportaction", Noted},
    {"reportanalyticsshop", Noted},
    {"reportofflineskipafterclose", Noted},
    {"reportException", Noted, Needs::Nobody},
    {"reportinstanceexpired", Noted, Needs::Nobody},
};

}

const Call* FindCall(std::string_view name)
{
    const auto found = std::find_if(std::begin(calls), std::end(calls),
        [=](const Call& call) { return base::EqualsIgnoringCase(call.name, name); });
    return found == std::end(calls) ? nullptr : found;
}

std::span<const Call> AllCalls()
{
    return calls;
}

}
