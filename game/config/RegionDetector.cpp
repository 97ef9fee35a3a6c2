/*
 * Finds the player's country by asking several services at the same time and maps it to a region.
 * Detect starts the questions and a timer, which compete to complete one shared source; the first
 * result wins and the rest is cancelled. CompleteDetection then stores the country, tells the
 * analytics and completes the detection that DetectRegion callers wait for. Failure is not passed
 * on: it becomes the World region with an empty country code.
 */
#include "game/config/RegionDetector.h"

#include "engine/json/Json.h"
#include "engine/tasks/Waits.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/base/addresses/AliasURL.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/net/api/RetryWebRequest.h"

using engine::Log;
using engine::Task;
using Project::Scripts::Analytics::Facades::StartupFlowAnalytics;

namespace {

// The header gives milliseconds, the delay takes seconds: 4000 becomes 4.0.
constexpr double DetectionTimeout = RegionDetector::DetectionTimeoutMilliseconds / 1000.0;
constexpr RetryPolicy DetectionRetryPolicy{1, 0, 0, 1, 0, DetectionTimeout, DetectionTimeout};
constexpr const char* DefaultSource = "default";

struct CountrySource {
    std::string url;
    std::string name;  ///< for the analytics
};

// The order is no ranking, since the first valid answer to arrive wins.
std::vector<CountrySource> CountrySources() {
    const ServiceHosts& hosts = URIAddresses::Hosts();
    return {{URIAddresses::AnalyticsRegionURL(), "analytics_api"},
            {AliasURL::GetLinkWithAlias(hosts.ipGeolocation + "/"), "ipwho"},
            {AliasURL::GetLinkWithAlias(hosts.ipToCountry + "/"), "country_is"}};
}

/// A country and its source; empty if no service answered.
struct Answer {
    std::string countryCode;
    std::string source;
};

struct DetectorState {
    // Empty until the first DetectRegion call. It is kept after completion and so serves as the
    // cache.
    std::optional<engine::CompletionSource<Region>> detection;
    std::string countryCode;
};

DetectorState& Detector() {
    static auto& state = *new DetectorState;
    return state;
}

// Services name the member differently, so both names are tried. An unusable value doesn't end the
// search: with "country_code" missing or malformed, a "country" of "DE" is still found, while one
// of "Germany" gives an empty result.
std::string ReadCountryCode(const std::string& body) {
    const engine::Json answer = engine::ParseJson(body);
    for (const char* member : {"country_code", "country"}) {
        const engine::Json* value = engine::Find(answer, member);
        if (!value || !value->is_string()) continue;
        std::string code = RegionDetector::NormalizeCountryCode(value->get_ref<const std::string&>());
        if (!code.empty()) return code;
    }
    return {};
}

Task<std::string> TryGetCountryCode(std::string url, engine::CancellationToken cancellation) {
    auto result = co_await RetryWebRequest(DetectionRetryPolicy).Get(url, cancellation);
    if (!result.success) {
        Log::Warning("[RegionDetector] [{}] failed; status={}", url, result.statusCode);
        co_return "";
    }
    try {
        std::string code = ReadCountryCode(result.response);
        if (code.empty()) Log::Warning("[RegionDetector] [{}] returned invalid country code", url);
        co_return code;
    } catch (const engine::JsonError& error) {
        Log::Warning("[RegionDetector] [{}] exception: {}", url, error.what());
        co_return "";
    }
}

Task<> Ask(CountrySource source, engine::CompletionSource<Answer> first, engine::CancellationToken cancellation) {
    std::string code = co_await TryGetCountryCode(source.url, cancellation);
    // An empty code is not reported, so a service that fails quickly can't win over a slower one
    // with a real answer.
    if (!code.empty()) first.TrySetResult(Answer{code, source.name});
}

/// Completes with the first country reported, or with none once all requests have ended.
Task<> AskAll(engine::CompletionSource<Answer> first, engine::CancellationToken cancellation) {
    std::vector<Task<>> questions;
    for (const CountrySource& source : CountrySources()) questions.push_back(Ask(source, first, cancellation));
    co_await engine::WhenAll(std::move(questions));
    // Has no effect if a country was reported. Otherwise it ends the wait at once, without using
    // up the rest of the timeout.
    first.TrySetResult();
}

Task<> GiveUpLater(engine::CompletionSource<Answer> first, engine::CancellationToken cancellation) {
    co_await engine::DelayUnscaled(DetectionTimeout, cancellation);
    first.TrySetResult();
}

void CompleteDetection(Region region, const std::string& countryCode, const std::string& source) {
    // Stored before the detection completes, so that code resumed by the result can already read
    // DetectedCountryCode.
    Detector().countryCode = countryCode;
    // An exception from the analytics must not get past this point, or the detection would stay
    // incomplete and its callers would wait forever.
    try {
        StartupFlowAnalytics::ClientContextDetected(engine::EnumName(region), source, countryCode);
    } catch (const std::exception& error) {
        Log::Warning("[RegionDetector] Analytics observer failed: {}", error.what());
    }
    Detector().detection->TrySetResult(region);
}

Task<> Detect() {
    const engine::CancellationSource cancellation;
    const engine::CompletionSource<Answer> first;
    AskAll(first, cancellation.Token()).Forget();
    GiveUpLater(first, cancellation.Token()).Forget();
    const Answer answer = co_await first.Task();
    // Stops the timer and the requests that are still running, as their results no longer count.
    cancellation.Cancel();

    if (answer.countryCode.empty()) {
        Log::Warning("[RegionDetector] Region detection failed or timed out after {} ms. Using World region.",
                     RegionDetector::DetectionTimeoutMilliseconds);
        CompleteDetection(Region::World, "", DefaultSource);
        co_return;
    }
    const Region region = RegionDetector::GetRegion(answer.countryCode);
    Log::Info("[RegionDetector] Detected country: {}; region: {}; source: {}", answer.countryCode, region,
              answer.source);
    CompleteDetection(region, answer.countryCode, answer.source);
}

}  // namespace

Task<Region> RegionDetector::DetectRegion(std::optional<Region> forcedRegion) {
    DetectorState& state = Detector();
    // The source is created before any work starts, because CompleteDetection dereferences it. A
    // second call, even during the detection, gets the same result, and its forcedRegion is
    // ignored.
    if (!state.detection) {
        state.detection.emplace();
        if (forcedRegion) {
            CompleteDetection(*forcedRegion, "", DefaultSource);
        } else {
            Detect().Forget();
        }
    }
    return state.detection->Task();
}

const std::string& RegionDetector::DetectedCountryCode() { return Detector().countryCode; }

Region RegionDetector::GetRegion(std::string_view countryCode) {
    // The comparison is exact, so the code has to be normalized first: "KZ" gives Ru, but "kz"
    // gives World.
    for (const char* russian : {"RU", "KZ", "BY"}) {
        if (countryCode == russian) return Region::Ru;
    }
    return Region::World;
}

std::string RegionDetector::NormalizeCountryCode(std::string_view raw) {
    std::string code = engine::ToUpper(engine::Trim(raw));
    // " kz " becomes "KZ", while "RUS" and "R1" give an empty text. "XX" has the right form but is
    // refused as well.
    const bool isValid = code.size() == 2 && std::ranges::all_of(code, [](char c) { return c >= 'A' && c <= 'Z'; });
    return isValid && code != "XX" ? code : "";
}
