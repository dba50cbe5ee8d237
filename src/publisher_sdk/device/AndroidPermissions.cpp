/*
 * Passes questions about permissions on to the phone and turns its single text of answers into a
 * list for subscribers. RequestAndroidPermissions gives back no result; the reply arrives through
 * QVAndroidPermissionCallback, which raises OnAndroidPermissionCallback once with every record it
 * could read.
 */
#include "publisher_sdk/device/AndroidPermissions.h"

#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVUtils.h"
#include "publisher_sdk/vendors/NativeSupport.h"

namespace Quorvane {

AndroidPermissionStatusResponse AndroidPermissions::GetAndroidPermissionStatus(const std::string& permission) {
    return static_cast<AndroidPermissionStatusResponse>(NativeSupport::Get().PermissionStatus(permission));
}

void AndroidPermissions::RequestAndroidPermissions(const std::vector<std::string>& permissions) {
    NativeSupport::Get().RequestPermissions(permissions);
}

bool AndroidPermissions::GetAndroidShouldShowPermissionRationale(const std::string& permission) {
    return NativeSupport::Get().ShouldExplainPermission(permission);
}

void AndroidPermissions::GotoAndroidAppSettings() { NativeSupport::Get().OpenAppSettings(); }

void AndroidPermissions::QVAndroidPermissionCallback(const std::string& answers) {
    QVLogger::LogWarning(
        "QuorvaneSDK, AndroidPermissionCallback - Response received from requesting native permissions: " + answers);
    if (OnAndroidPermissionCallback.IsEmpty()) return;
    std::vector<AndroidPermissionRequestResult> results;
    // The answers are JSON records joined by '|'. Where no further '|' follows, find gives npos
    // and min turns that into the text's size, so the last record needs no separator after it.
    for (std::size_t at = 0; at < answers.size();) {
        const std::size_t end = std::min(answers.find('|', at), answers.size());
        const auto answer = QVRecord::FromJson(std::string_view(answers).substr(at, end - at));
        // Moves on before the check below, or an unreadable record would be tried forever.
        at = end + 1;
        if (!answer) continue;
        AndroidPermissionRequestResult& result = results.emplace_back();
        result.Permission = TextOf(answer->Get("Permission"));
        result.RawStatus = QVUtils::GetValue(&*answer, "RawStatus", 0);
        // Denied, and the phone sees no reason to explain: asking again is taken to be useless.
        result.NeverAskAgain = result.Status() == NativeAndroidPermissionStatus::PERMISSION_DENIED &&
                               !GetAndroidShouldShowPermissionRationale(result.Permission);
    }
    OnAndroidPermissionCallback.Raise(results);
}

}  // namespace Quorvane
