/*
 * Logs the constant orientation and posts OrientationChanged when the component starts; the post
 * itself carries no orientation value.
 */
#include "core/utils/DeviceOrientationChecker.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Log.h"
#include "engine/object/ClassInfo.h"

REGISTER(DeviceOrientationChecker);

void DeviceOrientationChecker::OnStart() {
    Log::Info("Changed device orientation. Portrait :", IsPortrait);
    NotificationCenter::Post(NotificationType::OrientationChanged);
}
