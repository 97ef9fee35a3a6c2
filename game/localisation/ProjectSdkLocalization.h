// Lets the localised components of the SDK layer follow the language too, in every scene.
#pragma once

class ProjectSdkLocalization {
public:
    /// Once, before the first scene loads.
    static void Initialize();
};
