/*
 * Resets a user's identity while keeping the platform and links, and reports a successful login
 * through loadedCallback.
 */
#include "engine/app/game_user.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

void GameUser::ResetUser()
{
    ID = UnlinkedID = 0;
    Name.clear();
    Hash.clear();
    ExternalID.clear();
    Loaded = false;
}

void GameUser::UserDataLoaded(const Json& details)
{
    // A failed answer leaves Loaded unchanged and calls nobody.
    if (details.IsNothing())
        return;
    Loaded = true;
    loadedCallback();
}

std::string GameUser::GetSupportUrl() const
{
    // The parameter is joined with &, so SupportLinkURL must already have a query.
    return base::Concat(SupportLinkURL, "&language_id=", EngineSettings::Instance().LanguageID);
}

}
