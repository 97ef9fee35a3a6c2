// The developer tools of the SDK layer.
#pragma once

namespace Content::SdkTools {

/// The text switcher's template.
void Register();
/// Four taps into the top right corner open it.
void AddConsole();

}  // namespace Content::SdkTools
