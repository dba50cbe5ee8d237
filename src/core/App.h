// What every floor may ask of the running application.
#pragma once

namespace App {

// Set before anything is torn down: from then on nobody needs to unsubscribe.
inline bool isQuitting = false;

}  // namespace App
