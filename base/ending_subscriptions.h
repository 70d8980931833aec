#pragma once

namespace base::detail
{

// Set while Subscriptions end. What is removed then isn't called any more, not even by an event that is being told,
// unless it is added again meanwhile; what is removed otherwise still is.
inline bool endingSubscriptions = false;

}
