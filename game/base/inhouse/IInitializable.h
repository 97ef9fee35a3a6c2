// A component initialised at app startup, once the profile and content are loaded.
#pragma once

class IInitializable {
public:
    virtual ~IInitializable() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Init() = 0;
};
