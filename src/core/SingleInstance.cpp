/*
 * Logs which manager class is missing, just before SingleInstance::Instance() returns null.
 */
#include "core/SingleInstance.h"

void ReportMissingInstance(const std::type_info& manager) {
    const std::string name = ClassInfo::NameOf(manager);
    Log::Error("No gameObject with ", name, " component exists. Make sure to create a gameObject with ", name,
               " component");
}
