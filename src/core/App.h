// What every floor may ask of the running application.
#pragma once

namespace App {

// Set before anything is torn down: from then on nobody needs to unsubscribe.
inline bool isQuitting = false;

#ifdef NDEBUG
inline constexpr bool isDeveloperBuild = false;
#else
inline constexpr bool isDeveloperBuild = true;
#endif

}  // namespace App
