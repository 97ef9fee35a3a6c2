// Fakes every server that the app calls over plain HTTP.
#pragma once

#include "engine/http/HttpClient.h"
#include "game/base/addresses/URIAddresses.h"
#include "tests/support/Frames.h"

#include <map>

namespace engine::test {

class FakeWeb {
public:
    struct Page {
        std::string body;
        int status = 200;
        double seconds = 0;  ///< until the answer

        friend void PrintTo(const Page& page, std::ostream* text) {
            *text << page.status << " with " << page.body.size() << " bytes";
        }
    };

    FakeWeb() {
        URIAddresses::Hosts() = ServiceHosts::At("http://web");
        HttpClient::UseSender([this](HttpRequest request, CancellationToken cancellation) {
            return Answer(*this, std::move(request), std::move(cancellation));
        });
    }

    /// By path; a request for any other path gets no response.
    std::map<std::string, Page> pages;
    // Every path in the order of the requests, also those that got no response.
    std::vector<std::string> asked;

private:
    static Task<HttpResponse> Answer(FakeWeb& web, HttpRequest request, CancellationToken cancellation) {
        std::string path = request.url.substr(std::string_view("http://web").size());
        // Without a '?' find gives npos, the largest size, so the path keeps its length;
        // "/v1/region?a=1" becomes "/v1/region".
        path.resize(std::min(path.size(), path.find('?')));
        web.asked.push_back(path);
        auto place = web.pages.find(path);
        if (place == web.pages.end()) co_return HttpResponse{.failure = HttpFailure::NoAnswer, .error = "refused"};
        // Copied, because the test may replace or erase the page during the delay.
        const Page page = place->second;
        // A timeout of 0 means no limit. With a timeout of 5 and a page after 1000 s, the wait
        // lasts 5 s and ends in TimedOut; a page exactly at the limit still arrives.
        const bool isTooLate = request.timeout > 0 && page.seconds > request.timeout;
        co_await DelayReal(isTooLate ? request.timeout : page.seconds, cancellation);
        if (isTooLate) co_return HttpResponse{.failure = HttpFailure::TimedOut, .error = "timed out"};
        co_return HttpResponse{.status = page.status, .body = page.body};
    }
};

}  // namespace engine::test
