// A component that the start of the app initialises, when the profile and the content are loaded.
#pragma once

class IInitializable {
public:
    virtual ~IInitializable() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Init() = 0;
};
