// News for the lobby, from files beside the remote configuration. Each version of a file is shown once per run.
#pragma once

#include "engine/Engine.h"
#include "engine/ui/Label.h"
#include "game/localisation/LocalizationSubscription.h"

#include <map>

namespace Quorvane::Announcements {

struct AnnouncementDictionary {
    std::string Version;
    std::map<std::string, std::string> JSONs;  ///< by language key, the JSON text of the announcement's record
};

/// Throws, naming the member, where no announcement could be shown by this file. Only the daily one reads its time.
void CheckFile(const std::string& json, bool isDaily);

class Announcement : public engine::Component {
public:
    static constexpr const char* UnlimShowVersion = "unlim";  ///< this version is shown on every load
    static constexpr const char* DefaultAnnouncementKey = "EN";

    // Set by the scene
    std::string _fileName;
    engine::Ref<engine::SceneObject> _mainObject;  ///< the card; not the object that holds this component

    /// Downloads the file from this base address and shows it, unless its version was shown already.
    void Enable(const std::string& address);
    /// Also cancels a download.
    void Hide();
    void RefreshLanguage();

    void OnCreate() override;
    void OnDestroy() override;

protected:
    virtual void Show(const std::string& json);
    virtual void RefreshContent(const std::string& json) = 0;

private:
    engine::Task<> Load(std::string url, engine::CancellationToken cancellation);

    std::string _showVersion;
    AnnouncementDictionary _translations;
    engine::CancellationSource _cts;
    LocalizationSubscription _languageSubscription;
};

class AnnouncementBanner : public Announcement {
public:
    // Set by the scene
    engine::Ref<engine::Label> _header, _text;

protected:
    void RefreshContent(const std::string& json) override;
};

/// Reminds of an event at a fixed time of day, during the hour before it.
class AnnouncementDaily : public Announcement {
public:
    // Set by the scene
    engine::Ref<engine::Label> _header, _text, _timerText;

protected:
    void Show(const std::string& json) override;
    void RefreshContent(const std::string& json) override;

private:
    engine::Routine CountDown();

    engine::UtcTime _targetDateUtc;
};

/// Shows only its title.
class AnnouncementTimer : public Announcement {
public:
    // Set by the scene
    engine::Ref<engine::Label> _text;

protected:
    void RefreshContent(const std::string& json) override;
};

/// Persists across lobby scenes and remembers what has been shown.
class AnnouncementManager : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<Announcement>> _announcements;

    static engine::Ref<AnnouncementManager> Instance();
    void Enable();
    void Hide();

    void OnCreate() override;
};

/// Placed in the scenes that show announcements.
class AnnouncementMonoTrigger : public engine::Component {
public:
    void OnStart() override;
    void OnDestroy() override;
};

}  // namespace Quorvane::Announcements
