/*
 * Hands a named value to the SDK's analytics manager, or drops it when there is no SDK instance.
 */
#include "game/sdk/Analytics.h"

#include "game/sdk/TessaroInit.h"

void Analytics::Send(const std::string& name, const std::string& value) {
    if (auto sdk = Tessaro::TessaroInit::Instance()) sdk->AnalyticManager().SendAnalyticCustom(name, value);
}
